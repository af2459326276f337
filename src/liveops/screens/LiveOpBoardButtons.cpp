#include "liveops/screens/LiveOpBoardButtons.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StorePlacements.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "store/IBank.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpBoardBankButton, LiveOpView, (), (OnClicked))
COMPONENT_TYPE(LiveOpBoardTriggerInfoPopupButton, LiveOpView, (), (OnButtonClicked))

// The bank's section with the first product of the event; null without one.
static const AbstractStorePlacementDefinition* sectionOf(const ILiveOpEvent* event) {
  const auto* offers =
      event ? event->eventDefinition().TryGetLogicFeatureDefinition<LiveOpMonetisationFeatureDefinition>()
            : nullptr;
  const auto* rule =
      offers && !offers->m_presentationRules.empty() ? offers->m_presentationRules.front().value() : nullptr;
  const auto products = rule ? rule->GetChildProducts() : std::vector<AbstractStoreProductDefinition*>();
  const auto* first = products.empty() ? nullptr : dynamic_cast<StoreProductDefinition*>(products.front());
  if (!first) return nullptr;
  for (const Ref<AbstractStoreProductFeatureDefinition>& feature : first->GetFeatures()) {
    const auto* cell = dynamic_cast<const SectionCellProductFeatureDefinition*>(feature.get());
    if (cell) return cell->m_placement.value();
  }
  return nullptr;
}

void LiveOpBoardBankButton::Refresh() { object().setActive(sectionOf(liveOp())); }

void LiveOpBoardBankButton::OnClicked() {
  const AbstractStorePlacementDefinition* section = sectionOf(liveOp());
  auto* bank = Injection::Get<IBank>();
  if (bank && section) bank->ShowBank(section->id());
}

static VeskAssetReferenceWrapper* infoPopupOf(const ILiveOpEvent* event) {
  const ILiveOpPhase* phase = event ? event->GetCurrentPhase() : nullptr;
  const auto* assets =
      phase && phase->phaseId() == LiveOpPhaseId::Running
          ? dynamic_cast<const BoardRunningPhaseAssets*>(phase->definition().m_extraPhaseAssets.get())
          : nullptr;
  return assets ? assets->m_infoPopup.get() : nullptr;
}

void LiveOpBoardTriggerInfoPopupButton::Refresh() { object().setActive(infoPopupOf(liveOp())); }

void LiveOpBoardTriggerInfoPopupButton::OnButtonClicked() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  VeskAssetReferenceWrapper* popup = infoPopupOf(liveOp());
  if (popups && popup) popups->ShowPopup(assetGuid(Ref(popup)));
}

}  // namespace mirrowen
