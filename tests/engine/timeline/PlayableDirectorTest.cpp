/*
 * Checks when a director starts, updates and ends its clips, how it jumps, skips, pauses and
 * nests, and what it leaves behind. Each test builds an object tree from JSON, plays its director
 * and moves the world on by frames of chosen length. The clips and the director's stopped event
 * write into one global diary, so a test compares the whole course of events as a string. Reading
 * the diary empties it, so each check covers what happened since the last one.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/timeline/PlayableDirector.h"

namespace engine {
namespace {

std::string diary;
std::string takeDiary() { return std::exchange(diary, {}); }

// Notes what happens to it.
class NoteClip : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  // A clip "a" writes "a( " at its start, a dot for each update and ")a " at its end, so
  // overlapping clips can be told apart.
  void clipStarted() override { diary += object().name + "( "; }
  void clipUpdated() override { diary += "."; }
  void clipEnded() override { diary += ")" + object().name + " "; }
};
COMPONENT_TYPE(NoteClip, TimelineClip, ())

class PlayableDirectorTest : public testing::Test {
 protected:
  PlayableDirectorTest() { diary.clear(); }

  PlayableDirector& build(const std::string& children, const std::string& fields = "") {
    const std::string json = R"({ "PlayableDirector": {)" + fields + R"(}, "children": [)" + children + "]}";
    root = &Template(json, "").instantiate(world->root());
    auto& director = *root->find<PlayableDirector>();
    // Only the outermost director is listened to; a nested one stops without a word in the diary.
    director.stopped.add(*world, [](PlayableDirector&) { diary += "stopped "; });
    return director;
  }
  // The first frame after play() shows time 0 however long it is, so tests often run one of 0
  // seconds before those that count.
  void runFrame(double seconds) { world->runFrame(TimeSpan::fromSeconds(seconds)); }

  // In reading order, not in that of time.
  static constexpr const char* threeClips = R"(
    { "name": "b", "NoteClip": { "from": 2, "to": 3 } },
    { "name": "a", "NoteClip": { "from": 0, "to": 1 } },
    { "name": "c", "active": false, "NoteClip": { "from": 2.5, "to": 4 } })";

  Ref<World> world = make<World>();
  SceneObject* root = nullptr;
};

TEST_F(PlayableDirectorTest, StartsUpdatesAndEndsItsClips) {
  PlayableDirector& director = build(threeClips);
  director.play();
  runFrame(1);
  // A whole second has passed, but clip a, which ends at 1, is still running: this frame only
  // showed time 0.
  EXPECT_EQ(takeDiary(), "a( .");
  runFrame(0.5);
  runFrame(0.5);
  EXPECT_EQ(takeDiary(), ".)a ");
  runFrame(1.5);
  // The frame goes from 1 to 2.5 and stops at each start on its way: b starts and updates at 2,
  // then b updates again and c starts at 2.5. That c's object is inactive doesn't keep it from
  // playing.
  EXPECT_EQ(takeDiary(), "b( ..c( .");
  director.stop();
  EXPECT_EQ(takeDiary(), ")b )c stopped ");
  EXPECT_FALSE(director.atEnd());
}

TEST_F(PlayableDirectorTest, ALongFrameJumpsOverNothing) {
  PlayableDirector& director = build(threeClips);
  director.play();
  runFrame(0);
  runFrame(60);
  std::string order = takeDiary();
  // How often clips update within a long frame is not the point here, only the order of starts and
  // ends.
  std::erase(order, '.');
  EXPECT_EQ(order, "a( )a b( c( )b )c stopped ");
  EXPECT_TRUE(director.atEnd());

  // Nor does it go past the end.
  root->destroy();
  // With a duration of 2.25, b is cut off before its end at 3, and c, due at 2.5, never starts.
  build(threeClips, R"("duration": 2.25)").play();
  runFrame(0);
  runFrame(60);
  order = takeDiary();
  std::erase(order, '.');
  EXPECT_EQ(order, "a( )a b( )b stopped ");
}

TEST_F(PlayableDirectorTest, SkippingEndsWhatRunsAndStartsNothing) {
  PlayableDirector& director = build(std::string(threeClips) + R"(,
    { "name": "swell", "AnimateClip": { "from": 0, "to": 1, "target": "/", "start": [1, 1, 1], "end": [3, 3, 1] } },
    { "name": "grow", "AnimateClip": { "from": 2, "to": 3, "target": "/", "start": [1, 1, 1], "end": [2, 2, 1] } },
    { "name": "shrink", "AnimateClip": { "from": 1, "to": 2, "target": "/", "start": [3, 3, 1], "end": [1, 1, 1] } })");
  director.play();
  runFrame(0);
  director.skipToEnd();
  EXPECT_EQ(takeDiary(), "a( .)a stopped ");
  // The clip latest in time decides: grow ends at 3 with a scale of 2. Taken in reading order,
  // shrink would come last and leave 1.
  EXPECT_EQ(root->place.scale, (Vector3{2, 2, 1}));
}

TEST_F(PlayableDirectorTest, GoesBackAndOnAsItsTimeClipsSay) {
  build(R"({ "name": "a", "NoteClip": { "from": 0, "to": 1 } },
           { "name": "skip", "TimeControlClip": { "from": 1, "to": 5 } },
           { "name": "b", "NoteClip": { "from": 2, "to": 3 } },
           { "name": "c", "NoteClip": { "from": 5, "to": 6 } })")
      .play();
  runFrame(0);
  // At 1 the clip jumps to 5, past b. The rest of the frame is dropped: the second left over would
  // have taken c to its end at 6, but c is still running.
  runFrame(2);
  runFrame(0);
  EXPECT_EQ(takeDiary(), "a( .)a c( .");

  root->destroy();
  PlayableDirector& loop = build(R"({ "name": "a", "NoteClip": { "from": 0, "to": 1 } },
                                    { "name": "loop", "TimeControlClip": { "from": 0, "to": 1, "action": "Loop" } })");
  // Throws away what destroying the first director wrote.
  takeDiary();
  loop.play();
  // The frames show 0 and 0.75, then reach the end at 1 and jump back, and the fourth starts a
  // anew.
  for (int i = 0; i < 4; ++i) runFrame(0.75);
  EXPECT_EQ(takeDiary(), "a( ..)a a( .");
  EXPECT_TRUE(loop.playing());
  // Skipping must get out of the loop instead of going round in it.
  loop.skipToEnd();
  EXPECT_TRUE(!loop.playing() && loop.atEnd());
}

TEST_F(PlayableDirectorTest, PlaysDirectorsWithinItAndBindsTheirParts) {
  PlayableDirector& director = build(R"(
    { "name": "card" },
    { "name": "nested", "PlayableDirector": {}, "children": [
      { "AnimateClip": { "to": 1, "target": "/card", "value": "Alpha", "start": [1, 0, 0] } } ] },
    { "DirectorClip": { "from": 1, "to": 2, "target": "/nested" } })");
  SceneObject& real = world->root().createChild("real card");
  // The nested clip aims at the card by its path; the binding made on the outer director must send
  // it to the real one.
  director.bind(*root->child("card"), &real);
  director.play();
  runFrame(0);
  runFrame(1);
  // The nested director is only just due at 1, and nothing has touched the card's alpha yet.
  EXPECT_FALSE(real.find<CanvasGroup>());
  runFrame(0.5);
  runFrame(0.25);
  ASSERT_TRUE(real.find<CanvasGroup>());
  const float alpha = real.find<CanvasGroup>()->m_alpha;
  EXPECT_TRUE(alpha > 0 && alpha < 1) << alpha;
  EXPECT_FALSE(root->child("card")->find<CanvasGroup>());
  runFrame(1);
  EXPECT_EQ(takeDiary(), "stopped ");
}

TEST_F(PlayableDirectorTest, CanBeWaitedForBeyondItsPauses) {
  PlayableDirector& director = build(threeClips);
  EXPECT_EQ(director.duration(), 4);  // known before it plays
  const Async<> end = director.end();
  director.play();
  runFrame(0);
  runFrame(1);
  director.stop();
  // Stopping halfway is a pause to whoever waits: the wait is over once the end is reached.
  EXPECT_FALSE(end.done());
  director.play();
  runFrame(0);
  runFrame(5);
  EXPECT_TRUE(end.done());
  EXPECT_FALSE(director.end().done());  // that is the next one
}

TEST_F(PlayableDirectorTest, EndsWithItsObject) {
  build(threeClips, R"("playOnAwake": true)");
  runFrame(0);
  takeDiary();
  root->destroy();
  // Destroying the object ends the running clip and tells of the stop at once, without waiting for
  // a frame.
  EXPECT_EQ(takeDiary(), ")a stopped ");
  runFrame(1);
  EXPECT_EQ(takeDiary(), "");
}

TEST_F(PlayableDirectorTest, AnimatorsOfWhatItMovesMayRest) {
  PlayableDirector& director = build(R"({ "name": "standIn" }, { "name": "real", "Animator": {} },
    { "name": "clip", "NoteClip": { "target": "/standIn", "to": 1 } })",
                                     R"("clearUsedAnimators": true)");
  SceneObject* const real = root->child("real");
  director.bind(*root->child("standIn"), real);
  director.play();
  EXPECT_TRUE(real->find<Animator>()->isResting());
  runFrame(0.5);
  runFrame(1);
  // The first frame showed 0 and this one reached 1, the end, which gives the animator back its
  // work.
  EXPECT_FALSE(real->find<Animator>()->isResting());
}

}  // namespace
}  // namespace engine
