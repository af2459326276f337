#include "liveops/features/FeedbackCellLiveOpFeature.h"

#include "board/grid/GridHandlerManager.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static bool isOnBoard() {
  const auto* boards = Injection::Get<GridHandlerManager>();
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  return boards && boards->isShown() && !(popups && popups->HasAnyActivePopups());
}

void FeedbackCellLiveOpFeature::Initialize() {
  m_goalProvider = m_event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  if (!m_goalProvider) Log::Error("Missing ILiveOpFeatureGoalProvider");
}

void FeedbackCellLiveOpFeature::Activate() {
  if (!m_goalProvider) return;
  m_goalProvider->onGoalProgress.add(m_whileActive, [this](ILiveOpGoal* goal) {
    if ((goal && goal->HasRewardBeenCollected()) || (definition().m_doNotShowInCore && isOnBoard())) return;
    auto* notes = Injection::Get<AbstractFeedbackCellController>();
    if (notes) notes->Notify(*this);
  });
}

Guid FeedbackCellLiveOpFeature::GetCellTemplate() const {
  const SkinAssetReference& onBoard = definition().m_skinNotificationCellIconCorePrefab;
  const SkinAssetReference& cell =
      onBoard.hasReference() && isOnBoard() ? onBoard : definition().m_skinNotificationCellIconPrefab;
  return assetGuid(Ref(cell.AssetWrapper()));
}

}  // namespace mirrowen
