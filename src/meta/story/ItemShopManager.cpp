/*
 * Keeps track of which shop items the player owns and what owning them opens on the map. Purchases
 * live in the save, while the list of unlocked upgrades is held only in memory and rebuilt from
 * them by Initialize. Rewards and support gifts take the same path as a purchase, through
 * grantItem to PurchaseItem. Initialize has to come first, because it also gives old records the
 * ids by which ownership is checked.
 */
#include "meta/story/ItemShopManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/shared/ContentDatabase.h"
#include "economy/RewardsManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/MetaPriorityManager.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/ItemShopRecords.h"
#include "services/WalletEventData.h"
#include "shell/IMetaReloader.h"

namespace mirrowen {

// Older saves know their items by guid.
static ShopItemDefinition* findItem(const ItemShopPurchaseRecordDto& purchase) {
  if (!CMSService::IsRunning()) return nullptr;
  // A blank id marks a record that has only a guid, which is looked up in the shared registry
  // instead of the shop table.
  return MoravelStringUtil::IsBlank(purchase.m_itemId)
             ? dynamic_cast<ShopItemDefinition*>(CMSService::SharedRegistry().GetItem(purchase.m_item))
             : CMS::content()->m_shopItems->GetById(purchase.m_itemId);
}

// What content no longer has isn't owned, but stays in the save: it may come back.
void ItemShopManager::Initialize() {
  for (const Ref<ItemShopPurchaseRecordDto>& saved :
       Injection::Need<PlayerModel>().itemShop.GetPurchasedItems()) {
    if (const ShopItemDefinition* item = findItem(*saved)) {
      // Writes the id into old records, as IsItemPurchased compares nothing else.
      saved->m_itemId = item->m_Id;
      unlock(*item);
    }
  }
  readOldAnnouncements();
}

// Older saves know them by guid, too.
void ItemShopManager::readOldAnnouncements() {
  ItemShopModel& model = Injection::Need<PlayerModel>().itemShop;
  const std::vector<Guid>& known = model.GetBackwardCompatibilitySeenAnnouncementGuids();
  // Without content the guids can't be turned into ids, so the seen list is left alone.
  if (known.empty() || !CMSService::IsRunning()) return;
  std::vector<std::string> seen;
  for (const Guid& guid : known) {
    const auto* item = dynamic_cast<const VeskTableItem*>(CMSService::SharedRegistry().GetItem(guid));
    if (item) seen.push_back(item->m_Id);
  }
  // The ids already saved are added to the translated ones, because the update gets the whole list
  // and not just the additions.
  std::ranges::copy(model.GetSeenAnnouncementIds(), std::back_inserter(seen));
  model.UpdateSeenAnnouncementIds(seen);
}

void ItemShopManager::unlock(const ShopItemDefinition& item) {
  const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(&item);
  MapUpgradeDefinition* upgrade = option ? option->m_upgrade.value() : nullptr;
  // Several items can be options of one upgrade, which is still listed only once.
  if (upgrade && !IsUpgradeUnlockedByPurchase(*upgrade)) m_unlockedMapUpgrades.push_back(upgrade);
}

void ItemShopManager::PurchaseItem(const ShopItemDefinition& item) {
  // An item already owned gets no second record, but the steps below still run, so granting an
  // owned option again selects and shows it.
  if (!IsItemPurchased(item)) {
    ItemShopModel& saved = Injection::Need<PlayerModel>().itemShop;
    auto purchases = saved.GetPurchasedItems();
    purchases.push_back(make<ItemShopPurchaseRecordDto>());
    purchases.back()->m_itemId = item.m_Id;
    saved.UpdatePurchaseRecords(std::move(purchases));
  }
  const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(&item);
  const MapUpgradeDefinition* const upgrade = option ? option->m_upgrade.value() : nullptr;
  MapUpgradeManager& upgrades = Injection::Need<MapUpgradeManager>();
  // Before the new option is recorded, while the earlier selection can still be read.
  if (upgrade) upgrades.CachePreviousSelectionForUpgrade(*upgrade);
  unlock(item);
  // Items that aren't an upgrade option, or whose upgrade is missing from content, are owned and
  // change nothing on the map.
  if (!upgrade) return;
  upgrades.RecordMapUpgradeResult(*upgrade, option->m_optionIndex);
  ShowUpgradeOption(*upgrade, option->m_optionIndex, true);
}

bool ItemShopManager::IsItemPurchased(const ShopItemDefinition& item) const {
  return std::ranges::any_of(Injection::Need<PlayerModel>().itemShop.GetPurchasedItems(),
                             [&](const auto& purchase) { return purchase->m_itemId == item.m_Id; });
}

bool ItemShopManager::IsUpgradeUnlockedByPurchase(const MapUpgradeDefinition& upgrade) const {
  return contains(m_unlockedMapUpgrades, &upgrade);
}

static void grantItem(const ShopItemDefinition* item) {
  ItemShopManager& shop = Injection::Need<ItemShopManager>();
  if (!item) return;
  shop.PurchaseItem(*item);
  const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(item);
  // A granted option is announced as a choice made, after the purchase has recorded it.
  if (option && option->m_upgrade.value()) {
    tellMeta(UpgradeChoiceMadeEvent{
        {}, option->m_upgrade.value()->m_Id, std::to_string(option->m_optionIndex), false, "initial"});
  }
}

// What the content doesn't know waits for newer one.
void addStoryRewards(RewardsManager& rewards) {
  rewards.AddKind<RewardItemShopItem>(
      [](const RewardItemShopItem& reward, const ApplyRewardData&) {
        // A reward that names no item passes and grants nothing; one whose item can't be found has
        // to wait.
        return !reward.m_shopItem.hasReference() || reward.m_shopItem.value();
      },
      [](RewardItemShopItem& reward, const ApplyRewardData&, WalletEventData&) {
        grantItem(reward.m_shopItem.value());
      });
  rewards.AddKind<RewardItemSupportShopItem>(
      [](const RewardItemSupportShopItem& gift, const ApplyRewardData&) {
        // One known id is enough to let the whole gift through.
        return std::ranges::any_of(
            gift.m_itemIds, [](const std::string& id) { return CMS::content()->m_shopItems->GetById(id); });
      },
      [](RewardItemSupportShopItem& gift, const ApplyRewardData&, WalletEventData& wallet) {
        for (const std::string& id : gift.m_itemIds) {
          if (id.empty()) continue;
          wallet.Add(id, 1);
          if (const ContentDatabase* content = CMS::content()) grantItem(content->m_shopItems->GetById(id));
        }
      });
  rewards.AddKind<RewardItemSupportProgressionAdjustment>(
      nullptr, [](RewardItemSupportProgressionAdjustment& gift, const ApplyRewardData&, WalletEventData&) {
        // An empty address moves nothing and asks for no reload.
        if (gift.m_progression.empty()) return;
        auto& story = Injection::Need<ProgressionManager>();
        story.ForceProgressionToAddress(gift.m_progression);
        // The town has been built as it was before.
        if (auto* priorities = Injection::Get<MetaPriorityManager>())
          priorities->WhenQuiet(
              story, 0, MetaIdleFlags::Idle, [] { Injection::Need<IMetaReloader>().TryReload(); });
      });
}

}  // namespace mirrowen
