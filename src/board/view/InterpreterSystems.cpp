/*
 * Carries the state of items to the interpreters on their scene objects: timers, stock, wanted
 * items, alerts, icons. Most factories here pair causes, the group changes that matter, with a
 * show function that writes to the display, and hand both to AbstractInterpreterBindingSystem.
 * That one collects the changed items, shows them in Execute and locks those for which show
 * returned true, and Cleanup has to follow to unlock them. Causes often report removals too, so a
 * show function can't take for granted that the component it is about is still there.
 */
#include "board/view/InterpreterSystems.h"

#include <algorithm>

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/items/RecipeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/rules/MergeUtils.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/InventoryButtonController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "economy/TimersManager.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {
namespace {

// Whether the item is what the player sees of its kind on its cell, or goes with that.
bool isOnTop(const GameEntity& item, const GameMatcher& kind) {
  // An item that lies on no node is not on top.
  const GameGridNode* node = NodeOf(item);
  const GameEntity* top = node ? GameBlockerNodeFilter(kind).First(*node) : nullptr;
  if (!top) return false;
  const auto* follow = top->find<FollowComponent>();
  // The top one may be a follower. It then speaks for the item it follows, which counts as on top
  // as well.
  return top == &item || (follow && follow->entity == &item);
}

GameMatcher generators() { return GameMatcher().AllOf<GeneratorComponent>().NoneOf<DeadComponent>(); }

float part(TimeSpan elapsed, TimeSpan whole) {
  // A duration of zero counts as full, which also avoids dividing by it. 15 seconds of 60 give
  // 0.25, and 90 of 60 are cut to 1.
  return whole.ticks() > 0 ? std::clamp(float(double(elapsed.ticks()) / double(whole.ticks())), 0.f, 1.f)
                           : 1.f;
}

// Shared by the system that hears of changes and the one that runs every frame. True means that
// the timer was dealt with, also when it was only hidden.
bool showCharge(const GameEntity& item, const AbstractEntitySceneObject& shown) {
  auto* timer = shown.GetInterpreter<ChargeTimerInterpreter>();
  if (!timer || !isOnTop(item, generators())) return false;
  // An inventory beats any charge that is still running: no timer is shown beside it.
  if (item.has<GeneratorInventoryComponent>()) {
    timer->Hide();
    return true;
  }
  // Has to be read before the timer is touched, to tell below whether it has just appeared.
  const bool wasShowing = timer->IsShowing();
  TimeSpan left;
  if (const auto* charge = item.find<ChargeTimerComponent>(); charge && item.has<GeneratorComponent>()) {
    const TimeSpan whole = item.get<GeneratorComponent>().rechargeTime();
    timer->ShowProgress(part(charge->timeSinceStart, whole));
    left = whole - charge->timeSinceStart;
  } else if (const auto* buffer = item.find<BufferChargeTimerComponent>();
             buffer && item.has<GeneratorBuffer>()) {
    const TimeSpan whole = item.get<GeneratorBuffer>().rechargeTime();
    timer->ShowProgress(part(buffer->timeSinceStart, whole));
    left = whole - buffer->timeSinceStart;
  } else {
    // Neither timer is there any more, so the charge has ended.
    timer->Hide();
  }
  // Only the step from hidden to shown is reported. This runs every frame while an item charges,
  // and would otherwise send the event each time.
  if (!wasShowing && timer->IsShowing() && item.definition()) {
    GameEvents::GeneratorCooldown cooldown;
    cooldown.id = item.definition()->id();
    cooldown.context = "strt";
    // Whole seconds, the fraction cut off: with 60 seconds to charge and 1.5 gone, 58.5 are left
    // and 58 is sent.
    cooldown.timeInSeconds = int32_t(left.totalSeconds());
    cooldown.cost = item.get<GeneratorComponent>().energyCost();
    tellMeta(cooldown);
  }
  return true;
}

// What a consumer asks for now; null when its list has no such place.
const GameEntityDefinition* wantedItem(const GameEntity& consumer) {
  // The caller must have made sure that the item has a ConsumeComponent.
  const auto& required = consumer.get<ConsumeComponent>().requiredItems();
  const auto* target = consumer.find<ConsumeTargetComponent>();
  // A missing or negative index means the first place. In a list of three, 2 gives the last entry,
  // -1 the first, and 5 gives null.
  const size_t index = target && target->levelLayoutItem > 0 ? size_t(target->levelLayoutItem) : 0;
  return index < required.size() && required[index] ? required[index]->GetGameEntityDefinition() : nullptr;
}

// An item that gets an inventory leaves this group. ChargeTimerAnimationSystem hears of that and
// lets showCharge hide the timer.
GameMatcher charging() {
  return GameMatcher()
      .AllOf<ViewComponent>()
      .AnyOf<ChargeTimerComponent, BufferChargeTimerComponent>()
      .NoneOf<GeneratorInventoryComponent, BonusItemComponent>();
}

// Shows something of items. Each of which it has shown anything is held until the end of the frame, so that a
// dead one is seen with its last state. `Show` is false when there was nothing to show.
class AbstractInterpreterBindingSystem final : public ReactiveSystem<GameEntity> {
 public:
  using Show = bool (*)(GameEntity& item, const AbstractEntitySceneObject& shown);

  AbstractInterpreterBindingSystem(Contexts& contexts, const RuleCauses<GameEntity>& causes, Show show)
      : m_show(show) {
    // One collector for all causes, so an item is shown by the same function whichever of them it
    // came through.
    for (const auto& cause : causes) m_collector.watch(contexts.game().GetGroup(cause.matcher), cause.event);
  }
  void Cleanup() override {
    // The counterpart of the lock in Execute, with the same key. Without it the items would stay
    // held after the frame.
    for (GameEntity* item : m_held.entities()) item->Unlock(*this);
    m_held.Clear();
  }

 private:
  // Tested when the items are handled, since a view may be gone by then, and not every cause asks
  // for one.
  bool Filter(GameEntity& item) override { return item.has<ViewComponent>(); }
  void Execute(const std::vector<GameEntity*>& items) override {
    for (GameEntity* item : items) {
      const auto* shown = EntityViewUtility::GetSceneObject(*item);
      if (!shown || !m_show(*item, *shown)) continue;
      item->Lock(*this);
      m_held.Add(*item);
    }
  }

  // A plain function pointer, so the lambdas passed in can't capture anything. They reach services
  // through Injection.
  const Show m_show;
  GameEntityList m_held;
};

}  // namespace

Ref<System> ChargeTimerAnimationSystem(Contexts& contexts) {
  // Both directions are needed: coming to the group shows the timer, leaving it hides the timer.
  const RuleCauses<GameEntity> causes{{charging(), GroupEvent::AddedOrRemoved}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    return showCharge(item, shown);
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> ChargeTimerUpdateSystem(Contexts& contexts) {
  // Moves the progress on between the changes that the system above hears of. The result is
  // dropped, as nothing is to be held here.
  return everyFrame(contexts.game(), charging(), [](GameEntity& item) {
    if (const auto* shown = EntityViewUtility::GetSceneObject(item)) showCharge(item, *shown);
  });
}

Ref<System> TutorialChargeTimerAnimationSystem(Contexts& contexts) {
  // Also on removal, which leads to the branch below that hides the timer and brings the cost
  // back.
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<ViewComponent, TutorialChargeTimerComponent>(), GroupEvent::AddedOrRemoved}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    auto* timer = shown.GetInterpreter<ChargeTimerInterpreter>();
    const auto* inventory = shown.GetInterpreter<GeneratorInventoryInterpreter>();
    if (!timer || !isOnTop(item, generators())) return false;
    const auto& clock = Injection::Need<TimersManager>();
    if (auto* charge = item.find<TutorialChargeTimerComponent>()) {
      // The elapsed time is worked out here from the start time and written back to the component,
      // while showCharge only reads what it finds there.
      charge->timeSinceStart = clock.GetServerPreferredNow() - charge->startTime;
      timer->ShowProgress(part(charge->timeSinceStart, item.get<GeneratorComponent>().rechargeTime()));
      // The cost gives way to the timer and returns when the timer goes.
      if (inventory) inventory->HideItemCostDisplay();
    } else {
      timer->Hide();
      if (inventory) inventory->ShowItemCostDisplay();
    }
    return true;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> GeneratorInventoryAnimationSystem(Contexts& contexts) {
  // The display draws on more than the stock, so the tally, the wanted item and the followers are
  // causes too. The last also brings a redraw when a cover goes, which makes up for what was
  // skipped while the item was covered.
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<GeneratorInventoryComponent, ViewComponent>(), GroupEvent::AddedOrRemoved},
      {GameMatcher().AllOf<GeneratorInventoryComponent, ViewComponent, GeneratorTallyComponent>()},
      {GameMatcher().AllOf<GeneratorInventoryComponent, ConsumeTargetComponent>(),
       GroupEvent::AddedOrRemoved},
      {GameMatcher().AllOf<GeneratorInventoryComponent, ViewComponent, FollowedByComponent>(),
       GroupEvent::AddedOrRemoved}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    auto* display = shown.GetInterpreter<GeneratorInventoryInterpreter>();
    if (!display) return false;
    if (const auto* followers = item.find<FollowedByComponent>()) {
      // A covered one shows nothing new.
      const GameMatcher merging = GameMatcher().AllOf<MatchableComponent>();
      for (const GameEntity* follower : followers->entities.entities()) {
        const auto* blocker = follower->find<BlockerComponent>();
        // One follower that blocks merging is enough. The display keeps what it showed before, and
        // the item isn't held.
        if (blocker && Blocks(*blocker, merging)) return false;
      }
    }
    const auto* inventory = item.find<GeneratorInventoryComponent>();
    const auto* generator = item.find<GeneratorComponent>();
    // Both are needed: the target says that something is wanted now, and wantedItem reads the list
    // from the other.
    const bool wants = item.has<ConsumeTargetComponent>() && item.has<ConsumeComponent>();
    const CurrencyId energy = Injection::Need<IBoardManager>().energyType();
    // With the inventory removed the count falls to 0. A generator that costs nothing gets no
    // currency.
    display->SetItemsInInventory(inventory ? inventory->items : 0,
                                 generator && generator->energyCost() > 0 ? energy : CurrencyId::None,
                                 wants ? wantedItem(item) : nullptr);
    display->SetOpened(inventory && item.has<TimerLockComponent>());
    return true;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> ConsumeBlockerAnimationSystem(Contexts& contexts) {
  const GameMatcher consumers = GameMatcher().AllOf<ConsumeComponent, BlockerComponent, ViewComponent>();
  // An item that is freed stays in the first group, so its unblocking needs a cause of its own.
  // The matcher is copied there, and the first cause keeps its wider meaning.
  const RuleCauses<GameEntity> causes{{consumers, GroupEvent::AddedOrRemoved},
                                      {GameMatcher(consumers).AllOf<UnblockedComponent>()}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    // Removals arrive here as well, and wantedItem can't do without the ConsumeComponent.
    if (!item.has<ConsumeComponent>() || !item.has<BlockerComponent>()) return false;
    auto* display = shown.GetInterpreter<ConsumeBlockerInterpreter>();
    if (!display || !isOnTop(item, GameMatcher().AllOf<ConsumeComponent>().NoneOf<DeadComponent>()))
      return false;
    const auto* inventory = item.find<GeneratorInventoryComponent>();
    // A plain consumer is always hungry. One that also generates is hungry only while it has
    // stock: at 0 items, or without an inventory, the request is taken off the display.
    const bool isHungry = !item.has<GeneratorComponent>() || (inventory && inventory->items != 0);
    const GameEntityDefinition* const wanted = isHungry ? wantedItem(item) : nullptr;
    if (wanted) {
      display->SetRequiredItems(*wanted);
    } else {
      display->Disable();
    }
    return true;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> MergeCandidateAnimationSystem(Contexts& contexts) {
  // MergeTargetComponent on a view is the memory from one run to the next of which partners are
  // lit.
  const auto& allMergeTargets = contexts.view().GetGroup(ViewMatcher().AllOf<MergeTargetComponent>());
  const auto fits = GameMatcher().AllOf<GridDragPosition, ViewComponent>();
  const auto holds = [](GameEntity& item) { return item.has<GridPositionComponent>(); };
  const auto apply = [&allMergeTargets](const std::vector<GameEntity*>& items) {
    const auto mark = [](const ViewEntity& view, bool isCandidate) {
      const auto* shown = EntityViewUtility::GetSceneObject(&view);
      if (auto* display = shown ? shown->GetInterpreter<MergeCandidateInterpreter>() : nullptr) {
        display->SetCandidate(isCandidate);
      }
    };
    const GameGrid* grid = CurrentGrid();
    // A copy, because the loops below add and remove the very component that makes up the group.
    // It starts with every lit partner, and those found again are struck out. When a drag moves
    // from partner A to partner B, B is lit and A, still in the list, is put out at the end.
    std::vector<ViewEntity*> former = allMergeTargets.GetEntities();
    for (GameEntity* item : items) {
      const ViewEntity* held = EntityViewUtility::GetView(*item);
      if (!held || !grid) continue;
      const auto* drag = item->find<GridDragPosition>();
      // The nearest cell, so (2.6, 1.2) looks at (3, 1). After the drag there is no node and no
      // search, and the merge result is an empty one.
      GameGridNode* node = drag ? grid->GetNode(roundToInt(drag->position)) : nullptr;
      // The unrounded position goes along too, since the cell alone doesn't tell how near the item
      // is held.
      const MergeResultData merge =
          node ? MergeUtils::FindNodeMergeInRange(*item, *node, drag->position) : MergeResultData();
      mark(*held, merge.success);
      ViewEntity* const partner = merge.success ? EntityViewUtility::GetView(*merge.targetEntity) : nullptr;
      if (!partner) continue;
      // Struck out before the last loop, which would otherwise put out the partner that was just
      // lit.
      std::erase(former, partner);
      partner->set<MergeTargetComponent>();
      mark(*partner, true);
    }
    // Runs also when there is no grid. Nothing was struck out then, so all marks go.
    for (ViewEntity* view : former) {
      view->remove<MergeTargetComponent>();
      mark(*view, false);
    }
  };
  return rule(contexts.game(), {{fits, GroupEvent::AddedOrRemoved}}, holds, apply);
}

Ref<System> MergePathAnimationSystem(Contexts& contexts) {
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<MergeLevelComponent, ViewComponent>().NoneOf<DeadComponent>()}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    const auto* level = item.find<MergeLevelComponent>();
    auto* display = shown.GetInterpreter<MergePathInterpreter>();
    // Only switched on here: an item below its highest level leaves the display as it is.
    if (display && level && level->level >= 0 && level->IsMaxLevel()) display->SetMaxLevel(true);
    // False even when something was set, so that the item isn't held for it.
    return false;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

ChestUnopenedAlertAnimationSystem::ChestUnopenedAlertAnimationSystem(Contexts& contexts)
    // Also those that call for nobody: only one opens at a time.
    : m_openingChests(contexts.game().GetGroup(
          GameMatcher().AllOf<TimerLockComponent, ChargeTimerComponent>().NoneOf<DeadComponent>())),
      m_unopenedChests(contexts.game().GetGroup(GameMatcher()
                                                    .AllOf<TimerLockComponent>()
                                                    .NoneOf<ChargeTimerComponent,
                                                            GeneratorInventoryComponent,
                                                            DeadComponent,
                                                            IgnoreTapGeneratorHint>())) {
  // Both groups raise the same flag, since a chest that starts to open changes the alert of all
  // the others. Its move from one group to the other still costs one pass.
  for (const Group<GameEntity>* group : {&m_openingChests, &m_unopenedChests}) {
    group->onEntityAdded.add(*this, [this](GameEntity&, const ComponentChange&) { m_execute = true; });
    group->onEntityRemoved.add(*this, [this](GameEntity&, const ComponentChange&) { m_execute = true; });
  }
}

void ChestUnopenedAlertAnimationSystem::Execute() {
  if (!std::exchange(m_execute, false)) return;
  const auto alert = [](const Group<GameEntity>& chests, bool value) {
    for (const GameEntity* chest : chests.GetEntities()) {
      const auto* shown = EntityViewUtility::GetSceneObject(*chest);
      if (auto* display = shown ? shown->GetInterpreter<AlertDisplayInterpreter>() : nullptr)
        display->SetAlert(value);
    }
  };
  // With three chests waiting and none opening, all three call. As soon as one opens, the others
  // fall silent.
  alert(m_unopenedChests, m_openingChests.count() == 0);
  // A chest that has begun to open is no longer in the first group, so its alert has to be put out
  // separately.
  alert(m_openingChests, false);
}

Ref<System> RecipeAnimationSystem(Contexts& contexts) {
  const GameMatcher ingredients = GameMatcher().AllOf<RecipeComponent, ViewComponent>();
  // The second cause is for an item that is unblocked while it stays in the first group, as it may
  // come to the top by that.
  const RuleCauses<GameEntity> causes{{ingredients, GroupEvent::AddedOrRemoved},
                                      {GameMatcher(ingredients).AllOf<UnblockedComponent>()}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    auto* icon = shown.GetInterpreter<RecipeIconInterpreter>();
    if (!icon) return false;
    const auto& recipes = Injection::Need<RecipeModel>();
    // A removed component, a missing definition, a cover or an empty list of recipes all end at
    // hiding the icon.
    if (item.has<RecipeComponent>() && item.definition() &&
        isOnTop(item, GameMatcher().AllOf<RecipeComponent>().NoneOf<DeadComponent>())) {
      const auto known = recipes.GetRecipesForEntity(*item.definition());
      if (!known.empty()) {
        // An item may belong to several recipes; the first one gives the colour.
        icon->SetRecipeIcon(known.front()->m_highlightColor);
        return true;
      }
    }
    icon->HideRecipeIcon();
    // An icon that was only hidden is no reason to hold the item.
    return false;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

HeldItemAnimationSystem::HeldItemAnimationSystem(Contexts& contexts) {
  const auto& held = contexts.game().GetGroup(GameMatcher().AllOf<GridDragPosition, ViewComponent>());
  held.onEntityAdded.add(*this, [this](GameEntity& item, const ComponentChange& change) {
    // A replaced position is only a step of the same drag. Were it collected, the lift would start
    // again with every step.
    if (!change.isReplaced()) m_collector.collect(item);
  });
  held.onEntityRemoved.add(*this, [this](GameEntity& item, const ComponentChange& change) {
    if (!change.isReplaced()) m_collector.collect(item);
  });
}

bool HeldItemAnimationSystem::Filter(GameEntity& item) { return item.has<ViewComponent>(); }

void HeldItemAnimationSystem::Execute(const std::vector<GameEntity*>& items) {
  // The present state decides, not the event: an item lifted and let go before this runs only
  // plays its drop.
  for (const GameEntity* item : items) {
    // What was merged or stored doesn't land.
    if (!item->has<DeadComponent>())
      EntityViewUtility::Animate(item, item->has<GridDragPosition>() ? "Lift" : "Drop");
  }
}

Ref<System> SpriteChooserAnimationSystem(Contexts& contexts) {
  const RuleCauses<GameEntity> causes{
      {GameMatcher().AllOf<ViewComponent, SpriteChooserComponent>().NoneOf<LockedComponent>()}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    const auto* choice = item.find<SpriteChooserComponent>();
    auto* sprites = shown.GetInterpreter<ISpriteChooserInterpreter>();
    if (choice && sprites) sprites->SetSprite(choice->spriteIndex);
    // The sprite is set without holding the item until the end of the frame.
    return false;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> ItemStateAnimationSystem(Contexts& contexts) {
  const RuleCauses<GameEntity> causes{{GameMatcher()
                                           .AllOf<ViewComponent>()
                                           .AnyOf<HealthComponent, CounterComponent>()
                                           .NoneOf<LockedComponent>()}};
  const auto show = [](GameEntity& item, const AbstractEntitySceneObject& shown) {
    const auto* display = shown.GetInterpreter<ItemStateInterpreter>();
    auto* health = item.find<HealthComponent>();
    const bool isNews = health && display && display->Set("Health", health->currentHealth());
    const auto* counter = item.find<CounterComponent>();
    // What breaks may still show that.
    if (!counter) return isNews && item.has<DeadComponent>();
    if (display) display->Set("Count", counter->currentCount());
    // The view is there, since the scene object passed in was reached through the item.
    ViewEntity& view = *EntityViewUtility::GetView(item);
    // Shakes when the counter has begun and at most one is missing: a count of 4 with 1 remaining
    // shakes, a count of 0 with 1 remaining doesn't.
    if (counter->currentCount() > 0 && counter->remainingCount() < 2) {
      if (!view.has<ViewSpringComponent>()) view.add<ViewSpringComponent>();
      view.get<ViewSpringComponent>().shake = 0.03f;
    } else if (auto* spring = view.find<ViewSpringComponent>()) {
      // Only the shake is taken back. The spring stays on the view, as it may not have come from
      // here.
      spring->shake = 0;
    }
    return false;
  };
  return make<AbstractInterpreterBindingSystem>(contexts, causes, show);
}

Ref<System> InventoryButtonAnimationSystem(Contexts& contexts) {
  const auto fits =
      GameMatcher().AllOf<GridDragPosition>().NoneOf<DeadComponent, FollowedByComponent, FollowComponent>();
  // Doesn't ask for the drag position: the item must still get through after it is let go, or the
  // button would keep its hover.
  const auto holds = [](GameEntity& item) { return item.isEnabled(); };
  const auto apply = [](const std::vector<GameEntity*>& items) {
    const GameplayScreenController* screen = GameplayScreenController::Current();
    auto* button = screen ? screen->inventoryButtonController() : nullptr;
    const auto* ui = Injection::Get<OstrelUIController>();
    if (!button || !ui) return;
    // Only the first item is looked at, so the list must not be empty.
    const GameEntity& item = *items.front();
    const auto* drag = item.find<GridDragPosition>();
    const auto& handler = Injection::Need<IGridHandler>();
    const InventoryManager* inventory =
        handler.boardManager() ? handler.boardManager()->inventory() : nullptr;
    // The order matters: the drag is tested before its position is read, and the search under the
    // pointer comes last, for items that can be stored. After a drop there is no drag, so this is
    // false and the hover goes.
    const bool isOver = drag && inventory &&
                        inventory->CanStoreGameEntity(item) == InvalidStorageReason::None &&
                        ui->RaycastSearch<InventoryButtonController>(
                            handler.gridLayout()->GridToScreen(drag->position), true);
    button->SetHover(isOver);
  };
  return rule(contexts.game(), {{fits, GroupEvent::AddedOrRemoved}}, holds, apply);
}

}  // namespace mirrowen
