/*
 * Turns pointer events into gesture entities, and finished presses into taps. OnInput creates or
 * updates the gesture, follow() sets its phase and kind, and convertPositions() adds the same
 * point in container and cell coordinates. Cleanup() removes finished gestures and then replays
 * events that had to wait in m_later. GridTapDetection compares finished presses with the items
 * selected during the gesture, and makes a TapAction for a target that is not among them.
 */
#include "board/touch/InputSystem.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GridInputHandler.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/PlayerMoveFactory.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

static const GridLayoutController* layout() { return Injection::Need<IGridHandler>().gridLayout(); }

InputSystem::InputSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_input(contexts.input()),
      m_running(m_input.GetGroup(InputMatcher().AllOf<RunningPhaseComponent>())),
      m_complete(m_input.GetGroup(InputMatcher().AllOf<CompletePhaseComponent>())),
      m_moved(m_input.GetGroup(InputMatcher().AnyOf<ScreenDeltaComponent, ViewDelta, PositionDelta>())) {}

void InputSystem::Activate() {
  // Activating twice must not hear each event twice, and events left waiting from before are
  // dropped.
  Deactivate();
  auto* fingers = Injection::Need<IGridHandler>().inputHandler();
  if (!fingers) return;
  fingers->onInputEvent.add(
      *this, [this](InputHandlerInputType type, const Pointer& pointer) { OnInput(type, pointer); });
}

void InputSystem::Deactivate() {
  stopListening();
  m_later.clear();
}

void InputSystem::OnInput(InputHandlerInputType type, const Pointer& pointer) {
  constexpr int32_t firstTouch = 0, leftMouseButton = -1;
  if ((pointer.id != firstTouch && pointer.id != leftMouseButton) || !layout()) return;
  InputEntity* gesture = m_gestures.find(pointer.id);
  // The finished gesture stays until Cleanup, so new events wait. Once one waits, all that follow
  // must too, or they would overtake it.
  if (!m_later.empty() || (gesture && gesture->has<CompletePhaseComponent>())) {
    m_later.emplace_back(type, pointer);
    return;
  }
  if (!gesture) {
    const bool isBeginning = type == InputHandlerInputType::Down || type == InputHandlerInputType::DragStart;
    // Any gesture still present, also one of the other pointer, or a locked board turns the
    // beginning away. Its later updates then find no gesture and are ignored, though a DragStart
    // may still begin one.
    if (!isBeginning || m_input.count() > 0 || m_contexts.boardLock().retainCount() > 0) return;
    gesture = &begin(pointer);
  }
  follow(*gesture, type, pointer);
  convertPositions(*gesture);
}

// The start is kept in four forms: screen, container, cells with fractions, and the nearest whole
// cell. Later steps leave these as they are.
InputEntity& InputSystem::begin(const Pointer& pointer) {
  InputEntity& gesture = m_input.CreateEntity();
  gesture.add<InputIdComponent>(pointer.id);
  gesture.add<StartScreenPosition>(pointer.position);
  const Vector3 inContainer = layout()->ScreenToContainer(pointer.position);
  const Vector2 inCells = layout()->ContainerToGrid(inContainer);
  gesture.add<StartViewPosition>(inContainer);
  gesture.add<StartGridViewPosition>(inCells);
  gesture.add<StartGridPosition>(roundToInt(inCells));
  return gesture;
}

void InputSystem::follow(InputEntity& gesture, InputHandlerInputType type, const Pointer& pointer) {
  const auto complete = [&] {
    // A gesture is either running or complete, never both, since Cleanup handles the two groups
    // differently.
    gesture.remove<RunningPhaseComponent>();
    gesture.set<CompletePhaseComponent>();
  };
  switch (type) {
    case InputHandlerInputType::Down:
      gesture.set<RunningPhaseComponent>();
      gesture.set<PressGestureComponent>();
      gesture.set<ScreenPositionComponent>(pointer.position);
      break;
    case InputHandlerInputType::Up:
      // DragStart takes the press away, so an Up during a drag does nothing here and DragEnd
      // completes the gesture.
      if (!gesture.has<PressGestureComponent>()) return;
      // Nobody has let go: the window was put away.
      if (pointer.dragging) gesture.remove<PressGestureComponent>();
      // Without its press component the gesture still completes, but GridTapDetection does not
      // count it as a tap.
      gesture.set<ScreenPositionComponent>(pointer.position);
      complete();
      break;
    case InputHandlerInputType::DragStart:
      gesture.set<RunningPhaseComponent>();
      gesture.remove<PressGestureComponent>();
      gesture.set<DragGestureComponent>();
      gesture.set<ScreenPositionComponent>(pointer.position);
      break;
    case InputHandlerInputType::DragUpdate:
    case InputHandlerInputType::DragEnd:
      // Updates count only after a DragStart has been seen for this gesture.
      if (!gesture.has<DragGestureComponent>()) return;
      gesture.set<ScreenPositionComponent>(pointer.position);
      gesture.set<ScreenDeltaComponent>(pointer.delta);
      if (type == InputHandlerInputType::DragEnd) complete();
      break;
  }
}

void InputSystem::convertPositions(InputEntity& gesture) {
  const auto* screen = gesture.find<ScreenPositionComponent>();
  if (!screen) return;
  const Vector3 inContainer = layout()->ScreenToContainer(screen->position);
  const Vector2 inCells = layout()->ContainerToGrid(inContainer);
  gesture.set<PositionComponent>(inContainer);
  gesture.set<ViewPositionComponent>(Vector3{inCells.x, inCells.y, 0});
  gesture.set<GridPositionComponent>(roundToInt(inCells));
  const auto* moved = gesture.find<ScreenDeltaComponent>();
  if (!moved) return;
  // Both ends are converted and then subtracted, because the layout converts points, not
  // distances; a shift of the origin cancels out.
  const Vector3 nextInContainer = layout()->ScreenToContainer(screen->position + moved->delta);
  const Vector2 nextInCells = layout()->ContainerToGrid(nextInContainer);
  gesture.set<PositionDelta>(nextInContainer - inContainer);
  gesture.set<ViewDelta>(Vector3{nextInCells.x - inCells.x, nextInCells.y - inCells.y, 0});
}

void InputSystem::Cleanup() {
  // Taken before lost touches are completed below. Those are not in this list, so they live until
  // the next Cleanup and the systems get to see them complete.
  const std::vector<InputEntity*> seenByAll = m_complete.GetEntities();
  for (InputEntity* gesture : m_moved.GetEntities()) {
    gesture->remove<ScreenDeltaComponent>();
    gesture->remove<ViewDelta>();
    gesture->remove<PositionDelta>();
  }
  // A release that never came, because the finger was taken away with the window.
  auto* stage = Injection::Get<Stage>();
  if (m_running.count() > 0 && stage && !stage->isTouched()) {
    Log::MessageRelease("Cleanup lost touches");
    for (InputEntity* gesture : m_running.GetEntities()) {
      gesture->remove<RunningPhaseComponent>();
      gesture->set<CompletePhaseComponent>();
    }
  }
  // Must come before the replay: OnInput begins no gesture while another exists.
  for (InputEntity* gesture : seenByAll) gesture->Destroy();
  // m_later has to be empty before the replay, or OnInput would queue everything again. For a
  // waiting Down, Up, Down, Up, the first pair becomes a gesture, and the second pair waits again
  // because that gesture is now complete.
  const auto later = std::exchange(m_later, {});
  if (later.empty() || !stage) return;
  // Nothing goes through a popup that has come up in between.
  const Pointer& next = later.front().second;
  const std::vector<Graphic*> touched = stage->graphicsAt(next.pressPosition);
  // If the first waiting event no longer meets the object it was pressed on, the whole queue is
  // dropped with it.
  if (touched.empty() || &touched.front()->object() != next.pressed) return;
  for (const auto& [type, pointer] : later) OnInput(type, pointer);
}

GridTapDetection::GridTapDetection(Contexts& contexts) : m_contexts(contexts) {
  m_completedPresses.watch(contexts.input().GetGroup(
      InputMatcher().AllOf<CompletePhaseComponent, PressGestureComponent, InputTargetComponent>()));
  m_selected.watch(contexts.game().GetGroup(GameMatcher().AllOf<SelectedComponent>()));
}

void GridTapDetection::setActive(bool active) {
  m_completedPresses.setActive(active);
  m_selected.setActive(active);
  // Whatever was collected before the switch belongs to no gesture that is still of interest.
  m_completedPresses.clear();
  m_selected.clear();
  m_newlySelected.clear();
}

void GridTapDetection::Execute() {
  // Selections made while no finger is down must not count as made by the next gesture.
  if (m_contexts.input().count() == 0) {
    m_selected.clear();
    m_newlySelected.clear();
    return;
  }
  for (const Ref<GameEntity>& item : m_selected.take()) {
    // The collector remembers items that were selected at some time; one that has lost its
    // selection since is left out.
    if (item->has<SelectedComponent>()) m_newlySelected.push_back(item);
  }
  const std::vector<Ref<InputEntity>> presses = m_completedPresses.take();
  // m_newlySelected is kept on this way out, because selection and release usually fall in
  // different frames.
  if (presses.empty()) return;
  for (const Ref<InputEntity>& press : presses) {
    const auto* target = press->find<InputTargetComponent>();
    GameEntity* const item = target && press->has<PressGestureComponent>() ? target->entity.get() : nullptr;
    // A press that selects an item makes no tap on release. The next press on it finds it selected
    // already, so nothing new is collected and a TapAction is made.
    if (!item || contains(m_newlySelected, item)) continue;
    PlayerMoveEntity& move = m_contexts.playerMove().entityFactory().CreateAction<TapAction>(nullptr);
    move.get<TapAction>().entity = item;
  }
  m_newlySelected.clear();
}

}  // namespace mirrowen
