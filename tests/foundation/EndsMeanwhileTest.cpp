/*
 * Ends objects in the middle of work that still refers to them: listeners of an event, a pool with
 * an asset on its way, a screen inside its own timeline, a queue item that throws. The fixture
 * supplies a world, a pool and mapped services, and the tests step the world by hand so that each
 * end falls at a chosen moment.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"
#include "ui/framework/IUiShowHide.h"
#include "ui/framework/UiElementQueueItem.h"

namespace mirrowen {
namespace {

// Things that end while others still count on them.
class EndsMeanwhileTest : public testing::Test {
 protected:
  EndsMeanwhileTest() {
    replaceFile(folder.path / "templates/tulip.json", R"({ "name": "tulip", "PooledInstance": {} })");
    Injection::Map<World>(world);
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
  }
  // Mappings outlive the fixture, and mapping a type again keeps the first instance. Without this
  // the next test would meet the world of the last one.
  ~EndsMeanwhileTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  // Puts a placeholder into the world and asks the pool to fill it. It is still empty on return;
  // the tests run frames until the instance is there.
  SceneObjectInstancePlaceholder& waitForTulip() {
    const auto source = make<Template>(R"({ "SceneObjectInstancePlaceholder": {} })", folder.path.string());
    auto& placeholder = *source->instantiate(world->root()).find<SceneObjectInstancePlaceholder>();
    assets->LinkPlaceholder(guidOfPath("templates/tulip"), placeholder);
    return placeholder;
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) world->runFrame(TimeSpan::fromSeconds(0.016));
  }

  TemporaryFolder folder;
  const Ref<World> world = make<World>();
  // Made from the world, so it is declared after it and goes first. It is not const because tests
  // drop it early.
  Ref<AddressableManagedPool> assets = make<AddressableManagedPool>(*world);
  const Ref<Object> listener = make<Object>();
  ConsoleRecorder console;
};

// The listener of somebody who is gone owned the last of another, who now stops listening too.
TEST_F(EndsMeanwhileTest, ListenersThatFreeEachOther) {
  struct Subscriber : Object {
    explicit Subscriber(Event<>& event) : event(event) {
      event.add(*this, [] {});
    }
    // Runs when the closure that holds the last reference is freed, so the event can be entered
    // again while it is dropping that very closure.
    ~Subscriber() override { event.remove(*this); }
    Event<>& event;
  };
  Event<> event;
  std::vector<Ref<Object>> owners(6);
  int heard = 0;
  for (Ref<Object>& owner : owners) {
    owner = make<Object>();
    // The closure owns the only lasting reference to its Subscriber, which listens to the same
    // event. Six owners thus make twelve listeners.
    event.add(*owner, [&heard, part = make<Subscriber>(event)] { ++heard; });
  }
  owners[0].reset();
  owners[2].reset();
  // An add and a raise both follow the loss of two owners, so dropping their listeners is covered
  // in either call. Of the six that count, four are left.
  event.add(*listener, [] {});
  event.raise();
  EXPECT_EQ(heard, 4);
}

TEST_F(EndsMeanwhileTest, APoolWhoseAssetIsOnItsWay) {
  SceneObjectInstancePlaceholder& placeholder = waitForTulip();
  // No frame has run since the request, so the asset has not arrived. The frames that follow must
  // not hand it out for a pool that is gone.
  assets.reset();
  frames(2);
  EXPECT_FALSE(placeholder.hasInstance());
}

TEST_F(EndsMeanwhileTest, APoolBeforeWhatItGave) {
  SceneObjectInstancePlaceholder& placeholder = waitForTulip();
  frames(2);
  ASSERT_TRUE(placeholder.hasInstance());
  // The other way round: the instance is already in its placeholder when the pool ends, and is
  // destroyed after it. Nothing is expected afterwards; getting through the frame is the check.
  assets.reset();
  placeholder.object().destroy();
  frames(1);
}

// A screen that is closed by its own timeline.
TEST_F(EndsMeanwhileTest, ATimelineThatEndsItself) {
  struct Closer : TimelineClip {
    // Switches off the parent of this very clip from inside the call that starts it, while the
    // director is still busy with its clips.
    void clipStarted() override { director().object().setActive(false); }
  };
  struct Sound : TimelineClip {
    int starts = 0, ends = 0;
    void clipStarted() override { ++starts; }
    void clipEnded() override { ++ends; }
  };
  SceneObject& screen = world->root().createChild("screen");
  auto& director = screen.add<PlayableDirector>();
  auto& closer = screen.createChild("closer").add<Closer>();
  closer.m_from = 1;
  closer.m_to = 2;
  auto& sound = screen.createChild("sound").add<Sound>();
  sound.m_to = 3;
  director.play();
  // 120 frames of 0.016 s make 1.92 s: past the start of closer at 1, but short of its end at 2
  // and the end of sound at 3. The one end that sound counts must therefore come from the closing,
  // and it must not come twice.
  frames(120);
  EXPECT_FALSE(director.playing());
  EXPECT_EQ(sound.starts, 1);
  EXPECT_EQ(sound.ends, 1);
}

TEST_F(EndsMeanwhileTest, AStepThatFailsWhileItsQueueWaits) {
  struct Broken : Object, IUiShowHide {
    UiShowHideState state() const override { return UiShowHideState::Hidden; }
    void Show() override { throw std::runtime_error("a mistake in one screen"); }
    void Hide() override {}
  };
  const Ref<Broken> element = make<Broken>();
  const auto queue = make<ExecutionQueue>();
  queue->Add(make<UiElementQueueItem>(element.get()));
  queue->Start();
  // The exception from Show must not reach the test. Within this frame the queue has to turn it
  // into a failed result and complete, instead of waiting for a screen that never shows.
  frames(1);
  EXPECT_EQ(queue->state(), ExecutionQueueState::Completed);
  EXPECT_EQ(queue->result(), ExecutionQueueResult::Fail);
}

}  // namespace
}  // namespace mirrowen
