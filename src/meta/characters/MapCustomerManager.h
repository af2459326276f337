#pragma once

#include <deque>
#include <vector>

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "meta/characters/GenericCustomer.h"

namespace mirrowen {

class CustomerConfig;
class MapArea;
class MapLocationModel;
class MapUpgradeDefinition;

// Who comes to the town to buy, and when others take their turn: after an order was served, once the player
// is back from the board.
class MapCustomerManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  bool IsEnabled = false;
  bool IsGenericCustomersEnabled = false;
  bool IsGoodTimeToChangeCustomers = false;
  bool IsChangeCustomersNeeded = false;
  void ChangeCustomersNow() { IsGoodTimeToChangeCustomers = IsChangeCustomersNeeded = true; }
  // The player looks on: who comes now comes on foot.
  bool isTownWatched = false;

  const std::vector<Ref<GenericCustomer>>& ActiveGenericCustomers() const { return m_activeGenericCustomers; }
  std::vector<GenericCustomer*> visibleGenericCharacters() const;

  // How many people may fill the town on this device.
  void UpdateQualitySettings();
  void GenerateLookup(const std::vector<Ref<MapArea>>& loadedAreas,
                      const std::vector<MapUpgradeDefinition*>& loadedUpgrades,
                      const CustomerConfig* activeCustomerConfig);
  void ApplyCustomerConfigRestrictions(const CustomerConfig* activeCustomerConfig);
  // So many may be in town at most, until a configuration says otherwise. Who is there stays.
  void SetMaxCustomerRestriction(int32_t most);
  void RemoveMaxCustomerRestriction() { SetMaxCustomerRestriction(-1); }

  // The place of somebody who leaves is free again.
  void CharacterDeactivated(MapCharacter& character);

  // A few at a time, for as long as there is room.
  void PopulateLocationsWithCharacters();
  // They go, and may come back in the same clothes.
  void PoolAllActiveGenericCustomers();
  // Nobody comes any more.
  void PreventGenericCustomersForTesting();
  // They are gone, with all that they take.
  void ReturnAllCustomers();
  void PauseAllGenericCustomers();
  void UnpauseAllGenericCustomers();

 private:
  bool IsNeedToPlaceMoreCustomers() const;

  Weak<MapLocationModel> m_locationModel;
  std::vector<CharacterDefinition*> m_customers;
  std::deque<Ref<GenericCustomer>> m_pooledGenericCustomers;
  std::vector<Ref<GenericCustomer>> m_activeGenericCustomers;
  int32_t m_globalMaxGenericCustomers = 100;
  // -1 for none.
  int32_t m_maxCustomerRestriction = -1;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
