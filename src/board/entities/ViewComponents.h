#pragma once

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

// ---- A move that is being shown

struct SequenceTemplateComponent {
  TemplateOf<SequenceSceneObject> sequenceTemplate;
};
struct SequenceViewComponent {
  Weak<SequenceSceneObject> sceneObject;
};
struct TimelineSequenceAction {
  Weak<PlayerMoveEntity> entity;
  float delay = 0;  // in seconds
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
