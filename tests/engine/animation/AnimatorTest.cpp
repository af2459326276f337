/*
 * Drives an animator built from JSON through its states and checks which ones it enters, in which
 * order and when. A listener on the same object writes down the name of each state entered, and
 * the tests read that diary after activating the object, calling play or running a frame.
 * Parameters decide which way is taken, and the only motion is a director of one second on a child
 * object, whose time and playing state are checked directly.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"

namespace engine {
namespace {

class StateDiary : public Component, public AnimatorListener {
 public:
  std::string text;
  void animatorEntered(const AnimatorState& state) override { text += state.m_name + " "; }
  // Hands over the text and empties it, so that each check sees only the states entered since the
  // one before.
  std::string take() { return std::exchange(text, {}); }
};

class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() {
    // The false leaves the object inactive, so that a test can set parameters or pick a state
    // before the animator enters its first one, and the diary is already there to hear of it. The
    // states keep the order of the JSON: m_states[1] is Appearing, m_states[3] is Struck.
    SceneObject& object = Template(R"({
      "Animator": {
        "parameters": [ { "name": "Show" }, { "name": "Hit", "type": "Trigger" }, { "name": "Level", "type": "Integer", "default": 3 } ],
        "states": [
          { "name": "Hidden", "mark": "hidden", "ways": [ { "to": "Appearing", "when": [ { "parameter": "Show" } ] } ] },
          { "name": "Appearing", "motion": "appear", "ways": [ { "to": "Shown", "afterMotion": true } ] },
          { "name": "Shown", "mark": "shown", "ways": [ { "to": "Hidden", "when": [ { "parameter": "Show", "value": 0 } ] },
                                                      { "to": "Struck", "when": [ { "parameter": "Hit" } ] } ] },
          { "name": "Struck", "ways": [ { "to": "Shown" } ] }
        ]
      },
      "children": [ { "name": "appear", "PlayableDirector": { "duration": 1 } } ]
    })",
                                   "")
                              .instantiate(world->root(), false);
    animator = object.find<Animator>();
    diary = &object.add<StateDiary>();
  }
  void runFrame(double seconds = 0.1) { world->runFrame(TimeSpan::fromSeconds(seconds)); }

  Ref<World> world = make<World>();
  Animator* animator;
  StateDiary* diary;
};

TEST_F(AnimatorTest, ShowsWhenItAppearsWhatWasSetBefore) {
  animator->setBool("Show", true);
  animator->setTrigger("Hit");
  // Set twice before anything uses it, the trigger still counts once: Struck appears a single time
  // below.
  animator->setTrigger("Hit");
  animator->setTrigger("Unknown");
  EXPECT_EQ(animator->getInteger("Level"), 3);
  EXPECT_FALSE(animator->has("Unknown"));

  animator->object().setActive(true);
  EXPECT_EQ(diary->take(), "Hidden Appearing ");
  runFrame();
  EXPECT_EQ(diary->take(), "");
  // Two seconds outlast the motion, so Shown follows. The waiting trigger then leads to Struck and
  // is used up, and Struck's way has no condition, so it leads straight back to Shown.
  runFrame(2);
  runFrame();
  EXPECT_EQ(diary->take(), "Shown Struck Shown ");
  EXPECT_EQ(animator->state()->m_mark, "shown");
  runFrame();
  EXPECT_EQ(diary->take(), "");

  animator->setBool("Show", false);
  runFrame();
  EXPECT_EQ(diary->take(), "Hidden ");
}

TEST_F(AnimatorTest, ATriggerBeginsItsOwnStateAnew) {
  // Show would also lead from Hidden to Appearing. That Shown is entered instead proves that ways
  // from anywhere go before a state's own.
  animator->m_fromAnywhere = {{"Struck", {{"Hit"}}, false}, {"Shown", {{"Show"}}, false}};
  animator->object().setActive(true);
  animator->setBool("Show", true);
  runFrame();
  EXPECT_EQ(diary->take(), "Hidden Shown ");
  runFrame();
  EXPECT_EQ(diary->take(), "");  // what stays set begins nothing twice
  // Without its way back to Shown, Struck is still the current state at the second blow, so the
  // trigger has to enter it again from itself.
  animator->m_states[3].m_ways.clear();
  animator->setBool("Show", false);
  for (int blow = 0; blow < 2; ++blow) {
    animator->setTrigger("Hit");
    runFrame();
    EXPECT_EQ(diary->take(), "Struck ");
  }
}

TEST_F(AnimatorTest, GoesWhereItIsToldAndForgetsItsValues) {
  animator->play("Shown");
  animator->setInteger("Level", 5);
  // Shown has a way to Hidden for when Show is 0, so Show must be set for the animator to stay.
  animator->setBool("Show", true);
  animator->object().setActive(true);
  EXPECT_EQ(diary->take(), "Shown ");
  animator->play("Appearing");
  EXPECT_EQ(diary->take(), "Appearing ");
  animator->resetParameters();
  EXPECT_EQ(animator->getInteger("Level"), 3);
  EXPECT_FALSE(animator->getBool("Show"));
}

TEST_F(AnimatorTest, MayBeginInTheMiddleOfAMotion) {
  const PlayableDirector& motion = *animator->m_states[1].m_motion;
  animator->play("Shown");
  // Drops the state that play chose while the object was inactive, so activating begins with
  // Hidden again.
  animator->clearState();
  animator->object().setActive(true);
  EXPECT_EQ(diary->take(), "Hidden ");
  animator->object().setActive(false);

  animator->play("Appearing", 0.75f);
  animator->object().setActive(true);
  // Here the state has already been entered, and clearing must neither leave it nor move its
  // motion.
  animator->clearState();
  EXPECT_EQ(diary->take(), "Appearing ");
  EXPECT_EQ(motion.time(), 0.75);
  runFrame();
  // The motion goes from 0.75 over 0.85 to 1.15 and so past its end at 1. Show was not set, so
  // Shown leads on to Hidden.
  runFrame(0.3);
  runFrame();
  EXPECT_EQ(diary->take(), "Shown Hidden ");
}

TEST_F(AnimatorTest, TwoStatesMayShareAMotionWithoutAJump) {
  const PlayableDirector& motion = *animator->m_states[1].m_motion;
  animator->m_states[3].m_motion = animator->m_states[1].m_motion;
  animator->object().setActive(true);
  for (const bool goesOn : {true, false}) {
    // With the flag set, the shared motion goes on from 0.5 as Struck takes over; without it, it
    // begins again at 0. In both cases it must still be playing, and stop only with Hidden, which
    // has no motion.
    animator->m_states[3].m_doNotInterruptWithSelf = goesOn;
    animator->m_states[3].m_ways.clear();
    animator->play("Appearing", 0.5f);
    animator->play("Struck");
    EXPECT_EQ(motion.time(), goesOn ? 0.5 : 0);
    EXPECT_TRUE(motion.playing());
    animator->play("Hidden");
    EXPECT_FALSE(motion.playing());
  }
  EXPECT_EQ(diary->take(), "Hidden Appearing Struck Hidden Appearing Struck Hidden ");
}

}  // namespace
}  // namespace engine
