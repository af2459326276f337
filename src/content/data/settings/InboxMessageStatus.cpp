/*
 * Gives the inbox statuses their numbered fields and folds repeated ones together. Merge walks the
 * saved list once, cleans each id and hands a repeat to the helper, which folds it into the status
 * already kept.
 */
#include "content/data/settings/InboxMessageStatus.h"

#include <algorithm>

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(InboxMessageStatus,
                FIELD(0, m_id),
                FIELD(1, m_read),
                FIELD(2, m_claimed),
                FIELD(3, m_firstInteractionDate),
                FIELD(4, m_lastSeenOnBackend))

MIRROWEN_FIELDS(PlayerInboxMessagesStatus, FIELD(0, m_messagesStatus))

// What older games saved in front of some ids.
static constexpr std::string_view formerPrefix = "sage:";

static void merge(InboxMessageStatus& into, const InboxMessageStatus& other) {
  into.m_read |= other.m_read;
  into.m_claimed |= other.m_claimed;
  // No date means never opened, not long ago.
  const DateTime opened = other.m_firstInteractionDate;
  // Without the first test a missing date, being the default value, could compare as earlier and
  // wipe a real one.
  if (opened != DateTime() &&
      (into.m_firstInteractionDate == DateTime() || opened < into.m_firstInteractionDate)) {
    into.m_firstInteractionDate = opened;
  }
}

void PlayerInboxMessagesStatus::Merge() {
  std::vector<Ref<InboxMessageStatus>> merged;
  for (const Ref<InboxMessageStatus>& saved : m_messagesStatus) {
    if (!saved) continue;
    // The prefix must go before the search: "sage:gift" and "gift" are one message and have to
    // meet under "gift".
    if (saved->m_id.starts_with(formerPrefix)) saved->m_id.erase(0, formerPrefix.size());
    const auto same = std::ranges::find(merged, saved->m_id, [](const auto& status) { return status->m_id; });
    if (same == merged.end()) {
      merged.push_back(saved);
    } else {
      merge(**same, *saved);
    }
  }
  // Null entries are gone now, and the rest stand in order of first appearance.
  m_messagesStatus = std::move(merged);
}

}  // namespace mirrowen
