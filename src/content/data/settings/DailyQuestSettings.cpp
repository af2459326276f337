/*
 * Answers what a streak earns next and how long its ladder is, both from the one list of
 * milestones, and binds the settings to their field numbers. Both walks pass over null entries and
 * rely on the ascending order of the days.
 */
#include "content/data/settings/DailyQuestSettings.h"

#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DailyQuestSettingsDefinition,
                FIELD(7, m_requiredFeaturePackages),
                FIELD(9, m_tutorial),
                FIELD(11, m_entrypoint),
                FIELD(1, m_dailyQuestPopup),
                FIELD(10, m_dailyQuestInfoPopup),
                FIELD(8, m_dailyQuestMissedRewardsPopup),
                FIELD(2, m_refreshSchedule),
                FIELD(3, m_notifications),
                FIELD(4, m_questsPerDayForStreak),
                FIELD(5, m_streakMilestones),
                FIELD(6, m_dailyQuestChains))

std::vector<FeaturePackageDefinition*> DailyQuestSettingsDefinition::GetRequiredFeaturePackages() const {
  return ExtractValues(m_requiredFeaturePackages);
}

// With milestones at 3, 7 and 14 days, 0 claimed days give the first, 3 give the one at 7, and 14
// wrap round to the one at 3.
DailyQuestMilestoneDefinition* DailyQuestSettingsDefinition::GetNextMilestone(int32_t lastClaimedDays) const {
  DailyQuestMilestoneDefinition* first = nullptr;
  for (const Ref<DailyQuestMilestoneDefinition>& milestone : m_streakMilestones) {
    if (!milestone) continue;
    // Strictly greater, so that the milestone just claimed is not offered again.
    if (milestone->m_daysRequired > lastClaimedDays) return milestone.get();
    // Remembers the first entry that is not null, as the list may begin with a null one.
    if (!first) first = milestone.get();
  }
  return first;
}

// The days of the last milestone that is not null, not a sum: 3, 7 and 14 make a ladder of 14
// days. Without milestones it is 0, which a caller must not divide by.
int32_t DailyQuestSettingsDefinition::GetLoopDays() const {
  int32_t days = 0;
  for (const Ref<DailyQuestMilestoneDefinition>& milestone : m_streakMilestones) {
    if (milestone) days = milestone->m_daysRequired;
  }
  return days;
}

}  // namespace mirrowen
