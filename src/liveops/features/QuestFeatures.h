#pragma once

#include <optional>

#include "content/data/liveops/QuestFeatureDefinitions.h"
#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

class AbstractQuestDto;
class Quest;

// What has changed: those that are gone, those of them that were done and are paid now, and the new ones.
struct QuestRefresh {
  std::vector<Ref<Quest>> expired, completed, started;
};

// The quests of an event. It has a number of places for them, and some more for those of its pass. What a
// quest brings is paid when the player next looks at the event, or when its time is over.
class QuestsLiveOpFeature : public LiveOpFeature<AbstractQuestsLiveOpFeatureDefinition> {
 public:
  using LiveOpFeature::LiveOpFeature;
  ~QuestsLiveOpFeature() override;

  void Activate() override;
  void Deactivate() override;
  void OnEventStarted() override;
  Rewards TakeMissedRewards() override;
  // Such an event ends by time.
  bool IsLogicComplete() const override { return false; }

  const std::vector<Ref<Quest>>& quests() const { return m_quests; }
  // Whether the player has the event's pass.
  void SetPremium(bool hasPremium) { m_hasPremium = hasPremium; }
  // Puts new quests where there is room. Whoever shows the event asks for it on each new day.
  virtual QuestRefresh Refresh() = 0;

  // Those that the player can be paid for.
  std::vector<Ref<Quest>> GetCompleteQuests() const;
  // Pays for all of them, and says which these were. Showing it is up to the caller. For reports, the id of
  // the rewards may end with how they were taken.
  std::vector<Ref<Quest>> ClaimCompleteQuests(const std::string& endOfId = {});
  // Ever, in this event.
  bool HasCompletedAnyQuest() const { return !m_finished.empty(); }
  // One to advertise with, or null.
  virtual const QuestDefinition* GetDummyQuest(bool isPremium) const = 0;

 protected:
  virtual bool isPayable(const Quest& quest) const;
  bool hasPremium() const { return m_hasPremium; }
  int32_t timesDone(const QuestDefinition& definition) const;
  // It was done as often as it may be.
  bool isUsedUp(const QuestDefinition& definition) const;
  Ref<Quest> start(const QuestDefinition& definition, Ref<AbstractQuestDto> record, bool isPremium);
  // False when its rewards can't be given now; then it stays.
  bool claim(const Ref<Quest>& quest, const std::string& rewardId);
  void remove(Quest& quest);
  // From the record of either kind.
  template <class Feature>
  void loadAll(const Feature& saved);

  std::vector<Ref<Quest>> m_quests;
  // The last of each quest that was paid. It knows how often that was done.
  std::vector<Ref<AbstractQuestDto>> m_finished;

 private:
  void setFinished(const Quest& quest);
  void listen(Quest& quest);

  bool m_isActive = false, m_hasPremium = false;
};

// Each day of the event brings quests of its own, and takes those of the day before.
class DailyQuestsLiveOpFeature final : public SavedAs<QuestsLiveOpFeature, DailyQuestsLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;
  // Whole days since the event began; -1 while that is not known for sure.
  int32_t today() const;
  // What testers want it to be.
  std::optional<int32_t> dayForTesting;
  QuestRefresh Refresh() override;
  const QuestDefinition* GetDummyQuest(bool isPremium) const override;

 private:
  void save(DailyQuestsLiveOpFeatureDto& record) const override;
  void load(const DailyQuestsLiveOpFeatureDto& record) override;
  bool isPayable(const Quest& quest) const override;
  bool canStart(const QuestDefinition& definition) const;
  const QuestSet* setOf(int32_t day) const;
  std::vector<Ref<Quest>> startQuests(const QuestSet& set, int32_t day, bool isPremium);
};

// Quests that stay until they are done; then the next one comes.
class SeasonalQuestsLiveOpFeature final
    : public SavedAs<QuestsLiveOpFeature, SeasonalQuestsLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;
  QuestRefresh Refresh() override;
  const QuestDefinition* GetDummyQuest(bool isPremium) const override;

 private:
  void save(SeasonalQuestsLiveOpFeatureDto& record) const override;
  void load(const SeasonalQuestsLiveOpFeatureDto& record) override;
  bool canStart(const QuestDefinition& definition) const;
  std::vector<const QuestDefinition*> nextQuests(bool isPremium) const;
};

}  // namespace mirrowen
