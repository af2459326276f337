#pragma once

#include "engine/Event.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Stage.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class InputHandlerInputType : int32_t { Down, Up, DragStart, DragUpdate, DragEnd };

// The pane over the board that catches all touches. Nothing is seen of it. On a drag's end, Up comes before
// DragEnd.
class GridInputHandler final : public Graphic, public PressListener, public DragListener {
 public:
  static const ComponentType Type;

  Event<InputHandlerInputType, const Pointer&> onInputEvent;

  void draw(Painter&, Vector2) override {}

  void pointerDown(const Pointer& pointer) override { tell(InputHandlerInputType::Down, pointer); }
  void pointerUp(const Pointer& pointer) override { tell(InputHandlerInputType::Up, pointer); }
  void dragBegin(const Pointer& pointer) override { tell(InputHandlerInputType::DragStart, pointer); }
  void drag(const Pointer& pointer) override { tell(InputHandlerInputType::DragUpdate, pointer); }
  void dragEnd(const Pointer& pointer) override { tell(InputHandlerInputType::DragEnd, pointer); }

 private:
  void tell(InputHandlerInputType type, const Pointer& pointer) { onInputEvent.raise(type, pointer); }
};

}  // namespace mirrowen
