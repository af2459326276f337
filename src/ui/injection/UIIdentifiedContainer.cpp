/*
 * Fills a place on a screen with the items the manager has for it. Once created, the container
 * fetches the items and builds, and does so again when the manager names its place. Each enabled
 * item gets a placeholder from the pool, which goes back when the item is disabled or the
 * container destroyed. A context beside the placeholder tells the loaded components which item
 * they belong to.
 */
#include "ui/injection/UIIdentifiedContainer.h"

#include <algorithm>

#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(InterfaceInjectionContext, Component, ())
COMPONENT_TYPE(UIIdentifiedContainer, Component, (m_place, m_placeholderPrefab, m_originalContent))

// Its placeholder is used again for something else.
void InterfaceInjectionContext::onCreated() {
  auto* placeholder = object().find<AbstractInstancePlaceholder>();
  if (!placeholder) return;
  // The component outlives its use in the pool, so the old item and the listeners still waiting
  // must go, or the next use would meet them.
  placeholder->onReturnToPool.add(*this, [this](PooledInstance&) {
    m_contentItem.reset();
    m_onContentItemSet.clear();
  });
}

void InterfaceInjectionContext::SetContentItem(UIIdentifiedContentItem* item) {
  m_contentItem = item;
  // The waiting listeners are taken out before they are called, so each hears of an item once.
  // Setting null leaves them waiting.
  if (item) std::exchange(m_onContentItemSet, {}).raise(*this);
}

void UIIdentifiedContainer::onCreated() {
  auto* manager = Loc::isCMSAvailable() ? Injection::Get<InterfaceInjectionManager>() : nullptr;
  const Guid place = m_place.guid();
  // Without a manager or a place nothing is built, and the original content stays as the screen
  // has it.
  if (!manager || place.empty()) return;
  manager->onInjectionChanged.add(*this, [this, manager, place](const Guid& changed) {
    if (changed != place) return;
    m_availableContent = manager->GetPossibleContent(place);
    build();
  });
  m_availableContent = manager->GetPossibleContent(place);
  build();
}

void UIIdentifiedContainer::onDestroyed() {
  for (const auto& [item, placeholder] : std::exchange(m_placeholders, {})) {
    if (placeholder) placeholder->ReturnToPool();
  }
}

void UIIdentifiedContainer::build() {
  showOriginalContent();
  if (m_availableContent.empty()) return;
  if (!m_placeholderPrefab) {
    return Log::Error(
        "Cannot build content for UIIdentifiedContainer as there is no placeholder defined. "
        "Identifier: " +
        m_place.guid().toString());
  }
  // Walks a copy, since showing an item may lead to m_availableContent being replaced. An item
  // that already has a placeholder is not given a second one when the place is built again.
  for (const Ref<UIIdentifiedContentItem>& item : std::vector(m_availableContent)) {
    item->onEnabledChanged.set(*this, [this](UIIdentifiedContentItem& i) { handleEnabledChanged(i); });
    if (item->IsEnabled() && !m_placeholders.contains(item.get())) show(*item);
  }
}

void UIIdentifiedContainer::showOriginalContent() {
  // One enabled item that replaces is enough to hide all of the original content.
  const bool isReplaced = std::ranges::any_of(m_availableContent, [](const auto& item) {
    return item->IsEnabled() && item->objectDefinition->m_repalceOriginalContent;
  });
  for (const Weak<SceneObject>& content : m_originalContent) {
    if (content) content->setActive(!isReplaced);
  }
}

// What it replaced stays hidden until the place is built anew.
void UIIdentifiedContainer::handleEnabledChanged(UIIdentifiedContentItem& item) {
  const auto shown = m_placeholders.find(&item);
  if (shown != m_placeholders.end() && !item.IsEnabled()) {
    // Copied first, because erasing makes the iterator invalid. The entry is gone before the
    // placeholder returns to its pool.
    const auto placeholder = shown->second;
    m_placeholders.erase(shown);
    if (placeholder) placeholder->ReturnToPool();
  } else if (shown == m_placeholders.end() && item.IsEnabled()) {
    show(item);
    showOriginalContent();
  }
}

void UIIdentifiedContainer::show(UIIdentifiedContentItem& item) {
  auto* placeholder =
      Injection::Need<AddressableManagedPool>().GetPlaceholder(item.asset(), m_placeholderPrefab, object());
  // Nothing is noted for the item in this case, so a later build tries again while it is enabled.
  if (!placeholder) return;
  auto* context = placeholder->object().find<InterfaceInjectionContext>();
  if (!context) context = &placeholder->object().add<InterfaceInjectionContext>();
  // The item is set before the attach listener is added, so that components find it in the context
  // when they are initialized.
  context->SetContentItem(&item);
  m_placeholders[&item] = placeholder;
  placeholder->onAttached(*this, [context](AbstractInstancePlaceholder& attached) {
    for (auto* component : attached.object().findAllBelow<IInterfaceInjectedComponent>(Inactive::Include)) {
      component->InitializeInterfaceInjection(*context);
    }
  });
}

}  // namespace mirrowen
