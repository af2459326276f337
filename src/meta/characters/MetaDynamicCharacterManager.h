/*
 * Defines who can bring characters to the town and the manager that merges what they bring. A
 * provider registers, raises its own event when its characters change, and the manager passes that
 * on as onCharactersUpdated.
 */
#pragma once

#include <vector>

#include "content/data/map/CustomerConfiguration.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Something that brings people to the town while it lasts: the live events.
class IMetaDynamicCharacterProvider {
 public:
  Event<IMetaDynamicCharacterProvider&> onConfigsChanged;
  virtual std::vector<DynamicMapCharacterConfig*> GetDynamicCharacterConfigs() const = 0;

 protected:
  // Protected and not virtual, so no provider can be deleted through this interface.
  ~IMetaDynamicCharacterProvider() = default;
};

// Knows whom all of them bring.
class MetaDynamicCharacterManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  Event<> onCharactersUpdated;

  void Initialize() override {}
  void UnsubscribeFromEvents() override { onCharactersUpdated.clear(); }
  void Destroy() override { m_providers.clear(); }

  void RegisterProvider(IMetaDynamicCharacterProvider& provider);
  void UnregisterProvider(IMetaDynamicCharacterProvider& provider);
  std::vector<DynamicMapCharacterConfig*> GetActiveConfigs() const;

 private:
  // Not owned: a provider has to unregister before it is destroyed.
  std::vector<IMetaDynamicCharacterProvider*> m_providers;
};

}  // namespace mirrowen
