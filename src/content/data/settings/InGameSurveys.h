#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class DataCondition;
class InPlaceLocalisableText;
class RewardItem;

class InGameSurveySettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_popup;
  MIRROWEN_RECORD(InGameSurveySettings, VeskItem)
};

class InGameSurveyAnswer : public VeskItem {
 public:
  std::string m_id;
  Ref<InPlaceLocalisableText> m_text;
  MIRROWEN_RECORD(InGameSurveyAnswer, VeskItem)
};

// A question to the player with answers to choose from. The backend delivers each as a text of its own.
class InGameSurveyDefinition : public VeskItem {
 public:
  bool m_enabled = false;
  Ref<InPlaceLocalisableText> m_questionText;
  std::vector<Ref<InGameSurveyAnswer>> m_answers;
  bool m_randomiseAnswerOrder = false;
  bool m_keepLastAnswerPosition = false;
  std::vector<Ref<RewardItem>> m_rewards;
  std::vector<Ref<DataCondition>> m_triggerConditions;
  // When it may come back after it was closed without an answer; never without conditions.
  std::vector<Ref<DataCondition>> m_resurfacingConditions;
  MIRROWEN_RECORD(InGameSurveyDefinition, VeskItem)
};

}  // namespace mirrowen
