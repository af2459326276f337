#pragma once

#include <map>
#include <vector>

#include "content/data/currency/RewardTypeSettings.h"
#include "content/data/rewards/RewardItem.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

class ILiveOpEvent;
class LiveOpEventId;
class RewardOverrideComponent;

// Knows how every reward looks and where it flies to. Live events change some looks while they run. Counters
// sign on as targets while they are seen; the last one to do so that is in sight gets what flies.
class RewardSettingsController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Once the content is there.
  void Initialize();
  // Follows the live events from now on. They change looks while they run; what is changed already stays.
  void Activate();

  // Null only where content has no settings for what it doesn't know.
  RewardTypeSettings* GetRewardSettingsForCurrencyId(CurrencyId currency) const;
  RewardTypeSettings* GetRewardSettingsForRewardItem(const RewardItem* item) const;
  // The cell in which an event shows such a reward; an empty guid for the usual one.
  static Guid GetSpecialtyRewardOverrideForLiveOpId(const LiveOpEventId& event, const RewardItem& reward);
  // What to show when that energy has run out.
  Guid GetOutOfEnergyPopupForCurrencyId(CurrencyId energy) const;

  // A target is known until it is removed or gone. By its currency, or by the guid of a live event's id.
  void SetCurrencyFlyTarget(CurrencyId currency, IFlyTarget& target) {
    add(m_currencyFlyTargets[currency], target);
  }
  void RemoveCurrencyFlyTarget(CurrencyId currency, IFlyTarget& target) {
    remove(m_currencyFlyTargets[currency], target);
  }
  IFlyTarget* GetCurrencyFlyTargetForCurrencyId(CurrencyId currency) const {
    return last(m_currencyFlyTargets, currency);
  }
  void SetLiveOpFlyTarget(const Guid& event, IFlyTarget& target) { add(m_liveOpFlyTargets[event], target); }
  void RemoveLiveOpFlyTarget(const Guid& event, IFlyTarget& target) {
    remove(m_liveOpFlyTargets[event], target);
  }
  IFlyTarget* GetLiveOpFlyTargetForLiveOpId(const Guid& event) const {
    return last(m_liveOpFlyTargets, event);
  }

 private:
  void CheckEventForRewardTypeSettings(const ILiveOpEvent& event);
  void ApplyOverrides(const RewardOverrideComponent& overrides);
  void RemoveOverrides(const RewardOverrideComponent& overrides);

  using Targets = std::vector<Weak<IFlyTarget>>;

  static void add(Targets& targets, IFlyTarget& target) { targets.emplace_back(&target); }
  static void remove(Targets& targets, IFlyTarget& target);
  template <class Key>
  static IFlyTarget* last(const std::map<Key, Targets>& all, const Key& key) {
    const auto targets = all.find(key);
    if (targets == all.end()) return nullptr;
    IFlyTarget* hidden = nullptr;
    for (auto target = targets->second.rbegin(); target != targets->second.rend(); ++target) {
      if (!*target) continue;
      if ((*target)->isInSight()) return target->get();
      if (!hidden) hidden = target->get();
    }
    return hidden;
  }

  std::map<CurrencyId, Weak<RewardTypeSettings>> m_defaultRewardSettings, m_activeRewardSettingOverrides;
  std::map<CurrencyId, Guid> m_outOfEnergyOverrides;
  std::map<CurrencyId, Targets> m_currencyFlyTargets;
  std::map<Guid, Targets> m_liveOpFlyTargets;
};

}  // namespace mirrowen
