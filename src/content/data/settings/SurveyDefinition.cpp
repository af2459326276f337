/*
 * Decides whether a survey is due to be offered and which address it opens, and registers the
 * survey records' fields with the content framework. The two behaviour kinds answer the due
 * question from different inputs: one from the time of the last offer, the other from the player's
 * level. Both language questions go through findUrl, so they agree on what counts as a match.
 */
#include "content/data/settings/SurveyDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SurveyOfferBehaviour)

MIRROWEN_FIELDS(SurveyDefinition,
                FIELD(12, m_priority),
                FIELD(8, m_enabled),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_defaultUrl),
                FIELD(5, m_localisedUrls),
                FIELD(4, m_popup),
                FIELD(9, m_maxOfferCount),
                FIELD(6, m_behaviour).of(SurveyOfferBehaviourInheritance),
                FIELD(10, m_rewards).of(RewardItemInheritance),
                FIELD(13, m_trackingName))

MIRROWEN_FIELDS(SurveyLocalisedUrl, FIELD(0, m_languageCode), FIELD(1, m_url))

MIRROWEN_FIELDS(TimedSurveyOfferBehaviour, FIELD(1, m_timeBetweenOffers))

MIRROWEN_FIELDS(PlayerLevelSurveyOfferBehaviour, FIELD(1, m_startingLevel), FIELD(2, m_levelUpsBetweenOffers))

MIRROWEN_UNION(SurveyOfferBehaviourInheritance,
               {&SurveyOfferBehaviour::Record, 0},
               {&TimedSurveyOfferBehaviour::Record, 1},
               {&PlayerLevelSurveyOfferBehaviour::Record, 2})

static DateTime offerDay(DateTime local) { return (local - TimeSpan(8 * TimeSpan::TicksPerHour)).date(); }

// Both times are turned into local offer days before subtracting, so whole days are compared, not
// hours. With a gap of one day, an offer made on Monday at 21:00 is due again on Tuesday at 08:00,
// after 11 hours; one made on Tuesday at 07:00 still belongs to Monday and is due an hour later.
bool TimedSurveyOfferBehaviour::IsDue(DateTime lastOfferedUtc, const Clock& clock) const {
  return offerDay(clock.localNow()) - offerDay(clock.toLocal(lastOfferedUtc)) >= m_timeBetweenOffers;
}

bool PlayerLevelSurveyOfferBehaviour::IsDue(int32_t offeredCount,
                                            int32_t lastLevelOffered,
                                            int32_t level) const {
  // Before the first offer there is no last level to count from, so lastLevelOffered is ignored
  // here.
  if (offeredCount == 0) return level >= m_startingLevel;
  // Widened to 64 bits so that a large gap cannot overflow the sum. Last offered at level 20 with
  // a gap of 5, the survey is due from level 25.
  return level >= int64_t(lastLevelOffered) + m_levelUpsBetweenOffers;
}

// Null entries are skipped, the comparison is exact, and the first of several entries for a
// language wins. The result points into m_localisedUrls, so it must not outlive that entry.
const SurveyLocalisedUrl* SurveyDefinition::findUrl(std::string_view languageCode) const {
  for (const Ref<SurveyLocalisedUrl>& url : m_localisedUrls) {
    if (url && url->m_languageCode == languageCode) return url.get();
  }
  return nullptr;
}

// Only an empty list means every language. A list that holds nothing but null entries is not empty
// and matches no language.
bool SurveyDefinition::IsOfferedIn(std::string_view languageCode) const {
  return m_localisedUrls.empty() || findUrl(languageCode);
}

// A matching entry's address is returned even when it is blank; the default stands in only for a
// missing entry. The reference is to a string that the definition holds, so copy it if it must
// last longer.
const std::string& SurveyDefinition::GetUrl(std::string_view languageCode) const {
  const SurveyLocalisedUrl* url = findUrl(languageCode);
  return url ? url->m_url : m_defaultUrl;
}

}  // namespace mirrowen
