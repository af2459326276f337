/*
 * Ties what is shown on an event's board, and on buttons leading there, to the state of the event.
 * Each view works out its state in Refresh. The bank button uses sectionOf both to decide whether
 * it is there and to find where a tap leads, and the info button does the same with InfoPopupOf.
 * Taps look everything up again instead of relying on the last refresh, as offers and phases
 * change in between.
 */
#include "liveops/screens/LiveOpBoardButtons.h"

#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "content/data/liveops/LiveOpEventComponents.h"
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
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "ui/localisation/LocTextField.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpBoardBankButton, LiveOpView, (), (OnClicked))
SCREEN_TYPE(LiveOpBoardTriggerInfoPopupButton, LiveOpView, (), (OnButtonClicked))
COMPONENT_TYPE(LiveOpWayToBoardText, LiveOpView, (m_there, m_toPrize))

void LiveOpWayToBoardText::Refresh() {
  auto* text = object().find<LocTextField>();
  if (!text || !liveOp()) return;
  // The text set in the scene is kept before it is first overwritten below. Without the test, a
  // later refresh would take m_there or m_toPrize for the original.
  if (m_elsewhere.m_id.empty()) m_elsewhere = text->m_locText;
  const auto* open = Injection::Get<IGridHandler>();
  // A grid that isn't shown counts as no board, even if it still has one.
  const IBoardManager* board = open && open->isShown() ? open->boardManager() : nullptr;
  const bool isThere = board && board->boardId() == BoardOf(liveOp());
  const auto* goals = feature<IRewardBehaviourLiveOpFeature>();
  const ILiveOpGoal* goal = goals ? goals->GetActiveGoal() : nullptr;
  const bool doesPrizeWait = goal && goal->IsCompleted() && !goal->HasRewardBeenCollected();
  // A waiting prize goes before being there, and that before the original text. Without a text for
  // the prize, the choice falls to the other two.
  text->m_locText = doesPrizeWait && !m_toPrize.m_id.empty() ? m_toPrize : isThere ? m_there : m_elsewhere;
  text->UpdateText();
}

// The bank's section with the first product of the event; null while that isn't on offer.
static const AbstractStorePlacementDefinition* sectionOf(const ILiveOpEvent* event) {
  // Follows one path only: the first presentation rule, its first product, and the bank's offer
  // for that. Later rules and products aren't tried if a step yields nothing, so their order in
  // the content matters.
  const auto* offers =
      event ? event->eventDefinition().TryGetLogicFeatureDefinition<LiveOpMonetisationFeatureDefinition>()
            : nullptr;
  const auto* rule =
      offers && !offers->m_presentationRules.empty() ? offers->m_presentationRules.front().value() : nullptr;
  const auto products = rule ? rule->GetChildProducts() : std::vector<AbstractStoreProductDefinition*>();
  const auto* first = products.empty() ? nullptr : dynamic_cast<StoreProductDefinition*>(products.front());
  const auto* bank = Injection::Get<IBank>();
  const IStoreProduct* offered = bank && first ? bank->GetProduct(*first) : nullptr;
  // The content alone isn't enough: the bank has to know the product, and it has to be active now.
  if (!offered || !offered->IsActive()) return nullptr;
  for (const Ref<AbstractStoreProductFeatureDefinition>& feature : first->GetFeatures()) {
    const auto* cell = dynamic_cast<const SectionCellProductFeatureDefinition*>(feature.get());
    // The first section cell decides, even if its placement is null.
    if (cell) return cell->m_placement.value();
  }
  return nullptr;
}

void LiveOpBoardBankButton::Refresh() {
  object().setActive(sectionOf(liveOp()));
  // Listens even when the button has just been switched off, so that a product that comes on offer
  // later can bring it back.
  if (auto* bank = Injection::Get<IBank>()) bank->onProductsChanged.set(*this, [this] { Refresh(); });
}

void LiveOpBoardBankButton::OnClicked() {
  // The offer may have ended since the last refresh; then the tap does nothing.
  const AbstractStorePlacementDefinition* section = sectionOf(liveOp());
  auto* bank = Injection::Get<IBank>();
  if (bank && section) bank->ShowBank(section->id());
}

// That of the event as a whole, or else that of its board or its ranking.
Guid InfoPopupOf(const ILiveOpEvent& event) {
  // Comes before the look at the phase, so a popup of the event as a whole counts in every phase.
  // Once there is such a component its result is final, even an empty one.
  if (const auto* ofEvent = event.eventDefinition().GetComponent<InfoPopupLiveopComponent>())
    return skinnedAsset(ofEvent->m_skinnedInfoPopup);
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  // The popups of a board or a ranking hang on the assets of the running phase; before and after
  // it there are none.
  if (!phase || phase->phaseId() != LiveOpPhaseId::Running) return {};
  const AbstractLiveOpExtraAssets* assets = phase->definition().m_extraPhaseAssets.get();
  if (const auto* board = dynamic_cast<const BoardRunningPhaseAssets*>(assets))
    return assetGuid(board->m_infoPopup);
  if (const auto* ranking = dynamic_cast<const LeaderboardRunningPhaseAssets*>(assets))
    return assetGuid(ranking->m_infoPopup);
  const auto* skinned = dynamic_cast<const LeaderboardRunningPhaseSkinnedAssets*>(assets);
  // Any other kind of assets, or none at all, ends here with an empty Guid.
  return skinned ? assetGuid(Ref(skinned->m_infoPopup.AssetWrapper())) : Guid();
}

void ShowInfoPopup(const ILiveOpEvent& event) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const Guid popup = InfoPopupOf(event);
  if (!popups || popup.empty()) return;
  // The callback holds the phase weakly and not the event, since the phase may be gone by the time
  // the popup is there. Then, or if there was no current phase to begin with, a popup that needs
  // one is closed. Other kinds of popup are left as they are.
  popups->ShowPopup<PopupBase>(
      popup, [phase = Weak(dynamic_cast<AbstractLiveOpPhase*>(event.GetCurrentPhase()))](PopupBase& shown) {
        auto* told = dynamic_cast<AbstractLiveOpPhasePopup*>(&shown);
        if (told) phase ? told->Initialise(*phase) : told->Close();
      });
}

void LiveOpBoardTriggerInfoPopupButton::Refresh() {
  object().setActive(liveOp() && !InfoPopupOf(*liveOp()).empty());
}

void LiveOpBoardTriggerInfoPopupButton::OnButtonClicked() {
  if (liveOp()) ShowInfoPopup(*liveOp());
}

}  // namespace mirrowen
