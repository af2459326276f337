#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// What the player did with an inbox message.
class InboxMessageStatus : public VeskItem {
 public:
  std::string m_id;
  bool m_read = false;
  bool m_claimed = false;
  DateTime m_firstInteractionDate;
  DateTime m_lastSeenOnBackend;
  MIRROWEN_RECORD(InboxMessageStatus, VeskItem)
};

// Saved as one text in the player's backend data.
class PlayerInboxMessagesStatus : public VeskItem {
 public:
  // Leaves one status for each message. What was saved twice is read or claimed when one of the two is, and
  // was first opened at the earlier time.
  void Merge();

  std::vector<Ref<InboxMessageStatus>> m_messagesStatus;
  MIRROWEN_RECORD(PlayerInboxMessagesStatus, VeskItem)
};

}  // namespace mirrowen
