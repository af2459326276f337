/*
 * Keeps one placeholder for each target object, puts it into the container of its location or
 * store placement, and orders the entries by news and time left. The ShowEntryPoint overloads end
 * in add, which takes a placeholder from the pool, records it in m_allItems and runs the setup
 * once the template is attached. RemoveEntryPoint takes it off the list and gives it back. The
 * controller is its own interceptor and may show only while m_allItems isn't empty.
 */
#include "meta/hud/MetaEntrypointController.h"

#include <algorithm>
#include <tuple>

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StorePlacements.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "foundation/MetaBus.h"
#include "save/CoreEvents.h"

namespace engine {
COMPONENT_STRUCT(mirrowen::EntrypointPlacementMapping, m_entrypointPlacement, m_placementParent)
}

namespace mirrowen {

COMPONENT_TYPE(AbstractEntrypointItem, PooledInstance, ())
COMPONENT_TYPE(EntrypointPlaceholder, SceneObjectInstancePlaceholder, ())
COMPONENT_TYPE(MetaEntrypointController,
               AnimatedLayerElement,
               (m_topLeftVertical,
                m_topRightVertical,
                m_bottomLeftVertical,
                m_bottomLeftHorizontal,
                m_entrypointPlacementMapping,
                m_placeholderTemplate))

AbstractEntrypointItem* EntrypointPlaceholder::entrypointItem() const {
  return instance() ? instance()->object().findBelow<AbstractEntrypointItem>(Inactive::Include) : nullptr;
}

// Back to the defaults, so that the next user finds no target or placement of the former one.
void EntrypointPlaceholder::OnReturnToPool() {
  SceneObjectInstancePlaceholder::OnReturnToPool();
  m_target.reset();
  m_look = {};
  m_placement = nullptr;
  m_location = EntrypointLocation::TopRightVertical;
}

void MetaEntrypointController::DoPlace() {
  AnimatedLayerElement::DoPlace();
  RegisterInterceptor(*this);
  hearMeta<GameEvents::CloseCore>(*this, [this](const GameEvents::CloseCore&) { SortEntrypoints(); });
}

// TopLeftVertical and any value not named here lead to m_topLeftVertical. Where the chosen
// container isn't set, the controller's own object takes the entry.
SceneObject& MetaEntrypointController::container(EntrypointLocation location) const {
  const auto& place = location == EntrypointLocation::TopRightVertical       ? m_topRightVertical
                      : location == EntrypointLocation::BottomLeftVertical   ? m_bottomLeftVertical
                      : location == EntrypointLocation::BottomLeftHorizontal ? m_bottomLeftHorizontal
                                                                             : m_topLeftVertical;
  return place ? *place : object();
}

SceneObject& MetaEntrypointController::container(const AbstractStorePlacementDefinition& placement) const {
  for (const EntrypointPlacementMapping& known : m_entrypointPlacementMapping) {
    if (known.m_entrypointPlacement == placement.id() && known.m_placementParent)
      return *known.m_placementParent;
  }
  return container(EntrypointLocation::TopLeftVertical);
}

EntrypointPlaceholder* MetaEntrypointController::GetByTarget(const Object& target) const {
  const auto known =
      std::ranges::find_if(m_allItems, [&](const auto& item) { return item && item->target() == &target; });
  return known == m_allItems.end() ? nullptr : known->get();
}

EntrypointPlaceholder* MetaEntrypointController::ShowEntryPoint(EntrypointLocation location,
                                                                const Object& target,
                                                                const Guid& source,
                                                                EntrypointPlaceholder::Setup setup) {
  return add(container(location), location, nullptr, target, source, std::move(setup));
}

EntrypointPlaceholder* MetaEntrypointController::ShowEntryPoint(
    const AbstractStorePlacementDefinition& placement,
    const Object& target,
    const Guid& source,
    EntrypointPlaceholder::Setup setup) {
  // The placement alone decides the container; the location passed on is just what location() will
  // report.
  return add(container(placement),
             EntrypointLocation::TopRightVertical,
             &placement,
             target,
             source,
             std::move(setup));
}

EntrypointPlaceholder* MetaEntrypointController::ShowEntryPoint(const std::string& placement,
                                                                const Object& target,
                                                                const Guid& source,
                                                                EntrypointPlaceholder::Setup setup) {
  const AbstractStorePlacementDefinition* row = CMS::monetisation()->m_placements->GetById(placement);
  if (row) return ShowEntryPoint(*row, target, source, std::move(setup));
  Log::Error("Unable to evaluate placement " + placement);
  return nullptr;
}

EntrypointPlaceholder* MetaEntrypointController::add(SceneObject& container,
                                                     EntrypointLocation location,
                                                     const AbstractStorePlacementDefinition* placement,
                                                     const Object& target,
                                                     const Guid& source,
                                                     EntrypointPlaceholder::Setup setup) {
  // A second call for the same target returns the first placeholder, and its own source and setup
  // are dropped.
  if (EntrypointPlaceholder* known = GetByTarget(target)) return known;
  auto& pool = Injection::Need<AddressableManagedPool>();
  if (source.empty()) return nullptr;
  auto* entrypoint = pool.GetPlaceholder(source, m_placeholderTemplate, container);
  if (!entrypoint) return nullptr;
  // All of this is set before onAttached, since the setup may run at once: it can ask for the
  // target, or remove the entry, which needs it in m_allItems.
  entrypoint->m_target = &target;
  entrypoint->m_look = source;
  entrypoint->m_location = location;
  entrypoint->m_placement = placement;
  m_allItems.emplace_back(entrypoint);
  entrypoint->onAttached(*this, [this, entrypoint, setup = std::move(setup)](AbstractInstancePlaceholder&) {
    if (setup) setup(*entrypoint);
    // Only now is there an item to ask for news and time, so the entry leaves its place behind the
    // attached ones.
    SortEntrypoints();
  });
  if (!GetByTarget(target)) return nullptr;  // its setup has taken it away again
  onEntryPointChange.raise(*entrypoint);
  // Comes after the entry is on the list, because CanShow refuses while that is empty.
  if (!isShown()) Show();
  return entrypoint;
}

void MetaEntrypointController::RemoveEntryPoint(const Object& target) {
  if (EntrypointPlaceholder* entrypoint = GetByTarget(target)) RemoveEntryPoint(*entrypoint);
}

void MetaEntrypointController::RemoveEntryPoint(EntrypointPlaceholder& entrypoint) {
  // Erased before the event is raised, so listeners no longer find it by its target, though
  // target() still answers until it goes back to the pool.
  if (std::erase(m_allItems, &entrypoint) == 0)
    return Log::Warning("Removing an entrypoint that's already been removed. Returning");
  onEntryPointChange.raise(entrypoint);
  entrypoint.ReturnToPool();
  if (m_allItems.empty()) {
    Hide();
  } else {
    SortEntrypoints();
  }
}

// From the top: most news, then least time left, then those whose templates are still on their way. Events
// that end together keep their order whichever came first.
void MetaEntrypointController::SortEntrypoints() {
  // Entries whose object is gone have to leave first, since rank dereferences each one.
  std::erase(m_allItems, nullptr);
  // Tuples compare from left to right, and the smallest goes on top. With 3 news and 60 seconds
  // left the rank starts 0, -3, 60 and comes before 0, -1, 10. Whole seconds hide tiny differences
  // between events that end together, so m_look decides there.
  const auto rank = [](const Weak<EntrypointPlaceholder>& entrypoint) {
    const AbstractEntrypointItem* item = entrypoint->entrypointItem();
    return item ? std::tuple(0,
                             -item->GetBreadcrumbNumber(),
                             item->GetTimeLeft().ticks() / TimeSpan::TicksPerSecond,
                             entrypoint->m_look)
                : std::tuple(1, 0, int64_t(), Guid());
  };
  // A copy is sorted, so m_allItems keeps the order of arrival, which settles full ties.
  auto sorted = m_allItems;
  std::ranges::stable_sort(sorted, [&](const auto& a, const auto& b) { return rank(a) < rank(b); });
  // Each move puts its entry first, so the best must move last: for A, B, C the moves C, B, A
  // leave A on top.
  for (auto entrypoint = sorted.rbegin(); entrypoint != sorted.rend(); ++entrypoint) {
    MoveEntrypointToTop(**entrypoint);
  }
}

void MetaEntrypointController::MoveEntrypointToTop(EntrypointPlaceholder& entrypoint) {
  entrypoint.object().setSiblingIndex(0);
}

void MetaEntrypointController::ScrollEntrypointListToTop(EntrypointLocation location) {
  // Does nothing where the container stands in no ScrollView.
  if (auto* view = container(location).findAbove<ScrollView>()) {
    view->setNormalizedPosition({view->normalizedPosition().x, 1});
  }
}

void MetaEntrypointController::onDestroyed() {
  AnimatedLayerElement::onDestroyed();
  // The list is emptied before the first return, so nothing that happens during one can disturb
  // the loop.
  for (const auto& entrypoint : std::exchange(m_allItems, {})) {
    if (entrypoint) entrypoint->ReturnToPool();
  }
}

}  // namespace mirrowen
