#pragma once

#include "engine/Math.h"
#include "engine/entities/EntityContext.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

// A finger on the board, from its press to its release.
class InputEntity : public EntityWith<struct InputIdComponent,
                                      struct RunningPhaseComponent,
                                      struct CompletePhaseComponent,
                                      struct PressGestureComponent,
                                      struct DragGestureComponent,
                                      struct StartScreenPosition,
                                      struct StartViewPosition,
                                      struct StartGridViewPosition,
                                      struct StartGridPosition,
                                      struct ScreenPositionComponent,
                                      struct ScreenDeltaComponent,
                                      struct PositionComponent,
                                      struct PositionDelta,
                                      struct ViewPositionComponent,
                                      struct ViewDelta,
                                      struct GridPositionComponent,
                                      struct InputTargetComponent> {};

using InputMatcher = Matcher<InputEntity>;
using InputContext = EntityContext<InputEntity>;

struct InputIdComponent {
  int32_t id = 0;
};
// It is down, or it was released; and it has moved, or not yet.
struct RunningPhaseComponent {};
struct CompletePhaseComponent {};
struct PressGestureComponent {};
struct DragGestureComponent {};

// Where it began: on the screen, in what holds the items, in cells, and the cell. No rule asks for the first
// two so far.
struct StartScreenPosition {
  Vector2 position;
};
struct StartViewPosition {
  Vector3 position;
};
struct StartGridViewPosition {
  Vector2 position;
};
struct StartGridPosition {
  Vector2Int position;
};
// Where it is now; the rest is in PositionComponent, ViewPositionComponent and GridPositionComponent.
struct ScreenPositionComponent {
  Vector2 position;
};
// How far it last moved, each in the units of its position. No rule asks for that so far.
struct ScreenDeltaComponent {
  Vector2 delta;
};
struct PositionDelta {
  Vector3 delta;
};
struct ViewDelta {
  Vector3 delta;
};
// The item that it selected.
struct InputTargetComponent {
  Weak<GameEntity> entity;
};

}  // namespace mirrowen
