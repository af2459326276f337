/*
 * Fills the rows of a ranking and keeps the player's own place in view. SetLeaderboard makes or
 * reuses a cell for each entry, fills it through SetEntry, and remembers the player's cell. It
 * fills a separate copy of that row with the same data. From then on lateUpdate compares the
 * remembered cell with the visible part of the list, and shows the copy at the top or bottom edge
 * while the cell is away. Tooltips and the edit button reach the list through listenTo.
 */
#include "liveops/screens/LeaderboardList.h"

#include <algorithm>
#include <cmath>

#include "content/data/rewards/RewardDefinition.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/Random.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LiveOpRewardContainer.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

SCREEN_TYPE(LeaderboardEntryCell,
            Component,
            (m_playerInfo,
             m_isPlayer,
             m_progressPlaceholder,
             m_progressFill,
             m_progressStep,
             m_prizes,
             m_editDetailsButton))
SCREEN_TYPE(LeaderboardList,
            Component,
            (m_leaderboardEntryHolder,
             m_leaderboardEntryTemplate,
             m_separatePlayerLeaderboardEntryUI,
             m_edge,
             m_scrollRect,
             m_marginAbove,
             m_marginBelow))

// One opponent or so has won the last time, and it is the same one whenever the list is opened.
static bool isSaidToHaveWon(const LeaderboardEntry& entry, size_t players) {
  // The seed depends on nothing but the player's id, so the answer stays the same between openings
  // as long as the number of players does. The unsigned sum may wrap around.
  uint64_t seed = 0;
  for (const uint8_t byte : engine::md5(entry.playerId)) seed = seed * 31 + byte;
  // Among 20 players, unit() must be at most 0.05. Each opponent is judged alone, so there can
  // also be none or several.
  return Random(seed).unit() * float(players) <= 1;
}

void LeaderboardEntryCell::SetEntry(const LeaderboardEntry& entry,
                                    const ILeaderboard& ranking,
                                    int64_t goal,
                                    const ILiveOpEvent& event) {
  const bool isPlayer = entry == ranking.GetPlayerEntry();
  object().name = isPlayer ? "PlayerEntry" : "Entry";
  // The player's crown comes from his stored results, an opponent's from the seeded draw.
  const bool hasWon =
      isPlayer ? IsPreviousWinner(event) : isSaidToHaveWon(entry, ranking.GetEntries().size());
  if (m_playerInfo) m_playerInfo->SetPlayer(entry, ranking.targetScore(), hasWon, entry.rank == 1);
  setActive(m_isPlayer, isPlayer);
  if (m_progressFill && m_progressPlaceholder) {
    // A goal of zero or less counts as reached. Otherwise the width is rounded down to whole
    // steps: half of 200 with a step of 30 gives 90. A full queue takes the whole width, even if
    // that is no multiple of the step.
    const float part = goal > 0 ? std::clamp(float(entry.score) / float(goal), 0.f, 1.f) : 1;
    const float full = m_progressPlaceholder->m_sizeDelta.x;
    m_progressFill->m_sizeDelta.x =
        part < 1 ? std::floor(part * full / m_progressStep) * m_progressStep : full;
  }
  const auto* prizes = event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
  if (m_prizes) {
    const Ref<RewardDefinition> reward = prizes ? prizes->GetReward(entry.rank) : nullptr;
    // The places behind the first one with a prize share its box.
    VeskAssetReferenceWrapper* box = nullptr;
    // Looks from the entry's rank towards the first: with boxes at 1 and 3, rank 5 tries 5 and 4
    // and takes that of 3. Without a rank or prizes the box stays null.
    for (int32_t rank = entry.rank; prizes && rank > 0 && !box; --rank)
      box = prizes->GetRewardContainerIcon(rank);
    m_prizes->SetReward(reward.get(), box);
  }
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  // An event without a phase counts as over, and the edit button goes.
  const bool isOver = !phase || phase->phaseId() == LiveOpPhaseId::Complete;
  setActive(m_editDetailsButton, isPlayer && !isOver);
}

// Without a target, that of the first one.
int64_t fullQueue(const ILeaderboard& ranking) {
  const auto& entries = ranking.GetEntries();
  // Takes the first entry as the one with the highest score, so the entries must come in that
  // order. The lower limit of 1 keeps the goal usable as a divisor when nobody has points.
  return std::max<int64_t>(ranking.targetScore().value_or(entries.empty() ? 0 : entries.front().score), 1);
}

void LeaderboardList::listenTo(LeaderboardEntryCell& cell) {
  auto* button = cell.m_editDetailsButton ? cell.m_editDetailsButton->find<Button>() : nullptr;
  if (button) button->clicked.set(*this, [this] { onEditDetails.raise(); });
  if (!cell.m_prizes) return;
  // Keeps one tooltip open at a time. HideTooltips also closes the one just opened, so it is
  // opened again afterwards; the check lets closing pass without effect.
  cell.m_prizes->onTooltipToggled.set(*this, [this](LiveOpRewardContainer& opened) {
    if (!opened.isTooltipShown()) return;
    HideTooltips();
    opened.ToggleTooltip(true);
  });
}

void LeaderboardList::SetLeaderboard(const ILeaderboard& ranking, const ILiveOpEvent& event) {
  const std::vector<LeaderboardEntry>& entries = ranking.GetEntries();
  const int64_t goal = fullQueue(ranking);
  // Cells are added but not removed: a shorter ranking hides the surplus below, and a longer one
  // uses them again.
  while (m_cells.size() < entries.size() && m_leaderboardEntryHolder) {
    LeaderboardEntryCell* cell = m_leaderboardEntryTemplate.instantiate(*m_leaderboardEntryHolder);
    m_cells.push_back(cell);
    listenTo(*cell);
  }
  for (size_t i = 0; i < m_cells.size(); ++i) {
    const bool isThere = i < entries.size();
    m_cells[i]->object().setActive(isThere);
    if (!isThere) continue;
    m_cells[i]->SetEntry(entries[i], ranking, goal, event);
    if (entries[i] == ranking.GetPlayerEntry()) m_playersCell = m_cells[i];
  }
  if (!m_separatePlayerLeaderboardEntryUI) return;
  m_separatePlayerLeaderboardEntryUI->SetEntry(ranking.GetPlayerEntry(), ranking, goal, event);
  listenTo(*m_separatePlayerLeaderboardEntryUI);
}

void LeaderboardList::HideTooltips() {
  const auto hide = [](const Weak<LeaderboardEntryCell>& cell) {
    if (cell && cell->m_prizes) cell->m_prizes->ToggleTooltip(false);
  };
  std::ranges::for_each(m_cells, hide);
  // The copy is not in m_cells, so it is handled apart, here as in SetLeaderboard.
  hide(m_separatePlayerLeaderboardEntryUI);
}

// On the side to which it went out of sight.
void LeaderboardList::pinPlayer(bool isAbove) {
  RectTransform& place = needRect(m_separatePlayerLeaderboardEntryUI->object());
  // Anchor 1 is the top, from where the offset goes down; anchor 0 is the bottom, from where it
  // goes up. The edge gets the same side as its pivot, so its height reaches inwards to the middle
  // of the copy.
  place.m_anchorMin.y = place.m_anchorMax.y = isAbove ? 1 : 0;
  place.m_anchoredPosition.y = isAbove ? -m_marginAbove : m_marginBelow;
  if (!m_edge) return;
  m_edge->m_anchorMin.y = m_edge->m_anchorMax.y = m_edge->m_pivot.y = place.m_anchorMin.y;
  m_edge->m_sizeDelta.y = isAbove ? m_marginAbove : m_marginBelow;
}

void LeaderboardList::lateUpdate() {
  auto* row = m_playersCell ? m_playersCell->object().find<RectTransform>() : nullptr;
  if (!row || !m_scrollRect || !m_separatePlayerLeaderboardEntryUI) return;
  const Rect list = UILayerUtil::CalculateScreenRect(m_scrollRect->viewport().object()),
             own = UILayerUtil::CalculateScreenRect(row->object());
  const float middle = own.y + own.height / 2;
  // The page's button lies over the list's end: the copy takes over where it will lie itself.
  const float end = list.y + m_marginBelow * own.height / row->rect().height, start = list.y + list.height;
  // The row's middle decides. The lower limit has the margin in screen units: if a row 100 high
  // measures 50 on screen, a margin of 128 becomes 64.
  const bool isInSight = middle > end && middle < start;
  // Pinned before it is shown, so the copy appears on the right side. Screen y grows upwards here,
  // so a middle at or past the start lies above.
  if (!isInSight) pinPlayer(middle >= start);
  m_separatePlayerLeaderboardEntryUI->object().setActive(!isInSight);
  if (m_edge) m_edge->object().setActive(!isInSight);
}

}  // namespace mirrowen
