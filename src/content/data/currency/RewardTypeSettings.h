#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class IVeskUnion;

// How a currency or a kind of reward looks and what it is called.
class RewardTypeSettings : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_icon;
  LocString m_singularName;
  LocString m_pluralName;
  std::string m_label;
  MIRROWEN_RECORD(RewardTypeSettings, VeskTableItem)
};

// What a live event changes in how rewards look while it runs.
class RewardTypeSettingOverride : public VeskItem {
  MIRROWEN_RECORD(RewardTypeSettingOverride, VeskItem)
};

class CurrencySettingOverride : public RewardTypeSettingOverride {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  VeskItemReference<RewardTypeSettings> m_rewardSetting;
  // Goes before the plain one where it leads to a RewardTypeSettings.
  SkinItemReference m_skinnedRewardSetting;
  MIRROWEN_RECORD(CurrencySettingOverride, RewardTypeSettingOverride)
};

class OutOfEnergyOverride : public RewardTypeSettingOverride {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  Ref<VeskAssetReferenceWrapper> m_outOfEnergyPopup;
  MIRROWEN_RECORD(OutOfEnergyOverride, RewardTypeSettingOverride)
};

enum class SpecialtyRewardType : int32_t {
  ShopItems = 0,
};

class SpecialtyRewardOverride : public RewardTypeSettingOverride {
 public:
  SpecialtyRewardType m_specialtyReward = SpecialtyRewardType::ShopItems;
  Ref<VeskAssetReferenceWrapper> m_reawrdCellTemplate;
  SkinAssetReference m_skinRewardCellTemplate;
  MIRROWEN_RECORD(SpecialtyRewardOverride, RewardTypeSettingOverride)
};

extern const IVeskUnion RewardTypeSettingOverrideInheritance;

}  // namespace mirrowen
