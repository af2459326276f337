#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// The moments of the game that the player can feel.
enum class HapticFeature : int32_t {
  Select = 0,
  Generate = 1,
  Merge = 2,
  PlaceOntoBoard = 3,
  BannerError = 4,
  Currency = 5,
  OrderReady = 6,
  OrderComplete = 7,
  BoardRewardItem = 8,
  Consume = 9,
};

enum class HapticType : int32_t {
  None = 0,
  Gentle = 1,
  VeryLight = 2,
  Light = 3,
  Medium = 4,
  Hard = 5,
  VeryHard = 6,
  Success = 7,
  Warning = 8,
  Failure = 9,
  Explosion = 10,
};

class HapticSetting : public VeskItem {
 public:
  HapticFeature m_feature = HapticFeature::Select;
  HapticType m_type = HapticType::None;
  MIRROWEN_RECORD(HapticSetting, VeskItem)
};

class HapticSettings : public VeskItem {
 public:
  // How the device vibrates for a moment: the first entry for it counts.
  HapticType GetType(HapticFeature feature) const;

  std::vector<Ref<HapticSetting>> m_haptics;
  MIRROWEN_RECORD(HapticSettings, VeskItem)
};

}  // namespace mirrowen
