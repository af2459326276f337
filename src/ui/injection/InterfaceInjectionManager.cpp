/*
 * Keeps the injected definitions and turns the items of each on or off together, as its conditions
 * hold or not. AddMapping makes items from a definition, evaluates them and then names the changed
 * places, whose listeners fetch the items with GetPossibleContent. Later changes reach listeners
 * through the items' own event.
 */
#include "ui/injection/InterfaceInjectionManager.h"

#include <algorithm>
#include <set>

#include "content/data/conditions/DataCondition.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

void UIIdentifiedContentItem::SetEnabled(bool enabled) {
  // The event is raised only on a real change, so conditions can be evaluated often without
  // disturbing what is shown.
  if (std::exchange(m_isEnabled, enabled) != enabled) onEnabledChanged.raise(*this);
}

Guid UIIdentifiedContentItem::asset() const {
  VeskAssetReferenceWrapper* ofSkin = objectDefinition->m_skinObjectAsset.AssetWrapper();
  // The asset of the skin goes first; the definition's own object asset is used only when the skin
  // has none.
  return assetGuid(ofSkin ? Ref(ofSkin) : objectDefinition->m_objectAsset);
}

static ConditionUpdater* updater() { return Injection::Get<ConditionUpdater>(); }

void InterfaceInjectionManager::Initialize() {
  if (auto* conditions = updater())
    conditions->AddConditionUpdater(*this, ConditionUpdater::AllEvents, [this] { EvaluateConditions(); });
}

void InterfaceInjectionManager::Destroy() {
  if (auto* conditions = updater()) conditions->RemoveConditionUpdater(*this);
  // The list is emptied before items are disabled, so a listener that asks for content during this
  // finds none.
  for (const Mapping& mapping : std::exchange(m_mappings, {})) {
    for (const auto& item : mapping.items) item->SetEnabled(false);
  }
}

void InterfaceInjectionManager::AddMapping(const Definitions& contents, Object& owner) {
  // Collected as a set and raised after all definitions are in: two that fill the same place cause
  // one event, and its listeners see the items of both.
  std::set<Guid> places;
  for (const Ref<InjectedInterfaceDefinition>& definition : contents) {
    const auto isKnown = [&](const Mapping& mapping) { return mapping.definition == definition; };
    if (!definition || std::ranges::any_of(m_mappings, isKnown)) continue;
    Mapping mapping{definition, {}};
    for (const Ref<InjectedInterfaceObjectDefinition>& object : definition->m_objects) {
      if (!object || !object->m_Identifier.value()) continue;
      mapping.items.push_back(make<UIIdentifiedContentItem>(object, owner));
      places.insert(object->m_Identifier.guid());
    }
    if (mapping.items.empty()) continue;
    m_mappings.push_back(mapping);
    // Evaluated before the places are told, so listeners find the items already enabled or not.
    evaluate(mapping);
  }
  for (const Guid& place : places) onInjectionChanged.raise(place);
}

void InterfaceInjectionManager::RemoveMapping(const Definitions& contents) {
  for (const Ref<InjectedInterfaceDefinition>& definition : contents) {
    const auto mapping =
        std::ranges::find_if(m_mappings, [&](const Mapping& m) { return m.definition == definition; });
    if (mapping == m_mappings.end()) continue;
    // The items are taken out and the mapping erased before listeners hear of it. They may change
    // the list, and would otherwise do so while an iterator into it is in use.
    const Items items = std::move(mapping->items);
    m_mappings.erase(mapping);
    // Their places hear it from them.
    for (const auto& item : items) item->SetEnabled(false);
  }
}

InterfaceInjectionManager::Items InterfaceInjectionManager::GetPossibleContent(const Guid& place) const {
  Items found;
  for (const Mapping& mapping : m_mappings) {
    std::ranges::copy_if(mapping.items, std::back_inserter(found), [&](const auto& item) {
      return item->objectDefinition->m_Identifier.guid() == place;
    });
  }
  return found;
}

void InterfaceInjectionManager::evaluate(const Mapping& mapping) {
  const bool holds =
      DataConditionalResolver::Instance().Resolve(mapping.definition->m_conditions, ResolveLogic::All);
  for (const auto& item : mapping.items) item->SetEnabled(holds);
}

void InterfaceInjectionManager::EvaluateConditions() {
  // Works on a copy, because enabling an item calls listeners that may add or remove mappings.
  for (const Mapping& mapping : std::vector(m_mappings)) evaluate(mapping);
}

}  // namespace mirrowen
