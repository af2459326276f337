#pragma once

#include "content/data/store/StorePlacements.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractStorePlacement;
class RefreshCyclePlacementFeatureDefinitionStateDTO;

// Fills a placement with new goods once in each cycle, as a rule every day at the same hour of the device's
// clock, and sooner for those who pay for it. That moves no later refresh.
class PlacementFeatureRefreshCycle final : public Object {
 public:
  PlacementFeatureRefreshCycle(const RefreshCyclePlacementFeatureDefinition& definition,
                               AbstractStorePlacement& placement);

  DateTime LastCycleRefreshDate() const;
  DateTime NextCycleRefreshDate() const;
  // Never less than none.
  TimeSpan RemainingCycleTime() const;
  // Early on, all that is sold for the board may lie there already.
  bool BringsNewGoods() const;
  // Null where it can't be bought.
  const CurrencyAmount* RefreshCycleCost() const { return m_definition->m_refreshCost.get(); }
  // Says what is missing when the player can't pay.
  void InvokeCurrencyRefresh();
  // New goods can be had for watching an ad, while there is one.
  bool OffersRefreshForAd() const { return m_definition->m_hasBoardRefreshAd && !m_adFailed; }
  RewardedAdType RefreshAdType() const { return m_definition->m_refreshAdType; }
  void InvokeAdRefresh();

  void Update();
  const Ref<RefreshCyclePlacementFeatureDefinitionStateDTO>& state() const { return m_state; }
  void load(const Ref<RefreshCyclePlacementFeatureDefinitionStateDTO>& state);

 private:
  void setLastRefresh(DateTime time);
  void refresh();
  void refreshEarly();

  const Ref<const RefreshCyclePlacementFeatureDefinition> m_definition;
  AbstractStorePlacement& m_placement;
  const DateTime m_refreshCycleStart;
  Ref<RefreshCyclePlacementFeatureDefinitionStateDTO> m_state;
  bool m_adFailed = false;  // the last one; no other is offered until the next start
};

}  // namespace mirrowen
