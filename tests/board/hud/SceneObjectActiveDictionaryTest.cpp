/*
 * Checks that wanted states are only noted until Apply, and that the last one noted for an object
 * wins.
 */
#include <gtest/gtest.h>

#include "board/hud/SceneObjectActiveDictionary.h"
#include "engine/Component.h"
#include "engine/World.h"

namespace mirrowen {
namespace {

class Switches final : public Component {
 public:
  // Counts both directions, so switching off and on again would add two and not go unnoticed.
  int count = 0;

 protected:
  void onEnabled() override { ++count; }
  void onDisabled() override { ++count; }
};

TEST(SceneObjectActiveDictionaryTest, TheLastWordIsDoneAndNothingIsSwitchedOnTheWay) {
  const auto world = make<engine::World>();
  SceneObject& stays = world->root().createChild("stays");
  SceneObject& goes = world->root().createChild("goes");
  const auto& staying = stays.add<Switches>();
  const auto& going = goes.add<Switches>();
  // Read after adding, since that may already have enabled the component.
  const int before = staying.count;
  SceneObjectActiveDictionary states;
  // Null must be accepted without harm to the other entries.
  states.SetState(nullptr, true);
  states.SetState(&stays, false);
  states.SetState(&goes, false);
  states.SetState(&stays, true);
  EXPECT_TRUE(goes.activeSelf());
  states.Apply();
  EXPECT_TRUE(stays.activeSelf());
  EXPECT_FALSE(goes.activeSelf());
  EXPECT_EQ(staying.count, before);
  EXPECT_EQ(going.count, before + 1);
}

}  // namespace
}  // namespace mirrowen
