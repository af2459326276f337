#pragma once

#include <vector>

#include "content/data/liveops/INotificationSource.h"
#include "content/data/rewards/RewardItem.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "meta/ITutorialManager.h"
#include "meta/quests/DailyQuestStreak.h"

namespace mirrowen {

class DailyQuestSettingsDefinition;
class MergerRewardUISequenceQueue;
class Quest;
class QuestDefinition;

// The quests of the day. Each day brings a new set, by the server's time. What the player did and didn't take
// is paid then, and whoever does enough day after day gets more: see DailyQuestStreak.
class DailyQuestManager final : public IManager, public INotificationSource, public ITutorialProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  static bool IsEnabled();
  // Null without any in the content.
  static const DailyQuestSettingsDefinition* settings();

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override;

  // Anything that is shown of them; another day has begun.
  Event<> onChange, onNewDay;

  // From now on the days go by. Until then, those of the last time go on.
  void Activate();
  // A day that begins while the town is being left is told by the next one.
  void Deactivate();
  // Looks what day it is, and whether all quests can still be done.
  void Refresh();
  // Another set, and what the last one still owes.
  void BeginDay();

  const std::vector<Ref<Quest>>& quests() const { return m_quests; }
  const DailyQuestStreak& streak() const { return m_streak; }
  // The day of these quests; -1 without any.
  int32_t GetDaySet() const;
  TimeSpan GetTimeToRefresh() const;
  int32_t GetNumberOfCompletedQuests() const;
  int32_t GetNumberOfClaimedQuests() const;
  // Its place on the list, from 1 on. One that is there twice has one number; 0 for any other.
  int32_t GetQuestAnalyticsId(const Quest& quest) const;
  // What the player can take.
  int32_t GetBreadcrumbAmount() const;

  // Pays it, and counts the day once it is enough. The rewards fly from there. Nothing happens before it is
  // done, and none pays twice.
  void Claim(Quest& quest, SceneObject& from);
  bool CanClaimNextMilestone() const;
  void ClaimNextMilestone(SceneObject& from);

  std::string NotificationSourceId() const override { return "DailyQuestManager"; }
  std::vector<TutorialDefinition*> GetTutorials() const override;

 private:
  bool isAskedAlready(const std::vector<Ref<Quest>>& drawn,
                      const std::vector<const QuestDefinition*>& before) const;
  void returnTo(int32_t today);
  void add(Ref<Quest> quest);
  void listen(Quest& quest);
  void save();
  void remind();
  void onQuestCompleted(Quest& quest);
  void onQuestUpdated(Quest& quest);
  bool isFirstOfItsKind(const Quest& quest) const;

  void replaceQuestsOfPastEvents();
  void showPopups(const Rewards& missed, const Ref<MergerRewardUISequenceQueue>& flight);

  void countDay();
  Rewards takeDayCompletion();
  Rewards takeMissedRewards();

  std::vector<Ref<Quest>> m_quests;
  DailyQuestStreak m_streak;
  int32_t m_today = 0;  // goes back only after a clock that had run ahead
  int32_t m_lastDrawn = 0;
};

}  // namespace mirrowen
