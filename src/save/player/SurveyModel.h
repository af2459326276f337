#pragma once

#include <optional>

#include "engine/Time.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;
class SurveyDefinition;
class SurveyOfferDto;
enum class SurveyTriggerStatus : int32_t;

// Which surveys the player was offered, how often, and what became of it.
class SurveyModel final : public AbstractPersistentSubModel<PlayerModelDto> {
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
  void ClearOfferedSurveys();

  void Reset() override { m_surveysOffered.clear(); }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  SurveyOfferDto* find(const std::string& surveyId) const;

  std::vector<Ref<SurveyOfferDto>> m_surveysOffered;
};

}  // namespace mirrowen
