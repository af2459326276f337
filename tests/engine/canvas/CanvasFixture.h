#pragma once

#include <gtest/gtest.h>

#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"

namespace engine {

inline void PrintTo(const Rect& r, std::ostream* out) {
  *out << r.x << "," << r.y << " " << r.width << "x" << r.height;
}

// A graphic that only catches touches.
class TouchArea final : public Graphic {
 public:
  void draw(Painter&, Vector2) override {}
  bool takesTouch(Vector2 screenPoint) override { return !m_hole.contains(screenPoint); }
  Rect m_hole;
};

// A window of 1080 x 1920 with one canvas, so that the canvas's units are pixels.
class CanvasTest : public testing::Test {
 protected:
  CanvasTest() {
    m_world->layout.add(*m_stage, [this] { m_stage->layOut(); });
    m_canvas->add<Canvas>();
  }

  void frame(float seconds = 0.02f) {
    m_stage->update(seconds);
    m_world->runFrame(TimeSpan::fromSeconds(seconds));
  }

  // A rectangle around a point that is measured from the lower left corner of the parent.
  static RectTransform& box(SceneObject& parent, Vector2 center, Vector2 size) {
    RectTransform& rect = parent.createChild("box").add<RectTransform>();
    rect.m_anchorMin = rect.m_anchorMax = {};
    rect.m_anchoredPosition = center;
    rect.m_sizeDelta = size;
    return rect;
  }

  void tap(Vector2 place) {
    m_stage->pointerDown(0, place);
    m_stage->pointerUp(0, place);
  }

  Ref<World> m_world = make<World>();
  Ref<Stage> m_stage = make<Stage>(*m_world);
  SceneObject* m_canvas = &m_world->root().createChild("canvas");
};

}  // namespace engine
