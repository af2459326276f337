/*
 * Instantiates each JSON template below the templates folder in an empty world and turns every
 * console error this brings into a failure that names the file.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Files.h"
#include "engine/World.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Theme.h"
#include "foundation/Engine.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// A screen with a mistake in its text opens nevertheless, without what is wrong: nobody would notice.
TEST(Templates, HaveNoMistakes) {
  Theme::use(Theme::load(assetPath("theme.json")));
  World world;
  const ConsoleRecorder console;
  const std::filesystem::path folder = assetPath("templates");
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    if (file.path().extension() != ".json") continue;
    const std::string name = std::filesystem::relative(file.path(), folder).string();
    // One recorder listens to the whole run, so a file answers only for errors added after this
    // count. A failure does not end the loop, and later files are still tried.
    const size_t errors = console.errors.size();
    const Ref<Template> source = make<Template>(*readFile(file.path()), assetPath(""));
    source->instantiate(world.root(), false);
    for (size_t i = errors; i < console.errors.size(); ++i)
      ADD_FAILURE() << name << ": " << console.errors[i];
  }
}

}  // namespace
}  // namespace mirrowen
