/*
 * Checks the tree of scene objects and the life of their components within a World. Most tests
 * build a small tree below the root, run frames of a fixed length and compare what components
 * wrote into a diary or what weak references still show. Much of it concerns changes made from
 * inside callbacks, where objects must vanish for others at once but stay in memory until the
 * frame ends.
 */
#include <gtest/gtest.h>

#include "engine/Console.h"
#include "engine/World.h"

namespace engine {
namespace {

const TimeSpan sixtieth = TimeSpan::fromSeconds(1 / 60.0);

using Diary = std::vector<std::string>;

// Writes each callback down in the order of the calls. The diary is held by reference, so it must
// be declared before the world to outlive the components.
struct Writer : Component {
  Writer(Diary& diary, std::string who = "") : diary(diary), who(std::move(who)) {}
  void onCreated() override { write("created"); }
  void onEnabled() override { write("enabled"); }
  void onStarted() override { write("started"); }
  void update() override { write("update"); }
  void lateUpdate() override { write("late update"); }
  void onDisabled() override { write("disabled"); }
  void onDestroyed() override { write("destroyed"); }
  void write(const char* what) { diary.push_back(who + what); }
  Diary& diary;
  std::string who;
};

TEST(Scene, ComponentsLiveInOrder) {
  Diary diary;
  World world;
  SceneObject& panel = world.root().createChild("panel");
  panel.setActive(false);
  SceneObject& button = panel.createChild("button");
  button.add<Writer>(diary);
  world.runFrame(sixtieth);
  // Below an inactive parent a component isn't even told that it was created.
  EXPECT_EQ(diary, Diary());

  panel.setActive(true);
  // Both come within setActive, while "started" waits for the next frame and precedes the first
  // update.
  EXPECT_EQ(diary, Diary({"created", "enabled"}));
  diary.clear();
  world.runFrame(sixtieth);
  EXPECT_EQ(diary, Diary({"started", "update", "late update"}));
  diary.clear();
  panel.setActive(false);
  world.runFrame(sixtieth);
  panel.setActive(true);
  world.runFrame(sixtieth);
  // Being activated again doesn't bring "created" or "started" a second time.
  EXPECT_EQ(diary, Diary({"disabled", "enabled", "update", "late update"}));
  diary.clear();
  panel.destroy();
  EXPECT_EQ(diary, Diary({"disabled", "destroyed"}));
}

TEST(Scene, DestroyedObjectsReadNullAtOnceAndAreFreedAtTheEndOfTheFrame) {
  struct Suicide : Component {
    explicit Suicide(bool& freed) : freed(freed) {}
    ~Suicide() override { freed = true; }
    void update() override {
      // All three are taken before destroy, to show that the object, its child and the running
      // component read null while this method is still at work.
      const Weak<SceneObject> me(&object()), child(object().children()[0]);
      const Weak<Suicide> behaviour(this);
      object().destroy();
      EXPECT_FALSE(me || child || behaviour);
      // The component is executing its own update, so its memory has to last until the frame is
      // over.
      EXPECT_FALSE(freed);
      EXPECT_EQ(object().name, "bomb");
    }
    bool& freed;
  };
  World world;
  bool freed = false;
  SceneObject& bomb = world.root().createChild("bomb");
  bomb.createChild("fuse");
  bomb.add<Suicide>(freed);
  world.runFrame(sixtieth);
  EXPECT_TRUE(freed);
  EXPECT_TRUE(world.root().children().empty());
}

TEST(Scene, CallbacksMayChangeTheTreeTheyAreCalledFrom) {
  struct Meddler : Component {
    explicit Meddler(std::function<void(SceneObject&)> onDisable) : disable(std::move(onDisable)) {}
    void onDisabled() override { disable(object()); }
    std::function<void(SceneObject&)> disable;
  };
  Diary diary;
  World world;
  SceneObject& pool = world.root().createChild("pool");
  pool.setActive(false);
  SceneObject& board = world.root().createChild("board");
  SceneObject& cell = board.createChild("cell");
  SceneObject& item = cell.createChild("item");
  item.add<Writer>(diary);

  // Saved into the pool while the board goes; the cell ends the whole board once more.
  cell.add<Meddler>([&](SceneObject&) {
    // Takes the item out of the tree while that tree is being destroyed; the walk must neither
    // follow it into the pool nor trip over the changed list of children.
    item.setParent(pool);
    board.destroy();
  });
  const Weak<SceneObject> observedCell(&cell), observedItem(&item);
  board.destroy();
  EXPECT_FALSE(observedCell);
  ASSERT_TRUE(observedItem);
  world.runFrame(sixtieth);
  EXPECT_EQ(item.parent(), &pool);
  // One "disabled" and no "destroyed": the item left the active tree but lives on in the inactive
  // pool.
  EXPECT_EQ(diary, Diary({"created", "enabled", "disabled"}));
}

TEST(Scene, AFailingComponentStopsNobodyElse) {
  struct Broken : Component {
    void update() override { throw std::runtime_error("out of ink"); }
  };
  Diary diary;
  World world;
  const Broken& broken = world.root().add<Broken>();
  // Added after the broken one, so its update comes only if the error was caught for each
  // component on its own.
  world.root().add<Writer>(diary);
  std::string error;
  const Object* context = nullptr;
  Console::written().add(world, [&](const ConsoleEntry& entry) {
    error = entry.text;
    context = entry.context;
  });
  world.runFrame(sixtieth);
  EXPECT_EQ(error, "std::runtime_error: out of ink");
  EXPECT_EQ(context, &broken);
  EXPECT_EQ(diary.back(), "late update");
}

TEST(Scene, FindsComponentsAboveAndBelow) {
  // Not a Component itself, to show that a search also works by any other base class.
  struct Named {
    virtual ~Named() = default;
  };
  struct Label : Component, Named {};
  World world;
  SceneObject& list = world.root().createChild("list");
  SceneObject& row = list.createChild("row");
  SceneObject& hidden = row.createChild("hidden");
  SceneObject& last = list.createChild("last");
  hidden.setActive(false);
  Label& onHidden = hidden.add<Label>();
  Label& onLast = last.add<Label>();

  // Looks at the object itself only, not at what is below.
  EXPECT_EQ(list.find<Named>(), nullptr);
  EXPECT_EQ(list.findBelow<Named>(), &onLast);
  // The search goes down before it goes on: "hidden" below the first child comes before "last",
  // although it lies deeper.
  EXPECT_EQ(list.findBelow<Named>(Inactive::Include), &onHidden);
  EXPECT_EQ(list.findAllBelow<Label>(Inactive::Include), std::vector({&onHidden, &onLast}));
  Label& onList = list.add<Label>();
  EXPECT_EQ(row.findAbove<Label>(), &onList);
  EXPECT_EQ(list.child("row/hidden"), &hidden);
  EXPECT_EQ(list.child("row/gone"), nullptr);
}

TEST(Scene, MovesBetweenParentsInPlace) {
  World world;
  SceneObject& left = world.root().createChild("left");
  left.place = {{10, 0, 0}, {0, 0, 0.70710678f, 0.70710678f}, {2, 2, 2}};  // a quarter turn to the left
  SceneObject& right = world.root().createChild("right");
  right.place.position = {-5, 1, 0};
  SceneObject& item = left.createChild("item");
  item.place.position = {1, 0, 0};

  item.setParent(right, KeepPlace::InWorld);
  // The item's 1 is scaled to 2 and turned from x to y, which gives (0, 2) from left's 10, so (10,
  // 2) in the world. Seen from right at (-5, 1) that is 10 + 5 = 15 along x.
  EXPECT_NEAR(item.worldPlace().position.x, 10, 1e-5);
  EXPECT_NEAR(item.worldPlace().position.y, 2, 1e-5);
  EXPECT_NEAR(item.place.position.x, 15, 1e-5);
  EXPECT_NEAR(item.place.scale.x, 2, 1e-5);
  item.setParent(left);
  // Without KeepPlace::InWorld the local place is kept as it is, and the item moves in the world.
  EXPECT_NEAR(item.place.position.x, 15, 1e-5);
  // An object can't go below its own child, as that would make a ring.
  EXPECT_THROW(left.setParent(item), std::logic_error);
}

TEST(Scene, RestsInEveryOtherFrameOnlyWhileFramesAreShort) {
  const auto world = make<World>();
  const auto rests = [&world](double seconds) {
    int count = 0;
    for (int i = 0; i < 10; ++i) {
      world->runFrame(TimeSpan::fromSeconds(seconds));
      count += world->time.isCalm();
    }
    return count;
  };
  EXPECT_EQ(rests(1 / 60.0), 5);
  // A frame of a thirtieth leaves no time to spare; one calm frame is allowed for the start,
  // before long frames are known.
  EXPECT_LE(rests(1 / 30.0), 1);
}

TEST(Scene, TimeScaleLeavesRealTimeAlone) {
  World world;
  world.time.scale = 0.5;
  world.runFrame(TimeSpan::fromSeconds(2));
  // Two real seconds at half speed are one second of game time.
  EXPECT_DOUBLE_EQ(world.time.now, 1);
  EXPECT_DOUBLE_EQ(world.time.unscaledDelta, 2);
}

}  // namespace
}  // namespace engine
