/*
 * Gives a test a world, a stage and the root controller of the screen, with the first two mapped
 * for injection. Tests add objects with build(), touch them with tap() and let time pass with
 * frames().
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/Files.h"
#include "engine/World.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "support/ConsoleRecorder.h"
#include "ui/framework/MoravelUIController.h"

namespace mirrowen {

// A window of 1080 × 1920 with the root of the screen in it.
class ScreenTest : public testing::Test {
 protected:
  ScreenTest() {
    Injection::Map<World>(world);
    Injection::Map<Stage>(stage);
    world->layout.add(*stage, [this] { stage->layOut(); });
  }
  // Clears the mappings, so that the next test starts without this one's world and stage.
  ~ScreenTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  // By default a frame takes 0.02 seconds, so frames(50) is one second.
  void frames(int count = 1, double seconds = 0.02) {
    for (int i = 0; i < count; ++i) {
      stage->update(float(seconds));
      world->runFrame(TimeSpan::fromSeconds(seconds));
    }
  }
  // No frame passes between down and up; a test that needs one after the tap calls frames().
  void tap(Vector2 place) {
    stage->pointerDown(0, place);
    stage->pointerUp(0, place);
  }
  // Builds something from a template that stands in the test.
  template <class T>
  T& build(const std::string& json) {
    // The template must contain a T, as the result of the search is used unchecked. What it builds
    // hangs below the world's root and outlasts the template.
    return *Template(json, assetPath("").string()).instantiate(world->root()).find<T>();
  }

  // Declared first, so it is there before the world and the screen are made and until after they
  // are gone.
  engine::ConsoleRecorder console;
  Ref<World> world = make<World>();
  Ref<Stage> stage = make<Stage>(*world);
  MoravelUIController* screen = &world->root().createChild("ui").add<MoravelUIController>();
};

}  // namespace mirrowen
