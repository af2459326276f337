/*
 * Lists the component types of the quest screens and displays, so that they can be registered
 * together.
 */
#include "meta/quests/ComponentTypes.h"

#include "meta/quests/DailyQuestScreens.h"
#include "meta/quests/QuestDisplays.h"

namespace mirrowen {

std::span<const ComponentType* const> questTypes() {
  // Static, because the returned span only points at this array and has to stay valid after the
  // call. It holds addresses and reads none of the types, so it doesn't matter which of them has
  // been initialised yet.
  static constexpr const ComponentType* types[] = {&BaseQuestTargetDisplay::Type,
                                                   &CurrencyQuestTargetDisplay::Type,
                                                   &DailyQuestCell::Type,
                                                   &DailyQuestMilestoneCell::Type,
                                                   &DailyQuestMissedRewardsPopup::Type,
                                                   &DailyQuestPopup::Type,
                                                   &GameEntityQuestTargetDisplay::Type,
                                                   &MergePathQuestTargetDisplay::Type,
                                                   &MetaHudDailyQuestButton::Type,
                                                   &QuestFeedbackCell::Type,
                                                   &QuestTargetPlaceholder::Type};
  return types;
}

}  // namespace mirrowen
