/*
 * Describes notifications: their texts, and a time counted from a start or an end.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {


// The numbers are written out so that reordering the names can't change them.
enum class NotificationRelativePoint : int32_t {
  Start = 0,
  End = 1,
};

class AbstractNotification : public VeskItem {
 public:
  LocString m_notificationText;
  LocString m_notificationTitle;
  MIRROWEN_RECORD(AbstractNotification, VeskItem)
};

class TimeRelativeNotification : public VeskTableItem {
 public:
  // The empty braces give the value 0, which is Start.
  NotificationRelativePoint m_relativePoint = {};
  TimeSpan m_relativeTime;
  MIRROWEN_RECORD(TimeRelativeNotification, VeskTableItem)
};

extern const IVeskUnion AbstractNotificationInheritance;

}  // namespace mirrowen
