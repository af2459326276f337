/*
 * Binds the fields of the general rewards, fills some of them in from a running event and
 * describes them to tools. A shop item, cutscene or skinned board item may name just an id;
 * AttemptToApplyAnyCustomDataToReward looks that id up in the event's data and writes the result
 * into the reward itself. It has to run before the reward's resolved row is used, and a false
 * result means that the reward is to be left out. The descriptions read the same members, the long
 * ones linking to the resolved row and the short ones preferring the id.
 */
#include "content/data/rewards/RewardItems.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/liveops/SeasonPassDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/settings/TimerDefinitions.h"
#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardItemFood)

MIRROWEN_FIELDS(RewardItemTimer, FIELD(1, m_timer))

MIRROWEN_FIELDS(RewardMapArea, FIELD(1, m_area))

MIRROWEN_FIELDS(RewardItemShopItem, FIELD(1, m_shopItem), FIELD(2, m_shopItemId))

MIRROWEN_FIELDS(RewardItemCutscene, FIELD(1, m_cutscene), FIELD(2, m_icon), FIELD(3, m_cutsceneRewardId))

MIRROWEN_FIELDS(RewardItemGameEntity, FIELD(1, m_items).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(RewardItemStoryCustomerItem,
                FIELD(1, m_itemLevel),
                FIELD(2, m_fallbackItem).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(RewardItemStorage, FIELD(1, m_currency))

MIRROWEN_FIELDS(RewardItemGenericAsset, FIELD(1, m_icon), FIELD(3, m_skinIcon), FIELD(2, m_flyTarget))

MIRROWEN_FIELDS(RewardItemLiveOpPoints, FIELD(1, m_LiveOpId))

MIRROWEN_FIELDS(RewardItemSeasonPremiumPass)
MIRROWEN_FIELDS(RewardItemSeasonPremiumPassPlus)
MIRROWEN_FIELDS(RewardItemSeasonExtraStorage)
MIRROWEN_FIELDS(RewardItemTipJar)

static const std::string defaultBoard = "default";

// Returned by reference, so the name has to outlive the call, hence the file-wide string. These
// two classes do not override setBoardId, so setting a board on them changes nothing.
const std::string& RewardItemStoryCustomerItem::BoardId() const { return defaultBoard; }
const std::string& RewardItemStorage::BoardId() const { return defaultBoard; }

// How the content tools link to a row.
static std::string linkTo(const VeskIdentifiedItem* row) {
  // A null row gives an empty link, "#cms[]".
  return "#cms[" + (row ? row->guid().toString() : "") + "]";
}

// Without an id the reward keeps the shop item from the content. Otherwise the first entry with
// the same guid decides: it supplies the shop item, or says that the event has none, which is the
// one case that returns false.
bool RewardItemShopItem::AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) {
  if (!m_shopItemId.value()) return true;
  for (const Ref<LiveOpShopItemDefinitionData>& entry : data.m_shopItemsData) {
    if (!entry || entry->m_shopItemId.guid() != m_shopItemId.guid()) continue;
    if (entry->m_hasNoShopItem) return false;
    m_shopItem = entry->m_shopItem;
    break;
  }
  // Tests the member and not whether an entry matched: a shop item that was set before stays and
  // passes silently. A missing one is logged, and the reward is still kept.
  if (!m_shopItem.value()) {
    Log::Error("RewardItemShopItem => Unable to set Shop Item for Id: " + m_shopItemId.rowId());
  }
  return true;
}

std::string RewardItemShopItem::GetDescriptiveString() const {
  return "ShopItem: " + linkTo(m_shopItem.value());
}

std::string RewardItemShopItem::GetShortDescriptiveString() const {
  return "ShopItem: " + (m_shopItemId.value() ? m_shopItemId.rowId() : m_shopItem.rowId());
}

// Works like the shop item's lookup, but has no case that drops the reward: it returns true on
// each path. Cutscene, icon and popup data come from the same entry, so they belong together.
bool RewardItemCutscene::AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) {
  if (!m_cutsceneRewardId.value()) return true;
  for (const Ref<LiveOpCutsceneDefinitionData>& entry : data.m_cutsceneItemsData) {
    if (!entry || entry->m_cutsceneId.guid() != m_cutsceneRewardId.guid()) continue;
    m_cutscene = entry->m_cutscene;
    m_icon = entry->m_icon;
    m_confirmationPopupData = entry->m_popupData;
    break;
  }
  if (!m_cutscene.value()) {
    Log::Error("RewardItemCutscene => Unable to set Cutscene for Id: " + m_cutsceneRewardId.rowId());
  }
  return true;
}

std::string RewardItemCutscene::GetDescriptiveString() const {
  return "CutScene: " + linkTo(m_cutscene.value());
}

std::string RewardItemCutscene::GetShortDescriptiveString() const {
  return "Cutscene: " + (m_cutsceneRewardId.value() ? m_cutsceneRewardId.rowId() : m_cutscene.rowId());
}

// Resolves each skinned item separately and leaves other board items alone. The reward is dropped
// as a whole when it has skinned items and none of them names an id: a plain item beside a skinned
// one without an id gives false, while two plain items give true.
bool RewardItemGameEntity::AttemptToApplyAnyCustomDataToReward(const LiveOpItemDefinitionsComponent& data) {
  bool hasSkinned = false, hasId = false;
  for (const Ref<LevelLayoutItem>& layoutItem : m_items) {
    auto* item = dynamic_cast<SkinnedMergePathLevelLayoutItem*>(layoutItem.get());
    if (!item) continue;
    hasSkinned = true;
    if (!item->m_mergePathId.value()) continue;
    hasId = true;
    for (const Ref<GameplayMergePathDefinitionData>& entry : data.m_gameplayMergePathItemsData) {
      if (!entry || entry->m_mergePathId.guid() != item->m_mergePathId.guid()) continue;
      // Written into the layout item that m_items refers to, not into a copy.
      item->m_mergePath = entry->m_mergePath.value();
      break;
    }
    if (!item->m_mergePath) {
      Log::Error("RewardItemGameEntity => Unable to set Gameplay Merge Path for Id: " +
                 item->m_mergePathId.rowId());
    }
  }
  return hasId || !hasSkinned;
}

static std::string nameOf(const LevelLayoutItem* item) {
  const auto level = [](const std::string& path, int32_t level) {
    // Levels are stored from 0 and shown from 1, so level 0 reads "Level 1". The wider type keeps
    // the addition from overflowing at the largest int32_t.
    return path + " - Level " + std::to_string(int64_t(level) + 1);
  };
  // Named by the event's id, which is there even before a merge path has been filled in.
  if (auto* skinned = dynamic_cast<const SkinnedMergePathLevelLayoutItem*>(item)) {
    return level(skinned->m_mergePathId.rowId(), skinned->m_level);
  }
  if (auto* path = dynamic_cast<const MergePathLevelLayoutItem*>(item)) {
    return level(path->m_mergePath.rowId(), path->m_level);
  }
  // Covers the other item types by their entity's id; a null item or one without an entity gives
  // an empty name.
  const GameEntityDefinition* entity = item ? item->GetGameEntityDefinition() : nullptr;
  return entity ? entity->id() : "";
}

std::string RewardItemGameEntity::GetDescriptiveString() const {
  if (m_items.empty()) return "Game Entity: No rewards set";
  const auto entityOf = [](const Ref<LevelLayoutItem>& item) {
    return item ? item->GetGameEntityDefinition() : nullptr;
  };
  if (m_items.size() == 1) return "Game Entity: " + linkTo(entityOf(m_items[0])) + " " + amountInMarkup();
  std::string text = "Game Entities " + amountInMarkup() + "\n";
  for (const Ref<LevelLayoutItem>& item : m_items) {
    // Items without an entity get no line here, whereas the short form writes a line for each
    // item, if need be with an empty name.
    if (const GameEntityDefinition* entity = entityOf(item)) text += " - " + linkTo(entity) + "\n";
  }
  return text;
}

std::string RewardItemGameEntity::GetShortDescriptiveString() const {
  if (m_items.empty()) return "Game Entity: No rewards set";
  const std::string amount = " x" + std::to_string(m_rewardAmount);
  if (m_items.size() == 1) return "Game Entity: " + nameOf(m_items[0].get()) + amount;
  std::string text = "Game Entities" + amount + "\n";
  for (const Ref<LevelLayoutItem>& item : m_items) text += " - " + nameOf(item.get()) + "\n";
  return text;
}

}  // namespace mirrowen
