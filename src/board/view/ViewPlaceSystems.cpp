/*
 * Carries an item's place to its scene object in steps: the cell or drag position becomes
 * ViewPositionComponent, in cells, then PositionComponent, in the container's measure, and that is
 * written to the object. The views of followers take both position and handling flag from their
 * leader. Another rule chooses the container an object hangs in, and ViewDepthSystem orders the
 * objects within each container. The rules keep no state of their own, while ViewDepthSystem
 * depends on the layer depths that its Initialize works out.
 */
#include "board/view/ViewPlaceSystems.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/grid/GridLayoutController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// Locked items are left out so that nothing here overwrites a view in motion: MovementTweenSystem
// locks the item while it moves the view. Once the lock is gone the item fits again and its place
// is written. Followers are left out because ViewFollowSystem places them.
GameMatcher placedItems() {
  return GameMatcher()
      .AllOf<ViewComponent>()
      .AnyOf<GridPositionComponent, GridDragPosition>()
      .NoneOf<LockedComponent, FollowComponent>();
}

bool isShown(const ViewEntity& view) {
  return view.has<view::ViewComponent>() || view.has<SequenceViewComponent>();
}

// Has to hold before followersOf is called, which uses the owner and its FollowedByComponent
// without testing for them.
bool leadsOthers(const ViewEntity& view) {
  const auto* owner = view.find<OwnerComponent>();
  return owner && owner->entity && owner->entity->has<FollowedByComponent>();
}

// The views of what follows the item of a view.
std::vector<ViewEntity*> followersOf(const ViewEntity& view) {
  std::vector<ViewEntity*> views;
  const GameEntity& leader = *view.get<OwnerComponent>().entity;
  for (const GameEntity* follower : leader.get<FollowedByComponent>().entities.entities()) {
    // Followers that have no view yet are skipped.
    if (ViewEntity* seen = EntityViewUtility::GetView(*follower)) views.push_back(seen);
  }
  return views;
}

}  // namespace

Ref<System> ViewPositionBindingSystem(Contexts& contexts) {
  return rule(contexts.game(), placedItems(), [](GameEntity& item) {
    ViewEntity* const seen = EntityViewUtility::GetView(item);
    // All items here have a ViewComponent, so no view means that its entity is gone. Without the
    // component the item fits ViewEntityCreationSystem again.
    if (!seen) {
      item.remove<ViewComponent>();  // so that it gets a new one
    } else if (const auto* held = item.find<GridDragPosition>()) {
      // The drag position goes before the cell, which the item may still have while it is held. It
      // can lie between cells, so nothing is rounded.
      seen->set<ViewPositionComponent>(Vector3{held->position.x, held->position.y, 0});
    } else {
      const Vector2Int cell = item.get<GridPositionComponent>().position;
      seen->set<ViewPositionComponent>(Vector3{float(cell.x), float(cell.y), 0});
    }
  });
}

Ref<System> ViewFollowSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<ViewPositionComponent, OwnerComponent>();
  const auto holds = [](ViewEntity& view) { return view.has<ViewPositionComponent>() && leadsOthers(view); };
  return rule(contexts.view(), fits, holds, [](ViewEntity& view) {
    const Vector3 position = view.get<ViewPositionComponent>().position;
    // A follower that leads others fits this rule too, so a position can pass down a chain.
    for (ViewEntity* follower : followersOf(view)) follower->set<ViewPositionComponent>(position);
  });
}

Ref<System> ViewContainerPositionBindingSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<ViewPositionComponent>();
  const auto holds = [](ViewEntity& view) { return view.has<ViewPositionComponent>() && isShown(view); };
  return rule(contexts.view(), fits, holds, [](ViewEntity& view) {
    const GridLayoutController* layout = Injection::Need<IGridHandler>().gridLayout();
    // Cells can't be converted without a layout; PositionComponent then stays as it was.
    if (!layout) return;
    const Vector3 cell = view.get<ViewPositionComponent>().position;
    view.set<PositionComponent>(layout->GridToContainer({cell.x, cell.y}));
  });
}

Ref<System> ViewPositionSystem(Contexts& contexts) {
  const auto fits =
      ViewMatcher().AllOf<PositionComponent>().AnyOf<view::ViewComponent, SequenceViewComponent>();
  return rule(contexts.view(), fits, [](ViewEntity& view) {
    const Vector3 position = view.get<PositionComponent>().position;
    const auto* sequence = view.find<SequenceViewComponent>();
    // If a sequence shows the view, its object is the one that moves, even where the view has one
    // of its own.
    AbstractEntitySceneObject* const shown =
        sequence ? sequence->sceneObject.get() : EntityViewUtility::GetSceneObject(&view);
    // The depth is set to 0 whatever the component says; what lies in front is settled by sibling
    // order in ViewDepthSystem.
    if (shown) shown->object().place.position = {position.x, position.y, 0};
  });
}

Ref<System> ViewHandlingLayerBindingSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<ViewComponent, SelectedComponent>();
  const auto holds = [](GameEntity& item) {
    // The rule also runs for items that leave the group, perhaps because they lost their view or
    // were destroyed, so both are tested before the view is used.
    return item.isEnabled() && EntityViewUtility::GetView(item) != nullptr;
  };
  return rule(contexts.game(), {{fits, GroupEvent::AddedOrRemoved}}, holds, [](GameEntity& item) {
    EntityViewUtility::GetView(item)->setFlag<ViewHandlingLayerComponent>(item.has<SelectedComponent>());
  });
}

Ref<System> ViewFollowHandlingLayerBindingSystem(Contexts& contexts) {
  const auto fits = ViewMatcher().AllOf<ViewHandlingLayerComponent, OwnerComponent>();
  // Doesn't ask for the flag itself: when the leader has just lost it, the rule must still run to
  // take it from the followers.
  const auto holds = [](ViewEntity& view) { return view.isEnabled() && leadsOthers(view); };
  return rule(contexts.view(), {{fits, GroupEvent::AddedOrRemoved}}, holds, [](ViewEntity& view) {
    for (ViewEntity* follower : followersOf(view)) {
      follower->setFlag<ViewHandlingLayerComponent>(view.has<ViewHandlingLayerComponent>());
    }
  });
}

Ref<System> ViewHandlingLayerSystem(Contexts& contexts) {
  const auto fits =
      ViewMatcher().AllOf<view::ViewComponent>().AnyOf<ViewHandlingLayerComponent, DepthOverrideComponent>();
  const auto holds = [](ViewEntity& view) { return EntityViewUtility::GetSceneObject(&view) != nullptr; };
  return rule(contexts.view(), {{fits, GroupEvent::AddedOrRemoved}}, holds, [](ViewEntity& view) {
    const GameplayGridController* grid = Injection::Need<IGridHandler>().gridController();
    if (!grid) return;
    // Worked out anew from both components, since the rule runs on additions and removals alike. A
    // view goes back to the item container only when it has neither.
    const bool isAbove = view.has<ViewHandlingLayerComponent>() || view.has<DepthOverrideComponent>();
    const Weak<SceneObject>& container = isAbove ? grid->m_handlingContainer : grid->m_itemContainer;
    SceneObject& shown = EntityViewUtility::GetSceneObject(&view)->object();
    // Keeping the place in the world stops the object from jumping on screen when the containers
    // lie differently. Without a container it stays where it hangs.
    if (container && shown.parent() != container.get()) shown.setParent(*container, KeepPlace::InWorld);
  });
}

// The group holds what gets ordered, the collector what sets off a run. Views on the handling
// layer don't set one off, but are ordered along with the others when it comes. Dead views keep
// the index they have.
ViewDepthSystem::ViewDepthSystem(Contexts& contexts)
    : m_viewEntites(
          contexts.view().GetGroup(ViewMatcher().AllOf<view::ViewComponent>().NoneOf<DeadComponent>())) {
  m_collector.watch(contexts.view().GetGroup(ViewMatcher()
                                                 .AnyOf<view::ViewComponent, ViewPositionComponent>()
                                                 .NoneOf<ViewHandlingLayerComponent>()));
}

// Layers keep room for the offsets of their items.
void ViewDepthSystem::Initialize() {
  constexpr int32_t layerReservedDepth = 30;
  std::vector<EntityLayer*> layers;
  for (EntityLayer& layer : *CMS::gameplay()->m_entityLayers) layers.push_back(&layer);
  std::ranges::stable_sort(layers, [](auto* a, auto* b) { return a->m_order < b->m_order; });
  // Depth follows the rank of a layer, not its m_order: orders 1, 5 and 100 give 0, 30 and 60.
  // Offsets from 0 to 29 therefore stay within their own layer.
  for (size_t i = 0; i < layers.size(); ++i) m_depthByLayer[layers[i]] = int32_t(i) * layerReservedDepth;
  const Ref<GenericGameplaySettings>& settings = CMS::gameplay()->m_gameplaySettings;
  // Without settings this looks for null, which is no key of the map, and m_defaultDepth stays
  // unchanged.
  const auto known = m_depthByLayer.find(settings ? settings->m_defaultLayer.value() : nullptr);
  if (known != m_depthByLayer.end()) m_defaultDepth = known->second;
}

bool ViewDepthSystem::Filter(ViewEntity& view) { return EntityViewUtility::GetSceneObject(&view) != nullptr; }

// On the layer of depth 60 an offset of 2 gives 62. An unknown layer counts as the default one but
// keeps the offset; without a DepthComponent there is no offset either.
int32_t ViewDepthSystem::GetLayerDepth(const ViewEntity& view) const {
  const auto* owner = view.find<OwnerComponent>();
  const auto* depth = owner && owner->entity ? owner->entity->find<DepthComponent>() : nullptr;
  if (!depth) return m_defaultDepth;
  const auto layer = m_depthByLayer.find(depth->layer());
  return (layer == m_depthByLayer.end() ? m_defaultDepth : layer->second) + depth->offset();
}

// The views passed in only say that something has changed. Sibling indices depend on one another,
// so all living views are ordered again.
void ViewDepthSystem::Execute(const std::vector<ViewEntity*>&) {
  struct Place {
    std::tuple<float, float, int32_t> order;
    SceneObject* object;
  };
  std::vector<Place> places;
  for (const ViewEntity* view : m_viewEntites.GetEntities()) {
    const auto* shown = EntityViewUtility::GetSceneObject(view);
    if (!shown) continue;
    const auto* position = view->find<ViewPositionComponent>();
    const Vector3 cell = position ? position->position : Vector3{};
    // Higher y comes first, then lower x, and depth decides only within a cell: (1, 3) comes
    // before (0, 2), and that before (1, 2), whatever their layers. Rounding makes a moving view
    // change rank about halfway between cells, as y 2.4 counts as 2 and 2.6 as 3.
    places.push_back(
        {{-std::nearbyint(cell.y), std::nearbyint(cell.x), GetLayerDepth(*view)}, &shown->object()});
  }
  std::ranges::stable_sort(places, [](const auto& a, const auto& b) { return a.order < b.order; });
  std::map<const SceneObject*, size_t> counts;
  for (const Place& place : places) {
    // Each container counts from 0 by itself. Indices are given out in rising order, so that
    // placing one object doesn't push away those already placed before it.
    const size_t index = counts[place.object->parent()]++;
    if (place.object->siblingIndex() != index) place.object->setSiblingIndex(index);
  }
}

}  // namespace mirrowen
