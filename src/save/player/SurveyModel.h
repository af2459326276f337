#pragma once

#include <optional>

#include "engine/Time.h"
#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/SurveySaveRecords.h"

namespace mirrowen {

class SurveyDefinition;

// Which surveys the player was offered, how often, and what became of it.
class SurveyModel final : public KeptSubModel<&PlayerModelDto::m_surveys> {
 public:
  // The player answered, or passed the survey over. A survey that returns with player levels is noted only
  // when the level is known.
  void MarkSurveyAsSeen(const SurveyDefinition& survey,
                        bool accepted,
                        DateTime now,
                        std::optional<int32_t> level);
  // Null for one that was never offered.
  const SurveyOfferDto* GetSurveyOffer(const std::string& surveyId) const { return find(surveyId); }
  void SetSurveyStatus(const std::string& surveyId, SurveyTriggerStatus status);
  void ClearOfferedSurveys() { edit().m_surveysOffered.clear(); }

 private:
  SurveyOfferDto* find(const std::string& surveyId) const;
};

}  // namespace mirrowen
