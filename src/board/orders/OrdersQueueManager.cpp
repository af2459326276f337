/*
 * Keeps a queue of the kinds of orders a board can make up and decides which one comes next.
 * SetSettings fills it and has to run before Load, which only lays saved progress over items that
 * exist. From there a kind goes round: GetNextAvailableSetting offers it, MarkSettingAsActive ties
 * it to a slot, and SetSettingCompleted frees it and starts its cooldown. Completion also notes
 * the merge path under the order's difficulty, a history that GetLastUsedMergePathsForDifficulty
 * reads and Save shortens.
 */
#include "board/orders/OrdersQueueManager.h"

#include <algorithm>

#include "board/rules/GeneratorSolver.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/IProgressionManager.h"
#include "state/progression/ProgressionNode.h"

namespace mirrowen {

// A kind has one open order at a time: while activeSlot is set it can't come again. The cooldown
// counts from the last completion, so with a cooldown of 10 minutes a kind completed 9 minutes ago
// still waits, and at exactly 10 it is available.
bool OrderGenerationItem::IsAvailable(DateTime now, int32_t playerLevel) const {
  return activeSlot.empty() && playerLevel >= settings->m_enableAtLevel &&
         now - lastCompletionTime >= settings->m_cooldown;
}

std::string OrderGenerationItem::rangeStr() const {
  return MoravelStringUtil::Digits(settings->m_lowerEffortValue) + '_' +
         MoravelStringUtil::Digits(settings->m_upperEffortValue);
}

// Rebuilds the queue, so slots, cooldowns and counts held by the old items are lost, while
// m_difficultyData stays. Default orders go in before session extenders, and as the search runs
// from the front, an extender gets its turn only when no default order fits. Empty references are
// left out.
void OrdersQueueManager::SetSettings(const DefaultOrderSettings& settings) {
  m_generationItems.clear();
  const auto add = [&](const auto& references, bool isSessionExtender) {
    for (OrderGenerationSettings* setting : ExtractValues(references)) {
      if (!setting) continue;
      OrderGenerationItem& item = m_generationItems.emplace_back();
      item.settings = setting;
      item.isSessionExtender = isSessionExtender;
    }
  };
  add(settings.m_defaultOrders, false);
  add(settings.m_sessionExtenderOrders, true);
}

OrderGenerationSettings* OrdersQueueManager::GetNextAvailableSetting(
    const std::set<OrderSlotDifficulty>& ignoredDifficulties, const std::set<std::string>& ignoredIds) const {
  const ProgressionNode* level = Injection::Need<IProgressionManager>().currentPlayerLevel();
  if (!level) return nullptr;
  const DateTime now = boardNow();
  for (const OrderGenerationItem& item : m_generationItems) {
    // An extender that is in ignoredIds or still cooling down is passed over here, before its
    // difficulty is looked at, so it holds back nothing behind it.
    if (!item.settings || ignoredIds.contains(item.settings->id()) || !item.IsAvailable(now, level->index)) {
      continue;
    }
    // A default order of an ignored difficulty is skipped and the search goes on. If the next one
    // due is an extender of an ignored difficulty, the result is null, even if a later item would
    // fit.
    if (!ignoredDifficulties.contains(item.settings->m_difficulty)) return item.settings.get();
    if (item.isSessionExtender) return nullptr;
  }
  return nullptr;
}

// slotId must not be empty: idle items have an empty activeSlot, so the first of them would be
// found. The pointer leads into m_generationItems and holds only until SetSettings runs again.
const OrderGenerationItem* OrdersQueueManager::GetGenerationItemForSlotId(const std::string& slotId) const {
  const auto found = std::ranges::find(m_generationItems, slotId, &OrderGenerationItem::activeSlot);
  return found == m_generationItems.end() ? nullptr : &*found;
}

// Still finds an order after its completion, because SetSettingCompleted leaves lastOrderId alone.
// The id goes when the next order of that kind replaces it, or when Load finds no open order.
const OrderGenerationItem* OrdersQueueManager::GetGenerationItemForOrderId(const std::string& orderId) const {
  const auto found = std::ranges::find(m_generationItems, orderId, &OrderGenerationItem::lastOrderId);
  return found == m_generationItems.end() ? nullptr : &*found;
}

void OrdersQueueManager::MarkSettingAsActive(const std::string& id,
                                             const std::string& slotId,
                                             const std::string& orderId) {
  for (OrderGenerationItem& item : m_generationItems) {
    if (!item.settings || item.settings->id() != id) continue;
    item.activeSlot = slotId;
    item.lastOrderId = orderId;
    return;
  }
}

void OrdersQueueManager::SetSettingCompleted(const std::string& slotId, GameplayMergePathDefinition* path) {
  const auto item = std::ranges::find(m_generationItems, slotId, &OrderGenerationItem::activeSlot);
  if (item == m_generationItems.end()) return;
  item->activeSlot.clear();
  item->lastUsedMergePath = path;
  item->lastCompletionTime = boardNow();
  ++item->timesCompleted;
  // Looked up even without a path, so the difficulty gets an entry and Save writes it with an
  // empty list. New paths go to the front, which keeps the list latest first; repeats are kept.
  auto& paths = m_difficultyData[item->settings->m_difficulty];
  if (path) paths.emplace(paths.begin(), path);
}

// Only the completion time is set back: a kind whose order is still open stays unavailable, and
// session extenders keep their cooldown.
void OrdersQueueManager::EmergencyResetDefaultOrderCooldowns() {
  for (OrderGenerationItem& item : m_generationItems) {
    if (!item.isSessionExtender) item.lastCompletionTime = DateTime::min();
  }
}

OrdersQueueManager::MergePaths OrdersQueueManager::GetLastUsedMergePathsForDifficulty(
    OrderSlotDifficulty difficulty) const {
  MergePaths paths;
  const auto found = m_difficultyData.find(difficulty);
  if (found == m_difficultyData.end()) return paths;
  for (const Weak<GameplayMergePathDefinition>& path : found->second) {
    if (path) paths.push_back(path.get());
  }
  return paths;
}

void OrdersQueueManager::Load(const GameplayOrderGenerationDto& dto,
                              const std::map<std::string, std::string>& openOrders) {
  const GameplayDatabase* content = CMS::gameplay();
  for (const Ref<GenerationData>& saved : dto.m_generationData) {
    // The null check sits in the predicate: a null entry matches no item and is skipped below
    // before it is read. Saved kinds that the settings no longer have are dropped the same way,
    // and items without saved data stay as they are.
    const auto item = std::ranges::find_if(m_generationItems, [&](const OrderGenerationItem& item) {
      return saved && item.settings->id() == saved->m_id;
    });
    if (item == m_generationItems.end()) continue;
    // If the saved slot has no open order now, both ids are emptied. Otherwise the kind would stay
    // blocked, waiting for the completion of an order that isn't there.
    const auto open = openOrders.find(saved->m_activeSlotId);
    item->activeSlot = open == openOrders.end() ? "" : open->first;
    item->lastOrderId = open == openOrders.end() ? "" : open->second;
    item->lastCompletionTime = savedBoardTime(saved->m_lastCompletionTime);
    item->lastUsedMergePath = content->m_entityMergePaths->GetById(saved->m_lastUsedMergePath);
    item->timesCompleted = saved->m_timesCompleted;
  }
  for (const Ref<DifficultyData>& saved : dto.m_difficutlyData) {
    if (!saved) continue;
    auto& paths = m_difficultyData[saved->m_difficulty];
    paths.clear();
    for (const CmsId& id : saved->m_mergePaths) paths.emplace_back(content->m_entityMergePaths->GetById(id));
  }
}

Ref<GameplayOrderGenerationDto> OrdersQueueManager::Save() const {
  constexpr size_t rememberedPaths = 6;
  const auto dto = make<GameplayOrderGenerationDto>();
  // lastOrderId isn't written, since Load takes it from the open orders.
  for (const OrderGenerationItem& item : m_generationItems) {
    const auto saved = make<GenerationData>();
    saved->m_id = item.settings->id();
    saved->m_activeSlotId = item.activeSlot;
    saved->m_lastCompletionTime = item.lastCompletionTime;
    if (item.lastUsedMergePath) saved->m_lastUsedMergePath = CmsId(*item.lastUsedMergePath);
    saved->m_timesCompleted = item.timesCompleted;
    dto->m_generationData.push_back(saved);
  }
  for (const auto& [difficulty, _] : m_difficultyData) {
    const auto saved = make<DifficultyData>();
    saved->m_difficulty = difficulty;
    // The limit counts only paths that still exist, latest first: of eight stored with one gone,
    // the six newest of the remaining seven are written.
    for (const GameplayMergePathDefinition* path : GetLastUsedMergePathsForDifficulty(difficulty)) {
      if (saved->m_mergePaths.size() < rememberedPaths) saved->m_mergePaths.emplace_back(*path);
    }
    dto->m_difficutlyData.push_back(saved);
  }
  return dto;
}

}  // namespace mirrowen
