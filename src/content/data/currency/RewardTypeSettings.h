#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardTypeSettings;

enum class SpecialtyRewardType : int32_t {};  // DRAFT

// DRAFT
class RewardTypeSettingOverride : public VeskItem {
  MIRROWEN_RECORD(RewardTypeSettingOverride, VeskItem)
};

class RewardTypeSettings : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_icon;
  LocString m_singularName;
  LocString m_pluralName;
  std::string m_label;
  MIRROWEN_RECORD(RewardTypeSettings, VeskTableItem)
};

class CurrencySettingOverride : public RewardTypeSettingOverride {
 public:
  CurrencyId m_currencyId = {};
  VeskItemReference<RewardTypeSettings> m_rewardSetting;
  Guid m_skinnedRewardSetting;
  MIRROWEN_RECORD(CurrencySettingOverride, RewardTypeSettingOverride)
};

class OutOfEnergyOverride : public VeskTableItem {
 public:
  CurrencyId m_currencyId = {};
  Ref<VeskAssetReferenceWrapper> m_outOfEnergyPopup;
  MIRROWEN_RECORD(OutOfEnergyOverride, VeskTableItem)
};

class SpecialtyRewardOverride : public VeskTableItem {
 public:
  SpecialtyRewardType m_specialtyReward = {};
  Ref<VeskAssetReferenceWrapper> m_reawrdCellTemplate;
  SkinAssetReference m_skinRewardCellTemplate;
  MIRROWEN_RECORD(SpecialtyRewardOverride, VeskTableItem)
};

}  // namespace mirrowen
