#include "meta/hud/RewardImageDisplay.h"

#include "board/managers/IBoardManager.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(RewardImageDisplay, Component, (m_image, m_amount, m_tile))
COMPONENT_TYPE(RewardsPanel, Component, (m_cell))

void RewardImageDisplay::Clear() {
  if (m_image) m_image->Clear();
  if (m_amount) m_amount->m_text.clear();
}

bool RewardImageDisplay::HasItems() const { return m_image && m_image->isSet(); }

void RewardImageDisplay::show(const Ref<VeskAssetReferenceWrapper>& picture, const char* tileStyle) {
  if (m_tile) m_tile->m_style = tileStyle;
  if (m_image && picture) m_image->Show(assetGuid(picture));
}

void RewardImageDisplay::SetReward(const RewardTypeSettings& settings) { show(settings.m_icon, "tile"); }

void RewardImageDisplay::SetReward(CurrencyId currency) {
  const CurrencyDatabase* content = CMS::currency();
  if (!content) return;
  const RewardTypeSettings* settings = content->m_defaultRewardSetting.value();
  for (const CurrencyMapping* mapping : ExtractValues(content->m_currencyMappings)) {
    if (mapping && mapping->m_currencyId == currency && mapping->m_rewardSettings.value()) {
      settings = mapping->m_rewardSettings.value();
    }
  }
  if (settings) show(settings->m_icon, currency == CurrencyId::Gems ? "tileBlue" : "tile");
}

void RewardImageDisplay::SetGameEntity(const GameEntityDefinition& item) {
  const auto* view = item.GetComponentDefinition<ViewTemplateComponent::Definition>();
  if (view) show(view->m_template, "tileLilac");
}

static const PackDefinition* packOf(const RewardItem& reward) {
  if (const auto* pack = dynamic_cast<const RewardItemCollectionPack*>(&reward)) return pack->m_pack.value();
  const auto* gift = dynamic_cast<const RewardItemSupportCollectionPack*>(&reward);
  return gift ? CMS::collection()->m_packs->GetById(gift->m_packId) : nullptr;
}

static VeskAssetReferenceWrapper* iconOf(const RewardItem& reward) {
  if (const auto* thing = dynamic_cast<const RewardItemShopItem*>(&reward)) {
    const auto* option = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(thing->m_shopItem.value());
    return option ? option->m_icon.get() : nullptr;
  }
  if (const auto* picture = dynamic_cast<const RewardItemGenericAsset*>(&reward)) {
    return GetSkinItemOrDefault(picture->m_skinIcon, picture->m_icon.get());
  }
  if (const auto* scene = dynamic_cast<const RewardItemCutscene*>(&reward)) return scene->m_icon.get();
  if (const auto* good = dynamic_cast<const AbstractGoodCauseRewardItem*>(&reward)) {
    return GetSkinItemOrDefault(good->m_rewardIcon, nullptr);
  }
  const auto* board =
      dynamic_cast<const RewardItemStorage*>(&reward) ? Injection::Get<IDefaultBoardManager>() : nullptr;
  const auto* storage =
      board && board->definition() ? board->definition()->m_inventoryDefinition.value() : nullptr;
  return storage ? storage->m_deliverable.get() : nullptr;
}

void RewardImageDisplay::SetReward(const RewardItem& reward) {
  object().setActive(true);
  Clear();
  int32_t amount = reward.m_rewardAmount;
  if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward)) {
    SetReward(currency->Currency());
  } else if (const auto* items = dynamic_cast<const RewardItemGameEntity*>(&reward)) {
    const GameEntityDefinition* item =
        items->m_items.empty() || !items->m_items[0] ? nullptr : items->m_items[0]->GetGameEntityDefinition();
    if (item) SetGameEntity(*item);
    amount *= int32_t(items->m_items.size());  // of one kind, as a rule
  } else if (const auto* pack = packOf(reward)) {
    show(pack->m_uiTemplate, "tilePink");
  } else if (dynamic_cast<const RewardItemTipJar*>(&reward)) {
    SetReward(CurrencyId::Gems);
  } else {
    show(Ref(iconOf(reward)), "tile");
    // Nothing says what it is, so it isn't shown.
    object().setActive(HasItems());
  }
  if (m_amount && amount != 1) m_amount->m_text = std::to_string(amount);
}

void RewardsPanel::Clear() {
  for (SceneObject* cell : m_cells) cell->destroy();
  m_cells.clear();
}

RewardImageDisplay* RewardsPanel::addCell() {
  if (!m_cell) return nullptr;
  RewardImageDisplay* cell = m_cell.instantiate(object());
  m_cells.push_back(&cell->object());
  return cell;
}

void RewardsPanel::SetRewards(const Rewards& rewards) {
  Clear();
  for (const Ref<RewardItem>& reward : rewards) {
    if (RewardImageDisplay* cell = reward ? addCell() : nullptr) cell->SetReward(*reward);
  }
}

void RewardsPanel::SetItems(const std::vector<GameEntityDefinition*>& items) {
  Clear();
  for (const GameEntityDefinition* item : items) {
    if (RewardImageDisplay* cell = item ? addCell() : nullptr) cell->SetGameEntity(*item);
  }
}

}  // namespace mirrowen
