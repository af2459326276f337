/*
 * Works out how likely an item is to come as a bubble and keeps the purchases that raise that
 * chance. RegisterPurchase adds to the history in the saved state, and the chances are worked out
 * from it anew at each question through eachPurchase. GetSpawnChanceForItem joins the chance for
 * the price, the chance for the merge path and a bonus for hard orders, and falls back to the
 * item's own spawner when the settings do not cover its path.
 */
#include "board/managers/BonusItemManager.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/SpeedupSolver.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/orders/OrderSlots.h"
#include "foundation/Injection.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {
namespace {

constexpr TimeSpan chainTime(10 * TimeSpan::TicksPerSecond);

// What opening a bubble with the item costs; null for an item that never comes in one.
const CurrencyAmount* openingCost(const GameEntityDefinition& item) {
  const auto* spawner = item.GetComponentDefinition<BonusItemSpawnerComponent::Definition>();
  return spawner ? spawner->m_openingCost.get() : nullptr;
}

// The first line that covers the cost; the last one covers all above.
const GemPriceChance* lineFor(const BonusItemSettings& settings, int32_t cost) {
  // Needs the lines in ascending order of threshold. With 10, 25 and 50, a cost of 12 or 25 gets
  // the line of 25, and 80 gets that of 50.
  const auto& lines = settings.m_gemPriceChanceData;
  const auto found =
      std::ranges::find_if(lines, [&](const auto& line) { return line->m_costThreshold >= cost; });
  return lines.empty() ? nullptr : found == lines.end() ? lines.back().get() : found->get();
}

}  // namespace

const BonusItemSettings* BonusItemManager::settings() const {
  return m_manager ? m_manager->bubbleSettings() : nullptr;
}

// Gives visit each purchase with its age until it returns false. Entries that lead to no item
// definition are skipped.
template <class F>
void BonusItemManager::eachPurchase(F visit) const {
  if (!m_model) return;
  const DateTime now = boardNow();
  for (const Ref<BonusItemPurchaseDto>& purchase : m_model->bonusItem().purchaseHistory()) {
    const auto* item =
        purchase ? GameEntityDtoUtil::FindGameEntityDefinition(purchase->m_gameEntity.get()) : nullptr;
    if (item && !visit(*item, now - purchase->m_purchaseDate)) return;
  }
}

BonusItemManager::SpawnData BonusItemManager::gemChance(const BonusItemSettings& settings,
                                                        int32_t cost) const {
  const GemPriceChance* line = lineFor(settings, cost);
  if (!line) return {};
  SpawnData data{line->m_spawnChance, 0};
  eachPurchase([&](const GameEntityDefinition& item, TimeSpan age) {
    const CurrencyAmount* price = openingCost(item);
    // Purchases count when they fall on the same line: with thresholds 10, 25 and 50, items of 12
    // and 20 raise each other's chance, one of 30 does not. A bonus of 5 and two such purchases
    // give 10.
    if (age <= settings.m_gemPricePurchaseSpan && price && lineFor(settings, price->m_amount) == line) {
      data.bonusChance += settings.m_gemPricePurchaseBonus;
    }
    return true;
  });
  return data;
}

BonusItemManager::SpawnData BonusItemManager::pathChance(const BonusItemSettings& settings,
                                                         const GameplayMergePathDefinition& path) const {
  const auto line = std::ranges::find_if(
      settings.m_itemPathChanceData, [&](const auto& line) { return line->m_mergePath.value() == &path; });
  // -1 means that the path has no line, which differs from a chance of 0: the caller then turns to
  // the spawner.
  if (line == settings.m_itemPathChanceData.end()) return {-1, 0};
  SpawnData data{(*line)->m_spawnChance, 0};
  eachPurchase([&](const GameEntityDefinition& item, TimeSpan age) {
    // A purchase of any level of the path counts.
    if (age <= settings.m_itemPathPurchaseSpan && path.GetLevelForDefinition(&item) >= 0) {
      data.bonusChance += settings.m_itemPathPurchaseBonus;
    }
    return true;
  });
  return data;
}

BonusItemManager::BonusItemChance BonusItemManager::GetSpawnChanceForItem(const GameEntity& item) const {
  BonusItemChance result;
  const auto* spawner = item.find<BonusItemSpawnerComponent>();
  const BonusItemSettings* chances = settings();
  if (chances && FeatureModel::IsFeatureActive(GameFeature::Core2_Bubbles2)) {
    const auto price = Injection::Need<ISpeedupSolver>().GetBubbleBurstCostForEntity(item);
    // An item without a price keeps the untouched result and does not fall back to its spawner.
    if (!price) return result;
    const auto* place = item.find<MergeLevelComponent>();
    const auto* path = place && place->path ? place->path->definition.get() : nullptr;
    const SpawnData ofPath = path ? pathChance(*chances, *path) : SpawnData{-1, 0};
    if (ofPath.baseChance >= 0) {
      result.gem = gemChance(*chances, price->cost);
      result.path = ofPath;
      if (const AbstractOrdersManager* orders = m_manager->orders()) {
        const auto biasOf = [&](OrderSlotDifficulty difficulty, float bonus) {
          // path cannot be null here, so a null answer from the orders is not taken for a match.
          return orders->GetHardestRequiredMergePathForOrderDifficulty(difficulty) == path ? bonus : 0;
        };
        result.orderBias = biasOf(OrderSlotDifficulty::hard, chances->m_hardOrderBonus) +
                           biasOf(OrderSlotDifficulty::veryHard, chances->m_veryHardOrderBonus);
      }
      // The limit rises with the base chance of the price line but not with the bonuses. A limit
      // of 30 and a base of 10 allow 40; a bias of 5 with chances of 15 and 25 makes 45 and is cut
      // to 40.
      result.chance = std::min(chances->m_maxSpawnChance + result.gem.baseChance,
                               result.orderBias + result.gem.spawnChance() + result.path.spawnChance());
      return result;
    }
  }
  if (spawner) result.chance = spawner->spawnChance();
  return result;
}

bool BonusItemManager::IsBubbleChainActiveForItem(const GameEntity& item) const {
  const BonusItemSettings* chances = settings();
  const auto* place = item.find<MergeLevelComponent>();
  if (!chances || !chances->m_enableBubbleChain || !place || !place->path ||
      !FeatureModel::IsFeatureActive(GameFeature::Core2_Bubbles2)) {
    return false;
  }
  // An item of level 4 looks for a purchase of level 3. At level 0 there is nothing below, and the
  // chain stays inactive.
  const GameEntityDefinition* below = place->path->GetDefinitionAtLevel(place->level - 1);
  bool isActive = false;
  eachPurchase([&](const GameEntityDefinition& bought, TimeSpan age) {
    if (age <= chainTime && below) isActive = bought.id() == below->id();
    // The search stops at the first match or the first purchase older than ten seconds, so recent
    // ones have to come first in the history.
    return age <= chainTime && !isActive;
  });
  return isActive;
}

void BonusItemManager::RegisterPurchase(const GameEntityDefinition& item) {
  // Items without an opening cost are not recorded and so raise no chance.
  if (m_model && openingCost(item)) {
    m_model->bonusItem().RegisterPurchase(GameEntityDtoUtil::CreateGameEntityDto(item), boardNow());
  }
}

// Asking with the threshold itself as the cost finds the same line again, as long as thresholds
// rise without repeats. The feature switch is not looked at here or in PathChances.
std::vector<std::pair<int32_t, BonusItemManager::SpawnData>> BonusItemManager::GemChances() const {
  std::vector<std::pair<int32_t, SpawnData>> chances;
  if (!settings()) return chances;
  for (const Ref<GemPriceChance>& line : settings()->m_gemPriceChanceData)
    chances.emplace_back(line->m_costThreshold, gemChance(*settings(), line->m_costThreshold));
  return chances;
}

std::vector<std::pair<const GameplayMergePathDefinition*, BonusItemManager::SpawnData>>
BonusItemManager::PathChances() const {
  std::vector<std::pair<const GameplayMergePathDefinition*, SpawnData>> chances;
  if (!settings()) return chances;
  for (const Ref<ItemPathChance>& line : settings()->m_itemPathChanceData) {
    const GameplayMergePathDefinition* path = line->m_mergePath.value();
    if (path) chances.emplace_back(path, pathChance(*settings(), *path));
  }
  return chances;
}

}  // namespace mirrowen
