/*
 * Makes a letter from its definition and the status record that it shares with InboxManager. Texts
 * are translated and gifts resolved once, when it is built; whether it can be seen is worked out
 * at each call from the server's time and the conditions. Read() and CallToAction() change the
 * record but don't save it: that is left to the caller, through InboxManager::UpdatePlayerData.
 * Taken gifts are marked in two places, the player's model and the record.
 */
#include "meta/inbox/InboxMessage.h"

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/settings/InboxMessageStatus.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "economy/RewardItemExtensions.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "state/TimeUtil.h"
#include "state/conditions/DataConditionalResolver.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

// A server's time that is older than this proves nothing.
static const TimeSpan ServerTimeMaxThreshold = TimeSpan::fromMinutes(5);

static const InboxSettings& settings() { return *CMS::settings()->m_inboxSettings; }

// The log tells a text that the definition lacks (NULL) from one that is there but comes out blank
// (EMPTY).
static bool isMissing(const char* which, const std::string& text, const Ref<InPlaceLocalisableText>& source) {
  if (!MoravelStringUtil::IsBlank(text)) return false;
  Log::Error("Inbox Message invalid, " + std::string(which) + " text=" + (source ? "EMPTY" : "NULL"));
  return true;
}

static bool isFor(const InboxMessageDefinition& definition) {
  return DataConditionalResolver::Instance().Resolve(definition.m_targetingConditions, ResolveLogic::All);
}

Ref<InboxMessage> InboxMessage::FromDefinitionAndStatus(Ref<InboxMessageDefinition> definition,
                                                        Ref<InboxMessageStatus> status,
                                                        bool isFirstTimeReceived) {
  const DateTime now = TimeUtil::now(), last = definition->m_maxReceptionDate;
  // A default date means that there is no last day. With a last day of May 1, a letter first seen
  // on May 3 is refused, but one that already has a record is still built.
  if (isFirstTimeReceived && ((last != DateTime() && last < now) || definition->m_sentDate > now))
    return nullptr;

  const auto message = make<InboxMessage>();
  const auto read = [](const Ref<InPlaceLocalisableText>& text) { return text ? Loc::Translate(*text) : ""; };
  message->TitleText = read(definition->m_titleText);
  message->BodyText = read(definition->m_bodyText);
  if (isMissing("title", message->TitleText, definition->m_titleText)) return nullptr;
  if (isMissing("body", message->BodyText, definition->m_bodyText)) return nullptr;
  message->Sender = Loc::ApplyInPlaceLocalisation(definition->m_sender);
  message->m_buttonActionUrl =
      PlayerDataUriBuilder::ReplaceWildCardsWithPlayerDataParametersForUri(definition->m_buttonActionUrl);
  message->m_gifts = RewardItemExtensions::ResolveRewardReferences(definition->m_gifts);
  // A received letter isn't tested again. A new one that fails is built all the same, but stays
  // hidden and unsaved until TryReevaluateConditions() lets it in.
  message->m_conditionsMet = !isFirstTimeReceived || isFor(*definition);
  // The definition is moved away last, because the texts, the gifts and the conditions above are
  // all read from it.
  message->m_messageDefinition = std::move(definition);
  message->m_status = std::move(status);
  if (isFirstTimeReceived && message->m_conditionsMet) message->tellAnalytics("message_received");
  return message;
}

const std::string& InboxMessage::Id() const { return m_status->m_id; }
DateTime InboxMessage::SentDate() const { return m_messageDefinition->m_sentDate; }
bool InboxMessage::IsRead() const { return m_status->m_read; }

static MonetisationModel& given() { return Injection::Get<PlayerModel>()->monetisation; }
static std::string giftOf(const std::string& letter) { return "letter " + letter; }
// TakeGifts() adds the transaction at once, while m_claimed waits for the save to succeed. Asking
// for either keeps the gifts from being offered again in between.
bool InboxMessage::CtaUsed() const {
  return m_status->m_claimed || given().IsTransactionGranted(giftOf(Id()));
}
void InboxMessage::TakeGifts() { given().AddGrantedTransaction(giftOf(Id())); }
void InboxMessage::ForgetGifts() { given().ForgetGrantedTransaction(giftOf(Id())); }

// Empty where nobody of that name lives here.
static Guid faceOf(const std::string& sender) {
  // Compares names as the player reads them, since Sender is translated text too. Characters
  // without a portrait are passed over, and the first match wins.
  for (const CharacterDefinition& somebody : *CMS::content()->m_mapCharacters) {
    const CharacterPortraitDefinition* portrait = somebody.m_portrait.get();
    if (portrait && Loc::Translate(somebody.m_displayName) == sender) return assetGuid(portrait->m_template);
  }
  return {};
}

Guid InboxMessage::icon() const {
  const InboxIconDefinition* icon = m_messageDefinition->m_icon.value();
  return icon ? assetGuid(icon->m_iconPrefab) : faceOf(Sender);
}

Guid InboxMessage::iconBig() const {
  const InboxIconDefinition* icon = m_messageDefinition->m_icon.value();
  return icon ? assetGuid(icon->m_iconBigPrefab) : faceOf(Sender);
}

const std::string& InboxMessage::HeaderImageUrl() const {
  static const std::string none;
  const auto& image = m_messageDefinition->m_headerImageUrl;
  return image ? image->m_Url : none;
}

// Without fresh time the letter is neither visible nor expired. For a letter sent at 12:00, a
// server time of 11:00 means Future while it is unread; once read it skips that test, and only
// HasExpired() decides.
InboxMessage::DateStatus InboxMessage::GetDateStatus() const {
  const auto now = TimeUtil::freshServerTime(ServerTimeMaxThreshold);
  if (!now) return DateStatus::NoServerTime;
  if (!IsRead() && SentDate() > *now) return DateStatus::Future;
  return settings().HasExpired(*m_status, SentDate(), *now) ? DateStatus::Expired : DateStatus::Active;
}

// Gifts come before a link, and a link before a button text. A letter with both gifts and a link
// therefore only offers the gifts, and has no button once they are taken. For None the text is
// empty.
InboxMessage::CtaAction InboxMessage::GetAction(std::string& text) const {
  text.clear();
  if (!m_gifts.empty()) {
    if (CtaUsed()) return CtaAction::None;
    text = Loc::Translate(settings().m_ctaClaimLocalisation);
    return CtaAction::Claim;
  }
  if (!m_buttonActionUrl.empty()) {
    text = Loc::Translate(settings().m_ctaGoToUrlLocalisation);
    return CtaAction::GoToUrl;
  }
  if (!m_messageDefinition->m_buttonLocString.hasReference()) return CtaAction::None;
  text = Loc::Translate(m_messageDefinition->m_buttonLocString);
  return CtaAction::CloseWithText;
}

// The exchange returns the old mark, so only the first call sets the date and is reported. A later
// date would move the end of the letter's time.
void InboxMessage::Read() {
  if (std::exchange(m_status->m_read, true)) return;
  // By the clock that ends its time: one opened in the wrong year would be gone at once, with its gifts.
  m_status->m_firstInteractionDate = TimeUtil::now();
  tellAnalytics("message_first_open");
}

void InboxMessage::CallToAction() {
  if (!std::exchange(m_status->m_claimed, true)) tellAnalytics("message_cta_activated");
}

void InboxMessage::tellAnalytics(const char* context) const { track(InboxEvent{context, Id()}); }

Ref<InboxMessageStatus> InboxMessage::ToStatus() const { return m_conditionsMet ? m_status : nullptr; }

// Goes one way only: once the conditions were met, the letter stays received even if they fail
// later. The report that was held back when it was built is sent now.
void InboxMessage::TryReevaluateConditions() {
  if (m_conditionsMet || !isFor(*m_messageDefinition)) return;
  m_conditionsMet = true;
  tellAnalytics("message_received");
}

}  // namespace mirrowen
