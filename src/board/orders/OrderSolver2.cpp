/*
 * Fills free slots with written orders or, failing that, with orders made up from generation
 * settings. For a made-up order the queue offers a setting, BuildPotentialRecords lists the items
 * it permits, and GetEntitiesForGenerationSetting picks one to three whose summed effort fits the
 * setting's range. A setting that gives nothing is put aside and the queue is asked for the next.
 * The queue is told which setting a slot uses, and this is how OrdersManager2 later finds an
 * order's difficulty and origin.
 */
#include "board/orders/OrderSolver2.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numeric>
#include <unordered_map>

#include "board/RandomNumberGenerators.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/items/ItemEffortModel.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/OrdersManager2.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

void OrderSolver2::Evaluate() {
  if (!Injection::Need<IGridHandler>().isReady() || m_orderManager.HasRetainedOrders()) return;
  const std::vector<GenericOrderSlot*> slots = m_orderManager.GetAvailableSlots();
  for (GenericOrderSlot* slot : slots) {
    if (HandlePredefinedOrders(m_orderManager, *slot) || HandleProceduralOrders(*slot)) continue;
    // The list was taken before the loop, so this means that all slots the limit allows were free
    // when the pass began. With a limit of 3, three free slots count as empty and two don't. A
    // negative limit never matches.
    const bool isBoardEmpty = int32_t(slots.size()) == m_orderManager.GetCurrentActiveOrderLimit();
    if (isBoardEmpty &&
        m_orderManager.GetCurrentProceduralOrdersMode() != PlayerLevelProceduralOrderMode::Disabled) {
      // Reached when neither kind of order could be brought. The slot at hand isn't tried again in
      // this pass, but slots after it ask the queue anew.
      m_orderManager.queueManager().EmergencyResetDefaultOrderCooldowns();
    }
  }
  m_orderManager.EvaluateSubModels();
}

bool OrderSolver2::HandleProceduralOrders(GenericOrderSlot& slot) {
  if (m_orderManager.GetCurrentProceduralOrdersMode() == PlayerLevelProceduralOrderMode::Disabled) {
    return false;
  }
  OrdersQueueManager& queue = m_orderManager.queueManager();
  const std::set<OrderSlotDifficulty> ignored = m_orderManager.GetExcludedDifficulties(slot);
  // A third customer wants the same thing only where the counter would stay empty.
  const size_t waiting = m_orderManager.GetCurrentActiveOrders().size();
  // The value is the number of orders at which an item drops out. With 2, an item that one
  // customer wants may still be chosen, and one that two want may not.
  const size_t others = waiting < 3 ? std::numeric_limits<size_t>::max() : 2;
  std::set<std::string> tried;
  while (const OrderGenerationSettings* setting = queue.GetNextAvailableSetting(ignored, tried)) {
    const std::vector<GameEntityDefinition*> items = GetEntitiesForGenerationSetting(*setting, others);
    if (!items.empty()) {
      const auto order =
          make<ProceduralGameplayOrder>(items, m_orderManager.dataProvider()->GetDefaultRewardCurrency());
      // Marked before the order is added, so that a lookup by slot id or order id already finds
      // the setting from then on.
      queue.MarkSettingAsActive(setting->id(), slot.id(), order->orderId);
      return m_orderManager.AddActiveOrder(order, slot);
    }
    // Without this the queue could offer the same setting again and the loop would not end.
    tried.insert(setting->id());
  }
  return false;
}

// ---- Making up an order

// The one that comes nearest to the target; of two that are as near, the easier one. `records` rise, and
// there is at least one.
static const ItemEffortRecord& closest(const std::vector<const ItemEffortRecord*>& records,
                                       float target,
                                       OrderEffortType type) {
  return **std::ranges::min_element(records, {}, [&](const ItemEffortRecord* record) {
    return std::abs(target - record->GetEffortFromSetting(type));
  });
}

std::vector<GameEntityDefinition*> OrderSolver2::GetEntitiesForGenerationSetting(
    const OrderGenerationSettings& setting, size_t others) const {
  constexpr size_t maxItems = 3;
  constexpr int maxAttempts = 3;
  Records records;
  // Each round starts over with looser rules and filters by `others` again, until at least one
  // item is left. An item that too many customers want is thus never let back in by loosening.
  for (const Rules rules : {Rules::UseEverything,
                            Rules::DisablePotentialPaths,
                            Rules::DisableDifficulties,
                            Rules::DisableLastUsedPath}) {
    if (!records.empty()) break;
    records = BuildPotentialRecords(setting, rules);
    std::erase_if(records, [&](const ItemEffortRecord* record) {
      return m_orderManager.GetAllOrdersForItem(*record->definition).size() >= others;
    });
  }
  if (records.empty()) return {};
  auto& chance = Injection::Need<RandomNumberGenerators>();
  RandomNumberGenerator& random = chance.gameplay;
  // One item is certain, and each further one needs another lucky draw. If draws are even between
  // 0 and 1, a chance of 0.5 gives one item half of the time, two in a quarter and three in a
  // quarter.
  size_t count = 1;
  while (count < maxItems && random.GetFloat() < setting.m_additionalItemChance) ++count;

  // Aims at the middle of the range, which leaves room on both sides: 15 for a range of 10 to 20.
  const float target = (setting.m_lowerEffortValue + setting.m_upperEffortValue) / 2;
  for (int attempt = 0; attempt < maxAttempts; ++attempt) {
    // The effort is split by chance; what an item leaves of its share goes to the next one.
    std::array<float, maxItems> shares{};
    for (size_t i = 0; i < count; ++i) shares[i] = random.GetFloat();
    const float allShares = std::accumulate(shares.begin(), shares.end(), 0.f);
    std::vector<GameEntityDefinition*> items;
    float open = 0, sum = 0;
    for (size_t i = 0; i < count; ++i) {
      // With a target of 15 and shares 0.2 and 0.4, the parts are 5 and 10. If the nearest item to
      // 5 takes 7, open falls to -2 and the second item is sought at 8. Shares that are all zero
      // would divide by zero, so the target is then split evenly.
      open += allShares > 0 ? target * shares[i] / allShares : target / float(count);
      const ItemEffortRecord& record = closest(records, open, setting.m_type);
      const float effort = record.GetEffortFromSetting(setting.m_type);
      // The record stays in the list, so one order can ask for the same item twice.
      items.push_back(record.definition.get());
      open -= effort;
      sum += effort;
    }
    // Both ends of the range are allowed. A miss leads to another split, and after the last
    // attempt the empty result sends the caller on to the next setting.
    if (sum >= setting.m_lowerEffortValue && sum <= setting.m_upperEffortValue) return items;
  }
  return {};
}

OrdersQueueManager::MergePaths OrderSolver2::BuildExcludedMergePaths(const OrderGenerationSettings& setting,
                                                                     Rules rules) const {
  // The rules loosen step by step: the first two exclude recent paths and those of active orders,
  // DisableDifficulties keeps just the recent ones, and the last excludes nothing.
  if (rules == Rules::DisableLastUsedPath) return {};
  OrdersQueueManager::MergePaths paths =
      m_orderManager.queueManager().GetLastUsedMergePathsForDifficulty(setting.m_difficulty);
  // Cuts the list to its first entries and never lengthens it, which would add null paths. Of 4
  // paths a setting of 2 keeps two, a setting of 9 keeps all four and a negative one keeps none.
  paths.resize(std::min(paths.size(), size_t(std::max(0, setting.m_ignorePreviousNumPaths))));
  if (rules == Rules::DisableDifficulties) return paths;
  for (const Ref<ExclusionDifficulty>& entry : setting.m_difficultyToExcludeFrom) {
    if (!entry) continue;
    const auto active = m_orderManager.GetActiveMergePathsForDifficulty(entry->m_difficulty);
    paths.insert(paths.end(), active.begin(), active.end());
  }
  return paths;
}

OrderSolver2::Records OrderSolver2::BuildPotentialRecords(const OrderGenerationSettings& setting,
                                                          Rules rules) const {
  auto& progress = Injection::Need<GameplayModel>();
  // An empty list means that every path is welcome, whether the rules dropped the setting's own
  // list or it had none.
  const auto potential = rules == Rules::UseEverything ? ExtractValues(setting.m_potentialMergePaths)
                                                       : OrdersQueueManager::MergePaths();
  const OrdersQueueManager::MergePaths excluded = BuildExcludedMergePaths(setting, rules);

  // The highest level that can be asked for: one more than the player ever made.
  std::unordered_map<const MergePath*, int32_t> highestLevels;
  const auto highestLevel = [&](const MergePath& path) {
    // Worked out once for each path and then remembered. A path that isn't permitted keeps -1,
    // which shuts out its items from level 0 up. If the best item made on a permitted path has
    // level 4, items up to level 5 pass.
    const auto [entry, isNew] = highestLevels.try_emplace(&path, -1);
    GameplayMergePathDefinition* definition = path.definition.get();
    if (isNew && definition && (potential.empty() || contains(potential, definition)) &&
        !contains(excluded, definition)) {
      entry->second = progress.itemDiscovery().HighestLevelCreatedItemForPath(*definition) + 1;
    }
    return entry->second;
  };

  Records records;
  const auto& efforts = Injection::Need<ItemEffortModel>();
  const auto& mergeModel = Injection::Need<GameMergeModel>();
  for (const auto& [id, record] : efforts.EffortRecords()) {
    const GameEntityDefinition* item = record.definition.get();
    // An item above the upper end would break the range even alone, so it is dropped early. There
    // is no lower limit here, because several small items can add up.
    if (!item || record.GetEffortFromSetting(setting.m_type) > setting.m_upperEffortValue) continue;
    const MergePath* path = mergeModel.GetPath(*item);
    if (!path || path->GetLevelNumber(*item) > highestLevel(*path)) continue;
    const auto* target = item->GetComponentDefinition<CustomerTargetComponent::Definition>();
    // These point at the effort model's own records, so the list is for use at once and not for
    // keeping. Items without a customer cost above zero can't be asked for.
    if (target && target->m_cost > 0) records.push_back(&record);
  }
  // The order matters to closest(), which takes the first of equally near records and so the
  // easier one. Both must measure by the setting's effort type.
  std::ranges::sort(records, {}, [&](const ItemEffortRecord* record) {
    return record->GetEffortFromSetting(setting.m_type);
  });
  return records;
}

}  // namespace mirrowen
