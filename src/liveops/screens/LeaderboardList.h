#pragma once

#include "engine/assets/Template.h"
#include "foundation/Engine.h"
#include "services/ILeaderboardService.h"

namespace mirrowen {

class ILiveOpEvent;
class LeaderboardPlayer;
class LiveOpRewardContainer;

// A row of a ranking: who it is, how far his queue reaches, and what his place brings.
class LeaderboardEntryCell final : public Component {
 public:
  static const ComponentType Type;

  // A queue is full at `goal`. The player himself stands out, and may change how he is shown.
  void SetEntry(const LeaderboardEntry& entry,
                const ILeaderboard& ranking,
                int64_t goal,
                const ILiveOpEvent& event);

  Weak<LeaderboardPlayer> m_playerInfo;
  Weak<SceneObject> m_isPlayer;
  Weak<RectTransform> m_progressPlaceholder, m_progressFill;
  // The queue grows by whole people of this width.
  float m_progressStep = 1;
  Weak<LiveOpRewardContainer> m_prizes;
  Weak<SceneObject> m_editDetailsButton;
};

// The score of who has the longest queue that a row can show.
int64_t fullQueue(const ILeaderboard& ranking);

// All players of a ranking. The player's own row stays in sight: while it is scrolled away, a copy of it lies
// on the edge behind which it went.
class LeaderboardList final : public Component {
 public:
  static const ComponentType Type;

  // The player wants to change his name or picture.
  Event<> onEditDetails;

  void SetLeaderboard(const ILeaderboard& ranking, const ILiveOpEvent& event);
  void HideTooltips();

  Weak<SceneObject> m_leaderboardEntryHolder;
  TemplateOf<LeaderboardEntryCell> m_leaderboardEntryTemplate;
  Weak<LeaderboardEntryCell> m_separatePlayerLeaderboardEntryUI;
  Weak<RectTransform> m_edge;  // covers the rows between that copy and the list's edge
  Weak<ScrollView> m_scrollRect;
  float m_marginAbove = 97, m_marginBelow = 128;  // from the edges to the middle of the copy

 protected:
  void lateUpdate() override;

 private:
  void pinPlayer(bool isAbove);
  void listenTo(LeaderboardEntryCell& cell);

  std::vector<Weak<LeaderboardEntryCell>> m_cells;
  Weak<LeaderboardEntryCell> m_playersCell;
};

}  // namespace mirrowen
