#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/WheelListener.h"

namespace engine {

struct ComponentType;

class RectTransform;

// Shows a part of something larger, which the finger moves. It glides on when it is let go, and swings back
// from beyond its ends.
class ScrollView final : public Component, public PressListener, public DragListener, public WheelListener {
 public:
  static const ComponentType Type;

  // What is moved; a child of the viewport.
  Weak<RectTransform> m_content;
  // What it is seen through; the view's own rectangle when not set.
  Weak<RectTransform> m_viewport;
  bool m_horizontal = false, m_vertical = true;
  bool m_inertia = true;
  // False stops the content at its ends.
  bool m_elastic = true;

  // With the new normalised position.
  Event<Vector2> scrolled;

  // (0, 1) shows the upper left end, (1, 0) the lower right.
  Vector2 normalizedPosition() const;
  void setNormalizedPosition(Vector2 position);
  // Ends all motion, and says whether it was fast enough to be seen.
  bool stop();
  // A finger holds it.
  bool isDragged() const { return m_dragged; }

  // The rectangle that the content is seen through.
  RectTransform& viewport() const;

  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer&) override {}
  void dragBegin(const Pointer& pointer) override;
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer&) override { letGo(); }
  void wheelTurned(Vector2 position, Vector2 turns) override;

 protected:
  void lateUpdate() override;
  // It hears no more of the finger that it has left to another.
  void onDestroyed() override { letGo(); }

 private:
  void letGo();
  // How much larger the content is, and how far its upper left corner has gone out to the left and the top.
  Vector2 range() const;
  Vector2 offset() const;
  void setOffset(Vector2 offset);

  bool m_dragged = false;
  Vector2 m_grabbedAt, m_grabbedOffset, m_speed, m_lastOffset, m_reported{-1, -1};
  Weak<Component> m_passedOn;
};

}  // namespace engine
