#pragma once

#include <string>

#include "content/data/rewards/RewardItem.h"
#include "engine/Guid.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class InboxMessageDefinition;
class InboxMessageStatus;

// A letter in the player's mailbox, perhaps with gifts or a link, and what the player did with it. It is
// there for some time after it was sent, or after it was read.
class InboxMessage final : public Object {
 public:
  enum class DateStatus { NoServerTime, Future, Active, Expired };
  // What the letter's button does.
  enum class CtaAction { None, Claim, GoToUrl, CloseWithText };

  // Null for one without a text, and for one that comes too early or too late to be received at all. A letter
  // that has been received stays, whatever its dates and conditions say.
  static Ref<InboxMessage> FromDefinitionAndStatus(Ref<InboxMessageDefinition> definition,
                                                   Ref<InboxMessageStatus> status,
                                                   bool isFirstTimeReceived);

  const std::string& Id() const;
  std::string TitleText, BodyText, Sender;
  DateTime SentDate() const;
  // Without one of its own a letter shows who sends it; may be empty. The large one is for the open letter.
  Guid icon() const;
  Guid iconBig() const;
  // Of a picture on the net; may be empty.
  const std::string& HeaderImageUrl() const;
  const Rewards& gifts() const { return m_gifts; }
  // The first gift of that kind, or null.
  template <class T>
  T* HasRewardType() const {
    for (const Ref<RewardItem>& gift : m_gifts) {
      if (auto* found = dynamic_cast<T*>(gift.get())) return found;
    }
    return nullptr;
  }

  bool IsRead() const;
  // The gifts were taken, or the link was followed.
  bool CtaUsed() const;
  bool HasPendingRewards() const { return !m_gifts.empty() && !CtaUsed(); }
  bool ShouldAppearAsRead() const { return IsRead() && !HasPendingRewards(); }
  bool IsVisible() const { return m_conditionsMet && GetDateStatus() == DateStatus::Active; }
  // It may be there: that can't be told yet.
  bool IsWaitingForTime() const { return m_conditionsMet && GetDateStatus() == DateStatus::NoServerTime; }
  // Only the server's time counts, and only while it is fresh; otherwise it is asked for.
  DateStatus GetDateStatus() const;

  CtaAction GetAction(std::string& text) const;
  const std::string& ButtonActionUrl() const { return m_buttonActionUrl; }
  void Read();
  void CallToAction();
  // The same for gifts, with the player's progress. Others hear of it once that is saved.
  void TakeGifts();
  // For testers.
  void ForgetGifts();

  // Null while the letter is not for this player.
  Ref<InboxMessageStatus> ToStatus() const;
  // One that is not for this player yet may be, once the game has changed.
  void TryReevaluateConditions();

 private:
  void tellAnalytics(const char* context) const;

  Ref<InboxMessageDefinition> m_messageDefinition;
  Ref<InboxMessageStatus> m_status;
  Rewards m_gifts;
  std::string m_buttonActionUrl;
  bool m_conditionsMet = true;
};

}  // namespace mirrowen
