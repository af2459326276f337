#pragma once

#include <optional>
#include <string>

#include "engine/App.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

class BoardStart;
class GameServices;
class MoravelLoadingScreenController;
class VeskDatabase;

// The game from its first frame to its last: puts together what all of it shares, loads the content behind
// the loading screen, then opens the screen that the player begins with.
class Game final {
 public:
  struct Options {
    // The name of a template shows that alone: "pages/Parts".
    std::string page;
    // For this run, as lines of "name = value"; they go before those of the file settings.txt in the data
    // folder.
    std::string settings;
  };
  explicit Game(App& app, const Options& options);
  explicit Game(App& app) : Game(app, Options()) {}
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  // After each frame: a game that can't start ends with the reason.
  void throwStartError() const;

 private:
  void mapShared(const std::string& settings);
  Async<> start();
  Async<> showPage(std::string name);
  Async<> loadContent(MoravelLoadingScreenController& loading);
  void openScreen();

  App& m_app;
  TemplateTypes m_types;
  Ref<GameServices> m_services;
  Ref<BoardStart> m_board;
  std::optional<Async<>> m_start;
};

}  // namespace mirrowen
