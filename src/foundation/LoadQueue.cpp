/*
 * Loads assets by their ids as items of an execution queue, and can spread the work over several
 * frames. An item asks Assets for its load, keeps it, and ends with success or failure once that
 * is done; a scene item also instantiates the template it got. Each item enters itself in a common
 * list when it executes and leaves it when unloaded, which lets LoadAddressableIndex reach them
 * all. World and Assets must be mapped before the queue runs.
 */
#include "foundation/LoadQueue.h"

#include "engine/FrameBudget.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

// Weak references, so that being listed keeps no item alive.
std::vector<Weak<LoadAddressableQueueItem>>& holders() {
  static std::vector<Weak<LoadAddressableQueueItem>> holders;
  return holders;
}

}  // namespace

void LoadQueue::AddAsset(const Guid& asset) {
  if (!asset.empty()) Add(make<LoadAddressableQueueItem>(asset));
}

bool LoadQueue::pausesHere(std::chrono::steady_clock::time_point passBegan) {
  if (!yieldExcessiveExecution) return false;
  World& world = Injection::Need<World>();
  // Once the 10 ms since passBegan are used up, ProcessQueue() is put off to the next frame and
  // this pass stops.
  if (FrameBudget(std::chrono::milliseconds(10), passBegan).lasts()) return false;
  (void)continueNextFrame(world);
  return true;
}

Async<> LoadQueue::continueNextFrame(World& world) {
  co_await world.nextFrame;
  ProcessQueue();
}

void reportFailedLoad(const Guid& asset, const std::string& why) {
  Log::Error("Failed to load Addressable Asset guid: " + asset.toString() + ". " + why);
}

LoadAddressableQueueItem::LoadAddressableQueueItem(const Guid& asset) : m_asset(asset) {}

LoadAddressableQueueItem::~LoadAddressableQueueItem() = default;

Object* LoadAddressableQueueItem::asset() const { return m_load ? m_load->asset() : nullptr; }

void LoadAddressableQueueItem::Execute() {
  Assets& assets = Injection::Need<Assets>();
  if (m_asset.empty()) return End(ExecutionQueueResult::Fail);
  // An item that is loaded anew moves to the end instead of standing there twice. Dead entries are
  // swept out along the way.
  std::erase_if(holders(), [this](const auto& item) { return !item || item == this; });
  holders().push_back(this);
  m_load = assets.load(m_asset);
  if (m_load->done()) return finish();
  m_load->completed.add(*this, [this](AssetLoad&) {
    if (isRunning()) finish();  // else it is about to be unloaded
  });
}

void LoadAddressableQueueItem::finish() {
  std::string error = m_load->error();
  try {
    if (m_load->succeeded()) OnLoaded();
  } catch (const std::exception& e) {
    // An exception from OnLoaded() makes the whole load count as failed, with its text as the
    // reason.
    error = e.what();
  }
  if (error.empty()) return End();
  reportFailedLoad(m_asset, error);
  End(ExecutionQueueResult::Fail);
}

void LoadAddressableQueueItem::ExecuteUnload() {
  // Without this a load that completes later could still call back an item that has let go of it.
  if (m_load) m_load->completed.remove(*this);
  m_load.reset();
  std::erase(holders(), this);
  End();
}

LoadAddressableSceneQueueItem::LoadAddressableSceneQueueItem(const Guid& asset, SceneObject* parent)
    : LoadAddressableQueueItem(asset), m_parent(parent) {}

LoadAddressableSceneQueueItem::~LoadAddressableSceneQueueItem() {
  // The item refers to the scene only weakly, so dropping the item would not close it by itself.
  if (m_scene) m_scene->destroy();
}

void LoadAddressableSceneQueueItem::OnLoaded() {
  World& world = Injection::Need<World>();
  const auto* scene = Asset<Template>();
  // A parent that has gone in the meantime counts as none, and the scene opens under the root.
  if (scene) m_scene = &scene->instantiate(m_parent ? *m_parent : world.root());
}

void LoadAddressableSceneQueueItem::ExecuteUnload() {
  // The scene goes before the template it was made from is released.
  if (m_scene) m_scene->destroy();
  LoadAddressableQueueItem::ExecuteUnload();
}

std::vector<Ref<LoadAddressableQueueItem>> LoadAddressableIndex::GetAllItems() {
  std::vector<Ref<LoadAddressableQueueItem>> items;
  for (const auto& item : holders()) {
    if (item) items.push_back(item.lock());
  }
  return items;
}

void LoadAddressableIndex::DisposeAllItems() {
  // Works on a copy with strong references, because unloading removes items from the common list.
  for (const auto& item : GetAllItems()) {
    item->onComplete.clear();
    item->Unload();
  }
}

}  // namespace mirrowen
