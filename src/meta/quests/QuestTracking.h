#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class ILiveOpEvent;
class Quest;

// What is told about quests; the contexts are those of QuestEventContext.

// Of an event.
void trackQuest(const Quest& quest, const char* context, const ILiveOpEvent& event);
// Of the day, while they are on its list; nothing for none.
void trackDailyQuests(const std::vector<Ref<Quest>>& quests, const char* context);

}  // namespace mirrowen
