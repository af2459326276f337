/*
 * Remembers which surveys a player was offered, how often and when last, and how each offer
 * stands. The model holds the offers through base references, so the player level variant can be
 * in the same list.
 */
#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class SurveyOfferDto;

enum class SurveyTriggerStatus : int32_t {
  // Must stay 0: m_triggerStatus is initialised with empty braces, which yield 0, so a new offer
  // starts as pending.
  Pending = 0,
  Declined = 1,
  Accepted = 2,
};

class SurveyModelDto : public VeskItem {
 public:
  std::vector<Ref<SurveyOfferDto>> m_surveysOffered;
  MIRROWEN_RECORD(SurveyModelDto, VeskItem)
};

class SurveyOfferDto : public VeskItem {
 public:
  std::string m_id;
  DateTime m_lastOfferedTime;
  int32_t m_offeredCount = 0;
  bool m_accepted = false;
  SurveyTriggerStatus m_triggerStatus = {};
  MIRROWEN_RECORD(SurveyOfferDto, VeskItem)
};

class SurveyOfferPlayerLevelDto : public SurveyOfferDto {
 public:
  int32_t m_lastLevelOffered = 0;
  MIRROWEN_RECORD(SurveyOfferPlayerLevelDto, SurveyOfferDto)
};

extern const IVeskUnion SurveyOfferDtoInheritance;

}  // namespace mirrowen
