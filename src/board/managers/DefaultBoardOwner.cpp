/*
 * Answers the main board's questions about orders from the content and the player's current level.
 * Each query looks both up again and nothing is cached, so an answer holds only until progression
 * changes. Initialize passes such changes on through onLevelChange, which tells listeners to ask
 * again. Missing content or a missing level gives a neutral answer instead of a failure.
 */
#include "board/managers/DefaultBoardOwner.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/IProgressionManager.h"
#include "meta/story/ProgressionManager.h"
#include "state/progression/ProgressionNode.h"

namespace mirrowen {

// Null while there is no progression manager or no current level; callers choose their own
// fallback.
static const ProgressionNode* currentLevelNode() {
  const auto* progression = Injection::Get<IProgressionManager>();
  return progression ? progression->currentPlayerLevel() : nullptr;
}

// Null past the last level.
static const PlayerLevelDefinition* currentLevel() {
  // A node whose definition is of another kind counts as no level here, though
  // Queue_GetCurrentLevel still returns its index.
  const ProgressionNode* node = currentLevelNode();
  return node ? dynamic_cast<const PlayerLevelDefinition*>(node->definition.get()) : nullptr;
}

// Raised on each progression change, so listeners can't take it as proof that the level number is
// a new one.
void DefaultBoardOwner::Initialize() {
  hearMeta<ProgressionChangedEvent>(*this, [this](const auto&) { onLevelChange.raise(); });
}

void DefaultBoardOwner::UnsubscribeFromEvents() { onLevelChange.clear(); }

BoardDefinition* DefaultBoardOwner::definition() const {
  const GameplayDatabase* content = CMS::gameplay();
  return content && content->m_gameplaySettings ? content->m_gameplaySettings->m_defaultBoard.value()
                                                : nullptr;
}

int32_t DefaultBoardOwner::GetCurrentActiveOrderLimit() const {
  const PlayerLevelDefinition* level = currentLevel();
  // Without a level the number of orders isn't limited, while procedural orders below are
  // disabled.
  return level ? level->m_concurrentOrders : PlayerLevelDefinition::unlimited;
}

PlayerLevelProceduralOrderMode DefaultBoardOwner::Procedural_OrdersMode() const {
  const PlayerLevelDefinition* level = currentLevel();
  return level ? level->m_proceduralOrders : PlayerLevelProceduralOrderMode::Disabled;
}

int32_t DefaultBoardOwner::Queue_GetCurrentLevel() const {
  const ProgressionNode* node = currentLevelNode();
  return node ? node->index : 0;
}

// Empty for a negative level, one past the end, or missing content. The orders stay owned by the
// content.
std::vector<AbstractCustomerOrderDefinition*> DefaultBoardOwner::Queue_GetLevelOrders(int32_t level) const {
  const ProgressionDatabase* content = CMS::progression();
  const PlayerLevelTimelineDefinition* levels =
      content && content->m_experienceSettings ? content->m_experienceSettings->m_experienceTimeline.value()
                                               : nullptr;
  if (!levels || level < 0) return {};
  std::vector<IProgressionDefinition*> nodes = levels->GetProgressionNodes();
  // Nulls must go before indexing, because they would shift the levels: of A, null, B, level 1 is
  // B. Only the local list is changed, not the content.
  std::erase(nodes, nullptr);  // what is missing there is no level of the player
  const auto* definition = size_t(level) < nodes.size()
                               ? dynamic_cast<const PlayerLevelDefinition*>(nodes[size_t(level)])
                               : nullptr;
  std::vector<AbstractCustomerOrderDefinition*> orders;
  if (!definition) return orders;
  for (const Ref<AbstractCustomerOrderDefinition>& order : definition->m_predefinedOrders) {
    if (order) orders.push_back(order.get());
  }
  return orders;
}

std::vector<CustomerOrderDefinition*> DefaultBoardOwner::Narrative_GetAllOrders() const {
  return GetAllDefinedOrders();
}

std::vector<CustomerOrderDefinition*> DefaultBoardOwner::GetAllDefinedOrders() const {
  std::vector<CustomerOrderDefinition*> orders;
  if (const ProgressionDatabase* content = CMS::progression()) {
    for (CustomerOrderDefinition& order : *content->m_orders) orders.push_back(&order);
  }
  return orders;
}

}  // namespace mirrowen
