/*
 * Lists the component types of the story's screens in one table, handed out as a view for whoever
 * registers or looks them up.
 */
#include "meta/story/ComponentTypes.h"

#include "meta/story/CustomItemShopCell.h"
#include "meta/story/PlayerLevelUpPopup.h"
#include "meta/story/StoryCustomerPopups.h"
#include "meta/story/StoryTaskPopup.h"

namespace mirrowen {

std::span<const ComponentType* const> storyTypes() {
  // Static, because the span only points at this array and doesn't own it; a local one would be
  // gone when the function returns.
  static constexpr const ComponentType* types[] = {&CustomItemShopCell::Type,
                                                   &PlayerLevelUpPopup::Type,
                                                   &TaskTimelineCell::Type,
                                                   &TaskTimelineCellStart::Type,
                                                   &StoryTaskPopup::Type,
                                                   &StoryCustomerIntroPopup::Type,
                                                   &StoryCustomerReceivedPopup::Type,
                                                   &StoryEndOfContentPopup::Type};
  return types;
}

}  // namespace mirrowen
