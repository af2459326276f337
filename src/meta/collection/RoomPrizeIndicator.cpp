#include "meta/collection/RoomPrizeIndicator.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"

namespace mirrowen {

COMPONENT_TYPE(RoomPrizeIndicator, Component, (m_bar, m_count, m_reward, m_animator), (Claim))

void RoomPrizeIndicator::Show(const RoomDefinition& room, RoomPrize::Kind kind, int32_t ahead) {
  m_room = &room;
  m_kind = kind;
  RoomPrize prize = Injection::Get<CollectionManager>()->GetPrize(room, kind);
  object().setActive(prize.rewards && !prize.rewards->empty());
  if (!object().activeSelf()) return;
  prize.count = std::min(prize.count + ahead, prize.total);
  if (m_count) m_count->m_text = std::to_string(prize.count) + "/" + std::to_string(prize.total);
  if (m_bar) m_bar->m_value = prize.total > 0 ? float(prize.count) / float(prize.total) : 1;
  if (m_reward) m_reward->SetReward(*prize.rewards->front());
  if (m_animator) m_animator->setBool("isReady", ahead == 0 && prize.isReady());
}

void RoomPrizeIndicator::Claim() {
  if (!m_room) return;
  const auto flights = Injection::Get<CollectionManager>()->ClaimPrize(*m_room, m_kind, &object());
  if (flights) Injection::Get<IRewardPresenter>()->Play(flights);
  Show(*m_room, m_kind);
}

}  // namespace mirrowen
