/*
 * Holds the popups that invite players to a web survey or to social pages, and the one that asks a
 * question inside the game. Each is initialised with its survey, and its buttons save the outcome
 * through the matching manager. The two invitations also raise onComplete for whoever waits on
 * them. Guards on the survey pointer or on a sent or visited flag keep a second press from saving
 * or rewarding again. The question popup and the social one have two states, before and after the
 * player acts, and switch their parts between them.
 */
#include "meta/surveys/SurveyPopups.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "content/CMSService.h"
#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/SurveyDefinition.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/Links.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

// Each entry names a type, its base, its fields and its button handlers, spelled as in the header.
// A member renamed there must be renamed here as well.
SCREEN_TYPE(SurveyPromptPopup, DefaultSoundsPopupBase, (), (OnSurveyLinkButton, OnCloseButton))
SCREEN_TYPE(SocialMediaPopup,
            DefaultSoundsPopupBase,
            (m_rewardContainer, m_links, m_rewardCollected),
            (OnInstagramButton, OnFacebookButton, OnCloseButton))
SCREEN_TYPE(InGameSurveyRadioOption, Component, (m_text, m_toggle))
SCREEN_TYPE(InGameSurveyPopup,
            DefaultSoundsPopupBase,
            (m_autoCloseOnSend,
             m_questionText,
             m_toggleGroup,
             m_option,
             m_sendButton,
             m_closeButton,
             m_rewardWrapper,
             m_rewards,
             m_thanks,
             m_doneButton,
             m_beside),
            (Send, OnCloseButton))

static const SurveyManager& surveyManager() { return Injection::Need<SurveyManager>(); }

// ---- On the web

void SurveyPromptPopup::Initialise(const SurveyDefinition& survey) {
  m_surveyDefinition = &survey;
  track(AudienceSurveyEvent{"survey_shown"});
}

void SurveyPromptPopup::OnSurveyLinkButton() {
  // Taking the pointer out makes the decision count once. A second press of either button finds
  // null and merely closes the popup.
  if (const auto survey = std::exchange(m_surveyDefinition, nullptr)) {
    Links::open(PlayerDataUriBuilder::AppendPlayerDataParametersToUri(
        survey->GetUrl(Loc::selectedLanguage()->code), {"playerId", "level", "payer"}));
    surveyManager().OnSurveyCompleted(*survey, true);
    track(AudienceSurveyEvent{"link_clicked"});
    onComplete.raise(true);
  }
  Close();
}

void SurveyPromptPopup::OnCloseButton() {
  if (const auto survey = std::exchange(m_surveyDefinition, nullptr)) {
    surveyManager().OnSurveyCompleted(*survey, false);
    onComplete.raise(false);
  }
  Close();
}

// ---- On social networks

void SocialMediaPopup::Initialise(const SurveyDefinition& survey) {
  m_surveyDefinition = &survey;
  m_rewardContainer->SetRewards(survey.m_rewards);
  m_rewardContainer->object().setActive(!survey.m_rewards.empty());
  showVisited(false);
  // Reported before anything is saved for this showing, so the event reflects the status from
  // earlier ones.
  surveyManager().RaiseSocialLinkOfferedEvent(survey);
}

void SocialMediaPopup::showVisited(bool hasVisited) {
  m_visited = hasVisited;
  m_links->setActive(!hasVisited);
  m_rewardCollected->setActive(hasVisited);
}

void SocialMediaPopup::OnInstagramButton() {
  OnSurveyLinkButton(CMS::settings()->m_socialLinks->m_instragramLink);
}

void SocialMediaPopup::OnFacebookButton() {
  OnSurveyLinkButton(CMS::settings()->m_socialLinks->m_facebookLink);
}

void SocialMediaPopup::OnSurveyLinkButton(const std::string& url) {
  // Once one page has been opened, the other button does nothing, so the gifts are granted once
  // per showing.
  if (m_visited || !m_surveyDefinition) return;
  Links::open(WebPages::addressOf(url));
  showVisited(true);
  // Saved before the report below, which reads the saved status to choose its event name.
  surveyManager().OnSurveyCompleted(*m_surveyDefinition, true);
  surveyManager().RaiseSocialLinkOfferedEvent(*m_surveyDefinition);
  onComplete.raise(true);
  if (m_surveyDefinition->m_rewards.empty()) return;
  const ApplyRewardData gifts(
      m_surveyDefinition->m_rewards, RewardContext::Gift(), RewardReasonGift::SocialMedia(), url);
  const auto flight =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(gifts, {}, FlySourceType::Core).flight;
  // Ties the flight to this popup's closing, with the reward panel as its place of departure.
  // Without a flight there is nothing to tie.
  if (flight) flight->LeaveWith(*this, m_rewardContainer.get());
}

void SocialMediaPopup::OnCloseButton() {
  // A visit has already been saved as accepted, and closing must not overwrite it. The definition
  // is left in place because DoHide still needs it.
  if (m_surveyDefinition && !m_visited) surveyManager().OnSurveyCompleted(*m_surveyDefinition, false);
  Close();
}

void SocialMediaPopup::DoHide() {
  // A hide that isn't a close keeps the definition and raises nothing. The exchange stops a
  // repeated hide from raising the event again.
  if (isToClose() && std::exchange(m_surveyDefinition, nullptr)) onComplete.raise(false);
  AbstractSurveyPopup::DoHide();
}

// ---- In the game

void InGameSurveyRadioOption::Initialise(const InGameSurveyAnswer& answer, ToggleGroup& parentGroup) {
  m_id = answer.m_id;
  m_text->m_text = answer.m_text ? Loc::Translate(*answer.m_text) : "";
  m_toggle->m_group = &parentGroup;
  // Set without raising the changed event, so preparing an option doesn't look like a choice by
  // the player.
  m_toggle->setSilently(false);
}

// In another order each time, if the question wants it so.
static std::vector<Ref<InGameSurveyAnswer>> answersOf(const InGameSurveyDefinition& survey) {
  // A copy, so that neither the removal of nulls nor the shuffle touches the definition.
  std::vector<Ref<InGameSurveyAnswer>> answers = survey.m_answers;
  std::erase(answers, nullptr);
  if (!survey.m_randomiseAnswerOrder || answers.empty()) return answers;
  auto& random = Injection::Need<RandomNumberGenerators>().gameplay;
  // Shuffles from the back. With four answers and m_keepLastAnswerPosition at 1, left starts at 3:
  // index 2 swaps with one of 0 to 2, then index 1 with one of 0 to 1, and index 3 stays put. The
  // test for an empty list above matters here, as 0 minus 1 would wrap around to a huge unsigned
  // number.
  for (size_t left = answers.size() - survey.m_keepLastAnswerPosition; left > 1; --left)
    std::swap(answers[left - 1], answers[size_t(random.GetInt(int32_t(left)))]);
  return answers;
}

void InGameSurveyPopup::Initialise(InGameSurvey& survey) {
  const InGameSurveyDefinition& definition = survey.definition();
  m_survey = &survey;
  m_questionText->m_text = definition.m_questionText ? Loc::Translate(*definition.m_questionText) : "";
  // Options from an earlier Initialise are destroyed first, or they would remain in the group
  // beside the new ones.
  for (const auto& option : m_options) {
    if (option) option->object().destroy();
  }
  m_options.clear();
  m_sendButton->m_interactable = false;
  for (const Ref<InGameSurveyAnswer>& answer : answersOf(definition)) {
    InGameSurveyRadioOption* option = m_option.instantiate(m_toggleGroup->object());
    option->Initialise(*answer, *m_toggleGroup);
    // The handler ignores its own value and asks the whole list. When the choice moves, one toggle
    // goes off while another goes on, and a single value wouldn't tell whether anything is chosen.
    option->m_toggle->changed.add(*this, [this](bool) { m_sendButton->m_interactable = chosen(); });
    m_options.emplace_back(option);
  }
  // Must come before showSent, which looks at the panel's cells to decide whether the reward area
  // is shown.
  m_rewards->SetRewards(RewardItemExtensions::ResolveRewardReferences(definition.m_rewards));
  showSent(false);
}

// Gives the first option that is switched on, or null while there is none. Send relies on that
// null as well as the button's state.
const InGameSurveyRadioOption* InGameSurveyPopup::chosen() const {
  const auto found =
      std::ranges::find_if(m_options, [](const auto& option) { return option->m_toggle->m_on; });
  return found == m_options.end() ? nullptr : found->get();
}

void InGameSurveyPopup::showSent(bool isSent) {
  m_sent = isSent;
  m_questionText->object().setActive(!isSent);
  m_toggleGroup->object().setActive(!isSent);
  m_rewardWrapper->setActive(!isSent && !m_rewards->cells().empty());
  m_sendButton->object().setActive(!isSent);
  m_closeButton->setActive(!isSent);
  m_thanks->setActive(isSent);
  m_doneButton->setActive(isSent);
  setActive(m_beside, isSent);
}

void InGameSurveyPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  // Reported when the popup has fully appeared, not when it is initialised, so one that never gets
  // that far isn't counted.
  if (m_survey) track(InGameSurveyPresentedEvent{m_survey->Id()});
}

void InGameSurveyPopup::Send() {
  const InGameSurveyRadioOption* answer = chosen();
  if (m_sent || !answer || !m_survey) return;
  // The popup's own pointer is weak and the manager lets go of its pending one in the next call.
  // This reference keeps the survey alive until the response has been tracked.
  const Ref<InGameSurvey> survey(m_survey.get());
  Injection::Need<InGameSurveyManager>().SavePlayerActionAndClearSurvey(*survey, true);
  // Runs before showSent, which hides the reward cells that the flight is to start from.
  ClaimRewards();
  showSent(true);
  track(InGameSurveyResponseEvent{survey->Id(), answer->Id()});
}

void InGameSurveyPopup::ClaimRewards() {
  const Rewards gifts = RewardItemExtensions::ResolveRewardReferences(m_survey->definition().m_rewards);
  if (gifts.empty()) return;
  // Applies while it exists, so it has to stay in place across the reward call below.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const ApplyRewardData data(gifts, RewardContext::Gift(), RewardReasonGift::InGameSurvey(), m_survey->Id());
  const auto flight =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(data, {}, FlySourceType::UI).flight;
  // Without gifts or a flight nothing closes the popup automatically, and the player leaves the
  // thanks by a button.
  if (!flight) return;
  flight->ResetPosition(m_rewards->cells(), false);
  // Subscribed before the flight is played, so that its end can't be missed.
  if (m_autoCloseOnSend) flight->onComplete.add(*this, [this](AbstractQueueItem&) { Close(); });
  MergerUIRewardController::Play(flight.get());
}

void InGameSurveyPopup::OnCloseButton() {
  // Closing after sending leaves the accepted status alone. Closing before it saves a refusal,
  // which the survey's resurfacing conditions may later lift.
  if (m_survey && !m_sent)
    Injection::Need<InGameSurveyManager>().SavePlayerActionAndClearSurvey(*m_survey, false);
  Close();
}

}  // namespace mirrowen
