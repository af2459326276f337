#pragma once

#include <functional>

#include "content/data/shops/ShopDefinition.h"
#include "engine/Time.h"
#include "meta/map/MetaItemPreviewRunner.h"

namespace mirrowen {

class AbstractQueueItem;
class RewardItemShopItem;

// The shop of an event, which sells decorations for the town. Whoever opens one makes it.
class TokenShopManager final : public Object {
 public:
  // What takes the price and gives the decoration. It returns what the player sees of that, or null.
  using Buy = std::function<Ref<AbstractQueueItem>()>;

  void Initialize(const SectionShopDefinition& shop) { m_shopDefinition = &shop; }

  static DateTime GetNextDailyTimeRefresh();
  static DateTime GetNextWeeklyTimeRefresh();

  // Shows the decoration in its place, where the player decides. What has no place in town isn't shown.
  void BeginMetaItemFlow(const RewardItemShopItem& item, int32_t cost, bool canAfford, Buy buy);

 private:
  void OnPreviewCancelled();
  void OnPreviewItemSuccess();

  Weak<const SectionShopDefinition> m_shopDefinition;
  const Ref<MetaItemPreviewRunner> m_previewRunner = make<MetaItemPreviewRunner>();
  Buy m_buy;
};

}  // namespace mirrowen
