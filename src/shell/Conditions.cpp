/*
 * Fills the one shared DataConditionalResolver with the conditions of each room.
 */
#include "shell/Conditions.h"

#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

void addConditionsOfAllRooms() {
  // A static in a function is initialised by the first call alone, even among several threads, so
  // later calls add nothing twice.
  static const bool added = [] {
    DataConditionalResolver& resolver = DataConditionalResolver::Instance();
    addAnalyticsConditions(resolver);
    addBoardAndOrderConditions(resolver);
    addContentConditions(resolver);
    addLeaderboardConditions(resolver);
    addLiveOpConditions(resolver);
    addMetaConditions(resolver);
    addPlayerConditions(resolver);
    addStoreConditions(resolver);
    addStoreSpendOverTime(resolver);
    return true;
  }();
  (void)added;
}

}  // namespace mirrowen
