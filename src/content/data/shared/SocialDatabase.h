/*
 * Describes gift links and the database whose single table holds them. A link carries its rewards,
 * its limits and a popup for each of four claim results, and it can name another link as its base.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class RewardDefinition;

// A link that gives a present to the first players who open it. The backend counts them.
class GiftLinkDefinition : public VeskTableItem {
 public:
  VeskItemReference<GiftLinkDefinition> m_baseDefinition;
  std::string m_shareLink;
  std::vector<Ref<RewardDefinition>> m_rewards;
  // Only stored here; this class neither counts activations nor compares them with the limit.
  int32_t m_activationLimit = 0;
  DateTime m_expiryDate;
  Ref<VeskAssetReferenceWrapper> m_rewardClaimedPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardExpiredPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardOutOfStockPopup;
  Ref<VeskAssetReferenceWrapper> m_rewardAlreadyClaimedPopup;
  MIRROWEN_RECORD(GiftLinkDefinition, VeskTableItem)
};

class SocialDatabase : public VeskDatabase {
 public:
  explicit SocialDatabase(std::string id = "SocialDatabase") : VeskDatabase(std::move(id)) {}

  // Added while the database is constructed, once the base class has received its id.
  const Ref<VeskTable<GiftLinkDefinition>> m_giftLinks = addTable<GiftLinkDefinition>("giftLinks");
  MIRROWEN_RECORD(SocialDatabase, VeskDatabase)
};

}  // namespace mirrowen
