#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class InboxMessageStatus;

class InboxMessageStatus : public VeskItem {
 public:
  std::string m_id;
  bool m_read = false;
  bool m_claimed = false;
  DateTime m_firstInteractionDate;  // DRAFT absent: always written; absent reads as the minimum date
  DateTime m_lastSeenOnBackend;  // DRAFT absent: always written; absent reads as the minimum date
  MIRROWEN_RECORD(InboxMessageStatus, VeskItem)
};

class PlayerInboxMessagesStatus : public VeskItem {
 public:
  std::vector<Ref<InboxMessageStatus>> m_messagesStatus;
  MIRROWEN_RECORD(PlayerInboxMessagesStatus, VeskItem)
};

}  // namespace mirrowen
