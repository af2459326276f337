/*
 * Chooses which outside survey or social invitation a player gets, and records how it ended. On
 * entering the town, the task resolves one definition and shows its popup when the town is quiet.
 * The popup reports back through the manager, which writes the outcome to the player's save. That
 * saved offer then decides whether the same survey may return.
 */
#include "meta/surveys/SurveyManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/SurveyDefinition.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "meta/MetaPriorityManager.h"
#include "meta/popups/AbstractSurveyPopup.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/SurveySaveRecords.h"
#include "services/AnalyticsEvents.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

const SurveyDefinition* SurveyManager::ResolveSurveys() const {
  if (!FeatureModel::IsFeatureActive(GameFeature::Settings_Surveys)) return nullptr;
  const LanguageDefinition* language = Loc::GetCurrentLanguage();
  const SurveyDefinition* first = nullptr;
  for (const SurveyDefinition& survey : *CMS::settings()->m_surveys) {
    // The lowest number wins, and among equals the one listed first. With priorities 3, 1, 1 the
    // second row replaces the first, and the third is skipped before its conditions are resolved.
    if (first && first->m_priority <= survey.m_priority) continue;
    if (survey.IsOfferedIn(language ? language->code : "") && ShouldOfferSurvey(survey) &&
        DataConditionalResolver::Instance().Resolve(survey.m_conditions, ResolveLogic::All)) {
      first = &survey;
    }
  }
  return first;
}

const SurveyOfferDto* SurveyManager::offerOf(const SurveyDefinition& survey) const {
  return Injection::Need<PlayerModel>().surveys.GetSurveyOffer(survey.id());
}

bool SurveyManager::ShouldOfferSurvey(const SurveyDefinition& survey) const {
  const SurveyOfferDto* offer = offerOf(survey);
  // Covers two cases: a disabled survey is refused, and an enabled one without a saved offer is
  // accepted. The offer limit and the behaviour matter only from the second time on.
  if (!survey.m_enabled || !offer) return survey.m_enabled;
  // With a limit of 3, saved counts of 1 and 2 still allow another offer, and 3 ends it.
  return !offer->m_accepted && offer->m_offeredCount < survey.m_maxOfferCount &&
         CheckOfferBehaviour(survey.m_behaviour.get(), *offer);
}

// The behaviour's type selects the rule: time since the last offer, or levels gained. A level rule
// also needs an offer record that carries a level. A missing or different behaviour gives false,
// so such a survey isn't repeated after its first saved offer.
bool SurveyManager::CheckOfferBehaviour(const SurveyOfferBehaviour* behaviour,
                                        const SurveyOfferDto& offer) const {
  if (const auto* timed = dynamic_cast<const TimedSurveyOfferBehaviour*>(behaviour))
    return timed->IsDue(offer.m_lastOfferedTime, Injection::Need<Clock>());
  const auto* levels = dynamic_cast<const PlayerLevelSurveyOfferBehaviour*>(behaviour);
  const auto* offeredAt = dynamic_cast<const SurveyOfferPlayerLevelDto*>(&offer);
  return levels && offeredAt &&
         levels->IsDue(offer.m_offeredCount,
                       offeredAt->m_lastLevelOffered,
                       Injection::Need<PlayerModel>().CurrentPlayerLevel());
}

void SurveyManager::ShowPopup(const SurveyDefinition& survey) const {
  Injection::Need<MoravelUIPopupController>().ShowPopup<AbstractSurveyPopup>(assetGuid(survey.m_popup),
                                                                             about(survey));
}

void SurveyManager::OnSurveyCompleted(const SurveyDefinition& survey, bool accepted) const {
  auto& player = Injection::Need<PlayerModel>();
  // Passes on the time and the level of this moment, the two things that repeat offers are
  // measured by.
  player.surveys.MarkSurveyAsSeen(survey,
                                  accepted,
                                  Injection::Need<TimersManager>().GetServerPreferredNow(),
                                  player.CurrentPlayerLevel());
}

void SurveyManager::RaiseSocialLinkOfferedEvent(const SurveyDefinition& survey) const {
  const SurveyOfferDto* offer = offerOf(survey);
  // The event's name follows from the saved status, not from the caller. A visit must therefore be
  // saved before it is reported, as SocialMediaPopup does.
  const bool hasVisited = offer && offer->m_triggerStatus == SurveyTriggerStatus::Accepted;
  track(SocialPlatformEvent{hasVisited ? "popup_clicked" : "popup_shown", "popup", survey.m_trackingName});
}

void SurveyTask::Enter() {
  const auto& surveys = Injection::Need<SurveyManager>();
  const SurveyDefinition* due = surveys.ResolveSurveys();
  if (!due) return;
  // The choice is made now but shown later, so the definition is held weakly and tested again.
  // Showing saves nothing; only OnSurveyCompleted does.
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *this, 2, MetaIdleFlags::Idle, [&surveys, due = Weak(due)] {
        if (due) surveys.ShowPopup(*due);
      });
}

}  // namespace mirrowen
