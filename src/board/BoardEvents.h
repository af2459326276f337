#pragma once

#include "foundation/EventDispatcher.h"
#include "save/gameplay/BoardId.h"

namespace mirrowen {

class IBoardManager;
class ILiveOpPhase;

// When boards are opened and closed. All on the meta game's bus.
namespace GameEvents {

// Somebody wants the board on the screen, or back to the map.
struct RequestPlayCore : IEvent {
  explicit RequestPlayCore(BoardId boardId) : boardId(std::move(boardId)) {}
  BoardId boardId;
};
struct RequestCloseCore : IEvent {
  // Who calls the player to town to tell him something: he comes back to his board after it.
  Weak<ILiveOpPhase> told;
};
// One board gives way to another.
struct SwitchCore : IEvent {
  IBoardManager* previousBoard = nullptr;
  IBoardManager* newBoard = nullptr;
};

}  // namespace GameEvents

// Its screen is there.
struct BoardShownEvent : IEvent {
  explicit BoardShownEvent(BoardId boardId) : boardId(std::move(boardId)) {}
  BoardId boardId;
};
// The first items were laid out.
struct InitialBoardBuiltEvent : IEvent {
  explicit InitialBoardBuiltEvent(BoardId boardId) : boardId(std::move(boardId)) {}
  BoardId boardId;
};

}  // namespace mirrowen
