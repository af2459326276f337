/*
 * Builds the default texts that describe a reward to tools, from a name for its kind and its
 * amount. Subclasses that hold more than an amount override them and can reuse the marked-up
 * amount.
 */
#include "content/data/rewards/RewardItem.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardItem, FIELD(0, m_rewardAmount))

// "Gems" for a currency, "Timer" for a RewardItemTimer.
static std::string kindOf(const RewardItem& item) {
  if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&item)) {
    return std::string(enumName<CurrencyId>(int32_t(currency->Currency())));
  }
  std::string name(item.recordType().name);
  const std::string_view prefix = "RewardItem";
  // Removes the prefix wherever it occurs, and ends because each pass shortens the name.
  // RewardMapArea does not contain it and stays whole.
  for (size_t at; (at = name.find(prefix)) != std::string::npos;) name.erase(at, prefix.size());
  return name;
}

std::string RewardItem::GetDescriptiveString() const {
  const bool isCurrency = dynamic_cast<const IRewardItemCurrency*>(this);
  return kindOf(*this) + (isCurrency ? ": " : " ") + amountInMarkup();
}

// With an amount of 3, a timer reads "Timer x3" and a gem currency "Gems: 3".
std::string RewardItem::GetShortDescriptiveString() const {
  const bool isCurrency = dynamic_cast<const IRewardItemCurrency*>(this);
  return kindOf(*this) + (isCurrency ? ": " : " x") + std::to_string(m_rewardAmount);
}

std::string RewardItem::amountInMarkup() const {
  return "<span class=\"amount\">" + std::to_string(m_rewardAmount) + "</span>";
}

}  // namespace mirrowen
