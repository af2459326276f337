#include "meta/story/ComponentTypes.h"

#include "meta/hud/RewardImageDisplay.h"
#include "meta/story/PlayerLevelUpPopup.h"
#include "meta/story/StoryCustomerPopups.h"
#include "meta/story/StoryTaskPopup.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

std::span<const ComponentType* const> storyTypes() {
  static constexpr const ComponentType* types[] = {&AssetImage::Type,
                                                   &RewardImageDisplay::Type,
                                                   &RewardsPanel::Type,
                                                   &PlayerLevelUpPopup::Type,
                                                   &TaskTimelineCell::Type,
                                                   &StoryTaskPopup::Type,
                                                   &StoryCustomerIntroPopup::Type,
                                                   &StoryCustomerReceivedPopup::Type,
                                                   &StoryEndOfContentPopup::Type};
  return types;
}

}  // namespace mirrowen
