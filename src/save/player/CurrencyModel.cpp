#include "save/player/CurrencyModel.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "engine/EnumNames.h"
#include "save/records/economy/CurrencySaveRecords.h"
#include "save/records/economy/RetiredFeatureRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

template <class Dto>
static Dto* find(const std::vector<Ref<Dto>>& records, CurrencyId currency) {
  for (const Ref<Dto>& record : records) {
    if (record->m_currencyId == currency) return record.get();
  }
  return nullptr;
}

// A damaged save may have gaps, or a currency twice: the first one counts.
template <class Dto>
static std::vector<Ref<Dto>> distinct(const std::vector<Ref<Dto>>& loaded) {
  std::vector<Ref<Dto>> records;
  for (const Ref<Dto>& record : loaded) {
    if (record && !find(records, record->m_currencyId)) records.push_back(record);
  }
  return records;
}

static float defaultOf(CurrencyId currency) {
  const CurrencyDatabase* content = CMS::currency();
  if (!content) return 0;
  for (const CurrencyMapping* mapping : ExtractValues(content->m_currencyMappings)) {
    if (mapping && mapping->m_currencyId == currency && mapping->m_statConfig) {
      return mapping->m_statConfig->m_defaultValue;
    }
  }
  return 0;
}

float& CurrencyModel::valueOf(CurrencyId currency) {
  CurrencyValueDto* value = find(m_values, currency);
  if (!value) {
    value = m_values.emplace_back(make<CurrencyValueDto>()).get();
    value->m_currencyId = currency;
    value->m_name = enumName<CurrencyId>(int32_t(currency));
    if (value->m_name.empty()) value->m_name = std::to_string(int32_t(currency));
    value->m_value = defaultOf(currency);
  }
  return value->m_value;
}

EnergyRefillCostDto& CurrencyModel::GetEnergyCostRefill(CurrencyId energy) {
  EnergyRefillCostDto* refill = find(m_energyRefills, energy);
  if (!refill) {
    refill = m_energyRefills.emplace_back(make<EnergyRefillCostDto>()).get();
    refill->m_currencyId = energy;
  }
  return *refill;
}

void CurrencyModel::Reset() {
  AbstractPersistentSubModel::Reset();
  m_hasLoadedCurrency = false;
  m_values.clear();
  m_energyRefills.clear();
}

void CurrencyModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_currency = make<CurrencyModelDto>();
  dto.m_currency->m_currencyValues = m_values;
  dto.m_currency->m_energyRefillCosts = m_energyRefills;
}

void CurrencyModel::LoadFromDto(const PlayerModelDto& dto) {
  if (!dto.m_currency) return Reset();
  m_values = distinct(dto.m_currency->m_currencyValues);
  m_energyRefills = distinct(dto.m_currency->m_energyRefillCosts);
  m_hasLoadedCurrency = true;
}

}  // namespace mirrowen
