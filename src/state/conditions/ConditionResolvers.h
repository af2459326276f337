#pragma once

namespace mirrowen {

class DataConditionalResolver;

// How the kinds of condition are answered. Each room answers those that it knows.
void addAnalyticsConditions(DataConditionalResolver& resolver);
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
