/*
 * Works out a feature's state from its definition, the backend's override, the conditions' last
 * answer and its parents. Events follow the combined state: a turn is passed down the tree to
 * children whose own flag is set, and kept quiet while a parent is off.
 */
#include "state/features/GameFeature.h"

#include <algorithm>

#include "content/data/shared/FeatureDefinition.h"
#include "foundation/Log.h"

namespace mirrowen {

GameFeature::~GameFeature() = default;

const FeatureDefinition* GameFeature::definition() const { return m_definition.get(); }

bool GameFeature::IsEnabled() const {
  // The override wins both ways; with neither override nor definition the feature is disabled.
  return m_remoteActivationOverride.value_or(m_definition && m_definition->m_enabled);
}

bool GameFeature::IsActive() const {
  // Asks up the whole chain of parents, so one that is off silences everything below it.
  return (!m_parentFeature || m_parentFeature->IsActive()) && IsEnabled() && m_active;
}

std::string GameFeature::GetPlayerPrefKey(const std::string& key) const {
  const KeyValueProperty* property =
      m_definition ? m_definition->TryGetKeyValueProperty(key.empty() ? "playerPref" : key) : nullptr;
  if (property) {
    const KeyValueProperty::Value value = property->GetValue();
    if (const auto* text = std::get_if<std::string>(&value); text && !text->empty()) return *text;
  }
  // Asking with an empty key falls back quietly. A named key is reported when it is missing, empty
  // or not a text.
  if (key.find_first_not_of(" \t\r\n") != key.npos) {
    Log::Error("Tried to get PlayerPrefKey for (GameFeatureId)" + m_id + " but the key=" + key +
               " was not defined in the feature definition. Returning default PlayerPrefKey");
  }
  return "GameFeature_" + m_id;
}

std::string GameFeature::ToString() const {
  const auto text = [](bool value) { return value ? "True" : "False"; };
  return "GameFeature (" + m_id + ") IsEnabled: " + text(IsEnabled()) + ", IsActive: " + text(IsActive()) +
         " (enabled: " + text(m_definition && m_definition->m_enabled) +
         ", remote override: " + (m_remoteActivationOverride ? text(*m_remoteActivationOverride) : "") +
         ", is active: " + text(m_active) +
         ", parent: " + (m_parentFeature ? m_parentFeature->m_id : std::string("null")) + ")";
}

void GameFeature::SetDefinition(const Ref<FeatureDefinition>& definition) {
  // Null passes this check and takes the definition away.
  if (definition && definition->id() != m_id) {
    Log::Error("Trying to assign a featureDefinition with id=" + definition->id() +
               " to feature with id=" + m_id);
    return;
  }
  m_definition = definition;
}

void GameFeature::SetActive(bool isActive) {
  if (std::exchange(m_active, isActive) == isActive) return;
  // Under an inactive parent nothing changes for others. The flag is kept, and tellActiveChildren
  // reports it when the parent turns.
  if (m_parentFeature && !m_parentFeature->IsActive()) return;
  onActiveChanged.tell(*this);
  tellActiveChildren();
}

void GameFeature::tellActiveChildren() {
  // Walks a copy, as a listener may move children to another parent.
  for (GameFeature* child : std::vector<GameFeature*>(m_childFeatures)) {
    // A child whose own flag is unset was off and stays off, and so does all below it.
    if (!child->m_active) continue;
    child->onActiveChanged.tell(*child);
    child->tellActiveChildren();
  }
}

bool GameFeature::AddChildFeature(GameFeature& feature) {
  // Starts at this feature itself, so it can't become its own child either. Without the check
  // IsActive could call itself in a circle without end.
  for (const GameFeature* parent = this; parent; parent = parent->m_parentFeature) {
    if (parent == &feature) return false;
  }
  if (feature.m_parentFeature == this) return true;
  // Leaves the old parent's list first, so that a feature stands in one list at a time.
  if (feature.m_parentFeature) std::erase(feature.m_parentFeature->m_childFeatures, &feature);
  m_childFeatures.push_back(&feature);
  feature.m_parentFeature = this;
  return true;
}

}  // namespace mirrowen
