#pragma once

#include <optional>
#include <string>
#include <vector>

#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

class AssetImage;
struct LeaderboardEntry;

// Shows the picture that a player has chosen. One that this version doesn't know changes nothing.
void ShowAvatar(AssetImage& image, const std::string& avatarId);

// A player of a ranking, as one block: in a row of the list or on the podium.
class LeaderboardPlayer final : public Component {
 public:
  static const ComponentType Type;

  // A crown for who won the last time, a badge for who wins something for the town. In a race nobody is shown
  // with more points than it takes.
  void SetPlayer(const LeaderboardEntry& entry,
                 std::optional<int64_t> target,
                 bool isPreviousWinner,
                 bool hasCosmeticReward);

  // What others wrote: never with tags.
  Weak<Label> m_nameDisplay;
  Weak<Label> m_rankDisplay, m_pointsDisplay;
  Weak<AssetImage> m_profileImage;
  Weak<SceneObject> m_isCrown, m_isCosmeticReward;
  // One for the first place, one for the second, and so on.
  std::vector<Weak<SceneObject>> m_places;
};

// The player himself wherever an event has a button: his picture and his place, and how long his queue is.
class LeaderboardStanding final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_profileImage;
  Weak<SceneObject> m_isCrown;
  // There once he has a place.
  Weak<SceneObject> m_rank;
  Weak<Label> m_rankDisplay, m_pointsDisplay;
  // Its trigger "RankUp".
  Weak<Animator> m_animator;

 protected:
  void Refresh() override;

 private:
  int32_t m_bestRank = 0;  // that was shown; 0 for none
};

// He came in first the last time.
bool IsPreviousWinner(const ILiveOpEvent& event);

}  // namespace mirrowen
