/*
 * Tracks whether anything keeps the board busy and lets systems work once when it has settled. The
 * helper ties each flag to an entity group, keeps the flags in one mask and raises events as that
 * mask is written. A reactive system is armed by onBoardActive and spends that mark in Execute.
 */
#include "board/moves/BoardStatic.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"

namespace mirrowen {

BoardStaticHelper::BoardStaticHelper(Contexts& contexts) {
  using enum BoardStaticFlags;
  watch(contexts.game(), GameMatcher().AllOf<DeadComponent>(), GameEntities);
  watch(contexts.game(), GameMatcher().AllOf<AwaitBoardStaticComponent>(), AwaitStaticBoardEntities);
  watch(contexts.playerMove(), PlayerMoveMatcher().AllOf<RootComponent>(), PlayerMoveActions);
  watch(contexts.playerMove(), PlayerMoveMatcher().AllOf<LevelStartSwipeAction>(), PlayZoneChange);
  watch(contexts.playerMove(), PlayerMoveMatcher().AnyOf<DragDropAction, TapAction>(), UserMove);
  watch(contexts.playerMove(), PlayerMoveMatcher().AllOf<CollectionAction>(), Collection);
  watch(contexts.input(), InputMatcher().AllOf<InputIdComponent>(), Input);
  watch(contexts.view(), ViewMatcher().AllOf<MovementTween>(), FallingEntities);
}

template <class E>
void BoardStaticHelper::watch(EntityContext<E>& context, const Matcher<E>& busy, BoardStaticFlags flag) {
  const Group<E>& group = context.GetGroup(busy);
  // Asks the group for its count instead of following the single change: when one of two matching
  // entities leaves, one is left and the flag stays set.
  const auto hear = [this, &group, flag](E&, const ComponentChange&) { setFlag(flag, group.count() > 0); };
  group.onEntityAdded.add(*this, hear);
  group.onEntityRemoved.add(*this, hear);
}

bool BoardStaticHelper::HasFlag(BoardStaticFlags flags) const {
  return (int32_t(m_activeFlags) & int32_t(flags)) == int32_t(flags);
}

bool BoardStaticHelper::IsActiveWith(std::initializer_list<BoardStaticFlags> flags) const {
  // Compares the whole mask with each entry: with 32 active, {32} fits, but 32 and 4 together make
  // 36, which does not.
  return isStatic() || contains(flags, m_activeFlags);
}

// The mask is written before either event, so listeners see the new state. Setting 16 while 4 is
// active gives 20: onBoardActive is raised, onStateChanged is not, since the board was busy
// before.
void BoardStaticHelper::setFlag(BoardStaticFlags flag, bool isActive) {
  const bool wasStatic = isStatic();
  const int32_t others = int32_t(m_activeFlags) & ~int32_t(flag);
  m_activeFlags = BoardStaticFlags(isActive ? others | int32_t(flag) : others);
  if (isActive) onBoardActive.raise(flag);
  if (isStatic() != wasStatic) onStateChanged.raise();
}

void BoardStaticReactiveSystem::Activate() {
  m_boardWasActive = true;
  Injection::Need<BoardStaticHelper>().onBoardActive.add(*this, [this](BoardStaticFlags flags) {
    if (m_boardWasActive || !EvaluateActiveChange(flags)) return;
    m_boardWasActive = true;
    OnBoardActive();
  });
}

void BoardStaticReactiveSystem::Deactivate() {
  stopListening();
  m_boardWasActive = false;
}

void BoardStaticReactiveSystem::Execute() {
  if (!m_boardWasActive || !EvaluateStatic(Injection::Need<BoardStaticHelper>())) return;
  // Cleared before the work, so that whatever OnExecute sets moving can arm the system again.
  m_boardWasActive = false;
  OnExecute();
}

}  // namespace mirrowen
