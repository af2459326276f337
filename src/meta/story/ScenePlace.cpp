#include "meta/story/ScenePlace.h"

#include <iomanip>
#include <sstream>

#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "meta/story/StoryProgressionNodes.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

static constexpr const char* key = "StoryScene";

// Whose scene it is, and of which task.
static std::string ownerOf(const IGoalChildNode& task) {
  return toIsoText(Injection::Need<PlayerModel>().InstallTime()) + "/" + task.address().ToString();
}

std::optional<ScenePlace> ScenePlace::Find(const IGoalChildNode& task) {
  const auto* preferences = Injection::Get<Preferences>();
  std::istringstream text(preferences ? preferences->getText(key) : "");
  std::string owner;
  ScenePlace place;
  if (!(text >> owner >> place.step >> place.lines) || owner != ownerOf(task)) return {};
  std::string upgrade;
  for (int32_t option = 0; text >> std::quoted(upgrade) >> option;)
    place.upgrades.emplace_back(upgrade, option);
  return place;
}

void ScenePlace::Keep(const IGoalChildNode& task) const {
  auto* preferences = Injection::Get<Preferences>();
  if (!preferences) return;
  std::ostringstream text;
  text << ownerOf(task) << ' ' << step << ' ' << lines;
  for (const auto& [upgrade, option] : upgrades) text << ' ' << std::quoted(upgrade) << ' ' << option;
  preferences->setText(key, text.str());
  // Lines are written down when the game is put away. Whoever kills it in a talk reads that once more.
  if (lines == 0) preferences->save();
}

void ScenePlace::Forget() {
  if (auto* preferences = Injection::Get<Preferences>()) preferences->remove(key);
}

}  // namespace mirrowen
