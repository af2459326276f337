#pragma once

#include "liveops/screens/LiveOpPhasePopups.h"
#include "services/ILeaderboardService.h"

namespace mirrowen {

class LeaderboardEntryCell;
class LeaderboardList;
class LeaderboardPlayer;
class LocalLeaderboardLiveOpFeature;

// A popup that shows an event's ranking: as it stands, or as it ended. Until that is there a wheel turns, and
// without a connection the player may try again.
class LeaderboardPopup : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_loadingIcon;
  // Of no use before.
  Weak<Button> m_main;

 protected:
  void OnInitialise() override;
  void DoShow() override;
  // The end of an event counts as seen once the player has its prize, not when he sees the popup.
  void markAsSeen() override;
  Visit visit() const override { return isOver() ? Visit{"post", "visit"} : Visit{"run"}; }

  Async<> Load();
  virtual void Populate(const ILeaderboard&) {}
  LocalLeaderboardLiveOpFeature* feature() const;
  bool isOver() const;

 private:
  bool m_hasAsked = false;
};

// The invitation. Who has no name and picture yet is asked for them first.
class LeaderboardLiveOpStartingPopup final : public LiveOpForeshadowingPopup {
 public:
  static const ComponentType Type;

  void Enlist();

  Weak<SceneObject> m_loadingIndicator;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"start", "auto"}; }
  void DoCompleteClose() override;

 private:
  Async<> join();
  Async<> enlist();

  bool m_isJoining = false, m_hasJoined = false;
};

// Everybody in the ranking, while the event is on and once more after its end.
class LeaderboardLiveOpRunningPopup final : public LeaderboardPopup {
 public:
  static const ComponentType Type;

  void OnInfoButton();

  Weak<LeaderboardList> m_list;
  Weak<SceneObject> m_info;
  // Of a race: who has so much first, wins.
  Weak<Label> m_goalScore;

 protected:
  void OnInitialise() override;
  void DoHide() override;
  void Populate(const ILeaderboard& ranking) override;

 private:
  Async<> editDetails();
};

// How it ended for the player, who takes his prize here.
class LeaderboardCeremonyPopup final : public LeaderboardPopup {
 public:
  static const ComponentType Type;

  void OnCollectPrize();

  Weak<SceneObject> m_podiumHolder;
  Weak<LeaderboardPlayer> m_playerInfo;
  Weak<Panel> m_step;
  Weak<Label> m_congratsText;
  Weak<RewardsPanel> m_rewards;

 protected:
  void OnInitialise() override;
  void Populate(const ILeaderboard& ranking) override;
  void DoCompleteClose() override;

 private:
  Ref<MergerRewardUISequenceQueue> m_flight;
};

// The first three.
class LeaderboardPodiumPopup final : public LeaderboardPopup {
 public:
  static const ComponentType Type;

  std::vector<Weak<LeaderboardPlayer>> m_places;
  // Who isn't one of them stands below, where there is room for him.
  Weak<LeaderboardEntryCell> m_playerPodium;

 protected:
  void Populate(const ILeaderboard& ranking) override;
};

// What the content of the last phase shows after the ceremony: the podium, then everybody.
void AddPodium(AbstractLiveOpPhase& phase, int32_t rank, AbstractExecutionQueue& queue);

}  // namespace mirrowen
