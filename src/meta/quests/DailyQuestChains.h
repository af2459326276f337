#pragma once

#include <cstdint>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class DailyQuestChainDefinition;
class DailyQuestDto;
class LiveOpRunningCondition;
class QuestDefinition;
class RandomNumberGenerator;

// What a chain gives for a day: one of its quests by chance, and again as often as the chain says, with
// higher targets. While an event runs that has a quest in the chain, and for another day at least, that quest
// comes alone. Empty, with an error in the log, for a chain without quests.
std::vector<Ref<DailyQuestDto>> DrawDailyQuests(const DailyQuestChainDefinition& chain,
                                                int32_t day,
                                                RandomNumberGenerator& random);

// The event that the quest belongs to; null for most.
const LiveOpRunningCondition* EventOf(const QuestDefinition& quest);

}  // namespace mirrowen
