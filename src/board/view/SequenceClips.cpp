/*
 * Carries out what a move's timeline does with the items a selector has found: moving, scaling,
 * turning, pushing, hitting or releasing them. A motion clip catches its items and their places
 * when it starts, then turns its progress into a part of the way at each update and writes the
 * result to the view through one shared helper. The scale and turn clips keep no such list and ask
 * for the items anew each time. Other clips do their work at the start, and a few undo it at the
 * end. The selector remembers its result, so clips that share one work on the same groups. What a
 * clip needs from the move or the sequence it finds by walking up from its own object to the
 * director.
 */
#include "board/view/SequenceClips.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/PlaceholderSolver.h"
#include "board/rules/HitSolver.h"
#include "board/rules/MergeEffects.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/AbstractViewEffectObject.h"
#include "board/view/SimpleSequenceDirector.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/effects/FlyTargets.h"
#include "ui/highlight/BaseHighlight.h"
#include "ui/highlight/MoravelUIHighlightController.h"

namespace engine {

COMPONENT_STRUCT(mirrowen::TransformClipPositionData, m_target, m_position, m_offset)
COMPONENT_STRUCT(AnimationCurve::Key, time, value, inTangent, outTangent, inWeight, outWeight)

}  // namespace engine

namespace mirrowen {

COMPONENT_TYPE(AbstractSelectorClip, TimelineClip, (m_selector))
COMPONENT_TYPE(AbstractMotionClip, AbstractSelectorClip, (m_ease, m_curve))
COMPONENT_TYPE(TransformMoveClip,
               AbstractMotionClip,
               (m_start, m_end, m_arcSize, m_arcScaled, m_arc, m_arcSideways, m_forceEndPositionUpdates))
COMPONENT_TYPE(TransformArrangeClip,
               AbstractMotionClip,
               (m_start, m_origin, m_radius, m_angleOffset, m_calculateAngle, m_randomiseAngle))
COMPONENT_TYPE(TransformSpiralClip,
               AbstractSelectorClip,
               (m_start, m_origin, m_spinDegrees, m_spinEase, m_distanceEase))
COMPONENT_TYPE(ScaleClip, AbstractMotionClip, (m_startScale, m_endScale))
COMPONENT_TYPE(TurnClip, AbstractMotionClip, (m_startAngle, m_endAngle))
COMPONENT_TYPE(ActivationClip, AbstractSelectorClip, (m_active))
COMPONENT_TYPE(AnimatorParameterClip, AbstractSelectorClip, (m_parameterName, m_value))
COMPONENT_TYPE(ImpulseClip, AbstractSelectorClip, (m_strength, m_impulseTreshold))
COMPONENT_TYPE(ItemSoundClip, AbstractSelectorClip, (m_sound))
COMPONENT_TYPE(DepthClip, AbstractSelectorClip, ())
COMPONENT_TYPE(HighlightObjectClip, AbstractSelectorClip, ())
COMPONENT_TYPE(EffectClip, AbstractSelectorClip, (m_effectTemplate, m_delay, m_delays))
COMPONENT_TYPE(NestedClip,
               AbstractSelectorClip,
               (m_sequenceTemplate,
                m_container,
                m_applySelectionFilter,
                m_delay,
                m_useGroupPriorityForDelay,
                m_accumulateDelay,
                m_delays,
                m_speeds))
COMPONENT_TYPE(ReleaseClip, AbstractSelectorClip, ())
COMPONENT_TYPE(ReleasePlaceholderClip, AbstractSelectorClip, ())
COMPONENT_TYPE(HitClip, AbstractSelectorClip, ())

namespace {

// A missing selector gives one shared empty list, so callers can loop without a check and the
// reference never points to a temporary. Otherwise it refers to what the selector itself keeps,
// which is refilled after the selector has been initialised again.
const SequenceGroups& groupsOf(const Weak<AbstractSequenceSelector>& selector) {
  static const SequenceGroups none;
  return selector ? selector->GetData() : none;
}

// Whoever follows another is moved by that one, and who falls goes their own way.
void placeAt(const EntityItemData& item, Vector3 position) {
  // Asked at every update and not just at the start: an item that begins to follow another or gets
  // a tween while a clip runs is left alone from then on. An item without an entity or a view is
  // skipped.
  if (item.viewEntity && item.entity && !item.entity->has<FollowComponent>() &&
      !item.viewEntity->has<MovementTween>()) {
    item.viewEntity->set<ViewPositionComponent>(position);
  }
}

// The place of something on the screen, in cells: where things fly to in it, when it says so.
Vector3 positionOf(const SceneObject* object) {
  const auto& grid = Injection::Need<IGridHandler>();
  // Without an object or a layout the answer is 0, 0, 0, which reads like the cell at the origin.
  if (!object || !grid.gridLayout()) return {};
  const auto* target = object->findBelow<GenericFlyTargetComponent>(Inactive::Include);
  const Vector2 cell = grid.gridLayout()->WorldToGrid((target ? target->object() : *object).worldPosition());
  return {cell.x, cell.y, 0};
}

// Each kind falls back to 0, 0, 0 when the item, its view or the component is missing, so a clip
// still gets a place to calculate with.
Vector3 positionOf(const GameEntity* item, TransformClipPositionData::Position kind) {
  if (!item) return {};
  if (kind == TransformClipPositionData::Position::SceneObject) {
    const auto* shown = EntityViewUtility::GetSceneObject(*item);
    return positionOf(shown ? &shown->object() : nullptr);
  }
  // This is the component that placeAt writes, so a clip that starts here goes on from where an
  // earlier one has left the item.
  if (kind == TransformClipPositionData::Position::ViewPosition) {
    const ViewEntity* view = EntityViewUtility::GetView(*item);
    const auto* position = view ? view->find<ViewPositionComponent>() : nullptr;
    return position ? position->position : Vector3{};
  }
  // The cell in the game's state, in whole numbers, whatever the view is doing at the moment.
  const auto* cell = item->find<GridPositionComponent>();
  return cell ? Vector3{float(cell->position.x), float(cell->position.y), 0} : Vector3{};
}

}  // namespace

// Puts the groups one behind the other in the selector's order and copies them. An item that
// stands in two groups comes twice, and clips that need a group's source, nodes or hit have to
// read the groups instead.
std::vector<EntityItemData> AbstractSelectorClip::items() const {
  std::vector<EntityItemData> items;
  for (const SequenceGroupData& group : groupsOf(m_selector)) {
    items.insert(items.end(), group.items.begin(), group.items.end());
  }
  return items;
}

// Null when no director stands above the clip.
PlayerMoveEntity* AbstractSelectorClip::ownerEntity() const {
  const auto* director = object().findAbove<SimpleSequenceDirector>();
  return director ? director->ownerEntity() : nullptr;
}

// Reads the curve at the very number given, unlike shapeAt: for delays and speeds, the key at time
// 2 belongs to the item or group with number 2.
static float valueAt(const Keys& curve, float at) { return AnimationCurve(curve).evaluate(at); }

// The curve takes the whole clip, however long it was drawn.
static float shapeAt(const Keys& keys, float part) {
  // The keys must not be empty, since the last one is read; callers check that first. With a last
  // key at time 2, half of the clip reads the curve at 0.5 * 2 = 1.
  const AnimationCurve curve(keys);
  return curve.evaluate(part * curve.keys().back().time);
}

// A curve with keys wins over the ease. Nothing here limits the result to 1, so a curve that
// reaches 1.1 carries an item a tenth of its way past the end.
float AbstractMotionClip::along(float at) const {
  return m_curve.empty() ? eased(m_ease, at) : shapeAt(m_curve, at);
}

// The kind of position counts only for the two entity targets. The target position is taken as the
// selector filled it in, and the transform is found through its place on the screen. The offset is
// added in each case.
Vector3 TransformClipPositionData::Evaluate(const EntityItemData& item) const {
  switch (m_target) {
    case Target::Entity:
      return positionOf(item.entity.get(), m_position) + m_offset;
    case Target::TargetEntity:
      return positionOf(item.target.get(), m_position) + m_offset;
    case Target::TargetPosition:
      return item.targetPosition + m_offset;
    case Target::TargetTransform:
      return positionOf(item.targetTransform.get()) + m_offset;
  }
  return m_offset;
}

// Both places are caught before the clip moves anything. If the start were read again at each
// update, a clip that starts from the view position would take its own last step as the new start.
// Clearing first lets the clip start again without its old items.
void TransformMoveClip::clipStarted() {
  m_items.clear();
  for (const EntityItemData& item : items()) {
    m_items.push_back({item, m_start.Evaluate(item), m_end.Evaluate(item)});
  }
}

// Depth does not count.
static float distance(Vector3 a, Vector3 b) { return std::hypot(a.x - b.x, a.y - b.y); }

void TransformMoveClip::clipUpdated() {
  const float part = along(progress());
  // Without a curve the bow is a parabola that is 0 at both ends and 1 in the middle. With a size
  // of 2, a part of 0.25 gives 2 * 4 * 0.25 * 0.75 = 1.5. It follows the eased part and not the
  // raw progress, so the top lies in the middle of the way and not of the time.
  const float rise = m_arcSize * (m_arc.empty() ? 4 * part * (1 - part) : shapeAt(m_arc, part));
  for (MoveData& moving : m_items) {
    // Only the end is read again; the start stays, so an item still arrives exactly when the part
    // reaches 1.
    if (m_forceEndPositionUpdates) moving.end = m_end.Evaluate(moving.item);
    const Vector3 way = moving.end - moving.start;
    const float length = distance(moving.start, moving.end);
    Vector3 side{0, 1, 0};
    // The way turned by a quarter and cut to length 1: from 3, 4 it makes -0.8, 0.6. Where start
    // and end are the same there is no direction, and the check keeps the division from being by
    // 0.
    if (m_arcSideways) side = length > 0 ? Vector3{-way.y, way.x, 0} * (1 / length) : Vector3();
    // Scaled, the bow grows with the distance: a size of 0.2 on a way of 5 cells rises 1 cell at
    // the middle.
    placeAt(moving.item, moving.start + way * part + side * (m_arcScaled ? rise * length : rise));
  }
}

// Gives the angle of the first place. It reads the starts in m_items, so these must be filled
// before. Each item that starts at least half the larger radius away adds its own angle to the
// offset; nearer ones are left out. The x is negated to match the places, where 0 is on the left:
// an item straight above the centre adds 90.
float TransformArrangeClip::firstAngle(Vector3 centre) {
  constexpr float degrees = 180 / std::numbers::pi_v<float>;
  float angle = m_angleOffset;
  for (const ArrangementData& item : m_items) {
    const Vector3 way = item.start - centre;
    if (m_calculateAngle && distance(item.start, centre) >= std::max(m_radius.x, m_radius.y) / 2)
      angle += std::atan2(way.y, -way.x) * degrees;
  }
  // Values up to 1 count as none, and then no random number is drawn either.
  if (m_randomiseAngle <= 1) return angle;
  return angle + m_randomiseAngle * (Injection::Need<RandomNumberGenerators>().view.GetFloat() - 0.5f);
}

void TransformArrangeClip::clipStarted() {
  m_items.clear();
  const std::vector<EntityItemData> all = items();
  // The centre is taken from the first item, so there has to be one.
  if (all.empty()) return;
  // One centre for all, even if the items would each give another.
  const Vector3 centre = m_origin.Evaluate(all.front());
  for (const EntityItemData& item : all) m_items.push_back({item, m_start.Evaluate(item), {}});
  const float first = firstAngle(centre);
  std::vector<Vector3> places;
  for (size_t i = 0; i < all.size(); ++i) {
    // Spreads as many places as there are items evenly around the ellipse. Four items with a first
    // angle of 0 get 0, 90, 180 and 270 degrees: left, top, right and bottom.
    const float angle = (first + 360 * float(i) / float(all.size())) * std::numbers::pi_v<float> / 180;
    places.push_back(centre + Vector3{-std::cos(angle) * m_radius.x, std::sin(angle) * m_radius.y, 0});
  }
  // Who comes from afar chooses first.
  std::ranges::stable_sort(m_items, [&](const auto& a, const auto& b) {
    // The sort is stable, so items equally far away keep the selector's order and the outcome does
    // not vary.
    return distance(a.start, centre) > distance(b.start, centre);
  });
  for (ArrangementData& item : m_items) {
    // There is one place for each item and each choice removes one, so a place is always left to
    // find. Each takes the nearest of what remains; the sum of all ways is not made as short as
    // possible.
    const auto nearest = std::ranges::min_element(
        places, [&](Vector3 a, Vector3 b) { return distance(a, item.start) < distance(b, item.start); });
    item.end = *nearest;
    places.erase(nearest);
  }
}

void TransformArrangeClip::clipUpdated() {
  const float part = along(progress());
  for (const ArrangementData& item : m_items) placeAt(item.item, item.start + (item.end - item.start) * part);
}

// Unlike in the arrangement, each item has an origin of its own, so items with different targets
// can wind into different points.
void TransformSpiralClip::clipStarted() {
  m_items.clear();
  for (const EntityItemData& item : items()) {
    m_items.push_back({item, m_start.Evaluate(item), m_origin.Evaluate(item)});
  }
}

void TransformSpiralClip::clipUpdated() {
  const float angle = eased(m_spinEase, progress()) * m_spinDegrees * std::numbers::pi_v<float> / 180;
  // The part of the distance that is still left; turn and approach have eases of their own. With a
  // spin of 180 degrees and both eases at one half, an item that began 2 cells to the right of its
  // origin is 1 cell above it.
  const float left = 1 - eased(m_distanceEase, progress());
  for (const SpiralData& item : m_items) {
    const Vector3 way = (item.start - item.origin) * left;
    placeAt(item.item,
            item.origin + Vector3{way.x * std::cos(angle) - way.y * std::sin(angle),
                                  way.x * std::sin(angle) + way.y * std::cos(angle),
                                  0});
  }
}

// Writes to the scene object itself and not to a component. That object is looked up at each call,
// so one that appears while the clip runs gets the scale from then on. The call with 1 at the end
// makes sure of the final size, whatever the last update was.
void ScaleClip::show(float at) const {
  const Vector3 scale = m_startScale + (m_endScale - m_startScale) * along(at);
  for (const EntityItemData& item : items()) {
    if (const auto* shown = item.sceneObject()) shown->object().place.scale = scale;
  }
}

void TurnClip::show(float at) const {
  // A rotation about z as a quaternion needs half the angle, hence 360 and not 180: 90 degrees
  // become a sine and cosine of about 0.707 each. It replaces the rotation the object had.
  const float half =
      (m_startAngle + (m_endAngle - m_startAngle) * along(at)) * std::numbers::pi_v<float> / 360;
  for (const EntityItemData& item : items()) {
    if (const auto* shown = item.sceneObject())
      shown->object().place.rotation = {0, 0, std::sin(half), std::cos(half)};
  }
}

// Set once at the start. This clip does not put the old value back at its end.
void AnimatorParameterClip::clipStarted() {
  for (const EntityItemData& item : items()) {
    const auto* shown = item.sceneObject();
    if (!shown) continue;
    for (Animator* animator : shown->object().findAllBelow<Animator>())
      animator->setFloat(m_parameterName, m_value);
  }
}

// Runs at the start only; the end of the clip does not switch the items back.
void ActivationClip::apply() const {
  for (const EntityItemData& item : items()) {
    if (const auto* shown = item.sceneObject()) shown->object().setActive(m_active);
  }
}

void ItemSoundClip::clipStarted() {
  const std::vector<EntityItemData> all = items();
  if (all.empty()) return;
  // One sound for the whole selection, pitched by its first item. An item without a merge level
  // counts as level 1.
  const auto* merged = all.front().entity ? all.front().entity->find<MergeLevelComponent>() : nullptr;
  Audio::current().play(m_sound, MergePitch(merged ? merged->level : 1));
}

// Each group is pushed from a middle of its own: that of its source cells or, without any, that of
// the places where its items are seen.
void ImpulseClip::clipStarted() {
  for (const SequenceGroupData& group : groupsOf(m_selector)) {
    std::vector<Vector2> from;
    for (const GameGridNode* node : group.source) {
      from.push_back({float(node->position.x), float(node->position.y)});
    }
    const auto placeOf = [](const EntityItemData& item) {
      const Vector3 place = positionOf(item.entity.get(), TransformClipPositionData::Position::ViewPosition);
      return Vector2{place.x, place.y};
    };
    if (from.empty()) std::ranges::transform(group.items, std::back_inserter(from), placeOf);
    // When there is neither a source nor an item, the middle is of no use, but then the loop below
    // has nothing to push.
    const Vector2 centre = std::accumulate(from.begin(), from.end(), Vector2()) * (1 / float(from.size()));
    for (const EntityItemData& item : group.items) {
      // Followers are left out, and either the item or its view can opt out.
      if (!item.viewEntity || !item.entity || item.entity->has<FollowComponent>() ||
          item.entity->has<IgnoreImpulseComponent>() || item.viewEntity->has<IgnoreImpulseComponent>()) {
        continue;
      }
      const Vector2 way = placeOf(item) - centre;
      const float distance = std::hypot(way.x, way.y);
      // So close to the middle there is no usable direction, and the division below would be by
      // nearly 0.
      if (distance < 0.01f) continue;
      ViewSpringComponent push;
      // Begins with the spring the view already has, so that whatever is not set below carries
      // over from a push that is still under way.
      if (const auto* before = item.viewEntity->find<ViewSpringComponent>()) push = *before;
      // All are pushed equally far, however near they are. With a strength of 0.5, an item at 3, 4
      // from the middle goes 0.5 / 5 of that: 0.3, 0.4.
      push.target = way * (m_strength / distance);
      // For a clip that runs from 2 to 3 with a threshold of 0.1, the push gets 0.1 and the way
      // home 0.9 / 3 = 0.3.
      push.seconds = (m_to - m_from) * m_impulseTreshold;
      push.homeSeconds = (m_to - m_from) * (1 - m_impulseTreshold) / 3;
      item.viewEntity->set<ViewSpringComponent>(push);
    }
  }
}

// Start and end both ask the selector, whose remembered result makes sure that the flag is taken
// from the same items that got it.
void DepthClip::apply(bool above) const {
  for (const EntityItemData& item : items()) {
    if (item.viewEntity) item.viewEntity->setFlag<DepthOverrideComponent>(above);
  }
}

void HighlightObjectClip::clipStarted() {
  MoravelUIHighlightController* const controller = MoravelUIHighlightController::Current();
  if (!controller) return;
  for (const EntityItemData& item : items()) {
    auto* shown = EntityViewUtility::GetSceneObject(item.viewEntity.get());
    if (shown) controller->TrackObjectOverlay(shown->object());
  }
}

// Asks for the current controller again instead of keeping the one from the start. It hides the
// highlight as a whole, not just the objects this clip has added.
void HighlightObjectClip::clipEnded() {
  if (MoravelUIHighlightController* controller = MoravelUIHighlightController::Current())
    controller->highlightInstance().Hide();
}

void EffectClip::clipStarted() {
  auto& contexts = Injection::Need<Contexts>();
  PlayerMoveEntity* const move = ownerEntity();
  float number = 0;
  for (const EntityItemData& item : items()) {
    ViewEntity* effect = contexts.view().CreateEffectEntity(m_effectTemplate, item.viewEntity.get());
    if (!effect) continue;
    // Counts only the effects that were really made, so one that fails leaves no gap. With a delay
    // of 0.1 they begin at 0, 0.1 and 0.2; a curve gives the time for each number directly and is
    // not added up.
    effect->set<EffectComponent>(m_delays.empty() ? number * m_delay : valueAt(m_delays, number));
    effect->set<EffectActionComponent>(move);
    ++number;
  }
}

// Without a selector the sequence plays once, at once and at normal speed, and the delay is not
// used. With one, each group gets its own instance, timed by its number or by its priority.
void NestedClip::clipStarted() {
  if (!m_sequenceTemplate) return;
  auto* parent = object().findAbove<SimpleSequenceDirector>();
  if (!parent) {
    return Log::Error("Cannot run a NestedClip from SceneObject=" + object().name +
                      " as it's impossible to find a INestedSequenceDirector in parent.");
  }
  if (!m_selector) return play(*parent, nullptr, 0, 1);
  const bool byPriority = m_useGroupPriorityForDelay && m_selector->ProvidesPrioritisedResult();
  float number = 0, before = 0;
  for (const SequenceGroupData& group : m_selector->GetData()) {
    const float key = byPriority ? float(group.priority) : number++;
    // The group's own delay counts as well, so with 0.2 for each the groups begin at 0.2, 0.4 and
    // 0.6. A curve with 0, 0.3 and 0.5 gives 0, 0.3 and 0.8. By priority and without adding up,
    // each begins at just its own delay.
    const float delay = m_delays.empty() ? m_delay : valueAt(m_delays, key);
    play(*parent, &group, before + delay, m_speeds.empty() ? 1 : valueAt(m_speeds, key));
    if (!byPriority || m_accumulateDelay) before += delay;
  }
}

void NestedClip::play(SimpleSequenceDirector& parent,
                      const SequenceGroupData* group,
                      float delay,
                      float speed) {
  auto* nested = m_sequenceTemplate.instantiate(m_container ? *m_container : parent.object());
  if (!nested || !parent.ownerEntity()) return;
  nested->object().name = object().name;  // for testers, who see what is playing
  // Owner, filter, speed and delay are set before Play. Without the filter the nested selectors
  // see the whole move and not just this group.
  nested->Initialize(*parent.ownerEntity(), m_applySelectionFilter ? group : nullptr);
  // Speeds multiply down the nesting: 1.5 inside a parent at 2 plays at 3.
  nested->SetSpeed(parent.speed() * speed);
  nested->SetDelay(delay);
  parent.RegisterNestedInstance(*nested);
  nested->Play();
}

// An item can be held by the move and by the view entity of the sequence, so both locks are given
// back, each if its holder is found. Whoever the item follows and whoever follows it are released
// with it, so that linked items do not stay locked.
void ReleaseClip::clipStarted() {
  PlayerMoveEntity* const move = ownerEntity();
  const auto* sequence = object().findAbove<AbstractEntitySceneObject>();
  ViewEntity* const view = sequence ? sequence->entity() : nullptr;
  const auto unlock = [&](GameEntity& item) {
    if (move) item.Unlock(*move);
    if (view) item.Unlock(*view);
  };
  for (const EntityItemData& selected : items()) {
    if (!selected.entity) continue;
    GameEntity& item = *selected.entity;
    // Taken before the unlocking, to tell afterwards whether anything was given back. If 3 held it
    // and 1 is left, that is announced below; an item that had no lock of ours stays silent.
    const int32_t holders = item.lockCount();
    unlock(item);
    if (const auto* leader = item.find<FollowComponent>(); leader && leader->entity) unlock(*leader->entity);
    if (const auto* followers = item.find<FollowedByComponent>()) {
      for (GameEntity* follower : followers->entities.entities()) unlock(*follower);
    }
    // Somebody else still holds it. Whoever waits for it looks again.
    if (item.lockCount() > 0 && item.lockCount() < holders) item.announce<LockedComponent>();
  }
}

void ReleasePlaceholderClip::clipStarted() {
  PlayerMoveEntity* const move = ownerEntity();
  if (!move) return;
  for (const SequenceGroupData& group : groupsOf(m_selector)) {
    std::vector<GameEntity*> entities;
    for (const EntityItemData& item : group.items) {
      // What leaves the board keeps its cell until it has left.
      if (item.entity && !item.entity->has<DeadComponent>()) entities.push_back(item.entity.get());
    }
    // Items and cells are both handed over since groups differ in what they carry: those of
    // HitNodesSelector have only cells, those of NodeItemsSelector only items.
    PlaceholderSolver::RemovePlaceholder(*move, entities);
    PlaceholderSolver::RemovePlaceholder(*move, group.nodes);
  }
}

void HitClip::clipStarted() {
  for (const SequenceGroupData& group : groupsOf(m_selector)) {
    // Groups without a hit definition do nothing, even if they have items. Those of
    // NodeItemsSelector are among them, because that selector does not pass the definition on.
    if (!group.hitDefinition) continue;
    std::vector<GameEntity*> items;
    for (const EntityItemData& item : group.items) {
      if (item.entity) items.push_back(item.entity.get());
    }
    if (!items.empty()) HitSolver::Hit(*group.hitDefinition, items);
    // Items are hit by the definition, cells by the action. A group may have a definition but no
    // action, as for the neighbours of removed items; then only its items are hit.
    if (group.action) HitSolver::Hit(*group.action, group.nodes);
  }
}

}  // namespace mirrowen
