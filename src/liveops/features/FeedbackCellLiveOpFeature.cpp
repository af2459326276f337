/*
 * Watches the goals of an event and asks for a small note when one of them makes progress.
 * Initialize() collects the goal providers, Activate() listens to them for as long as the event is
 * active, and whoever draws the note asks back for the goal and the cell template.
 */
#include "liveops/features/FeedbackCellLiveOpFeature.h"

#include "board/grid/GridHandlerManager.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/GoalListFeatures.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static bool isOnBoard() {
  const auto* boards = Injection::Get<GridHandlerManager>();
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  // A board that is covered by a popup doesn't count, so notes may then appear even if they are
  // unwanted on the board.
  return boards && boards->isShown() && !(popups && popups->HasAnyActivePopups());
}

void FeedbackCellLiveOpFeature::Initialize() {
  auto* const provider = m_event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  auto* const bonusBank = m_event.TryGetFeatureProcessor<BonusBankRewardTiersLiveOpFeature>();
  if (!provider) return Log::Error("Missing ILiveOpFeatureGoalProvider");
  m_goalProviders = {provider};
  // The first provider found can be the bonus bank itself; listed twice, it would send two notes
  // for one step.
  if (bonusBank && bonusBank != provider) m_goalProviders.push_back(bonusBank);
}

void FeedbackCellLiveOpFeature::Activate() {
  for (ILiveOpFeatureGoalProvider* provider : m_goalProviders) {
    provider->onGoalProgress.add(m_whileActive, [this](ILiveOpGoal* goal) {
      if (!goal || goal->HasRewardBeenCollected() || (definition().m_doNotShowInCore && isOnBoard())) return;
      auto* notes = Injection::Get<AbstractFeedbackCellController>();
      if (notes) notes->Notify(*this);
    });
  }
}

ILiveOpGoal* FeedbackCellLiveOpFeature::goal() const {
  for (const ILiveOpFeatureGoalProvider* provider : m_goalProviders) {
    if (ILiveOpGoal* goal = provider->CurrentGoal()) return goal;
  }
  return nullptr;
}

Guid FeedbackCellLiveOpFeature::GetCellTemplate() const {
  const SkinAssetReference& onBoard = definition().m_skinNotificationCellIconCorePrefab;
  // Decided at the moment of the call. Without a reference of its own for the board, the general
  // cell is used there too.
  const SkinAssetReference& cell =
      onBoard.hasReference() && isOnBoard() ? onBoard : definition().m_skinNotificationCellIconPrefab;
  return assetGuid(Ref(cell.AssetWrapper()));
}

}  // namespace mirrowen
