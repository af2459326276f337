/*
 * Describes surveys as plain content records: what a survey needs before it shows, where it leads,
 * what it rewards and how its repeat offers are spaced. A survey refers to its addresses and its
 * behaviour through Ref, and the behaviour comes in a timed and a level-based kind. The records
 * carry data and make no decisions themselves.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class RewardItem;

// Declared ahead because SurveyDefinition refers to it before its full definition further down.
class SurveyLocalisedUrl;
class SurveyOfferBehaviour;

// DRAFT
class SurveyOfferBehaviour : public VeskItem {
  MIRROWEN_RECORD(SurveyOfferBehaviour, VeskItem)
};

class SurveyDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  std::string m_defaultUrl;
  Ref<VeskAssetReferenceWrapper> m_popup;
  std::vector<Ref<SurveyLocalisedUrl>> m_localisedUrls;
  // Typed as the base class, so a survey can hold either kind of behaviour.
  Ref<SurveyOfferBehaviour> m_behaviour;
  bool m_enabled = false;
  int32_t m_maxOfferCount = 0;
  std::vector<Ref<RewardItem>> m_rewards;
  int32_t m_priority = 0;
  std::string m_trackingName;
  MIRROWEN_RECORD(SurveyDefinition, VeskTableItem)
};

class SurveyLocalisedUrl : public VeskItem {
 public:
  std::string m_languageCode;
  std::string m_url;
  MIRROWEN_RECORD(SurveyLocalisedUrl, VeskItem)
};

class TimedSurveyOfferBehaviour : public SurveyOfferBehaviour {
 public:
  TimeSpan m_timeBetweenOffers;
  MIRROWEN_RECORD(TimedSurveyOfferBehaviour, SurveyOfferBehaviour)
};

class PlayerLevelSurveyOfferBehaviour : public SurveyOfferBehaviour {
 public:
  int32_t m_startingLevel = 0;
  int32_t m_levelUpsBetweenOffers = 0;
  MIRROWEN_RECORD(PlayerLevelSurveyOfferBehaviour, SurveyOfferBehaviour)
};

extern const IVeskUnion SurveyOfferBehaviourInheritance;

}  // namespace mirrowen
