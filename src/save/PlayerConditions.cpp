/*
 * Answers whether conditions in the game's data hold for the player. addPlayerConditions() ties
 * each condition type to a function or lambda, which finds what it needs through Injection or the
 * service manager at the time of the call and compares it with the condition's value. Level and
 * story ask the progression manager first and fall back on the player model while there is none.
 * Where the source of an answer is missing, the condition is false.
 */
#include "content/data/conditions/PlayerConditions.h"

#include <charconv>

#include "content/data/shared/FeatureDefinition.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/IProgressionManager.h"
#include "save/IPlayerModel.h"
#include "save/IdentityLinkageModel.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "services/IAuthenticationService.h"
#include "services/IServiceManager.h"
#include "services/PlayerTraitKeys.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "state/progression/ProgressionNode.h"

namespace mirrowen {

// Looked up for each call instead of being kept, since conditions may be asked before there is a
// player model.
static const IPlayerModel* findPlayer() { return Injection::Get<IPlayerModel>(); }

static bool resolveLevel(const PlayerLevelCondition& condition) {
  if (const auto* progression = Injection::Get<IProgressionManager>()) {
    const ProgressionNode* level = progression->currentPlayerLevel();
    // The node's index is compared, not the level as IPlayerModel counts it.
    return level &&
           ConditionComparisonUtil::ResolveInt(condition.m_compare, condition.m_playerLevel, level->index);
  }
  const IPlayerModel* player = findPlayer();
  if (!player) {
    Log::MessageRelease("PlayerModel is null in PlayerLevelCondition");
    return false;
  }
  // CurrentPlayerLevel() begins at 1, so one is taken off to compare on the same scale as the
  // node's index above: level 5 is compared as 4. A level of 0 would give -1 and is refused.
  const int32_t level = player->CurrentPlayerLevel() - 1;
  return level >= 0 &&
         ConditionComparisonUtil::ResolveInt(condition.m_compare, condition.m_playerLevel, level);
}

static bool parseNumber(std::string_view text, int32_t& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must fill the whole text: "5" passes, while "5a", an empty text and a number too
  // large for int32_t fail.
  return error == std::errc() && end == text.data() + text.size();
}

// Two addresses with the same goal are ordered by task. The task stays 0 when the address names
// only a goal.
struct StoryAddress {
  int32_t goal = 0, task = 0;
};

// "3.5", "3.Intro" or "3.Outro".
static bool TrySplitProgression(const std::string& text, StoryAddress& address) {
  if (text.empty()) {
    Log::Warning("Could not parse null or empty progression string - Too early in the flow?");
    return false;
  }
  const size_t dot = text.find('.');
  const std::string goal = text.substr(0, dot);
  if (!parseNumber(goal, address.goal)) {
    Log::Error("Unexpected value " + goal + " in story progression string day");
    return false;
  }
  // "3" alone is valid and means goal 3 with task 0, the same as "3.Intro".
  if (dot == text.npos) return true;
  // Takes the part up to a second dot, if there is one: in "3.5.1" the dots are at 1 and 3, which
  // gives a length of 3 - 1 - 1 = 1 and the task "5". What follows is ignored.
  const std::string task = text.substr(dot + 1, text.find('.', dot + 1) - dot - 1);
  if (parseNumber(task, address.task)) return true;
  const std::string name = lowerCase(task);
  if (name != "intro" && name != "outro") {
    Log::Error("Unexpected value " + task + " in story progression string task");
    return false;
  }
  // As numbers the two names sort around the tasks: "Intro" before task 1 and "Outro" after each
  // task below 99.
  address.task = name == "intro" ? 0 : 99;
  return true;
}

// For the time before the story itself is there.
static bool resolveSavedStory(const StoryProgressionCondition& condition) {
  const IPlayerModel* player = findPlayer();
  if (!player) {
    Log::MessageRelease("PlayerModel is null in StoryProgressionCondition");
    return false;
  }
  StoryAddress asked, reached;
  if (!TrySplitProgression(condition.m_storyProgression, asked)) {
    Log::MessageRelease("Could not parse progression condition string");
    return false;
  }
  if (!TrySplitProgression(player->CurrentStoryAddress(), reached)) {
    Log::MessageRelease("Could not parse player progression string");
    return false;
  }
  // Tasks count only within the same goal. Asked for "3.5" with "4.2" reached, 3 is compared with
  // 4 and the tasks are left out; with "3.Outro" reached, 5 is compared with 99.
  return reached.goal == asked.goal
             ? ConditionComparisonUtil::ResolveInt(condition.m_compare, asked.task, reached.task)
             : ConditionComparisonUtil::ResolveInt(condition.m_compare, asked.goal, reached.goal);
}

static bool resolveStory(const StoryProgressionCondition& condition) {
  const auto* progression = Injection::Get<IProgressionManager>();
  if (!progression) return resolveSavedStory(condition);
  const ProgressionNode* reached = progression->currentStoryNode();
  // Without a node the answer is false. At the end of the path it is true, whatever address and
  // comparison the condition has.
  if (!reached || reached->isEndOfPath()) return reached;
  const ProgressionNode* asked = progression->GetStoryNodeFromAddress(condition.m_storyProgression);
  // An address that the progression doesn't know makes the condition false. The path index is a
  // single number for each node, so goal and task need no separate comparison here.
  return asked &&
         ConditionComparisonUtil::ResolveInt(condition.m_compare, asked->pathIndex, reached->pathIndex);
}

template <class Condition>
static bool resolveDays(const Condition& condition, const char* trait) {
  const auto* player = Injection::Get<PlayerModel>();
  // The inequality of two bools turns the result round when m_negateLogic is set: a comparison
  // that holds then gives false. A missing player gives false either way, since the negation
  // applies only to the comparison.
  return player && ConditionComparisonUtil::ResolveInt(
                       condition.m_compare, condition.m_days, player->segmentation.traits.GetInt(trait)) !=
                       condition.m_negateLogic;
}

static bool resolveValueToDate(const PlayerValueToDateCondition& condition) {
  const auto* player = Injection::Get<PlayerModel>();
  if (!player) return false;
  const int32_t cents = player->segmentation.traits.GetInt(PlayerTraitKeys::RealMoneySpendAmountUSD);
  // A negative amount is raised to 0 before the cast; otherwise -1 would become 4294967295 and
  // pass for a huge sum.
  return ConditionComparisonUtil::ResolveUInt(
      condition.m_compare, condition.m_valueInUsdCents, uint32_t(std::max(cents, 0)));
}

static bool resolveLastSession(const PlayerTimeSinceLastSession& condition) {
  const auto* authentication = IServiceManager::Find<IAuthenticationService>();
  const auto lastLogin = authentication ? authentication->lastLoggedInAt() : std::nullopt;
  // With no known login both comparisons are false, so one is not simply the opposite of the
  // other.
  if (!lastLogin) return false;
  const DateTime now = TimeUtil::now();
  switch (condition.m_compare) {
    case DurationConditionComparison::AfterTimeSpan:
      // If it is 12:00 and m_time is two hours, a login at 11:00 meets AfterTimeSpan and one at
      // 9:00 meets BeforeTimeSpan. One at exactly 10:00 meets both.
      return *lastLogin >= now - condition.m_time;
    case DurationConditionComparison::BeforeTimeSpan:
      return *lastLogin <= now - condition.m_time;
  }
  // Reached when the data holds a comparison other than these two.
  return false;
}

static bool resolveFeature(const FeatureCondition& condition) {
  const FeatureDefinition* feature = condition.m_Feature.value();
  if (!feature) {
    Log::Message("Passed a null feature in the FeatureCondition. Returning false");
    return false;
  }
  // Compares two bools: with Active the feature has to be active, with another logic value it has
  // to be inactive.
  return FeatureModel::IsFeatureActive(feature) == (condition.m_logic == FeatureConditionLogic::Active);
}

static bool resolveIdentity(const IdentityLinkedCondition& condition) {
  const auto* identity = Injection::Get<IdentityLinkageModel>();
  if (!identity) return false;
  const IdentityLinkageState state = identity->state;
  switch (condition.m_logic) {
    case IdentityLinkedConditionLogic::NotLinked:
      // Both states count as not linked. A state that neither case names makes both conditions
      // false.
      return state == IdentityLinkageState::None || state == IdentityLinkageState::IdentityNotLinked;
    case IdentityLinkedConditionLogic::Linked:
      return state == IdentityLinkageState::IdentityLinked;
  }
  return false;
}

void addPlayerConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<PlayerLevelCondition>(resolveLevel);
  resolver.AddResolver<StoryProgressionCondition>(resolveStory);
  resolver.AddResolver<NewPlayerCondition>([](const NewPlayerCondition&) {
    const IPlayerModel* player = findPlayer();
    return player && player->IsNewPlayer();
  });
  resolver.AddResolver<PlayerInstallVersionCondition>([](const PlayerInstallVersionCondition& condition) {
    const IPlayerModel* player = findPlayer();
    return player && ConditionComparisonUtil::ResolveVersion(
                         condition.m_compare, player->InstallVersion(), condition.m_installVersion);
  });
  resolver.AddResolver<PlayerDaysSinceInstallCondition>([](const PlayerDaysSinceInstallCondition& condition) {
    // A resolver gets nothing but its condition, so the lambda adds the trait that resolveDays()
    // is to read. The payment condition below shares that function in the same way.
    return resolveDays(condition, PlayerTraitKeys::DaysSinceInstall);
  });
  resolver.AddResolver<PlayerDaysSincePaymentCondition>([](const PlayerDaysSincePaymentCondition& condition) {
    return resolveDays(condition, PlayerTraitKeys::DaysSinceSpendingRealMoney);
  });
  resolver.AddResolver<PlayerValueToDateCondition>(resolveValueToDate);
  resolver.AddResolver<PlayerTimeSinceLastSession>(resolveLastSession);
  resolver.AddResolver<FeatureCondition>(resolveFeature);
  resolver.AddResolver<IdentityLinkedCondition>(resolveIdentity);
}

}  // namespace mirrowen
