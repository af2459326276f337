/*
 * Keeps one load queue for each group number and sends Add() and Start() to the group prepared
 * last. PrepareLoadQueues() must therefore come first, as GetQueue() throws for an unknown group.
 */
#include "foundation/LazyLoadHelper.h"

namespace mirrowen {

void LazyLoadHelper::PrepareLoadQueues(int32_t assetGroup) {
  m_activeAssetGroup = assetGroup;
  Ref<LoadQueue>& queue = m_loadQueues[assetGroup];
  // A group that was prepared before keeps its queue object and is only emptied.
  if (queue) return queue->Clear();
  queue = make<LoadQueue>();
  queue->concurrentItems = 10;
}

void LazyLoadHelper::Add(const Ref<AbstractQueueItem>& item) { GetQueue(m_activeAssetGroup).Add(item); }

void LazyLoadHelper::Start(LazyLoadCompleteHandler onComplete) {
  m_onComplete = std::move(onComplete);
  LoadQueue& queue = GetQueue(m_activeAssetGroup);
  // The number is captured because the active one is reset before the callback, which may thus
  // prepare the next group itself.
  queue.onComplete.set(*this, [this, group = m_activeAssetGroup](AbstractQueueItem& item) {
    if (item.result() != ExecutionQueueResult::Success) return;
    m_activeAssetGroup = -1;
    if (m_onComplete) m_onComplete(static_cast<LoadQueue&>(item), group);
  });
  queue.Start();
}

bool LazyLoadHelper::IsLoaded(int32_t assetGroup) const {
  const auto queue = m_loadQueues.find(assetGroup);
  return queue != m_loadQueues.end() && queue->second->isLoaded();
}

void LazyLoadHelper::Unload() {
  stopListening();
  for (const auto& [group, queue] : m_loadQueues) queue->Unload();
}

void LazyLoadHelper::ClearAllLoadQueues() {
  stopListening();
  m_loadQueues.clear();
}

}  // namespace mirrowen
