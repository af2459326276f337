/*
 * Keeps the chosen option of each place in the player's save and works out which places the town
 * shows. A recorded choice goes into the save first and is then announced through the event. The
 * shown places are not stored: they are gathered anew on each call from the story and the shop.
 * Remembered earlier choices and ignored places live only in this object, apart from the save.
 */
#include "meta/story/MapUpgradeManager.h"

#include <algorithm>

#include "content/data/map/MapUpgradeDefinitions.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/MapSaveRecords.h"

namespace mirrowen {

// May be null, so each caller tests it before asking the story anything.
static const StoryProgressionTimeline* story() {
  return Injection::Need<ProgressionManager>().storyProgressionPath();
}

// Records of places that content no longer has stay in the save: they may come back.
static MapUpgradeRecordDto* find(const MapUpgradeDefinition& upgrade) {
  const auto& records = Injection::Need<PlayerModel>().mapUpgrades.GetUpgradeRecords();
  // An older version may have written a place twice: the last record counts.
  const auto record = std::find_if(
      records.rbegin(), records.rend(), [&](const auto& r) { return r->m_upgrade == upgrade.guid(); });
  return record == records.rend() ? nullptr : record->get();
}

// Changes the record that find picks, or appends one for a place without any, so choosing again
// adds no second record.
void MapUpgradeManager::RecordMapUpgradeResult(const MapUpgradeDefinition& upgrade, int32_t selectedIndex) {
  MapUpgradeModel& saved = Injection::Need<PlayerModel>().mapUpgrades;
  auto records = saved.GetUpgradeRecords();
  MapUpgradeRecordDto* record = find(upgrade);
  if (!record) {
    record = records.emplace_back(make<MapUpgradeRecordDto>()).get();
    record->m_upgrade = upgrade.guid();
  }
  record->m_selectedIndex = selectedIndex;
  saved.UpdateUpgradeRecords(std::move(records));
  // Raised after the save has the new index, so a listener that looks the choice up gets the new
  // one.
  onMapUpgradeAddedOrUpdate.raise(upgrade);
}

// A place whose option isn't the player's to select gives 0, even if a record holds another index.
int32_t MapUpgradeManager::LookupSelectedIndexForUpgrade(const MapUpgradeDefinition& upgrade) const {
  const MapUpgradeRecordDto* record = find(upgrade);
  return record && upgrade.IsPlayerSelected() ? record->m_selectedIndex : 0;
}

int32_t MapUpgradeManager::CachePreviousSelectionForUpgrade(const MapUpgradeDefinition& upgrade) {
  const ItemShopManager& shop = Injection::Need<ItemShopManager>();
  const bool isUnlocked =
      (story() && story()->IsUpgradeUnlockedByStory(upgrade)) || shop.IsUpgradeUnlockedByPurchase(upgrade);
  // The lookup alone can't tell a locked place from one with the first option, as both give 0. So
  // a locked place is stored as -1, while an unlocked one with option 2 recorded is stored as 2.
  return m_previousSelections[upgrade.m_Id] = isUnlocked ? LookupSelectedIndexForUpgrade(upgrade) : -1;
}

int32_t MapUpgradeManager::GetPreviousSelectionForUpgrade(const MapUpgradeDefinition& upgrade) const {
  const auto selection = m_previousSelections.find(upgrade.m_Id);
  // Nothing remembered gives 0, not the -1 of a place that was locked when it was remembered.
  return selection == m_previousSelections.end() ? 0 : selection->second;
}

bool MapUpgradeManager::IsUpgradeVariantUnlockedByStory(const MapUpgradeOption& option) const {
  return story() && story()->IsUpgradeVariantUnlockedByStory(option);
}

std::vector<MapUpgradeDefinition*> MapUpgradeManager::GenerateActiveUpgradeList() const {
  std::vector<MapUpgradeDefinition*> active;
  const auto add = [&](MapUpgradeDefinition& upgrade) {
    // A place may be unlocked by both the story and a purchase, but is listed once, where the
    // story put it.
    const bool isListed = contains(active, &upgrade);
    if (!isListed && !m_ignoredUpgrades.contains(&upgrade)) active.push_back(&upgrade);
  };
  if (story()) {
    for (const auto& [upgrade, node] : story()->upgradeToNodeMap()) {
      if (story()->IsUpgradeUnlockedByStory(*upgrade)) add(*upgrade);
    }
  }
  if (const ItemShopManager* shop = Injection::Get<ItemShopManager>()) {
    for (MapUpgradeDefinition* upgrade : shop->unlockedMapUpgrades()) add(*upgrade);
  }
  return active;
}

void MapUpgradeManager::UnIgnoreMapUpgrade(const MapUpgradeDefinition& upgrade) {
  const auto ignored = m_ignoredUpgrades.find(&upgrade);
  // Erasing by iterator takes out one entry; erasing by key would take out all of them. A place
  // ignored twice and let back once is still left out.
  if (ignored != m_ignoredUpgrades.end()) m_ignoredUpgrades.erase(ignored);
}

}  // namespace mirrowen
