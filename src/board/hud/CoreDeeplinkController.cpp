/*
 * Keeps the shortcuts around the order bar, one placeholder for each target. AddDeeplink takes a
 * placeholder from the pool, puts it in the container its definition names and sorts; once the
 * card itself is attached, it is set up and announced by an event. m_activated tells whether cards
 * should listen and be visible: the two methods that switch it treat the cards already attached,
 * and onAttached catches up for those that come later.
 */
#include "board/hud/CoreDeeplinkController.h"

#include <algorithm>

#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(DeeplinkPlaceholder, SceneObjectInstancePlaceholder, ())
COMPONENT_TYPE(CoreDeeplinkController,
               Component,
               (m_deeplinkContainer,
                m_staticDeeplinkContainer,
                m_endOfOrdersDeeplinkContainer,
                m_placeholderTemplate,
                m_endOfOrdersDeeplinkTemplate,
                m_allowLiveOpDeeplinks,
                m_allowTipJarDeeplink))

AbstractCoreDeeplinkItem* DeeplinkPlaceholder::deeplinkItem() const {
  // Null until the card is attached. Inactive ones are included, since a hidden card must be found
  // too.
  return instance() ? instance()->object().findBelow<AbstractCoreDeeplinkItem>(Inactive::Include) : nullptr;
}

void DeeplinkPlaceholder::OnReturnToPool() {
  SceneObjectInstancePlaceholder::OnReturnToPool();
  // A pooled placeholder must not still answer for its old target.
  m_target.reset();
}

DeeplinkPlaceholder* CoreDeeplinkController::AddDeeplink(const Object& target,
                                                         const DeeplinkDefinition& definition,
                                                         DeeplinkPlaceholder::Setup setup) {
  // A target that is already there keeps its card, and the new definition and setup are ignored.
  if (DeeplinkPlaceholder* known = GetByTarget(target)) return known;
  const bool isAtEnd = definition.m_location == DeeplinkLocation::EndOfOrderBar;
  const Weak<SceneObject>& container = isAtEnd ? m_endOfOrdersDeeplinkContainer
                                       : definition.m_location == DeeplinkLocation::StaticLeft
                                           ? m_staticDeeplinkContainer
                                           : m_deeplinkContainer;
  // Without a container for that location, or without a template, this controller doesn't offer
  // the shortcut.
  if (!container || !definition.m_deeplinkTemplate) return nullptr;
  auto& pool = Injection::Need<AddressableManagedPool>();
  DeeplinkPlaceholder* placeholder =
      pool.GetPlaceholder(assetGuid(definition.m_deeplinkTemplate),
                          isAtEnd ? m_endOfOrdersDeeplinkTemplate : m_placeholderTemplate,
                          *container);
  if (!placeholder) return nullptr;
  placeholder->m_target = &target;
  placeholder->m_sortOrder = definition.m_sortOrder;
  m_dynamicItems.emplace_back(placeholder);
  sort();
  // The card may be attached after this method has returned, so the setup is moved into the
  // listener.
  placeholder->onAttached(*this, [this, setup = std::move(setup)](AbstractInstancePlaceholder& attached) {
    onAttached(static_cast<DeeplinkPlaceholder&>(attached), setup);
  });
  return placeholder;
}

void CoreDeeplinkController::onAttached(DeeplinkPlaceholder& placeholder,
                                        const DeeplinkPlaceholder::Setup& setup) {
  AbstractCoreDeeplinkItem* item = placeholder.deeplinkItem();
  if (!item) return;
  // Setup comes first, so that listeners and the visibility check see a card that knows its data.
  setup(*item);
  if (m_activated) {
    item->ActivateListeners();
    item->CheckVisibility();
  }
  DeeplinkAttachedEvent event;
  event.item = item;
  Injection::Need<EventDispatcher>().Dispatch(event);
}

// The smallest sort order stands first.
void CoreDeeplinkController::sort() {
  // Has to precede the sort, which dereferences each item.
  std::erase_if(m_dynamicItems, [](const auto& item) { return !item; });
  // Stable, so equal sort orders keep the order in which they were added.
  std::ranges::stable_sort(m_dynamicItems, {}, [](const auto& item) { return item->sortOrder(); });
  // Each is moved to the front, last one first: for 1, 2, 3 the front is 3, then 2, 3, then 1, 2,
  // 3. The index counts within an object's own parent, so one pass serves all the containers.
  for (auto item = m_dynamicItems.rbegin(); item != m_dynamicItems.rend(); ++item) {
    (*item)->object().setSiblingIndex(0);
  }
}

void CoreDeeplinkController::RemoveDeeplink(const Object& target) {
  const Weak<DeeplinkPlaceholder> placeholder = GetByTarget(target);
  if (!placeholder) return;
  // The card goes back to the pool alive, so its listeners have to be stopped here.
  if (AbstractCoreDeeplinkItem* item = placeholder->deeplinkItem()) item->DeactivateListeners();
  std::erase(m_dynamicItems, placeholder);
  placeholder->ReturnToPool();
}

DeeplinkPlaceholder* CoreDeeplinkController::GetByTarget(const Object& target) const {
  for (DeeplinkPlaceholder* placeholder : GetAllDeeplinks()) {
    if (placeholder->target() == &target) return placeholder;
  }
  return nullptr;
}

// A fresh list, so loops over it aren't upset when m_dynamicItems changes meanwhile.
std::vector<DeeplinkPlaceholder*> CoreDeeplinkController::GetAllDeeplinks() const {
  std::vector<DeeplinkPlaceholder*> all;
  for (const Weak<DeeplinkPlaceholder>& placeholder : m_dynamicItems) {
    if (placeholder) all.push_back(placeholder.get());
  }
  return all;
}

void CoreDeeplinkController::ActivateDeepLinkItems() {
  m_activated = true;
  for (const DeeplinkPlaceholder* placeholder : GetAllDeeplinks()) {
    AbstractCoreDeeplinkItem* item = placeholder->deeplinkItem();
    // Not attached yet; onAttached will see m_activated and do the same.
    if (!item) continue;
    item->ActivateListeners();
    item->CheckVisibility();
  }
}

void CoreDeeplinkController::DeactivateDeepLinkItems() {
  m_activated = false;
  for (const DeeplinkPlaceholder* placeholder : GetAllDeeplinks()) {
    AbstractCoreDeeplinkItem* item = placeholder->deeplinkItem();
    if (!item) continue;
    // Listeners stop first, so that no event can bring the card back once it is hidden.
    item->DeactivateListeners();
    item->Hide();
  }
}

}  // namespace mirrowen
