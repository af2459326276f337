#pragma once

#include "liveops/screens/LeaderboardPopups.h"
#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

class CurrencyButtonContent;

// On a ranking: leads to the exchange, where the event has one.
class StarExchangeButton final : public LiveOpView {
 public:
  static const ComponentType Type;
  void OnClick();

 protected:
  void Refresh() override;
};

// Coins for stars, which lift the player's own row. Each time they cost more.
class StarExchangePopup final : public LeaderboardPopup {
 public:
  static const ComponentType Type;

  // Not there while a lesson waits for the exchange.
  Weak<SceneObject> m_close;
  Weak<CurrencyButtonContent> m_price;
  Weak<Label> m_starRewardText;
  Weak<LeaderboardEntryCell> m_playerEntry;
  // The coins become stars: it calls TriggerStarsReward when they have come to the row.
  Weak<PlayableDirector> m_coinTimeline;
  Weak<SceneObject> m_skipButton;

  // The buttons.
  void PerformCoinsToStarsConversion();
  void SkipSequence();

  void TriggerStarsReward();

 protected:
  void OnInitialise() override;
  void DoShow() override;
  // Reports count visits to the ranking, and this is no other one.
  void DoCompleteShow() override { DefaultSoundsPopupBase::DoCompleteShow(); }
  void DoCompleteClose() override;
  void Populate(const ILeaderboard& ranking) override;

 private:
  void UpdateFillButton();

  Ref<MergerRewardUISequenceQueue> m_flight;
  int32_t m_shownRank = 0;
  bool m_isExchanging = false;
};

}  // namespace mirrowen
