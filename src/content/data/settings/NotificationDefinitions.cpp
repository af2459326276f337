/*
 * Numbers the fields of the notifications.
 */
#include "content/data/settings/NotificationDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The text has 0 and the title 1, the same order as the members in the class.
MIRROWEN_FIELDS(AbstractNotification,
                FIELD(0, m_notificationText),
                FIELD(1, m_notificationTitle))

MIRROWEN_FIELDS(TimeRelativeNotification,
                FIELD(1, m_relativePoint),
                FIELD(2, m_relativeTime))

MIRROWEN_UNION(AbstractNotificationInheritance)  // DRAFT

}  // namespace mirrowen
