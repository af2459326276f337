#include "save/player/SurveyModel.h"

#include "content/data/settings/SurveyDefinition.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/SurveySaveRecords.h"
#include "state/TimeUtil.h"

namespace mirrowen {

SurveyOfferDto* SurveyModel::find(const std::string& surveyId) const {
  for (const Ref<SurveyOfferDto>& offer : m_surveysOffered) {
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
    if (returnsWithLevels && !level) return;
    Ref<SurveyOfferDto> made = make<SurveyOfferDto>();
    if (returnsWithLevels) made = make<SurveyOfferPlayerLevelDto>();
    m_surveysOffered.push_back(made);
    offer = m_surveysOffered.back().get();
    offer->m_id = survey.id();
  }
  offer->m_accepted = accepted;
  offer->m_lastOfferedTime = now;
  ++offer->m_offeredCount;
  if (accepted) {
    offer->m_triggerStatus = SurveyTriggerStatus::Accepted;
  } else if (offer->m_offeredCount >= survey.m_maxOfferCount) {
    offer->m_triggerStatus = SurveyTriggerStatus::Declined;
  }
  if (auto* withLevel = dynamic_cast<SurveyOfferPlayerLevelDto*>(offer); withLevel && level) {
    withLevel->m_lastLevelOffered = *level;
  }
  RegisterChange();
}

void SurveyModel::SetSurveyStatus(const std::string& surveyId, SurveyTriggerStatus status) {
  SurveyOfferDto* offer = find(surveyId);
  if (!offer) {
    m_surveysOffered.push_back(make<SurveyOfferDto>());
    offer = m_surveysOffered.back().get();
    offer->m_id = surveyId;
  }
  offer->m_triggerStatus = status;
  if (status != SurveyTriggerStatus::Pending) {
    offer->m_lastOfferedTime = TimeUtil::deviceTime();
    ++offer->m_offeredCount;
  }
  RegisterChange();
}

void SurveyModel::ClearOfferedSurveys() {
  m_surveysOffered.clear();
  RegisterChange();
}

void SurveyModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_surveys = make<SurveyModelDto>();
  dto.m_surveys->m_surveysOffered = m_surveysOffered;
}

void SurveyModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (dto.m_surveys) m_surveysOffered = dto.m_surveys->m_surveysOffered;
  std::erase(m_surveysOffered, nullptr);
}

}  // namespace mirrowen
