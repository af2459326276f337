#pragma once

#include "content/data/rewards/RewardItem.h"
#include "foundation/ExecutionQueue.h"
#include "meta/map/MetaItemPreviewRunner.h"

namespace mirrowen {

class LiveOpEventDefinition;

// The first of them that changes how the town looks; null for none.
const ShopItemDefinitionUpgradeOption* townPrizeAmong(const Rewards& rewards);

// Shows what a prize or a purchase brings to the town in its place there. It ends with whoever holds it.
class PrizePreview final : public Object {
 public:
  ~PrizePreview() override;

  // The town has its look back, and the player goes on.
  Event<> onEnd;

  // Of an event: in the popup that it has for this, if any.
  static MetaItemPreviewData dataOf(const ShopItemDefinitionUpgradeOption& prize,
                                    const LiveOpEventDefinition& event,
                                    const std::string& trackingSource);
  // Of what has just become the town's: everybody cheers.
  static MetaItemPreviewData dataOfGiven(const ShopItemDefinitionUpgradeOption& prize,
                                         const std::string& trackingSource);
  // One that still runs gives the town back first.
  void show(const MetaItemPreviewData& data);
  void end();

 private:
  Ref<MetaItemPreviewRunner> m_runner;
};

// What has just become the town's, as a step of any queue: it ends once the player has looked at it.
class PrizeInTown final : public AbstractQueueItem {
 public:
  PrizeInTown(const ShopItemDefinitionUpgradeOption& prize, const std::string& trackingSource);

 private:
  void Execute() override;
  void OnCancel() override { m_preview->end(); }

  const MetaItemPreviewData m_data;
  const Ref<PrizePreview> m_preview = make<PrizePreview>();
};

}  // namespace mirrowen
