#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// What analytics call a currency.
class CurrencyName {
 public:
  // As the content said when it was first asked; "unknownCurrency" for one that it doesn't list.
  static const std::string& FromEnum(CurrencyId currency);
};

}  // namespace mirrowen
