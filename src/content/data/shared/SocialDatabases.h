/*
 * Declares a gift link as a record that only holds data, with its rewards, its limits and the
 * popups for four claim results. It has no logic of its own, so neither the activation limit nor
 * the expiry date is enforced here.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class RewardDefinition;

class GiftLinkDefinition;

class GiftLinkDefinition : public VeskTableItem {
 public:
  VeskItemReference<GiftLinkDefinition> m_baseDefinition;
  std::string m_shareLink;
  std::vector<Ref<RewardDefinition>> m_rewards;  // DRAFT absent: per
  int32_t m_activationLimit = 0;
  DateTime m_expiryDate;  // DRAFT absent: the minimum date
  Ref<VeskAssetReferenceWrapper> m_rewardClaimedPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardExpiredPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardOutOfStockPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardAlreadyClaimedPopup;
  MIRROWEN_RECORD(GiftLinkDefinition, VeskTableItem)
};

}  // namespace mirrowen
