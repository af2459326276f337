#pragma once

#include "content/data/rewards/IRewardContainer.h"
#include "content/data/rewards/RewardItem.h"
#include "foundation/EventDispatcher.h"
#include "meta/hud/FeedbackCells.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

class GameplayTracker;
class QuestDefinition;
class TrackerAssetDefinition;
enum class CurrencyId : int32_t;

enum class QuestState : int32_t {
  Active,
  Complete,  // the player can have its reward
  Claimed,
};

// Something that the player does for a reward: one of the day, or one of an event. What it remembers is its
// record; whoever has the quest saves that, pays the reward, and then says that it is claimed.
class Quest final : public Object, public IRewardContainer, public IFeedbackCellNotifier {
 public:
  // A new one has a record that says nothing yet. The currency is that of the reward which its content names
  // as a mere number, the source what modifiers of rewards go by.
  Quest(const QuestDefinition& definition,
        Ref<AbstractQuestDto> record,
        CurrencyId currency,
        RewardSource source = RewardSource::AllRewards);
  // Null for one whose content is gone.
  static Ref<Quest> Load(Ref<AbstractQuestDto> record,
                         CurrencyId currency,
                         RewardSource source = RewardSource::AllRewards);

  Event<Quest&> onUpdated;  // any change
  Event<Quest&> onComplete;

  // It counts from now on, until it is complete.
  void Activate();
  void Deactivate();
  void SetClaimed();
  // As if it had been counted.
  void AddProgress(int32_t score);

  const QuestDefinition& definition() const { return m_definition; }
  QuestState state() const;
  int32_t progress() const;
  int32_t target() const;
  std::string GetDescription() const;
  // How it looks; null for one that counts nothing.
  const TrackerAssetDefinition* GetAssets() const;
  bool isSuperHard() const;
  // What it pays, with all modifiers. Those that were drawn for a day stay as they are.
  Rewards GetRewards() const;
  RewardSource GetRewardSource() const override { return m_source; }
  Rewards GetRawRewards() const override;
  void SetOverwriteRewards(Rewards rewards) override { m_overwriteRewards = std::move(rewards); }
  const std::vector<Ref<GameplayTracker>>& trackers() const { return m_trackers; }
  // Whatever counts for one counts for the other.
  bool CountsLike(const Quest& other) const;
  // Tells everybody that it has changed, and the player whenever there is enough that is new.
  void TellProgress();

  template <class T = AbstractQuestDto>
  const Ref<T> record() const {
    return Ref<T>(static_cast<T*>(m_record.get()));
  }

  Guid GetCellTemplate() const override;
  FeedbackLook GetLook() const override { return {GetAssets(), progress(), target()}; }

 private:
  bool takeReport();

  const QuestDefinition& m_definition;
  const Ref<AbstractQuestDto> m_record;
  const CurrencyId m_currency;
  const RewardSource m_source;
  Rewards m_overwriteRewards;
  std::vector<Ref<GameplayTracker>> m_trackers;
  int32_t m_lastReported;
};

namespace GameEvents {
struct QuestUpdatedEvent : IEvent {
  Quest* quest = nullptr;
};
}  // namespace GameEvents

}  // namespace mirrowen
