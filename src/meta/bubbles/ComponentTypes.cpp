/*
 * Gives the component types of the bubble controllers as one list in static storage, so the
 * returned span never dangles.
 */
#include "meta/bubbles/ComponentTypes.h"

#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/bubbles/MapProgressionBubbleController.h"

namespace mirrowen {

std::span<const ComponentType* const> bubbleTypes() {
  static constexpr const ComponentType* types[] = {
      &BubbleController::Type,
      &MapPendingMetaRewardBubbleController::Type,
      &MapProgressionBubbleController::Type,
  };
  return types;
}

}  // namespace mirrowen
