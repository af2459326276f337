#include "meta/map/PrizePreview.h"

#include <utility>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/RewardOverrideComponents.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

const ShopItemDefinitionUpgradeOption* townPrizeAmong(const Rewards& rewards) {
  for (const Ref<RewardItem>& item : rewards) {
    const auto* look = dynamic_cast<const RewardItemShopItem*>(item.get());
    if (look) return dynamic_cast<const ShopItemDefinitionUpgradeOption*>(look->m_shopItem.value());
  }
  return nullptr;
}

PrizePreview::~PrizePreview() { end(); }

MetaItemPreviewData PrizePreview::dataOf(const ShopItemDefinitionUpgradeOption& prize,
                                         const LiveOpEventDefinition& event,
                                         const std::string& trackingSource) {
  MetaItemPreviewData data;
  data.shopItem = &prize;
  data.itemName = Loc::Translate(prize.m_name);
  data.canBuy = true;
  data.trackingSource = trackingSource;
  data.trackingItemName = prize.m_Id;
  const auto* component = event.GetComponent<MetaItemPreviewPopupReferenceComponent>();
  VeskAssetReferenceWrapper* popup = component ? component->GetMetaItemPreviewPopup() : nullptr;
  data.previewDisplayTemplate = popup ? assetGuid(Ref(popup)) : guidOfPath("templates/PrizePreviewPopup");
  return data;
}

void PrizePreview::show(const MetaItemPreviewData& data) {
  end();
  m_runner = make<MetaItemPreviewRunner>();
  m_runner->onCancel.add(*this, [this](const std::string&, int32_t) { end(); });
  m_runner->Configure(data);
  m_runner->Start();
}

void PrizePreview::end() {
  if (const Ref<MetaItemPreviewRunner> runner = std::exchange(m_runner, nullptr)) runner->Cleanup();
}

}  // namespace mirrowen
