#pragma once

#include "board/managers/AbstractBoardManagerComponent.h"

namespace mirrowen {

// Remembers when the player last came to a board.
class BoardTrackingManager final : public AbstractBoardManagerComponent {
 public:
  // The session in which that was; none before the first time.
  Guid GetLastOpenedSession() const;

 private:
  void OnInitialize() override;
  void OnDestroy() override { stopListening(); }
  void onBoardOpened();
};

}  // namespace mirrowen
