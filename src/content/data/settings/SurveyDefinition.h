#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"
#include "engine/Clock.h"

namespace mirrowen {

class DataCondition;
class RewardItem;

class SurveyLocalisedUrl : public VeskItem {
 public:
  std::string m_languageCode;
  std::string m_url;
  MIRROWEN_RECORD(SurveyLocalisedUrl, VeskItem)
};

// When a survey that the player passed over may be offered again.
class SurveyOfferBehaviour : public VeskItem {
  MIRROWEN_RECORD(SurveyOfferBehaviour, VeskItem)

 protected:
  SurveyOfferBehaviour() = default;
};

class TimedSurveyOfferBehaviour : public SurveyOfferBehaviour {
 public:
  // Counts from offer day to offer day: these begin at eight in the morning, where the player is.
  bool IsDue(DateTime lastOfferedUtc, const Clock& clock) const;

  TimeSpan m_timeBetweenOffers;
  MIRROWEN_RECORD(TimedSurveyOfferBehaviour, SurveyOfferBehaviour)
};

class PlayerLevelSurveyOfferBehaviour : public SurveyOfferBehaviour {
 public:
  bool IsDue(int32_t offeredCount, int32_t lastLevelOffered, int32_t level) const;

  int32_t m_startingLevel = 0;
  int32_t m_levelUpsBetweenOffers = 0;
  MIRROWEN_RECORD(PlayerLevelSurveyOfferBehaviour, SurveyOfferBehaviour)
};

extern const IVeskUnion SurveyOfferBehaviourInheritance;

// A survey on the web, or the game's pages on social networks, offered in a popup. Surveys are tried in
// ascending order of priority, at most one a start.
class SurveyDefinition : public VeskTableItem {
 public:
  bool IsOfferedIn(std::string_view languageCode) const;
  const std::string& GetUrl(std::string_view languageCode) const;

  int32_t m_priority = 0;
  bool m_enabled = false;
  std::vector<Ref<DataCondition>> m_conditions;
  std::string m_defaultUrl;
  // When there are any, only players of these languages see the survey.
  std::vector<Ref<SurveyLocalisedUrl>> m_localisedUrls;
  Ref<VeskAssetReferenceWrapper> m_popup;
  int32_t m_maxOfferCount = 1;
  Ref<SurveyOfferBehaviour> m_behaviour;  // without one it is offered once
  std::vector<Ref<RewardItem>> m_rewards;
  std::string m_trackingName;
  MIRROWEN_RECORD(SurveyDefinition, VeskTableItem)

 private:
  const SurveyLocalisedUrl* findUrl(std::string_view languageCode) const;
};

}  // namespace mirrowen
