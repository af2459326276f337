#pragma once

#include <initializer_list>

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// What can keep the board busy.
enum class BoardStaticFlags : int32_t {
  None = 0,
  GameEntities = 1,       // an item that is gone and has still to leave
  PlayerMoveActions = 2,  // a move, until all of it has been seen
  Input = 4,              // a finger
  PlayZoneChange = 8,     // a new board comes in
  UserMove = 16,          // what the finger has just done
  AwaitStaticBoardEntities = 32,
  Collection = 64,
  FallingEntities = 128,
};

// Knows at any time whether the board rests.
class BoardStaticHelper : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;
  explicit BoardStaticHelper(Contexts& contexts);

  // It came to rest, or began to move.
  Event<> onStateChanged;
  Event<BoardStaticFlags> onBoardActive;

  bool isStatic() const { return m_activeFlags == BoardStaticFlags::None; }
  // All of them.
  bool HasFlag(BoardStaticFlags flags) const;
  // It rests, or is busy with nothing but one of these.
  bool IsActiveWith(std::initializer_list<BoardStaticFlags> flags) const;
  // Only what waits for the board to rest keeps it from that: now it may go off.
  bool isReadyToFire() const { return IsActiveWith({BoardStaticFlags::AwaitStaticBoardEntities}); }

 private:
  template <class E>
  void watch(EntityContext<E>& context, const Matcher<E>& busy, BoardStaticFlags flag);
  void setFlag(BoardStaticFlags flag, bool isActive);

  BoardStaticFlags m_activeFlags = BoardStaticFlags::None;
};

// A system that does its work once, each time that the board comes to rest. A board that was just opened
// counts as one that has moved.
class BoardStaticReactiveSystem : public System {
 public:
  void Activate() final;
  void Deactivate() final;
  void Execute() final;

 protected:
  virtual void OnExecute() = 0;
  // Whether it has to work again after the board was busy with this.
  virtual bool EvaluateActiveChange(BoardStaticFlags) const { return true; }
  virtual bool EvaluateStatic(const BoardStaticHelper& board) const { return board.isStatic(); }
  // The first of that since its last work.
  virtual void OnBoardActive() {}

 private:
  bool m_boardWasActive = false;
};

}  // namespace mirrowen
