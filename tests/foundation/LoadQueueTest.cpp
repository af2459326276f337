/*
 * Runs load queues, their items and the lazy loading helper against a real world whose templates
 * lie in a temporary folder. A test makes items by guid, hands them to a queue or helper and
 * starts it, then runs frames by hand, because asset loads end in a frame and not within Start. It
 * then looks at results, at the assets held, and at the errors that the recorder caught. The items
 * reach Assets through Injection, so the fixture maps it before each test and takes it away
 * afterwards.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/FrameBudget.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/LazyLoadHelper.h"
#include "foundation/LoadQueue.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

class LoadQueueTests : public testing::Test {
 protected:
  // The members are built before this body runs, so the folder and the world already exist here.
  // Both templates are empty objects, which is enough for a load to succeed.
  LoadQueueTests() {
    for (const char* name : {"a", "b"})
      replaceFile(folder.path / "templates" / (std::string(name) + ".json"), "{}");
    Injection::Map<World>(world);
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
  }
  // Runs before the members are destroyed, so the mapped World and Assets are let go while the
  // folder is still there, and the next test maps its own.
  ~LoadQueueTests() override { Injection::DestroyProvider(InjectionContext::Shell); }

  // The guid comes from the path without its extension: "a" stands for templates/a.json. A name
  // without a file still gives a guid, which is how a missing asset is asked for.
  template <class T = LoadAddressableQueueItem>
  static Ref<T> load(const char* name) {
    return make<T>(guidOfPath(std::string("templates/") + name));
  }
  void runFrame() { world->runFrame(TimeSpan::fromSeconds(0.016)); }

  engine::ConsoleRecorder console;
  engine::TemporaryFolder folder;
  Ref<World> world = make<World>();
  Ref<LoadQueue> queue = make<LoadQueue>();
};

TEST_F(LoadQueueTests, HoldsWhatItLoadedUntilItIsUnloaded) {
  // Two of the three items share one guid, so they must end up with the same asset while the index
  // still counts three items.
  const auto a = load("a"), again = load("a"), b = load("b");
  for (const auto& item : {a, again, b}) queue->Add(item);
  // Room for all three at once, so that a single frame is enough to load the queue.
  queue->concurrentItems = 3;
  queue->Start();
  runFrame();
  EXPECT_TRUE(queue->isLoaded());
  // Held weakly, so that the test does not keep the asset alive itself and can see when the last
  // item lets it go.
  const Weak<Template> asset = a->Asset<Template>();
  ASSERT_TRUE(asset);
  EXPECT_EQ(again->Asset<Template>(), asset.get());
  EXPECT_EQ(LoadAddressableIndex::GetAllItems().size(), 3u);

  // The second item still holds the asset that the first one lets go.
  a->Unload();
  EXPECT_TRUE(asset);
  queue->Unload();
  EXPECT_FALSE(asset);
  EXPECT_FALSE(queue->isLoaded());
  EXPECT_TRUE(LoadAddressableIndex::GetAllItems().empty());

  // A queue that was unloaded can be started again with the items it already has.
  queue->Start();
  for (int i = 0; i < 3; ++i) runFrame();
  EXPECT_TRUE(queue->isLoaded());
}

TEST_F(LoadQueueTests, LetsGoOfLoadsThatAreStillUnderWay) {
  const auto a = load("a");
  queue->Add(a);
  queue->Start();
  // No frame has run since Start, so the load is still pending. The queue must report success at
  // once, and the frame that follows must not give the item an asset after all.
  queue->Unload();
  EXPECT_EQ(queue->result(), ExecutionQueueResult::Success);
  runFrame();
  EXPECT_FALSE(a->Asset<Object>());

  int told = 0;
  a->onComplete.add(*world, [&](AbstractQueueItem&) { ++told; });
  a->Start();
  // Disposing of an item in the middle of its load must also silence it: onComplete is not raised
  // in the next frame.
  LoadAddressableIndex::DisposeAllItems();
  runFrame();
  EXPECT_EQ(told, 0);
  EXPECT_TRUE(LoadAddressableIndex::GetAllItems().empty());
}

// Ends its unloading when the test says so.
class SlowToUnload : public AbstractQueueItem {
 protected:
  void Execute() override { End(); }
  void ExecuteUnload() override {}
};

TEST_F(LoadQueueTests, LetsGoOfALoadThatEndsBeforeItsTurnToUnload) {
  const Ref<SlowToUnload> slow = make<SlowToUnload>();
  const auto a = load("a");
  queue->Add(slow);
  queue->Add(a);
  queue->Start();
  // The slow item ended its loading at once, so the other one is under way by now. Unloading waits
  // for the slow item, the frame lets the other load end meanwhile, and End() passes the turn on.
  // The asset that arrived in between must be released too.
  queue->Unload();
  runFrame();
  slow->End();
  EXPECT_EQ(queue->result(), ExecutionQueueResult::Success);
  EXPECT_FALSE(a->Asset<Object>());
}

TEST_F(LoadQueueTests, FailsWithAMissingAsset) {
  queue->Add(load("missing"));
  queue->Start();
  runFrame();
  EXPECT_EQ(queue->result(), ExecutionQueueResult::Fail);
  // An ASSERT, because the next line reads the first element and must not run on an empty list.
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_TRUE(console.errors[0].starts_with("Failed to load Addressable Asset guid: "));

  // An empty guid fails within Start, with no frame needed.
  const auto nothing = make<LoadAddressableQueueItem>(Guid());
  nothing->Start();
  EXPECT_EQ(nothing->result(), ExecutionQueueResult::Fail);
}

TEST_F(LoadQueueTests, OpensAndClosesAScene) {
  const auto scene = load<LoadAddressableSceneQueueItem>("a");
  scene->Start();
  runFrame();
  const Weak<SceneObject> opened = scene->SceneAsset();
  ASSERT_TRUE(opened);
  EXPECT_EQ(opened->parent(), &world->root());
  scene->Unload();
  EXPECT_FALSE(opened);
}

TEST_F(LoadQueueTests, FailsWithASceneThatCannotBeBuilt) {
  // Replaces the good template with one whose child has a number for a name. The failure comes
  // while the scene is being built, and nothing half built may stay under the root.
  replaceFile(folder.path / "templates/b.json", R"({ "children": [ { "name": 5 } ] })");
  queue->Add(load<LoadAddressableSceneQueueItem>("b"));
  queue->Start();
  runFrame();
  EXPECT_EQ(queue->result(), ExecutionQueueResult::Fail);
  EXPECT_EQ(console.errors.size(), 1u);
  EXPECT_TRUE(world->root().children().empty());
}

TEST_F(LoadQueueTests, SpreadsLongWorkOverFrames) {
  // The budget is shared by the whole program, so it is set back at the end. The checks in between
  // are EXPECTs, which go on after a failure and so always reach that line.
  engine::FrameBudget::isUnlimited = false;
  int steps = 0;
  for (int i = 0; i < 3; ++i) {
    queue->Add(make<CallFunctionQueueItem>(
        [&] {
          ++steps;
          // Spins for 11 ms of real time, since the budget does not follow the time passed to
          // runFrame. One such step uses up a frame: one runs in Start and one in each of two
          // frames, which makes 3.
          const auto until = std::chrono::steady_clock::now() + std::chrono::milliseconds(11);
          while (std::chrono::steady_clock::now() < until) continue;
        },
        "work"));
  }
  queue->yieldExcessiveExecution = true;
  queue->Start();
  EXPECT_EQ(steps, 1);
  runFrame();
  runFrame();
  EXPECT_EQ(steps, 3);
  EXPECT_TRUE(queue->isLoaded());
  engine::FrameBudget::isUnlimited = true;
}

TEST_F(LoadQueueTests, GoesOnAfterAFunctionThatFails) {
  // The exception is caught and logged under the item's text, and the queue goes on. The item
  // without a function counts as done and logs nothing.
  queue->Add(make<CallFunctionQueueItem>([] { throw std::runtime_error("no"); }, "While trying"));
  queue->Add(make<CallFunctionQueueItem>(nullptr, ""));
  queue->Start();
  EXPECT_TRUE(queue->isLoaded());
  EXPECT_EQ(console.errors, std::vector<std::string>{"While trying\nstd::runtime_error: no"});
}

TEST_F(LoadQueueTests, LoadsGroupsWhenTheyAreNeeded) {
  LazyLoadHelper helper;
  // Starts at a value that is no group here, so a call of the callback shows. It stays 7 when
  // group 8 fails, because the callback is only for groups that loaded.
  int32_t loaded = -1;
  const auto note = [&](LoadQueue&, int32_t group) { loaded = group; };
  helper.PrepareLoadQueues(7);
  helper.Add(load("a"));
  helper.Start(note);
  EXPECT_TRUE(helper.IsBusy());
  runFrame();
  EXPECT_EQ(loaded, 7);
  EXPECT_TRUE(helper.IsLoaded(7));
  EXPECT_FALSE(helper.IsBusy());
  EXPECT_FALSE(helper.IsLoaded(8));

  // One that fails leaves the helper busy, until another group is prepared.
  helper.PrepareLoadQueues(8);
  helper.Add(load("missing"));
  helper.Start(note);
  runFrame();
  EXPECT_EQ(loaded, 7);
  EXPECT_TRUE(helper.IsBusy());

  helper.Unload();
  EXPECT_FALSE(helper.IsLoaded(7));
  // Unloading keeps the queues; after clearing, asking for one throws.
  helper.ClearAllLoadQueues();
  EXPECT_THROW(helper.GetQueue(7), std::out_of_range);
}

}  // namespace
}  // namespace mirrowen
