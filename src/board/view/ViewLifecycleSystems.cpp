/*
 * Turns a board item into a pooled object on screen and takes it back again. An item without a
 * view gets a view entity; one with a template gets a scene object, which comes up inactive and is
 * activated once its view is neither locked, dead nor covered by a crate. At the end of an item's
 * life the dead flag is copied to its view, the view is destroyed as soon as no lock holds it, and
 * its object goes back to the pool. The stages hand over through components: each reacts to what
 * an earlier one has set or removed.
 */
#include "board/view/ViewLifecycleSystems.h"

#include <algorithm>
#include <map>
#include <utility>

#include "board/entities/Contexts.h"
#include "board/entities/EntityContextDisposeScope.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/grid/GridLayoutController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/Farewell.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"

namespace mirrowen {
namespace {

// Execute adds the ViewComponent that is excluded here, so an item drops out as soon as it has
// been served.
GameMatcher unseenItems() {
  return GameMatcher().AnyOf<ViewEntityComponent, ViewTemplateComponent>().NoneOf<ViewComponent>();
}

// Views with a SequenceTemplateComponent are left out, and so get no item object from
// ViewCreationSystem.
ViewMatcher unseenViews() {
  return ViewMatcher()
      .AllOf<IdComponent, ViewTemplateComponent>()
      .NoneOf<view::ViewComponent, SequenceTemplateComponent>();
}

ViewMatcher freeViews() {
  return ViewMatcher().AllOf<view::ViewComponent>().NoneOf<LockedComponent, DeadComponent>();
}
// A view that dies while locked enters this group only when the lock goes, which is how a lock
// puts off its end.
ViewMatcher deadViews() { return ViewMatcher().AllOf<DeadComponent>().NoneOf<LockedComponent>(); }

}  // namespace

Ref<System> ViewLockedBindingSystem(Contexts& contexts) {
  const auto system = make<System>();
  const auto& locked = contexts.game().GetGroup(GameMatcher().AllOf<LockedComponent, ViewComponent>());
  locked.onEntityAdded.add(*system, [](GameEntity& item, const ComponentChange&) {
    if (ViewEntity* seen = EntityViewUtility::GetView(item)) seen->Lock(item);
  });
  locked.onEntityRemoved.add(*system, [](GameEntity& item, const ComponentChange& change) {
    // The item leaves the group when it loses either component. If it was the ViewComponent, the
    // item no longer leads to its view, so the view to unlock has to come from the change itself.
    const auto* lost = change.previous<ViewComponent>();
    ViewEntity* const seen = lost ? lost->entity.get() : EntityViewUtility::GetView(item);
    if (seen) seen->Unlock(item);
  });
  return system;
}

ViewEntityCreationSystem::ViewEntityCreationSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.game().GetGroup(unseenItems()));
  const auto& seen = contexts.game().GetGroup(GameMatcher().AllOf<ViewComponent>());
  seen.onEntityRemoved.add(*this, [](GameEntity&, const ComponentChange& change) {
    const auto* lost = change.previous<ViewComponent>();
    // A replaced component leaves the old view alone, and while whole contexts are being disposed
    // of no view is destroyed from here.
    if (!lost || !lost->entity || change.isReplaced() || EntityContextDisposeScope::InScope()) return;
    lost->entity->Destroy();
  });
}

// Items may have come while no board was shown.
void ViewEntityCreationSystem::OnActivate() {
  EnqueueItemsForExecution(m_contexts.game().GetGroup(unseenItems()).GetEntities());
}

// The same matcher as for the collector, so that an item that has got its view meanwhile isn't
// given a second one.
bool ViewEntityCreationSystem::Filter(GameEntity& item) { return unseenItems().matches(item); }

void ViewEntityCreationSystem::Execute(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    const auto* definition = item->find<ViewEntityComponent>();
    ViewEntity& seen = m_contexts.view().CreateEntity(definition ? definition->viewEntity() : nullptr);
    seen.set<OwnerComponent>(item);
    // The view gets a component box of its own that refers to the same definition, rather than
    // sharing the item's.
    if (const auto* shown = item->find<ViewTemplateComponent>()) {
      auto look = std::make_unique<ComponentBox<ViewTemplateComponent>>();
      look->SetDefinition(shown->definition());
      seen.set(std::move(look));
    }
    // An item in cell (3, 5) starts at (3, 5, 0), still in cells. One without a cell gets no
    // position here.
    if (const auto* cell = item->find<GridPositionComponent>()) {
      seen.set<ViewPositionComponent>(Vector3{float(cell->position.x), float(cell->position.y), 0});
    }
    // Comes last, so that whoever reacts to the ViewComponent finds a view that has its owner,
    // template and position already.
    item->add<ViewComponent>(&seen);
  }
}

Ref<System> ViewCreationSystem(Contexts& contexts) {
  const Ref<System> system = rule(contexts.view(), unseenViews(), [](ViewEntity& seen) {
    const auto& handler = Injection::Need<IGridHandler>();
    GameplayGridController* grid = handler.gridController();
    // With no grid to put it on, the view stays as it is, without a view::ViewComponent.
    if (!grid || !grid->m_itemWrapper || !grid->m_itemContainer) return;
    const Guid look = assetGuid(Ref(seen.get<ViewTemplateComponent>().viewTemplate()));
    auto& pool = Injection::Need<AddressableManagedPool>();
    auto* shown = pool.GetPlaceholder<GameplaySceneObject>(look, grid->m_itemWrapper, *grid->m_itemContainer);
    if (!shown) return;
    // Linked, sized, reset and hidden first, and only then made known: adding the component puts
    // the view into the group that ViewEnablingSystem watches, and that may activate the object.
    shown->Link(seen);
    shown->SetSize(handler.gridLayout()->tileSize());
    shown->Reset();
    shown->object().setActive(false);
    seen.add<view::ViewComponent>(shown);
  });
  const auto& shown = contexts.view().GetGroup(ViewMatcher().AllOf<view::ViewComponent>());
  shown.onEntityRemoved.add(*system, [](ViewEntity&, const ComponentChange& change) {
    const auto* lost = change.previous<view::ViewComponent>();
    if (lost && lost->sceneObject && !change.isReplaced()) lost->sceneObject->ReturnToPool();
  });
  return system;
}

// What stands there unseen needs no picture, and the screen no time for it.
static bool hidesAllBelow(const GameEntity& item) {
  const Ref<GenericGameplaySettings>& settings = CMS::gameplay()->m_gameplaySettings;
  const BlockerLists* lists = settings ? settings->m_blockerLists.get() : nullptr;
  // Empty entries in the list are passed over; otherwise an item without a definition would equal
  // one of them and count as a cover.
  return lists && std::ranges::any_of(lists->m_fullDirtEntities, [&](const auto& crate) {
           return crate.value() && crate.value() == item.definition();
         });
}

// Items without a DepthComponent count as standing on the default layer, and a missing layer as
// order 0. The settings are used untested because isCovered only asks after a cover was found, and
// hidesAllBelow finds none without settings.
static int32_t layerOf(const GameEntity& item) {
  const auto* depth = item.find<DepthComponent>();
  const EntityLayer* layer =
      depth ? depth->layer() : CMS::gameplay()->m_gameplaySettings->m_defaultLayer.value();
  return layer ? layer->m_order : 0;
}

ViewEnablingSystem::ViewEnablingSystem(Contexts& contexts)
    : m_blockers(contexts.game().GetGroup(
          GameMatcher().AllOf<BlockerComponent, GridPositionComponent>().NoneOf<DeadComponent>())) {
  m_collector.watch(contexts.view().GetGroup(freeViews()));
  // When a crate goes, no view changes by itself, so nothing would be collected. An empty run
  // makes Execute look through the waiting views again.
  m_blockers.onEntityRemoved.add(*this, [this](GameEntity&, const ComponentChange&) {
    if (!m_covered.empty()) ScheduleEmptyExecution();
  });
}

bool ViewEnablingSystem::Filter(ViewEntity& seen) { return freeViews().matches(seen); }

void ViewEnablingSystem::Execute(const std::vector<ViewEntity*>& views) {
  std::map<std::pair<int32_t, int32_t>, const GameEntity*> covers;
  for (const GameEntity* item : m_blockers.GetEntities()) {
    const ViewEntity* const seen = EntityViewUtility::GetView(*item);
    const Vector2Int cell = item->get<GridPositionComponent>().position;
    // A crate covers its cell only while its own view has an object and is neither locked nor
    // dead. Before that, what is below is shown.
    if (seen && freeViews().matches(*seen) && hidesAllBelow(*item)) covers[{cell.x, cell.y}] = item;
  }
  // Sand looks out at the edges.
  const auto isCovered = [&covers](const ViewEntity& seen) {
    const auto* owner = seen.find<OwnerComponent>();
    const GameEntity* const item = owner ? owner->entity.get() : nullptr;
    const auto* place =
        item && !item->has<BlockerComponent>() ? item->find<GridPositionComponent>() : nullptr;
    const auto cover = place ? covers.find({place->position.x, place->position.y}) : covers.end();
    // Only what lies on a strictly lower layer is covered: under a crate of order 5 an item of
    // order 2 waits, while another of order 5 is shown. Blockers have no place here and so are not
    // covered themselves.
    return cover != covers.end() && layerOf(*item) < layerOf(*cover->second);
  };
  // The list is emptied before the loop fills it again, so each run judges the earlier waiting
  // views and the new ones by the same covers.
  std::vector<Weak<ViewEntity>> waiting = std::exchange(m_covered, {});
  waiting.insert(waiting.end(), views.begin(), views.end());
  for (const Weak<ViewEntity>& seen : waiting) {
    // One that is held meanwhile comes again as soon as it is free.
    if (!seen || !freeViews().matches(*seen)) continue;
    if (isCovered(*seen)) {
      m_covered.push_back(seen);
    } else if (auto* shown = EntityViewUtility::GetSceneObject(seen.get())) {
      shown->object().setActive(true);
    }
  }
}

Ref<System> ViewDeathBindingSystem(Contexts& contexts) {
  // An item that dies with a GoalTargetComponent doesn't enter the group, so its view is marked
  // only once that component is gone.
  const auto fits = GameMatcher().AllOf<ViewComponent, DeadComponent>().NoneOf<GoalTargetComponent>();
  const auto holds = [](GameEntity& item) {
    return item.isEnabled() && EntityViewUtility::GetView(item) != nullptr;
  };
  return rule(contexts.game(), {{fits, GroupEvent::AddedOrRemoved}}, holds, [](GameEntity& item) {
    // The flag is copied rather than set, since the rule also runs when an item leaves the group;
    // one that is no longer dead clears it.
    EntityViewUtility::GetView(item)->setFlag<DeadComponent>(item.has<DeadComponent>());
  });
}

Ref<System> ViewDeathSystem(Contexts& contexts) {
  return rule(contexts.view(), deadViews(), [](ViewEntity& seen) {
    const auto* owner = seen.find<OwnerComponent>();
    const GameEntity* item = owner ? owner->entity.get() : nullptr;
    // One that still acts is seen until it has.
    if (item && item->has<TriggerComponent>()) return;
    const auto* powerup = item ? item->find<PowerupComponent>() : nullptr;
    if (powerup && powerup->triggerOnDeath()) return;
    const auto* shown = EntityViewUtility::GetSceneObject(&seen);
    // Has to play before Destroy, while the view still leads to its object.
    if (const auto* farewell = shown ? shown->object().findBelow<Farewell>() : nullptr) farewell->play();
    seen.Destroy();
  });
}

}  // namespace mirrowen
