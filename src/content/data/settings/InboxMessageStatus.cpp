#include "content/data/settings/InboxMessageStatus.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(InboxMessageStatus,
                FIELD(0, m_id),
                FIELD(1, m_read),
                FIELD(2, m_claimed),
                FIELD(3, m_firstInteractionDate),
                FIELD(4, m_lastSeenOnBackend))

MIRROWEN_FIELDS(PlayerInboxMessagesStatus, FIELD(0, m_messagesStatus))

}  // namespace mirrowen
