/*
 * Runs a reward's flight from delay to arrival, and leaves to derived classes what is shown and
 * where it goes. SetReward comes first, then AcquireFlyTarget, since FindTarget may depend on what
 * Setup found, then Play. After the delay, begin tries a custom flight, then a timeline, then the
 * tweeners. m_isPlaying guards both ends: Play does not start a running flight again, and Complete
 * reports its end once.
 */
#include "meta/rewards/AbstractFlyRewardItem.h"

#include <algorithm>

#include "engine/Tween.h"
#include "engine/TypeName.h"
#include "engine/World.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "ui/effects/TransformTweener.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractFlyRewardItem, PooledInstance, (m_transformTweener, m_playableDirector, endOffset))

// How long one without any motion waits.
static constexpr float secondsWithoutMotion = 2;
static constexpr float hurriedSpeed = 4;

void AbstractFlyRewardItem::SetReward(const Ref<RewardItem>& item, const RewardFlyContext& context) {
  m_isPlaying = m_isComplete = m_isHurried = false;
  m_rewardItem = item;
  m_rewardContext = context;
  Setup();
}

IFlyTarget* AbstractFlyRewardItem::topBar() { return Injection::Get<MetaHudTopBarController>(); }

void AbstractFlyRewardItem::AcquireFlyTarget() { m_flyTarget = FindTarget(); }

void AbstractFlyRewardItem::Play() {
  if (std::exchange(m_isPlaying, true)) return;
  m_isComplete = false;
  if (delay <= 0) return begin();
  const Ref<Tween> wait = tweenWait(world(), *this, delay);
  // Hurry may come before Play, so the wait takes its speed from the flag: at speed 4, a delay of
  // 2 seconds is over in half a second.
  wait->speed(m_isHurried ? hurriedSpeed : 1).completed.add(*this, [this] { begin(); });
  m_wait = wait;
}

void AbstractFlyRewardItem::Hurry() {
  m_isHurried = true;
  if (m_wait) m_wait->speed(hurriedSpeed);
  for (const Weak<TransformTweener>& tweener : m_transformTweener) {
    if (tweener) tweener->Hurry(hurriedSpeed);
  }
}

void AbstractFlyRewardItem::begin() {
  // Complete may have been called during the wait; then nothing starts any more.
  if (!m_isPlaying) return;
  object().setActive(true);
  // A custom flight skips everything below, so it has to see to Complete itself.
  if (CustomPlay()) return;
  TransformTweenerPrepare();
  if (m_playableDirector) {
    m_playableDirector->setTime(0);
    m_playableDirector->stopped.add(*this, [this](PlayableDirector&) { Complete(); });
    return m_playableDirector->play();
  }
  if (!m_transformTweener.empty()) return TransformTweenerPlay();
  Log::Error("No animation for reward item set " + typeName(typeid(*this)));
  tweenWait(world(), *this, secondsWithoutMotion)->unscaled().completed.add(*this, [this] { Complete(); });
}

void AbstractFlyRewardItem::TransformTweenerPrepare() {
  for (size_t i = 0; i < m_transformTweener.size(); ++i) {
    TransformTweener* tweener = m_transformTweener[i].get();
    if (!tweener) continue;
    tweener->m_settings.m_startPosition =
        TransformTweenerPosition(GetTweenerStartPosition(i, startScreenPosition + startOffset));
    if (m_flyTarget) {
      tweener->m_settings.m_endPosition = TransformTweenerPosition(m_flyTarget->GetTarget());
      tweener->m_settings.m_endPosition.m_offset = endOffset;
    }
    tweener->m_settings.m_followTransform = true;
  }
}

void AbstractFlyRewardItem::TransformTweenerPlay() {
  bool isAnyFlying = false;
  // Goes over a copy, so that the loop holds even if a handler changes the list while a piece
  // starts.
  for (const Weak<TransformTweener>& tweener : std::vector(m_transformTweener)) {
    if (!tweener || !tweener->object().activeSelf()) continue;
    tweener->onComplete.add(*this, [this](AbstractTweener& arrived) { OnInstanceComplete(arrived); });
    isAnyFlying = true;
    tweener->StartFly();
    if (m_isHurried) tweener->Hurry(hurriedSpeed);
  }
  // A reward of nothing.
  if (!isAnyFlying) Complete();
}

void AbstractFlyRewardItem::OnInstanceComplete(AbstractTweener& tweener) {
  onInstanceComplete.raise(*this);
  // The arriving piece is left out, as it may still count as playing while it reports.
  const bool isFlying = std::ranges::any_of(m_transformTweener, [&](const auto& other) {
    return other && other.get() != &tweener && other->isPlaying();
  });
  if (!isFlying) Complete();
}

void AbstractFlyRewardItem::Complete() {
  // Only the first call gets through, whether the timeline, the last piece or a caller ends the
  // flight.
  if (!std::exchange(m_isPlaying, false)) return;
  m_isComplete = true;
  object().setActive(false);
  OnComplete();
  onComplete.raise(*this);
}

void AbstractFlyRewardItem::OnReturnToPool() {
  m_isPlaying = false;
  startOffset = {};
  stopListening();
  // Listeners belong to one flight; if kept, they would also hear of the next reward that this
  // instance carries.
  onComplete.clear();
  onInstanceComplete.clear();
}

}  // namespace mirrowen
