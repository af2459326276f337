/*
 * Draws the quest records that a chain gives for one day. Quests are first sorted into those of a
 * running event and the others; one is picked by chance and written into records along with its
 * rewards. An event's quest comes alone, another one is repeated for each synchronised entry of
 * the chain. All chance comes from the caller's generator, so adding or moving a draw changes the
 * results that follow.
 */
#include "meta/quests/DailyQuestChains.h"

#include <algorithm>

#include "content/data/conditions/LiveOpConditions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/RandomNumberGenerator.h"
#include "save/records/player/QuestSaveRecords.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// The first such condition counts. A null entry fails the cast and is passed over.
const LiveOpRunningCondition* EventOf(const QuestDefinition& quest) {
  for (const Ref<DataCondition>& condition : quest.m_startConditions) {
    if (const auto* event = dynamic_cast<const LiveOpRunningCondition*>(condition.get())) return event;
  }
  return nullptr;
}

static bool hasADayLeft(const LiveOpRunningCondition& condition) {
  const auto& conditions = DataConditionalResolver::Instance();
  const auto end = conditions.GetEndTime(condition, {});
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  // An event without an end has time enough. With 24 hours left it still counts, with 23 it
  // doesn't.
  return conditions.Resolve(condition) && (!end || *end - now >= TimeSpan::fromDays(1));
}

// Null where content names something else than a daily quest.
using Quests = std::vector<const DailyQuestDefinition*>;

// Null for an empty list, but also when the drawn entry itself is null, so callers check the
// result in both cases.
static const DailyQuestDefinition* drawOne(const Quests& quests, RandomNumberGenerator& random) {
  return quests.empty() ? nullptr : quests[size_t(random.GetInt(int32_t(quests.size())))];
}

static Ref<DailyQuestDto> record(const DailyQuestDefinition& quest,
                                 int32_t day,
                                 float targetMultiplier,
                                 RandomNumberGenerator& random) {
  const auto record = make<DailyQuestDto>();
  record->m_questId = CmsId(quest);
  record->m_daySet = day;
  record->m_targetMultiplier = targetMultiplier;
  if (quest.m_rewards) record->m_rewards = quest.m_rewards->m_rewardItems;
  if (quest.m_randomisedRewards.empty()) return record;
  // Two draws: first a bundle, then one item in it. That same item is added as often as the amount
  // says, so an amount of 3 gives one item three times and not three different ones.
  const int32_t drawn = random.GetInt(int32_t(quest.m_randomisedRewards.size()));
  const RewardDefinition* bundle = quest.m_randomisedRewards[size_t(drawn)].value();
  if (!bundle || bundle->m_rewardItems.empty()) return record;
  const auto& item = bundle->m_rewardItems[size_t(random.GetInt(int32_t(bundle->m_rewardItems.size())))];
  for (int32_t i = 0; i < quest.m_randomRewardAmount; ++i) record->m_rewards.push_back(item);
  return record;
}

std::vector<Ref<DailyQuestDto>> DrawDailyQuests(const DailyQuestChainDefinition& chain,
                                                int32_t day,
                                                RandomNumberGenerator& random) {
  Quests ofEvents, others;
  for (const QuestList* list : ExtractValues(chain.m_questLists)) {
    if (!list || list->m_questList.empty()) {
      Log::Error((list ? list->id() : chain.id()) + " has no valid definitions");
      continue;
    }
    for (const QuestDefinition* quest : ExtractValues(list->m_questList)) {
      const auto* event = quest ? EventOf(*quest) : nullptr;
      // A quest whose event is over or ends too soon is dropped, not put among the others. Entries
      // that are null or of another type stay in the lists as null and are dealt with after the
      // draw.
      if (event && !hasADayLeft(*event)) continue;
      (event ? ofEvents : others).push_back(dynamic_cast<const DailyQuestDefinition*>(quest));
    }
  }

  std::vector<Ref<DailyQuestDto>> drawn;
  if (const DailyQuestDefinition* quest = drawOne(ofEvents, random)) {
    drawn.push_back(record(*quest, day, 1, random));
  } else {
    quest = drawOne(others, random);
    // Chance may have hit a null entry while good ones remain, so the first good one is taken. The
    // result is empty only when there is none.
    if (!quest) {
      Log::Error("A Quest Chain can produce null Quests!");
      const auto first = std::ranges::find_if(others, [](const auto* other) { return other != nullptr; });
      if (first == others.end()) return drawn;
      quest = *first;
    }
    drawn.push_back(record(*quest, day, 1, random));
    for (const Ref<ChainedQuestDefinition>& chained : chain.m_chainedQuests) {
      const auto* again = dynamic_cast<const SynchronisedQuest*>(chained.get());
      // The same quest with another multiplier: two such entries make three records in all. Each
      // call draws its random reward anew.
      if (again) drawn.push_back(record(*quest, day, again->m_multiplier, random));
    }
    for (const Ref<DailyQuestDto>& quest : drawn)
      quest->m_giveOnCompletion = chain.m_giveRewardOnDayCompletion;
  }
  // Both branches have added a record by now or returned. Only the first one carries the chain,
  // which is enough to replace an event's quest later, as that comes alone.
  drawn[0]->m_parentChainID = CmsId(chain);
  return drawn;
}

}  // namespace mirrowen
