#pragma once

#include "save/KeptSubModel.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// What the player owned of each currency when the game was last saved, and how often energy was refilled for
// gems. The CurrencyManager reads the balances at its start and writes them back with every change; nobody
// else changes them.
class CurrencyModel final : public KeptSubModel<&PlayerModelDto::m_currency> {
 public:
  // A currency that was never saved has the default of its content.
  float GetValue(CurrencyId currency) { return valueOf(currency); }
  // Tells nobody: call RegisterChange() when all values are set.
  void SetValueExplicit(CurrencyId currency, float value) { valueOf(currency) = value; }
  EnergyRefillCostDto& GetEnergyCostRefill(CurrencyId energy);
  // False for a new player.
  bool hasLoadedCurrency() const { return m_hasLoadedCurrency; }

  void Reset() override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  float& valueOf(CurrencyId currency);
  void mend(CurrencyModelDto& record) override;

  bool m_hasLoadedCurrency = false;
};

}  // namespace mirrowen
