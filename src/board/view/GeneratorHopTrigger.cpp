/*
 * Makes the generators that hold an inventory and aren't blocked hop together, at a fixed interval
 * while the board is idle.
 */
#include "board/view/GeneratorHopTrigger.h"

#include "board/entities/GameComponents.h"
#include "board/grid/GameMatcherCache.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/Interpreters.h"
#include "engine/World.h"
#include "foundation/Injection.h"

namespace mirrowen {

constexpr float secondsBetweenHops = 3;

GeneratorHopTrigger::GeneratorHopTrigger(Contexts& contexts)
    : AbstractBoardIdleTrigger(secondsBetweenHops),
      m_generators(contexts.game().GetGroup(
          GameMatcher()
              .AllOf<GeneratorComponent, GeneratorInventoryComponent, ViewComponent>()
              .NoneOf<GridDragPosition, LockedComponent, DeadComponent>())) {}

void GeneratorHopTrigger::OnIdleExecute() {
  const double now = Injection::Need<World>().time.now;
  // OnIdleStarted sets m_nextHop to 0, so the first call of each rest hops at once. A hop at 10
  // seconds puts the next at 13.
  if (now < m_nextHop) return;
  m_nextHop = now + secondsBetweenHops;
  for (const GameEntity* generator : m_generators.GetEntities()) {
    if (!BlockerSolver::IsGeneratorBlocked(*generator)) EntityViewUtility::Animate(generator, "Hop");
  }
}

}  // namespace mirrowen
