/*
 * Keeps a booster and its possible targets lit while the player chooses. An open
 * BoosterAttemptAction puts the targets from its queries, the booster, the selection frame and the
 * confirmation panel on the current highlight; a BoosterSplitAction later narrows that set.
 * Effects that appear on tracked items are added to it. The disable system hides the highlight
 * when the move is completed, when a popup is added, or when it is deactivated itself while such
 * moves exist.
 */
#include "board/view/BoosterHighlightSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/IGridHandler.h"
#include "board/screen/GameplayScreenController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/AbstractViewEffectObject.h"
#include "board/view/GridDecorators.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/highlight/HighlightCanvasOverlay.h"
#include "ui/highlight/MoravelUIHighlightController.h"

namespace mirrowen {
namespace {

using Objects = std::vector<SceneObject*>;

// Looked up at each use and not kept, so callers have to allow for null when there is no
// controller.
BaseHighlight* highlight() {
  const auto* controller = MoravelUIHighlightController::Current();
  return controller ? &controller->highlightInstance() : nullptr;
}

void add(Objects& objects, const GameEntity* item) {
  const auto* shown = item ? EntityViewUtility::GetSceneObject(*item) : nullptr;
  // An item without a scene object is left out, so the list can be shorter than the query.
  if (shown) objects.push_back(&shown->object());
}

void add(Objects& objects, const GameEntityList& items) {
  for (const GameEntity* item : items.entities()) add(objects, item);
}

// The frame around the selected item, and the panel that confirms the choice.
Objects tools() {
  // Parts that are not there are left out, so the list may be empty.
  Objects objects;
  const auto* decorators = Injection::Need<IGridHandler>().gridDecorators();
  if (decorators && decorators->m_selectionDecorator &&
      decorators->m_selectionDecorator->SelectionIndicator()) {
    objects.push_back(decorators->m_selectionDecorator->SelectionIndicator());
  }
  const auto* screen = GameplayScreenController::Current();
  if (screen && screen->boosterConfirmationPanel()) objects.push_back(screen->boosterConfirmationPanel());
  return objects;
}

Objects targetsOf(const PlayerMoveEntity& move) {
  Objects objects;
  if (const auto* query = move.find<InstantTimeSkipGeneratorQueryComponent>()) add(objects, query->entities);
  if (const auto* query = move.find<CloneBoosterQueryComponent>()) add(objects, query->entities);
  if (const auto* query = move.find<SplitBoosterQueryComponent>()) add(objects, query->entities);
  // The matcher of the calling rule guarantees this component; the three queries above are
  // optional. An item named by two of them is listed twice.
  add(objects, move.get<BoosterAttemptAction>().booster.get());
  return objects;
}

}  // namespace

Ref<System> ViewBoosterHighlightSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<BoosterAttemptAction>().NoneOf<CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    BaseHighlight* const shade = highlight();
    if (!shade) return;
    const Objects targets = targetsOf(move), own = tools();
    // On a change of targets the highlight stays up. If A and B were lit and now B and C are
    // wanted, A is dropped, B and the tools stay as they are, and C is added below.
    if (shade->isTrackingObject()) {
      Objects kept = targets;
      kept.insert(kept.end(), own.begin(), own.end());
      shade->ClearTrackedObjects(kept);
    } else {
      shade->TrackObjectOverlay(own);
    }
    shade->TrackObjectOverlay(targets, false);
    shade->Show();
  });
}

Ref<System> ViewBoosterHighlightUpdateSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<BoosterSplitAction>().NoneOf<CompletedComponent>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    BaseHighlight* const shade = highlight();
    if (!shade) return;
    // Nothing new is tracked here; the set only shrinks to the tools and the items of the split.
    Objects kept = tools();
    for (const GameEntity* item : move.get<BoosterSplitAction>().GetEntities()) add(kept, item);
    shade->ClearTrackedObjects(kept);
  });
}

ViewBoosterHighlightDisableSystem::ViewBoosterHighlightDisableSystem(Contexts& contexts)
    : m_boosterAttemptEntities(contexts.playerMove().GetGroup(
          PlayerMoveMatcher().AnyOf<BoosterAttemptAction, BoosterTriggerAction>())) {
  // The collector wants completed moves, while the member group holds booster moves whether
  // completed or not.
  m_collector.watch(contexts.playerMove().GetGroup(
      PlayerMoveMatcher().AllOf<CompletedComponent>().AnyOf<BoosterAttemptAction, BoosterTriggerAction>()));
}

void ViewBoosterHighlightDisableSystem::OnActivate() {
  auto* screen = Injection::Get<OstrelUIController>();
  // Without this controller popups go unnoticed, but completed moves still end the highlight.
  if (!screen) return;
  screen->onPopupElementAdded.add(*this, [this](PopupUILayer&, PopupBase&) {
    if (m_boosterAttemptEntities.count() == 0) return;
    // This does not take a move out of the group, which asks only for the booster actions. The
    // direct Hide below makes the highlight go at once, without waiting for Execute.
    for (PlayerMoveEntity* move : m_boosterAttemptEntities.GetEntities()) move->set<CompletedComponent>();
    if (BaseHighlight* shade = highlight()) shade->Hide();
  });
}

void ViewBoosterHighlightDisableSystem::OnDeactivate() {
  stopListening();
  // With no booster move present the highlight is left as it is.
  BaseHighlight* const shade = m_boosterAttemptEntities.count() > 0 ? highlight() : nullptr;
  if (shade) shade->Hide();
}

bool ViewBoosterHighlightDisableSystem::Filter(PlayerMoveEntity& move) {
  // Checked again here, since a move may have lost the component after it was collected.
  return move.has<CompletedComponent>();
}

void ViewBoosterHighlightDisableSystem::Execute(const std::vector<PlayerMoveEntity*>&) {
  // One Hide serves the whole batch, so it does not matter which moves are in it.
  if (BaseHighlight* shade = highlight()) shade->Hide();
}

Ref<System> ViewOwnedObjectHighlightSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<EffectTargetComponent, EffectViewComponent>();
  return rule(contexts.view(), fits, [](ViewEntity& effect) {
    BaseHighlight* const shade = highlight();
    if (!shade || !shade->isShown()) return;
    // The entity may be null: this overload then returns null, and the check below ends the rule
    // for that effect.
    const auto* target = EntityViewUtility::GetSceneObject(effect.get<EffectTargetComponent>().entity.get());
    const auto& shown = effect.get<EffectViewComponent>().effectObject;
    // An effect on an item that is not tracked stays in the dark with it.
    if (!target || !shown || !shade->IsObjectTracked(target->object())) return;
    SceneObject& object = shown->object();
    auto* settings = object.find<HighlightCanvasSettings>();
    if (!settings) settings = &object.add<HighlightCanvasSettings>();
    settings->Interactable = true;
    settings->SortOrder += 10;
    shade->TrackObjectOverlay({&object}, false);
  });
}

}  // namespace mirrowen
