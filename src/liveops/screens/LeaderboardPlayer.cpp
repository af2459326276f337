/*
 * Shows a player's name, rank, points and picture in a ranking's row, and the player's own
 * standing in a smaller view. SetPlayer gets its data from the row that calls it, while
 * LeaderboardStanding::Refresh reads the profile and the event's leaderboard itself. Both use
 * ShowAvatar and cap the points at the target. The crown in the standing comes from
 * IsPreviousWinner, which looks through the stored results.
 */
#include "liveops/screens/LeaderboardPlayer.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/IServiceManager.h"
#include "services/ISocialProfileService.h"
#include "ui/localisation/Ordinal.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(
    LeaderboardPlayer,
    Component,
    (m_nameDisplay, m_rankDisplay, m_pointsDisplay, m_profileImage, m_isCrown, m_isCosmeticReward, m_places))
SCREEN_TYPE(LeaderboardStanding,
            LiveOpView,
            (m_profileImage, m_isCrown, m_rank, m_rankDisplay, m_pointsDisplay, m_animator))

void ShowAvatar(AssetImage& image, const std::string& avatarId) {
  const PlayerAvatarIconDefinition* avatar = CMS::settings()->m_playerAvatars->GetById(avatarId);
  // An unknown id, or an avatar without an icon, leaves the image as it was.
  if (avatar && avatar->m_icon) image.Show(assetGuid(avatar->m_icon));
}

bool IsPreviousWinner(const ILiveOpEvent& event) {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  if (!liveOps || !event.LiveOpId()) return false;
  // Between two rankings there may be others of the family, which nobody wins.
  const LiveOpResultLeaderboardDto* last = nullptr;
  // Keeps the last ranking in the list, so the results must come oldest first. A first place
  // followed by a result of another kind still counts as won.
  for (const auto& result : liveOps->GetResults(*event.LiveOpId())) {
    if (const auto* ranking = dynamic_cast<const LiveOpResultLeaderboardDto*>(result.get())) last = ranking;
  }
  return last && last->m_rankReached == 1;
}

void LeaderboardPlayer::SetPlayer(const LeaderboardEntry& entry,
                                  std::optional<int64_t> target,
                                  bool isPreviousWinner,
                                  bool hasCosmeticReward) {
  if (m_nameDisplay) {
    // Names are shown as plain text, so that markup in them has no effect.
    m_nameDisplay->m_rich = false;
    m_nameDisplay->m_text = entry.playerName;
  }
  if (m_rankDisplay) m_rankDisplay->m_text = entry.rank > 0 ? GetOrdinalString(entry.rank) : std::string();
  // With a target of 100, a score of 130 shows as 100.
  const int64_t points = target ? std::min(entry.score, *target) : entry.score;
  if (m_pointsDisplay) m_pointsDisplay->m_text = std::to_string(points);
  if (m_profileImage) ShowAvatar(*m_profileImage, entry.avatarUrl);
  setActive(m_isCrown, isPreviousWinner);
  setActive(m_isCosmeticReward, hasCosmeticReward);
  for (size_t i = 0; i < m_places.size(); ++i) {
    // Index 0 belongs to rank 1. A rank beyond the list, or none, leaves them all off.
    if (m_places[i]) m_places[i]->setActive(entry.rank == int32_t(i) + 1);
  }
}

void LeaderboardStanding::Refresh() {
  const auto* profile = IServiceManager::Find<ISocialProfileService>();
  if (m_profileImage && profile) ShowAvatar(*m_profileImage, profile->AvatarUrl());
  setActive(m_isCrown, IsPreviousWinner(*liveOp()));
  const auto* feature = this->feature<LocalLeaderboardLiveOpFeature>();
  const ILeaderboard* ranking = feature ? feature->leaderboard() : nullptr;
  const int32_t rank = ranking ? ranking->GetPlayerEntry().rank : 0;
  setActive(m_rank, rank > 0);
  if (m_rankDisplay) m_rankDisplay->m_text = GetOrdinalString(rank);
  if (m_pointsDisplay && ranking) {
    const int64_t score = ranking->GetPlayerEntry().score;
    // Without a target the score is compared with itself and stays as it is.
    m_pointsDisplay->m_text = std::to_string(std::min(score, ranking->targetScore().value_or(score)));
  }
  if (rank <= 0) return;
  // Compared with the best rank before that is updated below. Going from 5 to 3 sets the trigger,
  // falling to 4 doesn't, and neither does coming back to 3. While m_bestRank is 0 no rank is
  // below it, so the first one passes quietly.
  if (m_animator && rank < m_bestRank) m_animator->setTrigger("RankUp");
  m_bestRank = m_bestRank > 0 ? std::min(m_bestRank, rank) : rank;
}

}  // namespace mirrowen
