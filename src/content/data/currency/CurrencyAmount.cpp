/*
 * Numbers the two fields of CurrencyAmount, amount and currency.
 */
#include "content/data/currency/CurrencyAmount.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CurrencyAmount, FIELD(0, m_amount), FIELD(1, m_currency))

}  // namespace mirrowen
