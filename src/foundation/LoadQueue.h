#pragma once

#include "engine/Async.h"
#include "engine/Guid.h"
#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// A queue of what has to be loaded before something can be shown. Unload lets go of it again, item by item,
// in the order of the list; Start then loads it anew.
class LoadQueue : public AbstractExecutionQueue {
 public:
  // Works for about 10 ms of a frame and leaves the rest to the next.
  bool yieldExcessiveExecution = false;

  // An empty id stands for nothing to load.
  void AddAsset(const Guid& asset);

 protected:
  bool pausesHere(std::chrono::steady_clock::time_point passBegan) override;

 private:
  Async<> continueNextFrame(World& world);
};

// Says in the log which asset can't be had.
void reportFailedLoad(const Guid& asset, const std::string& why);

// Loads one asset and holds it until it is unloaded or dropped. It fails when there is no such asset.
class LoadAddressableQueueItem : public AbstractQueueItem {
 public:
  explicit LoadAddressableQueueItem(const Guid& asset);
  ~LoadAddressableQueueItem() override;

  const Guid& assetReference() const { return m_asset; }
  // The loaded asset, or null when it is not there or no T.
  template <class T>
  T* Asset() const {
    return dynamic_cast<T*>(asset());
  }

 protected:
  virtual void OnLoaded() {}
  void ExecuteUnload() override;

 private:
  friend class LoadAddressableIndex;

  void Execute() final;
  void finish();
  Object* asset() const;

  const Guid m_asset;
  Ref<AssetLoad> m_load;
};

// Opens a scene beside those that are open, or in an object that waits for it, and closes it when it is
// unloaded or dropped.
class LoadAddressableSceneQueueItem final : public LoadAddressableQueueItem {
 public:
  explicit LoadAddressableSceneQueueItem(const Guid& asset, SceneObject* parent = nullptr);
  ~LoadAddressableSceneQueueItem() override;

  SceneObject* SceneAsset() const { return m_scene.get(); }

 protected:
  void OnLoaded() override;
  void ExecuteUnload() override;

 private:
  const Weak<SceneObject> m_parent;
  Weak<SceneObject> m_scene;
};

// All that load items hold at the moment, whoever owns them.
class LoadAddressableIndex {
 public:
  static std::vector<Ref<LoadAddressableQueueItem>> GetAllItems();
  // Lets go of everything and tells nobody.
  static void DisposeAllItems();
};

}  // namespace mirrowen
