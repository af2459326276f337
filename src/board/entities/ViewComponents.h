#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/assets/Template.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractEntitySceneObject;
class AbstractViewEffectObject;
class GameEntity;
class PlayerMoveEntity;
class SequenceSceneObject;
class ViewEntity;

namespace view {
// The object by which the entity is seen. It goes back to its pool with this component.
struct ViewComponent {
  Weak<AbstractEntitySceneObject> sceneObject;
};
}  // namespace view

// The item that the view shows.
struct OwnerComponent {
  Weak<GameEntity> entity;
};

// In cells; fractions lie between them. Fingers have one too.
struct ViewPositionComponent {
  Vector3 position;
};
// In what holds the items of the board.
struct PositionComponent {
  Vector3 position;
};
// Held by the player: shown above all other items.
struct ViewHandlingLayerComponent {};
// Shown above them by a sequence.
struct DepthOverrideComponent {};
// The item that is dragged would merge with this one.
struct MergeTargetComponent {};

// How far its item has shrunk away: 1 when it can't be seen.
struct HiddenViewProgress {
  float progress = 0;
};

// ---- What moves without a sequence

// Falls or rolls from cell to cell, faster and faster. Two that don't touch are the ends of a burrow.
struct MovementTween {
  std::vector<Vector2Int> steps;
  float speed = 3;  // in cells a second
};
// Beside its place, like something on a spring: pushed away by a blow, or trembling.
struct ViewSpringComponent {
  Vector2 target;         // where it is heading, in cells from its place; home for none
  float seconds = 0.05f;  // how soon it gets there
  float homeSeconds = 0.1f;
  float shake = 0;  // trembles this far for as long as it is above 0
  Vector2 offset, velocity;
};

// ---- A move that is being shown

struct SequenceTemplateComponent {
  TemplateOf<SequenceSceneObject> sequenceTemplate;
};
struct SequenceViewComponent {
  Weak<SequenceSceneObject> sceneObject;
};
struct TimelineSequenceAction {
  Weak<PlayerMoveEntity> entity;
  float delay = 0;  // in seconds; so far all sequences begin at once
};

// ---- An effect

struct EffectComponent {
  float delay = 0;  // in seconds
};
struct EffectTargetComponent {
  Weak<ViewEntity> entity;
};
struct EffectActionComponent {
  Weak<PlayerMoveEntity> entity;
};
struct EffectViewTemplate {
  TemplateOf<AbstractViewEffectObject> effectTemplate;
};
struct EffectViewComponent {
  Weak<AbstractViewEffectObject> effectObject;
};

}  // namespace mirrowen
