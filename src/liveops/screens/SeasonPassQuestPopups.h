#pragma once

#include <functional>

#include "content/data/rewards/RewardItem.h"
#include "foundation/ExecutionQueue.h"
#include "liveops/screens/SeasonPassCells.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractLiveOpPhase;
class ILiveOpEvent;
class MergerRewardUISequenceQueue;
struct QuestRefresh;

// Makes the cell of a quest as the season's content wants it.
SeasonPassQuestCell* makeQuestCell(const ILiveOpEvent& event, Quest& quest, SceneObject& parent);

// It belongs to one day of the season.
bool isDaily(const Quest& quest);

// What was done since the last time, and all that it has brought. That flies on when the popup closes.
class SeasonPassQuestCompletePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_questCellContainer;
  Weak<RewardsPanel> m_rewards;

  // The popup has gone, and nothing is on its way any more.
  Event<> onAllArrived;

  void Initialise(const std::vector<Ref<Quest>>& quests, const ILiveOpEvent& event);

 protected:
  void DoHide() override;
  void DoCompleteClose() override;

 private:
  void playFlight();

  Ref<MergerRewardUISequenceQueue> m_flight;
};

// Shows that popup, and then does what comes `next`. False where the season has none.
bool showCompleteQuests(
    const ILiveOpEvent& event,
    const std::vector<Ref<Quest>>& quests,
    const Object& owner,
    std::function<void()> next = [] {});

// A quest that turns over and is another one.
class SeasonPassQuestRefreshCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<SeasonPassQuestCell> m_previousQuestCell, m_newQuestCell;

  void Initialise(Quest* previous, Quest& next, DateTime refreshTime);
  void Spin();
};

// A new day, a new list. What was still done the day before is shown first.
class SeasonPassQuestRefreshPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_refreshCellContainer;
  Weak<Label> m_season;  // its name, on the button that leads there

  void Initialise(ILiveOpEvent& event, const QuestRefresh& refresh);
  // Goes on to the season.
  void OnSeasonPassClicked();

 protected:
  void DoPlace() override;
  void DoCompleteShow() override;

 private:
  Async<> spin();

  Weak<ILiveOpEvent> m_liveOp;
  std::vector<Ref<Quest>> m_completeQuests;
  std::vector<Weak<SeasonPassQuestRefreshCell>> m_cells;
};

// Null where the season has no such popup.
Ref<AbstractQueueItem> makeQuestRefreshPopupItem(AbstractLiveOpPhase& phase, const QuestRefresh& refresh);

}  // namespace mirrowen
