#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The game as a program: what all of it shares, and the screens that are there from the first frame to the
// last. What happens on them is up to the states of the shell.
class Game final {
 public:
  struct Options {
    // The name of a template shows that alone: "pages/Parts".
    std::string page;
    // For this run, as lines of "name = value"; they go before those of the file settings.txt in the data
    // folder.
    std::string settings;
  };
  // Throws a std::runtime_error where the game can't start.
  explicit Game(App& app, const Options& options);
  explicit Game(App& app) : Game(app, Options()) {}
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

 private:
  void mapShared(const Options& options);
  void openScreens();
  void showPage(const std::string& name);

  App& m_app;
  std::vector<std::string> m_settingsOfThisRun;
  // Two games with the same progress would overwrite each other's.
  std::optional<FolderClaim> m_claim;
};

}  // namespace mirrowen
