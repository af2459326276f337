/*
 * Sets up the field tables and the union for the kinds of cost a product can have, and puts a cost
 * into words for people who work on the content. Each description checks its references first and,
 * when one leads nowhere, returns an error text in place of the price, so a gap in the data shows
 * up where it is read.
 */
#include "content/data/store/StoreCostDefinitions.h"

#include "content/data/ads/AdsDatabase.h"
#include "content/data/bank/BankCosts.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/framework/Fields.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

// The base, the free and the storage cost have no members, so their tables are empty and their
// type alone carries the meaning.
MIRROWEN_FIELDS(AbstarctStoreCostDefinition)

MIRROWEN_FIELDS(RealCostDefinition, FIELD(1, m_pricePoint))

MIRROWEN_FIELDS(CurrencyCostDefinition, FIELD(1, m_cost))

MIRROWEN_FIELDS(AdCostDefinition, FIELD(1, m_adDefinition))

MIRROWEN_FIELDS(FreeCostDefinition)

MIRROWEN_FIELDS(StorageCostDefinition)

MIRROWEN_UNION(AbstarctStoreCostDefinitionInheritance,
               {&AbstarctStoreCostDefinition::Record, 0},
               {&RealCostDefinition::Record, 1},
               {&CurrencyCostDefinition::Record, 2},
               {&AdCostDefinition::Record, 3},
               {&FreeCostDefinition::Record, 4},
               {&StorageCostDefinition::Record, 5})

// ---- In words

static std::string error(const char* what) {
  // The text goes into the markup unchanged, so it has to be plain words without < or &.
  return std::string("<span class=\"error\">") + what + "</span>";
}

std::string RealCostDefinition::GetDescriptiveString() const {
  const StorePricePointDefinition* point = m_pricePoint.value();
  if (!point) return "Real Cost: " + error("Missing Price Point");
  // The price comes from the mock metadata, not from the platform's store or m_valueInUsdCents.
  // Missing metadata counts as 0 and so ends in the same error as a price of 0 or less.
  const float price = point->m_mockMetadata ? point->m_mockMetadata->m_localizedPrice : 0;
  if (price <= 0) return "Real Cost: " + error("Price Point Metadata Issue");
  return "Real Cost: <b>" + MoravelStringUtil::Digits(price) + "</b>";
}

std::string CurrencyCostDefinition::GetDescriptiveString() const {
  if (!m_cost) return "Currency: " + error("No cost defined") + ".";
  // Gives the currency's name and the bare amount, ending in \": 50\" for an amount of 50.
  return std::string(enumName<CurrencyId>(int32_t(m_cost->m_currency))) + ": " +
         std::to_string(m_cost->m_amount);
}

std::string AdCostDefinition::GetDescriptiveString() const {
  const AdPlacementDefinition* placement = m_adDefinition.value();
  // The placement is named by its guid inside a #cms[...] marker, not by a readable title.
  return placement ? "Ad Placement: #cms[" + placement->guid().toString() + "]"
                   : "Ad Cost: " + error("No Ad Placement");
}

}  // namespace mirrowen
