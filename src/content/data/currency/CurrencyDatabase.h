#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"

namespace mirrowen {

class DailyScheduleDefinition;
class RewardItem;
class RewardTypeSettings;
class StatConfig;

// What the player was about to pay for when gems ran short.
enum class NotEnoughGemsContext : int32_t {
  None = 0,
  Generator = 1,
  Bubble = 2,
  BoardItem = 3,
  BankRefresh = 4,
  Energy = 5,
  Storage = 6,
  CallACustomer = 7,
};

// One currency: how much of it the player can hold, and how it is shown and reported.
class CurrencyMapping : public VeskTableItem {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  std::string m_trackingName;
  VeskItemReference<RewardTypeSettings> m_rewardSettings;
  Ref<StatConfig> m_statConfig;
  MIRROWEN_RECORD(CurrencyMapping, VeskTableItem)
};

// The price of refilling an energy: it grows with every refill until the reset schedule enters a new cycle.
class EnergyRefillCostSettings : public VeskTableItem {
 public:
  CurrencyId m_energyCurrency = CurrencyId::None;
  std::vector<Ref<RewardItem>> m_energyRefillReward;
  Ref<CurrencyAmount> m_baseCost;
  float m_multiplier = 0;
  int32_t m_maxCostAmount = 0;
  VeskItemReference<DailyScheduleDefinition> m_resetSchedule;
  MIRROWEN_RECORD(EnergyRefillCostSettings, VeskTableItem)
};

// What the popup for missing gems says and shows in one situation.
class NotEnoughGemsContextMapping : public VeskTableItem {
 public:
  NotEnoughGemsContext m_context = NotEnoughGemsContext::None;
  LocString m_loc;
  Ref<VeskAssetReferenceWrapper> m_icon;
  MIRROWEN_RECORD(NotEnoughGemsContextMapping, VeskTableItem)
};

class NotEnoughGemsSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_popup;
  std::vector<VeskItemReference<NotEnoughGemsContextMapping>> m_contexts;
  LocString m_valueCallout;
  MIRROWEN_RECORD(NotEnoughGemsSettings, VeskItem)
};

// All currencies of the game. A currency exists for the player only when m_currencyMappings lists it.
class CurrencyDatabase : public VeskDatabase {
 public:
  explicit CurrencyDatabase(std::string id = "CurrencyDatabase");

  // The first row for that energy, or null.
  EnergyRefillCostSettings* GetEnergyRefillCostSettings(CurrencyId energyCurrency) const;

  const Ref<VeskTable<CurrencyMapping>> m_currencies;
  const Ref<VeskTable<RewardTypeSettings>> m_rewardTypeSettings;
  const Ref<VeskTable<EnergyRefillCostSettings>> m_energyRefillCostSettings;
  const Ref<VeskTable<NotEnoughGemsContextMapping>> m_notEnoughGemsMappings;
  VeskItemReference<RewardTypeSettings> m_defaultRewardSetting;
  std::vector<VeskItemReference<CurrencyMapping>> m_currencyMappings;
  std::vector<VeskItemReference<EnergyRefillCostSettings>> m_energyRefillCostConfig;
  Ref<NotEnoughGemsSettings> m_notEnoughGemsSettings;
  MIRROWEN_RECORD(CurrencyDatabase, VeskDatabase)
};

}  // namespace mirrowen
