#pragma once

#include <vector>

#include "content/data/currency/CurrencyAmount.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class CurrencyValueDto;
class EnergyRefillCostDto;
class PlayerModelDto;

// What the player owned of each currency when the game was last saved, and how often energy was refilled for
// gems. The CurrencyManager reads the balances at its start and writes them back with every change; nobody
// else changes them.
class CurrencyModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  // A currency that was never saved has the default of its content.
  float GetValue(CurrencyId currency) { return valueOf(currency); }
  // Tells nobody: call RegisterChange() when all values are set.
  void SetValueExplicit(CurrencyId currency, float value) { valueOf(currency) = value; }
  EnergyRefillCostDto& GetEnergyCostRefill(CurrencyId energy);
  // False for a new player.
  bool hasLoadedCurrency() const { return m_hasLoadedCurrency; }

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  float& valueOf(CurrencyId currency);

  std::vector<Ref<CurrencyValueDto>> m_values;
  std::vector<Ref<EnergyRefillCostDto>> m_energyRefills;
  bool m_hasLoadedCurrency = false;
};

}  // namespace mirrowen
