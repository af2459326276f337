/*
 * Keeps one record for a survey with its status, the time of the last offer and the number of
 * offers. Both changing methods look the record up by id and create it when it is missing.
 * MarkSurveyAsSeen derives the status from the answer, while SetSurveyStatus takes it as given.
 */
#include "save/player/SurveyModel.h"

#include "content/data/settings/SurveyDefinition.h"
#include "state/TimeUtil.h"

namespace mirrowen {

SurveyOfferDto* SurveyModel::find(const std::string& surveyId) const {
  for (const Ref<SurveyOfferDto>& offer : saved().m_surveysOffered) {
    if (offer->m_id == surveyId) return offer.get();
  }
  return nullptr;
}

void SurveyModel::MarkSurveyAsSeen(const SurveyDefinition& survey,
                                   bool accepted,
                                   DateTime now,
                                   std::optional<int32_t> level) {
  SurveyOfferDto* offer = find(survey.id());
  if (!offer) {
    const bool returnsWithLevels =
        survey.m_behaviour && survey.m_behaviour->recordType().isA(PlayerLevelSurveyOfferBehaviour::Record);
    // Leaves before anything is added, so a first offer without a level has no trace.
    if (returnsWithLevels && !level) return;
    Ref<SurveyOfferDto> made = make<SurveyOfferDto>();
    // The type is settled at creation: a plain record has no place for the level, and the cast
    // further down then skips it.
    if (returnsWithLevels) made = make<SurveyOfferPlayerLevelDto>();
    offer = edit().m_surveysOffered.emplace_back(made).get();
    offer->m_id = survey.id();
  }
  offer->m_accepted = accepted;
  offer->m_lastOfferedTime = now;
  ++offer->m_offeredCount;
  // With a maximum of 3, a refusal that brings the count to 2 leaves the status alone; one that
  // brings it to 3 sets Declined.
  if (accepted) {
    offer->m_triggerStatus = SurveyTriggerStatus::Accepted;
  } else if (offer->m_offeredCount >= survey.m_maxOfferCount) {
    offer->m_triggerStatus = SurveyTriggerStatus::Declined;
  }
  if (auto* withLevel = dynamic_cast<SurveyOfferPlayerLevelDto*>(offer); withLevel && level) {
    withLevel->m_lastLevelOffered = *level;
  }
  // A record that was found is changed through the pointer from find, without edit(), so the
  // change has to be reported here.
  RegisterChange();
}

void SurveyModel::SetSurveyStatus(const std::string& surveyId, SurveyTriggerStatus status) {
  SurveyOfferDto* offer = find(surveyId);
  if (!offer) {
    offer = edit().m_surveysOffered.emplace_back(make<SurveyOfferDto>()).get();
    offer->m_id = surveyId;
  }
  offer->m_triggerStatus = status;
  // Going back to Pending is not an offer, so time and count stay.
  if (status != SurveyTriggerStatus::Pending) {
    offer->m_lastOfferedTime = TimeUtil::deviceTime();
    ++offer->m_offeredCount;
  }
  RegisterChange();
}

}  // namespace mirrowen
