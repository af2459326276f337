/*
 * Holds a player's balances, and the counts kept for energy refills, as plain data without logic.
 * One model has a list of each, and the entries of both carry a CurrencyId that tells which
 * currency they are for. A member added here also needs a number in the field tables of the .cpp,
 * or the save won't know of it.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class CurrencyValueDto;
class EnergyRefillCostDto;

// The balances. Older saves had a field for each currency; the save upgrade moves them into the list.
class CurrencyModelDto : public VeskItem {
 public:
  float m_lives = 0;
  float m_gems = 0;
  float m_coins = 0;
  float m_energy = 0;
  float m_arcadeEnergy = 0;
  float m_experience = 0;
  float m_boosterHorizontalBlast = 0;
  float m_boosterHammer = 0;
  float m_boosterShuffle = 0;
  float m_boosterEggTimer = 0;
  float m_preLevelBoosterRollingPinSingle = 0;
  float m_preLevelBoosterRollingPinCross = 0;
  float m_preLevelBoosterRollingPin3x3 = 0;
  float m_tipJarPoints = 0;
  float m_stars = 0;
  float m_liveOpEventPoints = 0;
  float m_liveOpToyshopPoints = 0;
  float m_seasonPassPoints = 0;
  float m_liveOpArcadePoints = 0;
  bool m_hasUsedFreeEgp = false;
  bool m_hasSeenPreLevelBoosterTutorial1 = false;
  bool m_hasSeenPreLevelBoosterTutorial2 = false;
  bool m_hasSeenPreLevelBoosterTutorial3 = false;
  Ref<EnergyRefillCostDto> m_energyRefillCostDto;
  Ref<EnergyRefillCostDto> m_arcadeEnergyRefillCostDto;
  // The vector itself neither sorts its entries nor keeps a currency from appearing twice.
  std::vector<Ref<CurrencyValueDto>> m_currencyValues;
  std::vector<Ref<EnergyRefillCostDto>> m_energyRefillCosts;
  MIRROWEN_RECORD(CurrencyModelDto, VeskItem)
};

class CurrencyValueDto : public VeskItem {
 public:
  CurrencyId m_currencyId = {};
  std::string m_name;
  // A float holds whole amounts exactly up to 16,777,216.
  float m_value = 0;
  MIRROWEN_RECORD(CurrencyValueDto, VeskItem)
};

// How often energy was refilled for gems, by which its price grows.
class EnergyRefillCostDto : public VeskItem {
 public:
  CurrencyId m_currencyId = {};
  // The cycle from which m_refillsSinceLastReset counts, so neither of the two means much without
  // the other.
  int32_t m_cyclesSinceOriginForLastReset = 0;
  int32_t m_refillsSinceLastReset = 0;
  int32_t m_lastCycleDiscountActive = 0;
  bool m_discountActive = false;
  MIRROWEN_RECORD(EnergyRefillCostDto, VeskItem)
};

}  // namespace mirrowen
