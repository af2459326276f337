/*
 * Finds the saved balance and refill entry of a currency, and creates either on first use, so
 * callers get a reference and never null. A new balance starts with the default from the content,
 * which is then stored like any other value. The content should therefore be there before a
 * currency is first read.
 */
#include "save/player/CurrencyModel.h"

#include <set>

#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "engine/EnumNames.h"

namespace mirrowen {

template <class Dto>
static Dto* find(const std::vector<Ref<Dto>>& records, CurrencyId currency) {
  for (const Ref<Dto>& record : records) {
    if (record->m_currencyId == currency) return record.get();
  }
  return nullptr;
}

// Zero without content or a fitting mapping. A mapping without a stat config is passed over, and a
// later one may still answer.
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
  CurrencyValueDto* value = find(saved().m_currencyValues, currency);
  if (!value) {
    // Goes through m_record, as a mere read may get here. The returned reference outlasts growth
    // of the list, because the list holds Refs and not the values themselves.
    value = m_record->m_currencyValues.emplace_back(make<CurrencyValueDto>()).get();
    value->m_currencyId = currency;
    value->m_name = enumName<CurrencyId>(int32_t(currency));
    if (value->m_name.empty()) value->m_name = std::to_string(int32_t(currency));
    value->m_value = defaultOf(currency);
  }
  return value->m_value;
}

EnergyRefillCostDto& CurrencyModel::GetEnergyCostRefill(CurrencyId energy) {
  EnergyRefillCostDto* refill = find(saved().m_energyRefillCosts, energy);
  if (!refill) {
    refill = m_record->m_energyRefillCosts.emplace_back(make<EnergyRefillCostDto>()).get();
    refill->m_currencyId = energy;
  }
  return *refill;
}

void CurrencyModel::Reset() {
  KeptSubModel::Reset();
  m_hasLoadedCurrency = false;
}

void CurrencyModel::LoadFromDto(const PlayerModelDto& dto) {
  KeptSubModel::LoadFromDto(dto);
  // Asks the save and not the record, which is there for a new player too.
  m_hasLoadedCurrency = dto.m_currency != nullptr;
}

// A damaged save may have a currency twice: the first one counts.
void CurrencyModel::mend(CurrencyModelDto& record) {
  const auto dropDoubles = [](auto& entries) {
    std::set<CurrencyId> known;
    // The set is captured by reference, so copies of the predicate share it. Of the currencies 1,
    // 2, 1 the last entry goes.
    std::erase_if(entries, [&](const auto& entry) { return !known.insert(entry->m_currencyId).second; });
  };
  dropDoubles(record.m_currencyValues);
  dropDoubles(record.m_energyRefillCosts);
}

}  // namespace mirrowen
