#pragma once

#include <cstdint>
#include <string_view>

namespace mirrowen {

// Numbers about the player that segments are cut by. In the shell's context.
class ISegmentationModel {
 public:
  // 0 for a trait that the player does not have.
  virtual int32_t GetIntegerTrait(std::string_view key) const = 0;

 protected:
  ~ISegmentationModel() = default;
};

// The traits that the game itself keeps.
namespace PlayerTraitKeys {
inline constexpr std::string_view DaysSinceInstall = "dsi";
inline constexpr std::string_view DaysSinceSpendingRealMoney = "dssm";
inline constexpr std::string_view RealMoneySpendAmountUSD = "usd";  // in cents
}  // namespace PlayerTraitKeys

}  // namespace mirrowen
