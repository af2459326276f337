#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// What a currency is called where no player reads it.
class CurrencyName {
 public:
  // In logs.
  static std::string InCode(CurrencyId currency);
  // In analytics, as the content said when it was first asked; "unknownCurrency" for one that it doesn't
  // list.
  static const std::string& FromEnum(CurrencyId currency);
};

}  // namespace mirrowen
