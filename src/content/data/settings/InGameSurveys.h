#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;
class InPlaceLocalisableText;
class RewardItem;

class InGameSurveyAnswer;

class InGameSurveySettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_popup;
  MIRROWEN_RECORD(InGameSurveySettings, VeskItem)
};

class InGameSurveyDefinition : public VeskItem {
 public:
  bool m_enabled = false;
  Ref<InPlaceLocalisableText> m_questionText;
  std::vector<Ref<InGameSurveyAnswer>> m_answers;
  std::vector<Ref<RewardItem>> m_rewards;
  std::vector<Ref<DataCondition>> m_triggerConditions;
  std::vector<Ref<DataCondition>> m_resurfacingConditions;
  bool m_randomiseAnswerOrder = false;
  bool m_keepLastAnswerPosition = false;
  MIRROWEN_RECORD(InGameSurveyDefinition, VeskItem)
};

class InGameSurveyAnswer : public VeskItem {
 public:
  std::string m_id;
  Ref<InPlaceLocalisableText> m_text;
  MIRROWEN_RECORD(InGameSurveyAnswer, VeskItem)
};

}  // namespace mirrowen
