#pragma once

namespace mirrowen {

class DataConditionalResolver;

// How the kinds of condition are answered, one function for each file of records in content/data/conditions/.
void addBoardAndOrderConditions(DataConditionalResolver& resolver);
void addContentConditions(DataConditionalResolver& resolver);
void addDateConditions(DataConditionalResolver& resolver);
void addDeviceConditions(DataConditionalResolver& resolver);
void addLeaderboardConditions(DataConditionalResolver& resolver);
void addLiveOpConditions(DataConditionalResolver& resolver);
void addMetaConditions(DataConditionalResolver& resolver);
void addPlayerConditions(DataConditionalResolver& resolver);
void addStoreConditions(DataConditionalResolver& resolver);
void addStoreSpendOverTime(DataConditionalResolver& resolver);

}  // namespace mirrowen
