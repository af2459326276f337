#pragma once

#include "content/data/rewards/RewardItem.h"
#include "meta/map/MetaItemPreviewRunner.h"

namespace mirrowen {

class ILiveOpEvent;

// The first of them that changes how the town looks; null for none.
const ShopItemDefinitionUpgradeOption* townPrizeAmong(const Rewards& rewards);

// Shows what an event brings to the town in its place there. It ends with the popup that holds it.
class PrizePreview final : public Object {
 public:
  ~PrizePreview() override;

  // In the popup that the event has for it, if any.
  static MetaItemPreviewData dataOf(const ShopItemDefinitionUpgradeOption& prize,
                                    const ILiveOpEvent& event,
                                    const std::string& trackingSource);
  // One that still runs gives the town back first.
  void show(const MetaItemPreviewData& data);

 private:
  void end();

  Ref<MetaItemPreviewRunner> m_runner;
};

}  // namespace mirrowen
