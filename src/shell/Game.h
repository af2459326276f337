#pragma once

#include <optional>
#include <string>

#include "engine/App.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

class BoardStart;
class MoravelLoadingScreenController;
class VeskDatabase;

// The game from its first frame to its last: puts together what all of it shares, loads the content behind
// the loading screen, then opens the screen that the player begins with.
class Game final {
 public:
  // With the name of a template it shows that alone: "Parts".
  explicit Game(App& app, const std::string& page = {});
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  // After each frame: a game that can't start ends with the reason.
  void throwStartError() const;

 private:
  void mapShared();
  Async<> start();
  Async<> showPage(std::string name);
  Async<> loadContent(MoravelLoadingScreenController& loading);
  void openScreen();

  App& m_app;
  TemplateTypes m_types;
  Ref<BoardStart> m_board;
  std::optional<Async<>> m_start;
};

}  // namespace mirrowen
