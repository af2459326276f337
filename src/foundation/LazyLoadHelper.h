#pragma once

#include <functional>
#include <map>

#include "foundation/LoadQueue.h"

namespace mirrowen {

// Loads assets in numbered groups, one group at a time, when each is needed.
class LazyLoadHelper : public Object {
 public:
  using LazyLoadCompleteHandler = std::function<void(LoadQueue& queue, int32_t assetGroup)>;

  // From here on this group is the one that is filled and started. What it held before is let go.
  void PrepareLoadQueues(int32_t assetGroup);
  void Add(const Ref<AbstractQueueItem>& item);
  // The callback comes when all has been loaded; not when something failed.
  void Start(LazyLoadCompleteHandler onComplete);
  void ClearOnCompleteCallbacks() { m_onComplete = nullptr; }

  // Throws a std::out_of_range for a group that was never prepared.
  LoadQueue& GetQueue(int32_t assetGroup) const { return *m_loadQueues.at(assetGroup); }
  bool IsLoaded(int32_t assetGroup) const;
  // A group is being prepared or loaded.
  bool IsBusy() const { return m_activeAssetGroup >= 0; }

  void Unload();
  void ClearAllLoadQueues();

 private:
  std::map<int32_t, Ref<LoadQueue>> m_loadQueues;
  LazyLoadCompleteHandler m_onComplete;
  int32_t m_activeAssetGroup = -1;
};

}  // namespace mirrowen
