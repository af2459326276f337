/*
 * Lays out the currency content as plain data: the currencies, the cost of refilling an energy,
 * and the texts and icons for running short of gems. CurrencyDatabase sits on top and reaches the
 * rest through Ref and VeskItemReference members. CurrencyDatabase.h defines the same names in the
 * same namespace, so a source file can include only one of the two headers.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CurrencyAmount;
class DailyScheduleDefinition;
class RewardItem;
class RewardTypeSettings;
class StatConfig;

// Declared ahead because CurrencyDatabase, which comes first, refers to them before their
// definitions.
class CurrencyMapping;
class EnergyRefillCostSettings;
class NotEnoughGemsContextMapping;
class NotEnoughGemsSettings;

enum class NotEnoughGemsContext : int32_t {
  Generator = 1,
  Bubble = 2,
};

class CurrencyDatabase : public VeskDatabase {
 public:
  Ref<CurrencyMapping> m_currencies;
  Ref<RewardTypeSettings> m_rewardTypeSettings;
  Ref<EnergyRefillCostSettings> m_energyRefillCostSettings;
  VeskItemReference<RewardTypeSettings> m_defaultRewardSetting;
  std::vector<VeskItemReference<CurrencyMapping>> m_currencyMappings;
  std::vector<VeskItemReference<EnergyRefillCostSettings>> m_energyRefillCostConfig;
  Ref<NotEnoughGemsSettings> m_notEnoughGemsSettings;
  Ref<NotEnoughGemsContextMapping> m_notEnoughGemsMappings;
  MIRROWEN_RECORD(CurrencyDatabase, VeskDatabase)
};

class CurrencyMapping : public VeskTableItem {
 public:
  // Empty braces give 0, which is CurrencyId::None.
  CurrencyId m_currencyId = {};
  std::string m_trackingName;
  VeskItemReference<RewardTypeSettings> m_rewardSettings;
  Ref<StatConfig> m_statConfig;
  MIRROWEN_RECORD(CurrencyMapping, VeskTableItem)
};

class EnergyRefillCostSettings : public VeskTableItem {
 public:
  CurrencyId m_energyCurrency = {};
  VeskItemReference<DailyScheduleDefinition> m_resetSchedule;
  std::vector<Ref<RewardItem>> m_energyRefillReward;
  Ref<CurrencyAmount> m_baseCost;
  float m_multiplier = 0;
  int32_t m_maxCostAmount = 0;
  MIRROWEN_RECORD(EnergyRefillCostSettings, VeskTableItem)
};

class NotEnoughGemsSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_popup;
  std::vector<VeskItemReference<NotEnoughGemsContextMapping>> m_contexts;
  LocString m_valueCallout;
  MIRROWEN_RECORD(NotEnoughGemsSettings, VeskItem)
};

class NotEnoughGemsContextMapping : public VeskTableItem {
 public:
  // Empty braces give 0, which has no name in this enum: its values start at 1. A default-built
  // mapping therefore belongs to no named context.
  NotEnoughGemsContext m_context = {};
  LocString m_loc;
  Ref<VeskAssetReferenceWrapper> m_icon;
  MIRROWEN_RECORD(NotEnoughGemsContextMapping, VeskTableItem)
};

}  // namespace mirrowen
