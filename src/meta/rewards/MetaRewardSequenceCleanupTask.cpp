/*
 * Plays leftover reward sequences once the meta game is idle, then unlocks the currency counters.
 * Sequences found on entering or created later lead to a request for an idle promise; Update()
 * polls it and holds it until no sequence is queued or playing.
 */
#include "meta/rewards/MetaRewardSequenceCleanupTask.h"

#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "meta/rewards/MergerUIRewardController.h"

namespace mirrowen {

void MetaRewardSequenceCleanupTask::Enter() {
  auto& rewards = Injection::Need<MergerUIRewardController>();
  rewards.onRewardUIQueueCreated.add(*this, [this](MergerRewardUISequenceQueue&) { OnSequenceCreated(); });
  if (rewards.HasSequences()) OnSequenceCreated();
}

void MetaRewardSequenceCleanupTask::Exit() {
  if (m_metaIdlePromise) m_metaIdlePromise->Dispose();
  m_metaIdlePromise.reset();
}

void MetaRewardSequenceCleanupTask::OnSequenceCreated() {
  if (m_metaIdlePromise && m_metaIdlePromise->IsReady() && !m_metaIdlePromise->IsDisposed()) return;
  using enum MetaIdleFlags;
  m_metaIdlePromise = Injection::Need<MetaPriorityManager>().CreatePromise(
      *this, 1, Idle | Core | LiveOps | RewardUIQueue, None);
}

void MetaRewardSequenceCleanupTask::Update() {
  const auto& rewards = Injection::Need<MergerUIRewardController>();
  if (!m_metaIdlePromise) return;
  if (m_metaIdlePromise->IsDisposed()) OnSequenceCreated();  // it took longer than one turn
  if (!m_metaIdlePromise->IsReady()) return;
  if (rewards.HasSequences()) {
    // Copied, because Play() raises onStart, which erases the sequence from the list being walked.
    for (const auto& sequence : std::vector(rewards.QueuedSequences())) {
      if (!sequence->isWaiting()) MergerUIRewardController::Play(sequence.get());
    }
    return;
  }
  // A kept sequence is still to be shown, so the counters must not be unlocked ahead of it.
  if (!rewards.IsKeepingSequences()) {
    for (const Ref<CurrencyStat>& stat : Injection::Need<CurrencyManager>().GetCurrencies())
      stat->UnlockAll();
  }
  m_metaIdlePromise->Dispose();
  m_metaIdlePromise.reset();
}

}  // namespace mirrowen
