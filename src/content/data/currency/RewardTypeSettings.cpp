/*
 * Gives the members of the reward display records their field numbers and joins the kinds of
 * override in one union, where each kind has a number of its own.
 */
#include "content/data/currency/RewardTypeSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers are unique within one record only: 1 is m_icon here and m_currencyId in
// CurrencySettingOverride.
MIRROWEN_FIELDS(
    RewardTypeSettings, FIELD(1, m_icon), FIELD(2, m_singularName), FIELD(3, m_pluralName), FIELD(4, m_label))

MIRROWEN_FIELDS(RewardTypeSettingOverride)

MIRROWEN_FIELDS(CurrencySettingOverride,
                FIELD(1, m_currencyId),
                FIELD(2, m_rewardSetting),
                FIELD(3, m_skinnedRewardSetting))

MIRROWEN_FIELDS(OutOfEnergyOverride, FIELD(1, m_currencyId), FIELD(2, m_outOfEnergyPopup))

MIRROWEN_FIELDS(SpecialtyRewardOverride,
                FIELD(1, m_specialtyReward),
                FIELD(2, m_reawrdCellTemplate),
                FIELD(3, m_skinRewardCellTemplate))

MIRROWEN_UNION(RewardTypeSettingOverrideInheritance,
               {&RewardTypeSettingOverride::Record, 0},
               {&CurrencySettingOverride::Record, 1},
               {&OutOfEnergyOverride::Record, 2},
               {&SpecialtyRewardOverride::Record, 3})

}  // namespace mirrowen
