/*
 * Measures how long the board has been without a move and runs the registered triggers by it.
 * Execute notes when the rest began, starts each trigger when its time has come and then calls all
 * that have started, until a move ends them.
 */
#include "board/moves/BoardIdleTriggers.h"

#include <algorithm>
#include <stdexcept>

#include "engine/World.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"

namespace mirrowen {

void BoardIdleTriggerSystem::RegisterTrigger(Ref<AbstractBoardIdleTrigger> trigger) {
  if (contains(m_triggers, trigger)) {
    throw std::logic_error("Attempting to register the same trigger twice");
  }
  m_triggers.push_back(std::move(trigger));
}

void BoardIdleTriggerSystem::Execute() {
  if (m_playerMoves.count() > 0) return end();
  const auto& world = Injection::Need<World>();
  const double now = world.time.now;
  // The exchange gives the old value, so the time is taken only in the first frame of a rest.
  if (!std::exchange(m_isIdle, true)) m_idleSince = now;
  for (const Ref<AbstractBoardIdleTrigger>& trigger : m_triggers) {
    // With a rest since 100 and a time of 5, the trigger starts in the first frame at 105 or
    // later, once in each rest.
    if (now - m_idleSince < trigger->GetTime() || contains(m_startedTriggers, trigger)) continue;
    m_startedTriggers.push_back(trigger);
    trigger->OnIdleStarted();
  }
  for (const Ref<AbstractBoardIdleTrigger>& trigger : m_startedTriggers) trigger->OnIdleExecute();
}

void BoardIdleTriggerSystem::end() {
  m_isIdle = false;
  // The list is emptied before the calls, so a trigger that leads back here isn't ended twice.
  for (const Ref<AbstractBoardIdleTrigger>& trigger : std::exchange(m_startedTriggers, {})) {
    trigger->OnIdleEnded();
  }
}

}  // namespace mirrowen
