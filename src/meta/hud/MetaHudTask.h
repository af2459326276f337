#pragma once

#include "engine/assets/Template.h"
#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class BaseLayerElement;
struct UILayerDefinition;

// Builds the HUD with the meta game, and takes it down with it: the buttons over the town, the counters, what
// flies to them, and the banners.
class MetaHudTask final : public IModuleTask,
                          public IInitialiseTask,
                          public IConstructTask,
                          public ISecondaryConstructTask,
                          public IExitTask,
                          public IDisposeTask {
 public:
  // Its templates are loaded with the others of the queue.
  explicit MetaHudTask(LoadQueue& loadQueue) : m_loadQueue(&loadQueue) {}

  void Initialise() override;
  void Construct() override;
  void SecondaryConstruct() override;
  void Exit() override;
  void Dispose() override;

 private:
  Ref<LoadAddressableQueueItem> load(const Guid& source) const;
  // The name is that of the setting that its template stands in.
  template <class T>
  T* build(const Ref<LoadAddressableQueueItem>& source, const char* name, const UILayerDefinition& layer);

  const Weak<LoadQueue> m_loadQueue;
  Ref<LoadAddressableQueueItem> m_hud, m_topBar, m_rewards, m_notes, m_banners;
  std::vector<Weak<BaseLayerElement>> m_elements;
};

}  // namespace mirrowen
