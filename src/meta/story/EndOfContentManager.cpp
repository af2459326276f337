/*
 * Works out the first story day that is closed and whether the player has come to the end. Gates
 * of live events are gathered first, then turned into the current gate, and the end is judged from
 * that gate and the story's current node. Changes in the story repeat only the last step, while
 * changes among the providers repeat them all. Listeners hear about a gate or an end only when it
 * differs from before.
 */
#include "meta/story/EndOfContentManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

// Nobody is held back before they have played for some weeks.
static constexpr int32_t earliestGate = 20;

int32_t EndOfContentManager::StoryContentGate() {
  const EndOfContentManager* manager = Injection::Get<EndOfContentManager>();
  return manager ? manager->m_currentContentGate : INT32_MAX;
}

bool EndOfContentManager::IsAtEndOfContent() {
  const EndOfContentManager* manager = Injection::Get<EndOfContentManager>();
  return manager && manager->m_isAtContentEnd;
}

bool EndOfContentManager::IsAtEndOfContentDay() {
  const EndOfContentManager* manager = Injection::Get<EndOfContentManager>();
  return manager && manager->m_isOnEndOfContentDay;
}

void EndOfContentManager::Initialize() {
  Evaluate();
  Injection::Need<ProgressionManager>().onChange.add(
      *this, [this](ProgressionTimeline&, ProgressionNode*) { evaluateEndOfContent(); });
}

void EndOfContentManager::UnsubscribeFromEvents() {
  onEndOfContentChange.clear();
  onContentGateChanged.clear();
  onModifiersChanged.clear();
}

AbstractStoryProgressionNode* EndOfContentManager::storyNode() const {
  const ProgressionManager& progression = Injection::Need<ProgressionManager>();
  return progression.storyProgressionPath() ? progression.storyProgressionPath()->path().currentNode()
                                            : nullptr;
}

void EndOfContentManager::RegisterContentGateProvider(IContentGateProvider& provider) {
  // Providers are held weakly, so those that are gone are swept out whenever a new one signs on.
  std::erase_if(m_gateProviders, [](const auto& known) { return !known; });
  m_gateProviders.emplace_back(&provider);
  if (provider.HasStoryContentGateDefined()) Evaluate();
}

void EndOfContentManager::RemoveContentGateProvider(const IContentGateProvider& provider) {
  std::erase_if(m_gateProviders, [&](const auto& known) { return known.get() == &provider; });
  // The provider is already off the list, so its gate no longer takes part in the minimum.
  if (provider.HasStoryContentGateDefined()) Evaluate();
}

void EndOfContentManager::Evaluate() {
  int32_t gate = INT32_MAX;
  for (const Weak<IContentGateProvider>& provider : m_gateProviders) {
    if (provider && provider->HasStoryContentGateDefined())
      gate = std::min(gate, provider->StoryContentGate());
  }
  // The lowest gate wins: 28 and 35 give 28. When no provider has one, the last known gate stays
  // in force.
  if (gate != INT32_MAX) m_liveOpContentGate = gate;
  evaluateContentGate();
  evaluateEndOfContent();
}

void EndOfContentManager::evaluateContentGate() {
  int32_t gate = m_liveOpContentGate;
  // Without any live gate so far, the player's own day is the gate, but at least the earliest one:
  // day 35 gives 35, day 5 gives 20.
  if (gate < 1) {
    const AbstractStoryProgressionNode* node = storyNode();
    gate = node ? node->gameDay() : 0;
  }
  gate = std::max(gate, earliestGate);
  // The new gate is stored before anyone is told, so listeners who ask already get it.
  if (gate == std::exchange(m_currentContentGate, gate)) return;
  onContentGateChanged.raise();
  tellMeta(EndOfContentGateUpdated());
  if (requiresEvaluation()) {
    Injection::Need<ProgressionManager>().EvaluateAll();
    // The evaluation may have moved the player on to or away from the end, so that is judged
    // again.
    evaluateEndOfContent();
  }
}

// The player waits at a gate that has opened, or is past one that has closed.
bool EndOfContentManager::requiresEvaluation() const {
  AbstractStoryProgressionNode* node = storyNode();
  // With the gate at 28, index 28 off the end has to be stopped; with the gate raised to 30, a
  // player at the end with index 28 may go on.
  return node && (node->GetTopLevelNode().index >= m_currentContentGate) != node->isEndOfPath();
}

void EndOfContentManager::evaluateEndOfContent() {
  AbstractStoryProgressionNode* node = storyNode();
  const bool wasAtEnd = std::exchange(m_isAtContentEnd, node && node->isEndOfPath());
  if (m_isAtContentEnd) {
    m_isOnEndOfContentDay = true;
  } else if (node) {
    // Indexes count from 0: with the gate at 28, index 27 is the last day open. Without a node the
    // former answer stays.
    m_isOnEndOfContentDay = node->GetTopLevelNode().index + 1 >= m_currentContentGate;
  }
  // The day flag above is refreshed in any case; what follows runs only when the end is reached or
  // left.
  if (m_isAtContentEnd == wasAtEnd) return;

  if (m_isAtContentEnd) {
    Injection::Need<PlayerModel>().behaviour.SetEndOfContentSeen();
    tellMeta(EndOfContentActivated());
  } else {
    tellMeta(EndOfContentDeactivated());
  }
  onEndOfContentChange.raise();
  onModifiersChanged.raise();
  Injection::Need<ConditionUpdater>().EvaluateEndOfContentUpdaters();
}

std::vector<RewardModifierDefinition*> EndOfContentManager::GetRewardModifiers() const {
  const SettingsDatabase* settings = CMS::settings();
  if (!m_isAtContentEnd || !settings || !settings->m_globalRewardModifiers) return {};
  return ExtractValues(settings->m_globalRewardModifiers->m_endOfContentModifiers);
}

}  // namespace mirrowen
