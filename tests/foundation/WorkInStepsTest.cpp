/*
 * Takes one module through its whole life with real files in a temporary folder: it queues its
 * loads, builds a scene from them, plays a timeline and lets go of everything. Module and task
 * share one load queue, which the task fills in Initialise and unloads in Dispose, while the test
 * starts it and runs frames until it reports that it is loaded. Construct and Enter use what was
 * loaded, so they have to come after that.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/draw/Picture.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Module.h"
#include "foundation/TimelineQueueItem.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

Ref<LoadAddressableQueueItem> load(const char* asset) {
  return make<LoadAddressableQueueItem>(guidOfPath(asset));
}

// Loads what the garden needs, plants it, and plays the sunrise.
class GardenTask : public IModuleTask,
                   public IInitialiseTask,
                   public IConstructTask,
                   public IEnterTask,
                   public IDisposeTask {
 public:
  explicit GardenTask(Ref<ModuleLoadQueue> queue) : m_queue(std::move(queue)) {}

  const Ref<LoadAddressableSceneQueueItem> scene =
      make<LoadAddressableSceneQueueItem>(guidOfPath("scenes/garden"));
  const Ref<LoadAddressableQueueItem> tulip = load("templates/tulip"), pot = load("templates/pot"),
                                      sky = load("sky");
  Ref<TimelineQueueItem> sunrise;

  void Initialise() override {
    m_queue->singularQueue->Add(scene);
    for (const auto& item : {tulip, pot, sky}) m_queue->parallelQueue->Add(item);
  }
  void Construct() override { tulip->Asset<Template>()->instantiate(*scene->SceneAsset()); }
  void Enter() override {
    // The director is part of the loaded scene, so this item can't be made together with the
    // others above.
    sunrise = make<TimelineQueueItem>(scene->SceneAsset()->find<PlayableDirector>());
    sunrise->Start();
  }
  void Dispose() override { m_queue->Unload(); }

 private:
  const Ref<ModuleLoadQueue> m_queue;
};

class GardenModule : public AbstractModule {
 public:
  Ref<ModuleLoadQueue> GetLoadQueue() override { return m_queue; }
  Ref<GardenTask> task;

 protected:
  // The task gets the module's own queue, so what it adds there is what the test starts through
  // GetLoadQueue.
  void CreateTasks() override { AddTask(task = make<GardenTask>(m_queue)); }

 private:
  const Ref<ModuleLoadQueue> m_queue = make<ModuleLoadQueue>();
};

TEST(WorkInSteps, AModuleLoadsPlaysAndLetsGoOfEverything) {
  engine::ConsoleRecorder console;
  engine::TemporaryFolder folder;
  replaceFile(folder.path / "scenes/garden.json", R"({
    "name": "garden", "PlayableDirector": {},
    "children": [ { "name": "sun" },
                  { "AnimateClip": { "to": 1, "target": "/sun", "start": [0, 0, 0], "end": [1, 1, 1] } },
                  { "ActivateClip": { "from": 1, "to": 2, "target": "/sun" } },
                  { "AnimateClip": { "from": 2, "to": 3, "target": "/sun", "start": [1, 1, 1], "end": [2, 2, 2] } } ]
  })");
  for (const char* name : {"tulip", "pot"}) {
    replaceFile(folder.path / "templates" / (std::string(name) + ".json"), "{ \"Image\": {} }");
  }
  make<Surface>(4, 4)->savePng((folder.path / "sky.png").string());

  const Ref<World> world = make<World>();
  const Ref<Assets> assets = make<Assets>(*world, folder.path);
  Injection::Map<World>(world);
  Injection::Map<Assets>(assets);
  const auto runFrames = [&](int count) {
    for (int i = 0; i < count; ++i) world->runFrame(TimeSpan::fromSeconds(0.5));
  };

  const Ref<GardenModule> garden = make<GardenModule>();
  garden->Init();
  garden->GetLoadQueue()->Start();
  runFrames(3);
  ASSERT_TRUE(garden->GetLoadQueue()->isLoaded());
  // Held beyond Dispose, because its items are asked for their results afterwards.
  const Ref<GardenTask> task = garden->task;
  EXPECT_EQ(task->sky->Asset<Picture>()->width(), 4);
  garden->Construct();
  garden->SecondaryConstruct();
  garden->Enter();
  // Weak, so that the test itself keeps none of them alive and can see below that they are gone.
  const Weak<SceneObject> scene = task->scene->SceneAsset();
  const Weak<Object> sky = task->sky->Asset<Object>(), tulip = task->tulip->Asset<Object>();
  for (int i = 0; i < 2; ++i) {
    garden->Update();
    runFrames(1);
  }
  // Half a second into the first clip, which grows the sun from 0 to 1 within a second. Two frames
  // of 0.5 seconds have run, so just one of them has moved the timeline on.
  EXPECT_EQ(scene->child("sun")->place.scale, (Vector3{0.5f, 0.5f, 0.5f}));
  EXPECT_TRUE(task->sunrise->isRunning());

  garden->Exit();
  // The timeline is still running here. Its item has to end with success when the scene goes, as
  // it does when a director is destroyed.
  garden->Dispose();
  EXPECT_EQ(task->sunrise->result(), ExecutionQueueResult::Success);
  for (const Weak<Object>& released : {Weak<Object>(scene), sky, tulip}) EXPECT_FALSE(released);
  EXPECT_TRUE(LoadAddressableIndex::GetAllItems().empty());
  EXPECT_TRUE(world->root().children().empty());
  EXPECT_TRUE(console.errors.empty());
  // The mappings were made through static calls and don't end with the locals of this test, so
  // they are removed by hand.
  Injection::DestroyProvider(InjectionContext::Shell);
}

}  // namespace
}  // namespace mirrowen
