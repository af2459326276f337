/*
 * Finds the reward settings and the out-of-energy popup for a currency, letting running live
 * events replace the defaults. Initialize() fills the default settings from the content, and
 * Activate() applies the events known at that moment and listens for changes. A settings lookup
 * goes from the override to the currency's default to a general one. Overrides are stored by
 * currency and not by event, which is why a removal has to be followed by applying the running
 * events again.
 */
#include "meta/rewards/RewardSettingsController.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/RewardOverrideComponents.h"
#include "content/data/rewards/RewardItems.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"

namespace mirrowen {

void RewardSettingsController::Initialize() {
  for (const CurrencyMapping* mapping : ExtractValues(CMS::currency()->m_currencyMappings)) {
    // A currency mapped twice keeps its first settings, since emplace doesn't replace. Null
    // settings may be stored; the lookup passes over them.
    if (mapping) m_defaultRewardSettings.emplace(mapping->m_currencyId, mapping->m_rewardSettings.value());
  }
}

void RewardSettingsController::Activate() {
  auto& liveOps = Injection::Need<ILiveOpsManager>();
  liveOps.onEventChange.add(*this, [this, &liveOps](ILiveOpEvent& changed) {
    // Suppose two events override the same currency and one ends: its removal erases the shared
    // entry, and the loop below puts back that of the event still running.
    CheckEventForRewardTypeSettings(changed);
    // One that is over may have had the same currency as another.
    for (const ILiveOpEvent* event : liveOps.GetLiveOpEvents()) {
      if (event->IsRunningEventLogic()) CheckEventForRewardTypeSettings(*event);
    }
  });
  for (const ILiveOpEvent* event : liveOps.GetLiveOpEvents()) CheckEventForRewardTypeSettings(*event);
}

void RewardSettingsController::CheckEventForRewardTypeSettings(const ILiveOpEvent& event) {
  const auto* overrides = event.eventDefinition().GetComponent<RewardOverrideComponent>();
  if (!overrides) return;
  // A running event applies its overrides, a foreshadowing one changes nothing, and one that is
  // neither has them removed.
  if (event.IsRunningEventLogic()) {
    ApplyOverrides(*overrides);
  } else if (!event.isForeshadowing()) {
    RemoveOverrides(*overrides);
  }
}

RewardTypeSettings* RewardSettingsController::GetRewardSettingsForCurrencyId(CurrencyId currency) const {
  for (const auto* settings : {&m_activeRewardSettingOverrides, &m_defaultRewardSettings}) {
    const auto known = settings->find(currency);
    // An entry with null settings counts as missing, so a null override falls through to the
    // default.
    if (known != settings->end() && known->second) return known->second.get();
  }
  const CurrencyDatabase* content = CMS::currency();
  return content ? content->m_defaultRewardSetting.value() : nullptr;
}

// A null item, like a reward that is neither a currency nor a tip jar, is looked up as
// CurrencyId::None.
RewardTypeSettings* RewardSettingsController::GetRewardSettingsForRewardItem(const RewardItem* item) const {
  if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(item)) {
    return GetRewardSettingsForCurrencyId(currency->Currency());
  }
  // The jar pays in gems.
  return GetRewardSettingsForCurrencyId(dynamic_cast<const RewardItemTipJar*>(item) ? CurrencyId::Gems
                                                                                    : CurrencyId::None);
}

Guid RewardSettingsController::GetSpecialtyRewardOverrideForLiveOpId(const LiveOpEventId& event,
                                                                     const RewardItem& reward) {
  const ILiveOpEvent* running = Injection::Need<ILiveOpsManager>().GetLiveOpEvent(&event);
  const auto* overrides =
      running ? running->eventDefinition().GetComponent<RewardOverrideComponent>() : nullptr;
  // Only shop items can get a special cell here; for other rewards, or without the event or its
  // overrides, the Guid is empty. The first ShopItems setting found wins.
  if (!overrides || !dynamic_cast<const RewardItemShopItem*>(&reward)) return {};
  for (const Ref<RewardTypeSettingOverride>& setting : overrides->m_settings) {
    const auto* cell = dynamic_cast<const SpecialtyRewardOverride*>(setting.get());
    if (cell && cell->m_specialtyReward == SpecialtyRewardType::ShopItems)
      return assetGuid(
          Ref(GetSkinItemOrDefault(cell->m_skinRewardCellTemplate, cell->m_reawrdCellTemplate.get())));
  }
  return {};
}

Guid RewardSettingsController::GetOutOfEnergyPopupForCurrencyId(CurrencyId energy) const {
  const auto known = m_outOfEnergyOverrides.find(energy);
  if (known != m_outOfEnergyOverrides.end()) return known->second;
  return assetGuid(CMS::gameplay()->m_gameplaySettings->m_outOfEnergyPopupTemplate);
}

void RewardSettingsController::ApplyOverrides(const RewardOverrideComponent& overrides) {
  for (const Ref<RewardTypeSettingOverride>& setting : overrides.m_settings) {
    if (const auto* look = dynamic_cast<const CurrencySettingOverride*>(setting.get())) {
      // emplace keeps an entry that is already there, so of two running events for one currency
      // the first applied wins until the entry is removed.
      m_activeRewardSettingOverrides.emplace(
          look->m_currencyId,
          GetSkinItemOrDefault(look->m_skinnedRewardSetting, look->m_rewardSetting.value()));
    } else if (const auto* popup = dynamic_cast<const OutOfEnergyOverride*>(setting.get())) {
      m_outOfEnergyOverrides.emplace(popup->m_currencyId, assetGuid(popup->m_outOfEnergyPopup));
    }
  }
}

void RewardSettingsController::RemoveOverrides(const RewardOverrideComponent& overrides) {
  for (const Ref<RewardTypeSettingOverride>& setting : overrides.m_settings) {
    if (const auto* look = dynamic_cast<const CurrencySettingOverride*>(setting.get())) {
      // Erases by currency alone, whichever event had set the entry.
      m_activeRewardSettingOverrides.erase(look->m_currencyId);
    } else if (const auto* popup = dynamic_cast<const OutOfEnergyOverride*>(setting.get())) {
      m_outOfEnergyOverrides.erase(popup->m_currencyId);
    }
  }
}

void RewardSettingsController::remove(Targets& targets, IFlyTarget& target) {
  // Only the first match is removed; an unknown target changes nothing.
  const auto known = std::find(targets.begin(), targets.end(), &target);
  if (known != targets.end()) targets.erase(known);
}

}  // namespace mirrowen
