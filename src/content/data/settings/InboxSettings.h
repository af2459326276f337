#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Time.h"

namespace mirrowen {

class EntrypointDefinition;
class InboxMessageStatus;

class InboxSettings : public VeskItem {
 public:
  // Messages last for some time after they were sent, those that were read after they were first opened.
  bool HasExpired(const InboxMessageStatus& status, DateTime sent, DateTime now) const;

  Ref<VeskAssetReferenceWrapper> m_popup;
  VeskItemReference<EntrypointDefinition> m_entrypoint;
  Ref<VeskAssetReferenceWrapper> m_messagePopup;
  TimeSpan m_timeBeforeReadMessageExpires;
  TimeSpan m_timeBeforeUnreadMessageExpires;
  TimeSpan m_timeBeforeMissingBackendMessageExpires;
  LocString m_ctaGoToUrlLocalisation;
  LocString m_ctaClaimLocalisation;
  MIRROWEN_RECORD(InboxSettings, VeskItem)
};

// A marker on a message in the list: "reward" on those with unclaimed gifts.
class InboxTagDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_prefab;
  MIRROWEN_RECORD(InboxTagDefinition, VeskTableItem)
};

class InboxIconDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_iconPrefab;
  Ref<VeskAssetReferenceWrapper> m_iconBigPrefab;
  MIRROWEN_RECORD(InboxIconDefinition, VeskTableItem)
};

}  // namespace mirrowen
