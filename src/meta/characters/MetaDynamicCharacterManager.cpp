/*
 * Gathers from every registered provider the characters it brings to town, and raises one event
 * whenever that list may have changed. Nothing is cached, so listeners call GetActiveConfigs again
 * after the event.
 */
#include "meta/characters/MetaDynamicCharacterManager.h"

#include <algorithm>

namespace mirrowen {

void MetaDynamicCharacterManager::RegisterProvider(IMetaDynamicCharacterProvider& provider) {
  provider.onConfigsChanged.set(*this,
                                [this](IMetaDynamicCharacterProvider&) { onCharactersUpdated.raise(); });
  m_providers.push_back(&provider);
  onCharactersUpdated.raise();
}

void MetaDynamicCharacterManager::UnregisterProvider(IMetaDynamicCharacterProvider& provider) {
  // A provider that is not on the list is no error, and the event goes out all the same.
  const auto known = std::ranges::find(m_providers, &provider);
  if (known != m_providers.end()) m_providers.erase(known);
  provider.onConfigsChanged.remove(*this);
  onCharactersUpdated.raise();
}

std::vector<DynamicMapCharacterConfig*> MetaDynamicCharacterManager::GetActiveConfigs() const {
  std::vector<DynamicMapCharacterConfig*> all;
  for (const IMetaDynamicCharacterProvider* provider : m_providers) {
    const auto configs = provider->GetDynamicCharacterConfigs();
    all.insert(all.end(), configs.begin(), configs.end());
  }
  // Null entries are dropped here, while duplicates stay.
  std::erase(all, nullptr);
  return all;
}

}  // namespace mirrowen
