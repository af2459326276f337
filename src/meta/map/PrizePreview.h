#pragma once

#include "content/data/rewards/RewardItem.h"
#include "meta/map/MetaItemPreviewRunner.h"

namespace mirrowen {

class LiveOpEventDefinition;

// The first of them that changes how the town looks; null for none.
const ShopItemDefinitionUpgradeOption* townPrizeAmong(const Rewards& rewards);

// Shows what a prize or a purchase brings to the town in its place there. It ends with whoever holds it.
class PrizePreview final : public Object {
 public:
  ~PrizePreview() override;

  // Of an event: in the popup that it has for this, if any.
  static MetaItemPreviewData dataOf(const ShopItemDefinitionUpgradeOption& prize,
                                    const LiveOpEventDefinition& event,
                                    const std::string& trackingSource);
  // One that still runs gives the town back first.
  void show(const MetaItemPreviewData& data);

 private:
  void end();

  Ref<MetaItemPreviewRunner> m_runner;
};

}  // namespace mirrowen
