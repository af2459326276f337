/*
 * Builds the currency database and numbers the fields of its records. The constructor creates the
 * four tables, each under its own name, and leaves the default reward setting, the two lists of
 * references and the gems settings to be filled later. Of these fields only
 * m_notEnoughGemsSettings is marked required. GetEnergyRefillCostSettings looks up rows in the
 * refill table.
 */
#include "content/data/currency/CurrencyDatabase.h"

#include "content/data/conditions/StatConfig.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers go by field, not by line: further down m_resetSchedule is listed last yet has number 2.
MIRROWEN_FIELDS(CurrencyMapping,
                FIELD(1, m_currencyId),
                FIELD(2, m_trackingName),
                FIELD(3, m_rewardSettings),
                FIELD(4, m_statConfig))

MIRROWEN_FIELDS(EnergyRefillCostSettings,
                FIELD(1, m_energyCurrency),
                FIELD(3, m_energyRefillReward).of(RewardItemInheritance),
                FIELD(5, m_baseCost),
                FIELD(6, m_multiplier),
                FIELD(7, m_maxCostAmount),
                FIELD(2, m_resetSchedule))

MIRROWEN_FIELDS(NotEnoughGemsContextMapping, FIELD(1, m_context), FIELD(2, m_loc), FIELD(3, m_icon))

MIRROWEN_FIELDS(NotEnoughGemsSettings, FIELD(0, m_popup), FIELD(1, m_contexts), FIELD(2, m_valueCallout))

MIRROWEN_FIELDS(CurrencyDatabase,
                FIELD(1, m_currencies),
                FIELD(2, m_rewardTypeSettings),
                FIELD(3, m_energyRefillCostSettings),
                FIELD(8, m_notEnoughGemsMappings),
                FIELD(4, m_defaultRewardSetting),
                FIELD(5, m_currencyMappings),
                FIELD(6, m_energyRefillCostConfig),
                FIELD(7, m_notEnoughGemsSettings).required())

CurrencyDatabase::CurrencyDatabase(std::string id)
    : VeskDatabase(std::move(id)),
      m_currencies(addTable<CurrencyMapping>("currencies")),
      m_rewardTypeSettings(addTable<RewardTypeSettings>("rewardTypeSettings")),
      m_energyRefillCostSettings(addTable<EnergyRefillCostSettings>("energyRefillCostSettings")),
      m_notEnoughGemsMappings(addTable<NotEnoughGemsContextMapping>("notEnoughGemsMappings")) {}

// Searches the rows of the table, not m_energyRefillCostConfig, so a row is found even if that
// list leaves it out. The result isn't const although the method is, so a caller can change the
// settings through it.
EnergyRefillCostSettings* CurrencyDatabase::GetEnergyRefillCostSettings(CurrencyId energyCurrency) const {
  for (EnergyRefillCostSettings& settings : *m_energyRefillCostSettings) {
    // Rows default to CurrencyId::None, so asking for None can find a row whose energy was never
    // set.
    if (settings.m_energyCurrency == energyCurrency) return &settings;
  }
  return nullptr;
}

}  // namespace mirrowen
