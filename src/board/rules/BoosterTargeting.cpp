/*
 * Takes a booster from the tap to a chosen target, with the player move as the carrier of all
 * state. A tap becomes a move with a BoosterAttemptAction; the check then adds a query component
 * that lists the candidates, or shows a banner and fails the attempt. The query wakes the board
 * restriction, which locks move and booster and filters input, and a selection at last fills in
 * the attempt's target or completes the move. The systems don't call each other: they meet through
 * the components on that move, so adding or removing one decides which system takes it up next.
 */
#include "board/rules/BoosterTargeting.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/moves/AbstractActionCheckSystem.h"
#include "board/rules/FollowUtility.h"
#include "board/rules/GameplayEvents.h"
#include "board/rules/ItemBanner.h"
#include "board/screen/GameplayScreenController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/entities/EntityRule.h"
#include "meta/ITutorialManager.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

GameMatcher tappedItems() {
  return GameMatcher().AllOf<TriggerComponent, BoosterComponent>().NoneOf<LockedComponent, DeadComponent>();
}

PlayerMoveMatcher queries() {
  return PlayerMoveMatcher()
      .AnyOf<CloneBoosterQueryComponent,
             SplitBoosterQueryComponent,
             InstantTimeSkipGeneratorQueryComponent>();
}

// Of a cell, a booster acts on the topmost item that nothing covers.
bool isUncovered(const GameEntity& item) {
  static const GameBlockerNodeFilter filter(GameMatcher().AnyOf<MatchableComponent, BoosterComponent>());
  return !item.has<DeadComponent>() && filter.Finds(item);
}

// An item without a merge level counts as level 0. That fails both tests made with it: an item
// needs at least 1 to be split, and a splitter needs more than 0 to cut generators.
int32_t levelOf(const GameEntity& item) {
  const auto* place = item.find<MergeLevelComponent>();
  return place ? place->level : 0;
}

// With no candidates the query is not set at all, so the move never matches queries() and the
// board is not held for it. The list is filled in before the component goes onto the move, so that
// whoever reacts to it finds it complete.
template <class Query>
void setQuery(PlayerMoveEntity& move, const std::vector<GameEntity*>& candidates) {
  if (candidates.empty()) return;
  auto query = std::make_unique<ComponentBox<Query>>();
  query->entities = GameEntityList(candidates);
  move.set<Query>(std::move(query));
}

// Null both when there is no current screen and when the screen has no panel, so callers have to
// check.
SceneObject* confirmationPanel() {
  const auto* screen = GameplayScreenController::Current();
  return screen ? screen->boosterConfirmationPanel() : nullptr;
}

}  // namespace

// ---- The tap

bool IsRecharging(const GameEntity& generator) {
  return generator.has<ChargeTimerComponent>() || generator.has<BufferChargeTimerComponent>() ||
         generator.has<TutorialChargeTimerComponent>();
}

Ref<System> TriggerBoosterOnTapSystem(Contexts& contexts) {
  return rule(contexts.game(), tappedItems(), [&contexts](GameEntity& booster) {
    // A trigger without the Tap flag stays on the booster untouched, as the component is removed
    // only at the end of this path.
    if (!has(booster.get<TriggerComponent>().flag, TriggerFlags::Tap)) return;
    auto& attempt = contexts.playerMove()
                        .entityFactory()
                        .CreateNewActionOrExtendTarget<BoosterAttemptAction>(booster)
                        .get<BoosterAttemptAction>();
    // The target is not set here. An empty target is how the later steps know that the player
    // still has to choose.
    attempt.entity = &booster;
    attempt.booster = &booster;
    tellMeta(ActivateEvent());
    // Takes the booster out of tappedItems(), so that one tap is handled once.
    booster.remove<TriggerComponent>();
  });
}

// ---- What it can act on

static std::vector<GameEntity*> findCloneable(std::vector<GameEntity*> found, int32_t maxLevel) {
  // The list came in by value, so it can be cut down in place without touching the group it was
  // taken from.
  std::erase_if(found, [&](const GameEntity* item) {
    // The level can be read without a check because the group passed in requires
    // MergeLevelComponent. Its path may be null and is tested before it is used. The limit is
    // inclusive: with a maxLevel of 5, an item of level 5 stays and one of level 6 goes.
    const auto& place = item->get<MergeLevelComponent>();
    return !isUncovered(*item) || item->has<BoosterComponent>() || item->has<LiveOpItemComponent>() ||
           item->has<TimerLockComponent>() || FollowUtility::IsInBlocker(*item) || !place.path ||
           !place.path->isCustomerTargetPath || place.level > maxLevel;
  });
  return found;
}

static std::vector<GameEntity*> findSplittable(std::vector<GameEntity*> found, const GameEntity& splitter) {
  const auto& model = Injection::Need<GameMergeModel>();
  // Only better ones cut generators, and what these are made of.
  const bool cutsGenerators = levelOf(splitter) > 0;
  // Items of level 0 always go. A splitter of level 0 also loses generators and everything on a
  // generator's merge path, while one of level 1 keeps both.
  std::erase_if(found, [&](const GameEntity* item) {
    const bool isOfGenerators = item->has<GeneratorComponent>() || model.IsEntityOnGeneratorMergePath(*item);
    return !isUncovered(*item) || item->has<BoosterComponent>() || item->has<LiveOpItemComponent>() ||
           item->has<TimerLockComponent>() || item->has<RetireComponent>() || item->has<RewardComponent>() ||
           FollowUtility::IsInBlocker(*item) || levelOf(*item) < 1 || (isOfGenerators && !cutsGenerators);
  });
  return found;
}

static std::vector<GameEntity*> findRecharging(std::vector<GameEntity*> found) {
  std::erase_if(found, [&](const GameEntity* item) { return !isUncovered(*item) || !IsRecharging(*item); });
  return found;
}

Ref<System> BoosterTriggerCheckSystem(Contexts& contexts) {
  // The lambda below refers to the groups themselves and not to locals of this function, so it can
  // be kept by the system for as long as the groups live.
  const auto& mergeable =
      contexts.game().GetGroup(GameMatcher().AllOf<MatchableComponent, MergeLevelComponent>());
  const auto& generators = contexts.game().GetGroup(GameMatcher().AllOf<GeneratorComponent>());
  const auto validate = [&mergeable, &generators](
                            GameEntity& booster, BoosterAttemptAction& attempt, PlayerMoveEntity& move) {
    const auto* type = booster.find<BoosterTypeComponent>();
    // A booster without a type, or with a definition that none of the branches knows, ends up with
    // no candidates. It then takes the same way out as one that found nothing, with the clone
    // banner as the default.
    const BoosterTypeDefinition* config = type ? type->config() : nullptr;
    std::vector<GameEntity*> candidates;
    auto banner = &ScreenBannerController::ShowNoItemsToClone;
    if (const auto* clone = dynamic_cast<const BoosterCloneDefinition*>(config)) {
      candidates = findCloneable(mergeable.GetEntities(), clone->m_maxLevel);
      setQuery<CloneBoosterQueryComponent>(move, candidates);
    } else if (dynamic_cast<const BoosterSplitDefinition*>(config)) {
      candidates = findSplittable(mergeable.GetEntities(), booster);
      banner = &ScreenBannerController::ShowNoItemsToSplit;
      setQuery<SplitBoosterQueryComponent>(move, candidates);
    } else if (dynamic_cast<const BoosterInstantTimeSkipDefinition*>(config)) {
      candidates = findRecharging(generators.GetEntities());
      banner = &ScreenBannerController::ShowNoActiveGeneratorTimers;
      setQuery<InstantTimeSkipGeneratorQueryComponent>(move, candidates);
      attempt.target = &booster;  // it acts on all of them
    }
    if (candidates.empty()) {
      ShowBanner(booster, banner);
      return false;
    }
    // For a clone or a split the target is still empty, so the panel appears without its button,
    // and BoosterTargetSelectionSystem sends the event again once there is a choice. A time skip
    // already has its target and can be confirmed at once.
    tellMeta(BoosterActivatedEvent{{}, &move, bool(attempt.target)});
    return true;
  };
  return AbstractActionCheckSystem<BoosterAttemptAction>(contexts, validate);
}

// ---- The board is held

BoosterBoardRestrictionSystem::BoosterBoardRestrictionSystem(Contexts& contexts)
    : m_working(contexts.playerMove().GetGroup(
          PlayerMoveMatcher().AnyOf(PlayerMoveEntity::implementing<IBoosterActivateAction>()))) {
  // Watches for the queries and not for the attempt, so the board is held only after the check has
  // found candidates.
  m_collector.watch(contexts.playerMove().GetGroup(queries()));
}

void BoosterBoardRestrictionSystem::OnActivate() {
  if (auto* back = MoravelBackButtonController::Current()) back->RegisterHook(*this);
}

// Also releases a hold that is still on, so that no lock or input filter outlasts the active
// system.
void BoosterBoardRestrictionSystem::OnDeactivate() {
  if (auto* back = MoravelBackButtonController::Current()) back->UnregisterHook(*this);
  RemoveBoardRestrictions();
}

// Asks for both, as a move may have lost its query or its attempt since it was collected.
bool BoosterBoardRestrictionSystem::Filter(PlayerMoveEntity& move) {
  return queries().matches(move) && move.has<BoosterAttemptAction>();
}

void BoosterBoardRestrictionSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (PlayerMoveEntity* move : moves) {
    // The first move that is armed sets m_restriction, so a second one in the same batch loses its
    // attempt here.
    if (m_restriction) {
      move->remove<BoosterAttemptAction>();
    } else {
      arm(*move);
    }
  }
}

void BoosterBoardRestrictionSystem::arm(PlayerMoveEntity& move) {
  const auto* ui = Injection::Get<OstrelUIController>();
  SceneObject* panel = confirmationPanel();
  // Tested before anything is locked, so giving up here leaves nothing to undo. Without any UI
  // controller the board is still held, only without the input filter.
  if (ui && !panel) {
    move.remove<BoosterAttemptAction>();  // nobody could confirm it
    return;
  }
  m_armedMove = &move;
  m_booster = move.get<BoosterAttemptAction>().booster;
  // There are two locks with different holders: this system holds the move, and the move holds the
  // booster. RemoveBoardRestrictions has to release each of them with that same holder.
  move.Lock(*this);
  // Goes with the move, which lasts until its sequence is over.
  if (m_booster) m_booster->Lock(move);
  // For a time skip this list stays empty, so the restriction allows no item to be selected: there
  // is nothing to choose.
  GameEntityList candidates;
  if (const auto* clone = move.find<CloneBoosterQueryComponent>()) candidates = clone->entities;
  if (const auto* split = move.find<SplitBoosterQueryComponent>()) candidates = split->entities;
  m_restriction = make<TargetSelectionBoardRestriction>(candidates);
  Injection::Need<IBoardRestrictions>().AddBoardRestriction(m_restriction);
  if (ui) {
    ui->inputInterceptor()->AddInterceptEvaluator(*this);
    ui->inputInterceptor()->InterceptInputExcept(*panel);
    m_armedAt = ui->world().time.unscaledNow;
  }
  EntityViewUtility::Animate(m_booster.get(), "Active");
}

void BoosterBoardRestrictionSystem::Cleanup() {
  // Confirmed and carried out, or given up by whoever ended its attempt.
  if (m_restriction && (!m_armedMove || m_armedMove->has<CompletedComponent>() ||
                        !m_armedMove->all<IBoosterActivateAction>().empty())) {
    RemoveBoardRestrictions();
  }
}

// Several ways lead here, and without a restriction it does nothing, so it may be called
// repeatedly.
void BoosterBoardRestrictionSystem::RemoveBoardRestrictions() {
  if (!m_restriction) return;
  Injection::Need<IBoardRestrictions>().RemoveBoardRestriction(*m_restriction);
  m_restriction.reset();
  if (const auto* ui = Injection::Get<OstrelUIController>()) {
    ui->inputInterceptor()->InterceptNothing();
    ui->inputInterceptor()->RemoveInterceptEvaluator(*this);
  }
  // Has to be worked out before m_armedMove is cleared. A booster that is being used keeps its
  // lock and its animation; one that was given up goes back to idle and can be tapped again.
  const bool wasUsed = m_armedMove && !m_armedMove->all<IBoosterActivateAction>().empty();
  if (!wasUsed) EntityViewUtility::Animate(m_booster.get(), "Idle");
  if (m_booster && m_armedMove && !wasUsed) m_booster->Unlock(*m_armedMove);
  if (m_armedMove) m_armedMove->Unlock(*this);
  m_armedMove = nullptr;
  m_booster = nullptr;
}

// Once the move carries an activating action it is too late, and the call does nothing. Before
// that, the move is completed and a confirmation that has not been acted upon is taken back with
// BoosterTriggerAction.
void BoosterBoardRestrictionSystem::Cancel() {
  if (!m_restriction || (m_armedMove && !m_armedMove->all<IBoosterActivateAction>().empty())) return;
  if (m_armedMove) {
    m_armedMove->set<CompletedComponent>();
    m_armedMove->remove<BoosterTriggerAction>();
  }
  RemoveBoardRestrictions();
}

InputInterceptResult BoosterBoardRestrictionSystem::ShouldIntercept(Vector2 screenPoint) {
  const auto& handler = Injection::Need<IGridHandler>();
  const SceneObject* panel = confirmationPanel();
  // Ignore gives no opinion of its own, while Allow and Block are verdicts on a point of the
  // board. The panel has to be left out before the cells are looked at, or a tap on it could count
  // as one on the cell behind it.
  if (!m_restriction || !handler.gridLayout()) return InputInterceptResult::Ignore;
  if (panel && UILayerUtil::CalculateScreenRect(*panel).contains(screenPoint)) {
    return InputInterceptResult::Ignore;
  }
  // The point is rounded to the nearest cell: grid coordinates of 2.6 and 1.2 give cell (3, 1),
  // which is allowed only if a candidate stands there. With the empty list of a time skip, every
  // cell is blocked.
  const Vector2Int cell = roundToInt(handler.gridLayout()->ScreenToGrid(screenPoint));
  const bool isCandidate = std::ranges::any_of(m_restriction->entities.entities(), [&](const auto* item) {
    const auto* place = item->template find<GridPositionComponent>();
    return place && place->position == cell;
  });
  return isCandidate ? InputInterceptResult::Allow : InputInterceptResult::Block;
}

void BoosterBoardRestrictionSystem::pointerClick(const Pointer&) {
  // A double tap on the booster is one wish.
  constexpr double doubleTap = 0.7;
  // If the board was armed at 10.0, a click at 10.5 is ignored and one at 10.8 cancels. Unscaled
  // time keeps this independent of a slowed or paused game. During a lesson no click cancels.
  const bool isMeant = Injection::Need<World>().time.unscaledNow - m_armedAt > doubleTap;
  if (!isLessonOn() && isMeant) Cancel();
}

// ---- The choice

Ref<System> BoosterTargetSelectionSystem(Contexts& contexts) {
  // One that has been confirmed is no choice any more, for as long as it can be seen at its work.
  auto open = PlayerMoveMatcher().AllOf<BoosterAttemptAction>().NoneOf<BoosterTriggerAction>();
  open.none |= PlayerMoveEntity::implementing<IBoosterActivateAction>();
  const auto& boosterMoveEntities = contexts.playerMove().GetGroup(open);
  // Selecting a booster is no choice of a target, so it neither fills in the attempt nor ends it.
  const auto fits = GameMatcher().AllOf<SelectedComponent>().NoneOf<BoosterComponent>();
  return rule(contexts.game(), fits, [&boosterMoveEntities](const std::vector<GameEntity*>& items) {
    if (items.empty()) return;
    GameEntity& selected = *items.front();
    for (PlayerMoveEntity* move : boosterMoveEntities.GetEntities()) {
      auto& attempt = move->get<BoosterAttemptAction>();
      const auto* clone = move->find<CloneBoosterQueryComponent>();
      const auto* split = move->find<SplitBoosterQueryComponent>();
      if ((clone && clone->entities.Contains(selected)) || (split && split->entities.Contains(selected))) {
        attempt.target = &selected;
        // The target was written in place through a reference, so those who watch the component
        // have to be told.
        move->announce<BoosterAttemptAction>();
      }
      // Also true if a target was set earlier: a selection that doesn't fit then leaves the
      // earlier choice standing. Only an attempt that still has no target is completed.
      if (attempt.target) {
        tellMeta(BoosterActivatedEvent{{}, move, true});
      } else {
        move->set<CompletedComponent>();
      }
    }
  });
}

}  // namespace mirrowen
