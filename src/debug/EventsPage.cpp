#include "content/data/liveops/LiveOpEventDefinition.h"
#include "debug/DebugOptions.h"
#include "engine/EnumNames.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"

namespace mirrowen {

// `say lanternSeasonScore 200` in a script of touches earns as many points.
static void show(DebugPage& page, const Ref<LiveOpEvent>& event) {
  const std::string name = event->eventDefinition().m_Id;
  AbstractLiveOpPhase* phase = event->GetCurrentPhase();
  page.heading(name);
  page.show("Ends", toIsoText(event->GetEndDate()));
  if (phase) page.show("Phase", std::string(enumName<LiveOpPhaseId>(int32_t(phase->phaseId()))));
  page.action(name + "NextPhase", [phase = Weak(phase)] {
    if (phase) phase->Complete();
  });
  auto* goals = event->TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
  if (ILiveOpFeatureGoalProvider* provider = goals ? goals->CurrentGoalProvider() : nullptr) {
    page.show("Progress", provider->GetProgressString(0));
    page.number(name + "Score", 0, [event, provider](int64_t points) { provider->AddProgress(points); });
  }
  auto* season = event->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  if (!season) return;
  page.flag(name + "Pass", season->hasPremiumPass(), [event, season](bool isBought) {
    isBought ? season->SetPremiumPassBought() : season->Debug_RemovePremiumPass();
  });
}

void eventsPage(DebugPage& page) {
  const auto* liveOps = Injection::Get<LiveOpsManager>();
  if (!liveOps) return;
  for (const Ref<LiveOpEvent>& event : liveOps->runningEvents()) show(page, event);
}

}  // namespace mirrowen
