#include "meta/tipjar/MetaTipJarTask.h"

#include "content/data/shops/TipJarDefinition.h"
#include "economy/CurrencyManager.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "meta/tipjar/TipJarManager.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static CurrencyStat* tipsInJar() {
  return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::TipJarPoints);
}

static bool isOn() {
  return TipJarManager::definition() && FeatureModel::IsFeatureActive(GameFeature::Store_TipJar);
}

// All of it is on the device.
static bool isAllThere() {
  const TipJarDefinition& jar = *TipJarManager::definition();
  if (IsMissingAssets(jar)) Log::Message("Tip jar " + jar.id() + " requires package download.");
  return RequireAssets(jar);
}

void MetaTipJarTask::Enter() {
  Injection::Need<TimersManager>().onTick.add(*this, [this] { OnTimerTick(); });
  if (CurrencyStat* stat = tipsInJar()) {
    stat->changeCallback.add(*this, [](StatValue&, float, float) { CheckMilestoneReached(); });
  }
  auto& jar = Injection::Need<TipJarManager>();
  if (!isOn() || jar.status() == TipJarStatus::Unavailable) return;
  // While part of it is still on its way, the jar stands as it is.
  if (isAllThere()) jar.SetupTipJarStatus();
}

void MetaTipJarTask::OnTimerTick() {
  if (!isOn()) return;
  auto& jar = Injection::Need<TipJarManager>();
  if (jar.status() == TipJarStatus::Cooldown) jar.TryEndCooldown();
  if (jar.status() == TipJarStatus::Full) jar.TryStartHibernation();
  if (jar.status() == TipJarStatus::Hibernation) jar.TryEndHibernation();
  if (jar.status() != TipJarStatus::Unavailable) return;
  // It has time. What else the player is told may bring a new level, which has none.
  auto& priorities = Injection::Need<MetaPriorityManager>();
  if (!priorities.MayTell(2)) return;
  priorities.WhenQuiet(*this, 0, MetaIdleFlags::Idle, [&jar] {
    if (isOn() && jar.status() == TipJarStatus::Unavailable && isAllThere()) jar.SetupTipJarStatus();
  });
}

// Not while tips are still on their way to it.
void MetaTipJarTask::CheckMilestoneReached() {
  auto& jar = Injection::Need<TipJarManager>();
  // The player sees how long a full one waits.
  if (jar.status() == TipJarStatus::Full) jar.TryStartHibernation();
  if (jar.IsInProgress() && !tipsInJar()->IsLocked() && jar.GetReachedMilestone()) jar.ShowTipJarBuyPopup();
}

}  // namespace mirrowen
