/*
 * Gives currencies their names for logs, from the enum, and for analytics, from a map filled once
 * from content.
 */
#include "economy/CurrencyName.h"

#include <map>

#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "engine/EnumNames.h"

namespace mirrowen {

std::string CurrencyName::InCode(CurrencyId currency) {
  return std::string(enumName<CurrencyId>(int32_t(currency)));
}

const std::string& CurrencyName::FromEnum(CurrencyId currency) {
  static const std::string unknown = "unknownCurrency";
  static std::map<CurrencyId, std::string> names;
  // While content is missing the map stays empty, and the next call tries again.
  if (const CurrencyDatabase* content = CMS::currency(); names.empty() && content) {
    for (const CurrencyMapping* mapping : ExtractValues(content->m_currencyMappings)) {
      // If a currency is listed twice, its first name stays.
      if (mapping) names.emplace(mapping->m_currencyId, mapping->m_trackingName);
    }
  }
  const auto found = names.find(currency);
  return found == names.end() ? unknown : found->second;
}

}  // namespace mirrowen
