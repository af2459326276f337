#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Beside an object that may be lifted out of a highlight's dark, says how.
class HighlightCanvasSettings final : public Component {
 public:
  static const ComponentType Type;

  bool Interactable = true;
  int32_t SortOrder = 1000;
};

// Lifts an object in front of the other layers, and puts it back as it was: also when it returns to its pool.
class HighlightCanvasOverlay final : public Component {
 public:
  // The object needs a rectangle. One that is not interactable takes no touches while it is lifted.
  static HighlightCanvasOverlay& Create(SceneObject& object, bool interactable);

  void Activate();
  void Deactivate();

 protected:
  void onDestroyed() override { Deactivate(); }

 private:
  Weak<Canvas> m_canvas;
  bool m_createdCanvas = false, m_interactable = true, m_activated = false;
  // As they were before.
  bool m_defaultOverrideSorting = false, m_defaultTouchable = true;
  int32_t m_defaultSortingOrder = 0;
};

}  // namespace mirrowen
