#pragma once

#include "board/managers/AbstractBoardManagerComponent.h"

namespace mirrowen {

class GameplayScreenController;

// Holds the screen of a board, which is made when the board is shown for the first time and ends with it.
class BoardAssetManager final : public AbstractBoardManagerComponent {
 public:
  // Null before that.
  GameplayScreenController* gameplayScreenController() const;
  void SetGameplayScreenController(GameplayScreenController& screen);

 private:
  void OnDestroy() override;

  Weak<GameplayScreenController> m_gameplayScreenController;
};

}  // namespace mirrowen
