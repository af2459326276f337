/*
 * Moves and scales views frame by frame, in systems that each keep their progress in a component
 * on the view and remove it when the motion has ended. The tween runs through a list of cells,
 * writes ViewPositionComponent, and holds the item and its move until the list is empty. The
 * spring leaves that position alone and adds an offset as it places the scene object. Hiding marks
 * the views of hidden items, then scales them down, or up again once the item is no longer hidden.
 */
#include "board/view/ViewMotionSystems.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "engine/World.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// The view holds the item and its move, and so lets go of them whatever happens.
void hold(ViewEntity& view, bool isMoving) {
  const auto* owner = view.find<OwnerComponent>();
  GameEntity* const item = owner ? owner->entity.get() : nullptr;
  if (!item) return;
  isMoving ? item->Lock(view) : item->Unlock(view);
  const auto* parent = item->find<MoveParentComponent>();
  if (!parent || !parent->entity) return;
  isMoving ? parent->entity->Lock(view) : parent->entity->Unlock(view);
}

float length(Vector2 way) { return std::hypot(way.x, way.y); }

Vector2 placeOf(const ViewEntity& view) {
  const Vector3 position = view.get<ViewPositionComponent>().position;
  return {position.x, position.y};
}

}  // namespace

// Speeds are in cells per second. From rest the top speed of 18 is reached after 0.6 s; a first
// frame of 0.1 s brings the speed to 3 and the view 0.3 cells further.
static void advance(ViewEntity& view, float seconds) {
  constexpr float acceleration = 30, fastest = 18;
  auto& tween = view.get<MovementTween>();
  tween.speed = std::min(tween.speed + acceleration * seconds, fastest);
  Vector2 place = placeOf(view);
  // What is left of the frame's way carries over to the next step, so the view doesn't halt in
  // each cell. With 0.5 to go and the next cell 0.2 away, 0.3 remain for the one after.
  for (float left = tween.speed * seconds; left > 0 && !tween.steps.empty();) {
    const Vector2 next{float(tween.steps.front().x), float(tween.steps.front().y)};
    const float distance = length(next - place);
    // Neighbouring cells are at most about 1.41 apart, even diagonally. A longer step is a jump:
    // it is made at once and uses up none of the frame's way.
    const bool isInBurrow = distance > 1.5f;
    if (isInBurrow || distance <= left) {
      if (!isInBurrow) left -= distance;
      place = next;
      tween.steps.erase(tween.steps.begin());
    } else {
      place = place + (next - place) * (left / distance);
      left = 0;
    }
  }
  view.set<ViewPositionComponent>(Vector3{place.x, place.y, 0});
}

// The smallest scale that any portal asks for, or 1 if none is near.
static float scaleAt(Vector2 place, const Group<GameEntity>& portals) {
  float scale = 1;
  for (const GameEntity* item : portals.GetEntities()) {
    const ViewEntity* view = EntityViewUtility::GetView(*item);
    const auto* portal = view ? view->find<ViewPortalComponent>() : nullptr;
    if (!portal || !view->has<ViewPositionComponent>()) continue;
    const Vector3 entrance = portal->entranceOffset();
    const float way = length({entrance.x, entrance.y});
    // Grows from 0 at the portal's own place to 1 at the distance of its entrance. With a
    // scaleShrink of 0.2 and the entrance 0.5 away, a view 0.25 away has part 0.5 and scale 0.2 +
    // 0.8 * 0.5 = 0.6. An entrance without an offset shrinks nothing.
    const float part = way > 0 ? std::min(length(place - placeOf(*view)) / way, 1.f) : 1;
    scale = std::min(scale, portal->scaleShrink() + (1 - portal->scaleShrink()) * part);
  }
  return scale;
}

Ref<System> MovementTweenSystem(Contexts& contexts) {
  const auto& portals = contexts.game().GetGroup(GameMatcher().AllOf<PortalComponent, ViewComponent>());
  const auto fits = ViewMatcher().AllOf<MovementTween, ViewPositionComponent>();
  return everyFrame(contexts.view(), fits, [&portals](ViewEntity& view) {
    const auto seconds = float(Injection::Need<World>().time.delta);
    // Comes before the first movement, so that the item is held from the first frame of its tween.
    hold(view, true);
    advance(view, seconds);
    const Vector2 place = placeOf(view);
    // Refers to the list inside the tween, so it must not be read once the component has been
    // removed below.
    const std::vector<Vector2Int>& steps = view.get<MovementTween>().steps;
    if (auto* shown = EntityViewUtility::GetSceneObject(&view)) {
      const float scale = scaleAt(place, portals);
      shown->object().place.scale = {scale, scale, 1};
      if (auto* aim = shown->GetInterpreter<AimInterpreter>())
        aim->Aim(steps.empty() ? Vector2() : Vector2{float(steps[0].x), float(steps[0].y)} - place);
    }
    if (!steps.empty()) return;
    view.remove<MovementTween>();
    hold(view, false);
  });
}

// Returns whether the spring goes on. It runs to its target and then home to zero; one with a
// shake picks new targets and doesn't end while that lasts.
static bool swing(ViewSpringComponent& spring, float seconds) {
  // A spring that never swings past its end, and is there at once if it has no time.
  const float stiffness = 2 / std::max(spring.seconds, 0.001f), decay = std::exp(-stiffness * seconds);
  // The exact solution of a critically damped spring, not a step by step estimate, so a long frame
  // can't make it overshoot or blow up. With 0.4 seconds the stiffness is 5.
  const Vector2 way = spring.offset - spring.target;
  const Vector2 change = (spring.velocity + way * stiffness) * seconds;
  spring.offset = spring.target + (way + change) * decay;
  spring.velocity = (spring.velocity - change * stiffness) * decay;

  // A shake of 0.1 picks its next target, on a circle of radius 0.1, as soon as the offset is
  // within 0.05 of the last.
  const float near = spring.shake > 0 ? spring.shake / 2 : 0.02f;
  if (length(spring.offset - spring.target) > near) return true;
  if (spring.shake > 0) {
    const float angle =
        Injection::Need<RandomNumberGenerators>().view.GetFloat() * 2 * std::numbers::pi_v<float>;
    spring.target = Vector2{std::cos(angle), std::sin(angle)} * spring.shake;
    return true;
  }
  if (spring.target == Vector2()) {
    // Wipes out the rest of up to 0.02, so that the view ends exactly in its place.
    spring.offset = {};
    return false;
  }
  spring.target = {};
  spring.seconds = spring.homeSeconds;
  return true;
}

Ref<System> ViewSpringSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<ViewSpringComponent, ViewPositionComponent, view::ViewComponent>();
  return everyFrame(contexts.view(), fits, [](ViewEntity& view) {
    const auto& handler = Injection::Need<IGridHandler>();
    const auto seconds = float(Injection::Need<World>().time.delta);
    auto& spring = view.get<ViewSpringComponent>();
    const bool swings = swing(spring, seconds);
    auto* shown = EntityViewUtility::GetSceneObject(&view);
    if (shown) {
      shown->object().place.position = handler.gridLayout()->GridToContainer(placeOf(view) + spring.offset);
    }
    // Only after the object was placed: in the last frame the offset is zero, and that position
    // must still be written.
    if (!swings) view.remove<ViewSpringComponent>();
  });
}

Ref<System> ViewHideSystem(Contexts& contexts) {
  const auto hidden = GameMatcher().AllOf<HiddenComponent, ViewComponent>();
  const auto shrinking = ViewMatcher().AllOf<HiddenViewProgress, view::ViewComponent>();
  const auto systems = make<SystemGroup>();
  systems->Add(everyFrame(contexts.game(), hidden, [](GameEntity& item) {
    ViewEntity* const view = EntityViewUtility::GetView(item);
    // Setting it again in each frame would throw the progress back to its start.
    if (view && !view->has<HiddenViewProgress>()) view->set<HiddenViewProgress>();
  }));
  systems->Add(everyFrame(contexts.view(), shrinking, [](ViewEntity& view) {
    const auto* owner = view.find<OwnerComponent>();
    // A view whose item is gone counts as not hidden, and grows again.
    const bool isHidden = owner && owner->entity && owner->entity->has<HiddenComponent>();
    // The full way takes 0.2 s, so a frame of 0.05 s makes a quarter of it. Turning round midway
    // goes on from the size reached.
    const float step = float(Injection::Need<World>().time.delta) / 0.2f;
    float& progress = view.get<HiddenViewProgress>().progress;
    progress = std::clamp(progress + (isHidden ? step : -step), 0.f, 1.f);
    auto* shown = EntityViewUtility::GetSceneObject(&view);
    if (shown) shown->object().place.scale = Vector3{1, 1, 1} * (1 - progress);
    if (!isHidden && progress == 0) view.remove<HiddenViewProgress>();
  }));
  return systems;
}

}  // namespace mirrowen
