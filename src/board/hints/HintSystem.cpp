/*
 * Waits for the player to fall idle, then works out one next move and points at it. Execute counts
 * the idle time and calls EnableHints once it is long enough, which asks m_moveSelector for the
 * move, shows it and sends a HintEvent. m_hintActive then holds the counting back until Reset,
 * called by the listeners of Activate, takes the hint down and starts from zero. With no move on a
 * full board, CheckForBoardStuck issues a BoardStuckAction, and the rule of BoardStuckSystem marks
 * its blocker dead.
 */
#include "board/hints/HintSystem.h"

#include <cmath>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/OrderEvents.h"
#include "board/rules/ItemBanner.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/InventoryButtonController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/GridDecorators.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/settings/MoveHintSettings.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/IProgressionManager.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/ScreenBannerController.h"
#include "state/progression/ProgressionNode.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Half dirt is told by what it lacks: a blocker with a cell but no health, neither locked nor
// dead.
HintSystem::HintSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_moveSelector(contexts),
      m_inputs(contexts.input().GetGroup(InputMatcher().AllOf<InputTargetComponent>())),
      m_playerMoves(contexts.playerMove().GetGroup(
          PlayerMoveMatcher()
              .AnyOf<CollectionAttemptAction, QueuedItemPlaceAttemptAction, SellBoardItemAction>())),
      m_lockedEntities(
          contexts.game().GetGroup(GameMatcher().AllOf<LockedComponent>().NoneOf<DeadComponent>())),
      m_halfDirtBlockers(
          contexts.game().GetGroup(GameMatcher()
                                       .AllOf<BlockerComponent, GridPositionComponent>()
                                       .NoneOf<HealthComponent, LockedComponent, DeadComponent>())),
      m_draggableFilter(GameMatcher().AllOf<DraggableComponent>().NoneOf<LockedComponent, DeadComponent>()) {}

void HintSystem::Activate() {
  Deactivate();
  m_inputs.onEntityAdded.add(*this, [this](InputEntity&, const ComponentChange&) { Reset(); });
  m_playerMoves.onEntityAdded.add(*this, [this](PlayerMoveEntity&, const ComponentChange&) { Reset(); });
  hearMeta<OrderUpdatedEvent>(*this, [this](const OrderUpdatedEvent& event) {
    // A ready order can turn the best move into GoButton, so the wait begins anew; other order
    // updates leave hint and timer as they are.
    if (event.order->isOrderReady()) Reset();
  });
  if (auto* screen = Injection::Get<OstrelUIController>()) {
    screen->onPopupElementAdded.add(*this, [this](PopupUILayer&, PopupBase&) { Reset(); });
  }
}

void HintSystem::Deactivate() {
  stopListening();
  Reset();
}

// The player can switch hints off; a board that is stuck is freed all the same.
static bool isHintingEnabled() {
  const auto* preferences = Injection::Get<Preferences>();
  // Hints are on without a Preferences service and when the key was never stored; a stored value
  // other than 1 turns them off.
  return !preferences || preferences->getInt("HintOn", 1) == 1;
}

static bool isStuckCheckEnabled() {
  const IBoardManager* board = Injection::Need<IGridHandler>().boardManager();
  return board && board->definition() && board->definition()->m_enableBoardStuckCheck;
}

// While this is false the timer stands still but keeps its value: two seconds waited before an
// entity is locked still count once it is unlocked. Only Reset brings it to zero.
bool HintSystem::mayWait() const {
  if (m_hintActive || m_inputs.count() > 0 || m_lockedEntities.count() > 0) return false;
  // Either switch keeps the timer running: with hints off, EnableHints must still be reached for
  // the stuck check.
  if (!isHintingEnabled() && !isStuckCheckEnabled()) return false;
  const auto& restrictions = Injection::Need<IBoardRestrictions>();
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  return !restrictions.IsHintRestricted() && !(popups && popups->HasAnyActivePopups());
}

// Also on the boards of events, which count levels of their own.
static int32_t playersLevel() {
  const ProgressionNode* level = Injection::Need<IProgressionManager>().currentPlayerLevel();
  return level ? int32_t(level->index) : 0;
}

static TapHintGridDecorator* finger() {
  const GridDecorators* decorators = Injection::Need<IGridHandler>().gridDecorators();
  return decorators ? decorators->m_tapHintDecorator.get() : nullptr;
}

void HintSystem::Execute() {
  // A lesson has a finger of its own.
  if (m_hintActive && isLessonOn() && finger()) finger()->Clear();
  const MoveHintSettings* settings = GetMoveHintSettings();
  if (!settings || !mayWait()) return;
  const auto& world = Injection::Need<World>();
  m_currentTime += float(world.time.unscaledDelta);
  if (m_currentTime >= settings->GetIdleTime(playersLevel())) EnableHints();
}

void HintSystem::EnableHints() {
  // Set even if no move is found or hints are off, so the search over the board runs once per wait
  // and not on each frame.
  m_hintActive = true;
  HintEvent event;
  event.move = m_moveSelector.GetBestPotentialMove();
  if (isHintingEnabled()) show(event.move);
  // Empty alone doesn't prove a stuck board: the selector also returns it with free cells left,
  // which CheckForBoardStuck rules out itself.
  if (event.move.type == PotentialMoveType::Empty && isStuckCheckEnabled()) CheckForBoardStuck();
  tellMeta(event);
}

static Vector3 directionBetween(const GameEntity& from, const GameEntity& to) {
  const Vector2Int way =
      to.get<GridPositionComponent>().position - from.get<GridPositionComponent>().position;
  // From cell (2, 3) to (5, 7) the way is (3, 4) and its length 5, which gives (0.6, 0.8, 0). Two
  // items on one cell have length 0 and get no direction instead of a division by zero.
  const float length = std::hypot(float(way.x), float(way.y));
  return length <= 0.00001f ? Vector3() : Vector3{float(way.x) / length, float(way.y) / length, 0};
}

static InventoryButtonController* storageButton() {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  return screen ? screen->inventoryButtonController() : nullptr;
}

// The type decides what targets holds: a pair for a merge, the blocker and then a required item
// for Consume, nothing for GoButton and TaskDeepLink, and otherwise one item.
void HintSystem::show(const PotentialMove& move) {
  switch (move.type) {
    case PotentialMoveType::Currency:
    case PotentialMoveType::Chest:
    case PotentialMoveType::TapGenerator:
    case PotentialMoveType::Consume:
      if (finger() && !isLessonOn()) finger()->ShowHint(*move.targets[0]);
      break;
    case PotentialMoveType::Storage:
      if (auto* button = storageButton()) button->ShowHint();
      lean(*move.targets[0], {});
      break;
    case PotentialMoveType::GeneratorMerge:
    case PotentialMoveType::LockedMerge:
    case PotentialMoveType::OrderItemMerge:
    case PotentialMoveType::GenericMerge:
      lean(*move.targets[0], directionBetween(*move.targets[0], *move.targets[1]));
      lean(*move.targets[1], directionBetween(*move.targets[1], *move.targets[0]));
      break;
    case PotentialMoveType::GoButton:
    case PotentialMoveType::TaskDeepLink: {
      const MoveHintSettings& settings = *GetMoveHintSettings();
      HintDefinition* hint = move.type == PotentialMoveType::GoButton ? settings.m_orderReadyHint.value()
                                                                      : settings.m_taskReadyHint.value();
      auto* tutorials = Injection::Get<ITutorialManager>();
      if (tutorials && hint) tutorials->ShowHint(*hint);
      break;
    }
    case PotentialMoveType::Empty:
      break;
  }
}

// Towards its partner; an item that can't be dragged pulses in its place.
void HintSystem::lean(GameEntity& item, Vector3 direction) {
  AbstractEntitySceneObject* const shown = EntityViewUtility::GetSceneObject(item);
  auto* hint = shown ? shown->GetInterpreter<IHintInterpreter>() : nullptr;
  // Items without a view or a hint interpreter aren't recorded, so Reset undoes just what was set
  // here.
  if (!hint) return;
  hint->SetHint(m_draggableFilter.Finds(item) ? direction : Vector3());
  m_hintingEntities.push_back(&item);
}

void HintSystem::Reset() {
  // The list is emptied before the walk. Its pointers are weak because an item may be gone from
  // the board while its hint is up; such entries are skipped.
  for (const Weak<GameEntity>& item : std::exchange(m_hintingEntities, {})) {
    AbstractEntitySceneObject* const shown = item ? EntityViewUtility::GetSceneObject(*item) : nullptr;
    if (auto* hint = shown ? shown->GetInterpreter<IHintInterpreter>() : nullptr) hint->RemoveHint();
  }
  // The finger and the button are cleared only after a hint of this system, so m_hintActive must
  // stay set until both have been dealt with.
  if (m_hintActive && finger()) finger()->Clear();
  if (auto* button = m_hintActive ? storageButton() : nullptr) button->RemoveHint();
  if (auto* tutorials = Injection::Get<ITutorialManager>()) tutorials->HideHint();
  m_hintActive = false;
  m_currentTime = 0;
}

void HintSystem::CheckForBoardStuck() {
  const auto& handler = Injection::Need<IGridHandler>();
  if (!handler.gridGraph() || handler.gridGraph()->emptyNodes().count() > 0) return;
  GameEntity* const blocker = findBlockerToRemove();
  if (!blocker) {
    Log::Error(
        "There is no move to hint and the board is full and can't find a halfDirt to remove, "
        "something weird is happening");
    return;
  }
  // The blocker isn't removed here, only named in the action. BoardStuckAction isn't among the
  // actions that m_playerMoves watches, so it doesn't itself begin a new wait.
  m_contexts.playerMove()
      .entityFactory()
      .CreateNewActionOrExtendTarget<BoardStuckAction>(*blocker)
      .get<BoardStuckAction>()
      .entity = blocker;
}

// That over the lowest item; one that is no generator comes first.
GameEntity* HintSystem::findBlockerToRemove() const {
  const auto& merges = Injection::Need<GameMergeModel>();
  GameEntity* chosen = nullptr;
  int32_t chosenLevel = -1;
  bool wantsOtherThanGenerator = true;
  for (GameEntity* blocker : m_halfDirtBlockers.GetEntities()) {
    const GameGridNode* node = NodeOf(*blocker);
    // Skips blockers without a node and those whose cell holds nothing matchable, since removing
    // them would free no item to merge.
    if (!node || !GameMatcherCache::MatchableFilter().First(*node)) continue;
    for (const GameEntity* item : node->GetEntities()) {
      const auto* merging = item->find<MergeLevelComponent>();
      if (!merging) continue;
      const bool isOther = wantsOtherThanGenerator && !merges.IsEntityOnGeneratorMergePath(*item);
      if (!isOther && chosenLevel != -1 && merging->level >= chosenLevel) continue;
      if (isOther) wantsOtherThanGenerator = false;
      chosen = blocker;
      chosenLevel = merging->level;
      break;
    }
  }
  return chosen;
}

Ref<System> BoardStuckSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<BoardStuckAction>();
  return rule(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    GameEntity* const blocker = move.get<BoardStuckAction>().entity.get();
    if (!blocker) return;
    ShowBanner(*blocker, &ScreenBannerController::ShowBoardStuck);
    // Marked last, after the banner has used the entity. Death also takes it out of
    // m_halfDirtBlockers, so it can't be picked a second time.
    blocker->set<DeadComponent>();
  });
}

}  // namespace mirrowen
