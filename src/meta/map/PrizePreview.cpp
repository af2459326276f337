/*
 * Wraps a preview runner so that each preview is cleaned up once, however it ends. show starts a
 * runner; a cancel, the destructor, a cancelled queue item or the loss of the town all lead to
 * end, which gives the town back and raises onEnd. PrizeInTown makes this a queue step by turning
 * onEnd into its own End.
 */
#include "meta/map/PrizePreview.h"

#include <utility>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/RewardOverrideComponents.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "foundation/Injection.h"
#include "meta/map/MapManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryProgressionTimeline.h"

namespace mirrowen {

const ShopItemDefinitionUpgradeOption* townPrizeAmong(const Rewards& rewards) {
  for (const Ref<RewardItem>& item : rewards) {
    const auto* shopItem = dynamic_cast<const RewardItemShopItem*>(item.get());
    const auto* look =
        shopItem ? dynamic_cast<const ShopItemDefinitionUpgradeOption*>(shopItem->m_shopItem.value())
                 : nullptr;
    if (look) return look;
  }
  return nullptr;
}

PrizePreview::~PrizePreview() {
  // Whoever listened may be going away too, so nobody is told any more; end still has to give the
  // town back.
  onEnd.clear();
  end();
}

MetaItemPreviewData PrizePreview::dataOf(const ShopItemDefinitionUpgradeOption& prize,
                                         const LiveOpEventDefinition& event,
                                         const std::string& trackingSource) {
  const auto* component = event.GetComponent<MetaItemPreviewPopupReferenceComponent>();
  VeskAssetReferenceWrapper* popup = component ? component->GetMetaItemPreviewPopup() : nullptr;
  // An event without the component, or whose component names no popup, gets the common template.
  auto data = MetaItemPreviewData::Of(
      prize, popup ? assetGuid(Ref(popup)) : guidOfPath("templates/PrizePreviewPopup"), trackingSource);
  data.canBuy = true;
  return data;
}

MetaItemPreviewData PrizePreview::dataOfGiven(const ShopItemDefinitionUpgradeOption& prize,
                                              const std::string& trackingSource) {
  const MapUpgradeDefinition* const place = prize.m_upgrade.value();
  const auto* const progression = Injection::Get<ProgressionManager>();
  const StoryProgressionTimeline* const story = progression ? progression->storyProgressionPath() : nullptr;
  // Without a progression manager or a story path this is false, and the popup for a plain prize
  // is used.
  const bool isSwap = place && story && story->IsUpgradeUnlockedByStory(*place);
  auto data = MetaItemPreviewData::Of(
      prize, guidOfPath(isSwap ? "templates/TownSwapPopup" : "templates/TownPrizePopup"), trackingSource);
  data.isPremium = data.isGiven = true;
  return data;
}

void PrizePreview::show(const MetaItemPreviewData& data) {
  end();
  m_runner = make<MetaItemPreviewRunner>();
  // Listening to onCancel is enough, since a popup closed by a confirmation says it too. It is
  // attached before Start, which may cancel at once.
  m_runner->onCancel.add(*this, [this](const std::string&, int32_t) { end(); });
  m_runner->Configure(data);
  m_runner->Start();
}

void PrizePreview::end() {
  // Emptied before Cleanup, because closing the popup there can cancel and lead back here; that
  // second call finds null and leaves. The local reference keeps the runner alive until Cleanup is
  // done.
  const Ref<MetaItemPreviewRunner> runner = std::exchange(m_runner, nullptr);
  if (!runner) return;
  runner->Cleanup();
  onEnd.raise();
}

PrizeInTown::PrizeInTown(const ShopItemDefinitionUpgradeOption& prize, const std::string& trackingSource)
    : m_data(PrizePreview::dataOfGiven(prize, trackingSource)) {}

void PrizeInTown::Execute() {
  // Events also run where no town is shown, and the game may be built anew before or while a prize is shown.
  auto* const map = Injection::Get<MapManager>();
  if (!map || map->isDestroyed()) return End();
  // Set before show: a preview that can't start ends within that call, and the queue would
  // otherwise wait for good.
  m_preview->onEnd.set(*this, [this] { End(); });
  map->onDestroy.add(*this, [this] { m_preview->end(); });
  m_preview->show(m_data);
}

}  // namespace mirrowen
