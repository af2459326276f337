/*
 * Numbers the fields of the inbox settings, tags and icons, and decides when a message has run
 * out.
 */
#include "content/data/settings/InboxSettings.h"

#include "content/data/settings/InboxMessageStatus.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers don't follow the lines: 7 stands between 4 and 5. Keep each number with its member.
MIRROWEN_FIELDS(InboxSettings,
                FIELD(0, m_popup),
                FIELD(1, m_entrypoint),
                FIELD(2, m_messagePopup),
                FIELD(3, m_timeBeforeReadMessageExpires),
                FIELD(4, m_timeBeforeUnreadMessageExpires),
                FIELD(7, m_timeBeforeMissingBackendMessageExpires),
                FIELD(5, m_ctaGoToUrlLocalisation),
                FIELD(6, m_ctaClaimLocalisation))

MIRROWEN_FIELDS(InboxTagDefinition, FIELD(1, m_prefab))

MIRROWEN_FIELDS(InboxIconDefinition, FIELD(1, m_iconPrefab), FIELD(2, m_iconBigPrefab))

bool InboxSettings::HasExpired(const InboxMessageStatus& status, DateTime sent, DateTime now) const {
  // A span of 7 days ends a message read on day 3 on day 10, whenever it was sent. The exact
  // moment already counts as expired.
  return status.m_read ? now - status.m_firstInteractionDate >= m_timeBeforeReadMessageExpires
                       : now - sent >= m_timeBeforeUnreadMessageExpires;
}

}  // namespace mirrowen
