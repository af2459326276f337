/*
 * Answers what a story node is called, costs, brings and shows by casting the definition behind it
 * at the time of the call, so the nodes keep no copies of content. A node without fitting content
 * gives an empty, null or zero answer. Addresses are put together from saveId() up through the
 * parents, so they mean something once the timeline has numbered the nodes. The gate borrows its
 * identity from the node it stands for.
 */
#include "meta/story/StoryProgressionNodes.h"

#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/ProgressionResponders.h"
#include "economy/CurrencyManager.h"
#include "engine/Math.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/StoryProgressionTimeline.h"
#include "state/features/FeatureModel.h"
#include "state/progression/ProgressionFrameworkItemIndex.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

const IStoryProgressionDefinition* AbstractStoryProgressionNode::story() const {
  return dynamic_cast<const IStoryProgressionDefinition*>(definition.get());
}

std::string AbstractStoryProgressionNode::title() const {
  return story() && story()->title().hasReference() ? Loc::Translate(story()->title()) : std::string();
}

Rewards AbstractStoryProgressionNode::rewardItems() const {
  return story() ? story()->rewardItems() : Rewards();
}

CutsceneDefinition* AbstractStoryProgressionNode::cutscene() const {
  return story() ? story()->cutscene() : nullptr;
}

VeskAssetReferenceWrapper* AbstractStoryProgressionNode::icon() const {
  return story() ? story()->icon() : nullptr;
}

int32_t AbstractStoryProgressionNode::coinCost() const { return story() ? story()->coinCost() : 0; }

bool AbstractStoryProgressionNode::isBlocked() const {
  return std::ranges::any_of(blockingConditions,
                             [](const NodeBlockingCondition& condition) { return condition.isBlocked(); });
}

// A negative offset is taken off and a positive one is ignored: a value of 40 with an offset of
// -15 gives 25, with +15 it stays 40. Below zero, or without a stat, the result is 0.
static int32_t savedCoins() {
  const CurrencyStat* coins = CurrencyManager::Coins();
  return coins ? std::max(int32_t(std::lrint(coins->GetValue() + std::min(coins->GetOffsetValue(), 0.f))), 0)
               : 0;
}

bool AbstractStoryProgressionNode::isAffordable() const { return savedCoins() >= coinCost(); }

std::string AbstractStoryProgressionNode::savings() const {
  // The virtual price is used, so a multiplied price of the final day shows here too. Coins beyond
  // it are cut off: 55 coins for a price of 40 read "40/40".
  const int32_t cost = coinCost();
  return cost > 0 ? std::to_string(std::min(savedCoins(), cost)) + "/" + std::to_string(cost) : "";
}

StoryProgressionNodeAddress AbstractStoryProgressionNode::address() const {
  std::string text = saveId();
  // The walk stops before the root, the node without a parent, which has no place in an address.
  // Task 2 of day 3 begins as "2" and becomes "3.2"; the day itself stays "3".
  for (const ProgressionNode* above = ProgressionNode::parent; above && above->parent;
       above = above->parent) {
    text = static_cast<const AbstractStoryProgressionNode*>(above)->saveId() + "." + text;
  }
  return StoryProgressionNodeAddress(text);
}

int32_t AbstractStoryProgressionNode::gameDay() const {
  const auto* day = dynamic_cast<const GoalProgressionNode*>(ProgressionNode::parent);
  return day ? day->number : -1;
}

// The order of the children matters: an intro is found as the first child, an outro as the last.
GoalIntroProgressionNode* GoalProgressionNode::GetIntroNode() const {
  return children.empty() ? nullptr : dynamic_cast<GoalIntroProgressionNode*>(children.front());
}

GoalOutroProgressionNode* GoalProgressionNode::GetOutroNode() const {
  return children.empty() ? nullptr : dynamic_cast<GoalOutroProgressionNode*>(children.back());
}

std::vector<ProgressionResponderDefinition*> GoalProgressionNode::responderDefinitions() const {
  std::vector<ProgressionResponderDefinition*> responders;
  if (const auto* day = dynamic_cast<const StoryProgressionDayDefinition*>(definition.get())) {
    for (const Ref<ProgressionResponderDefinition>& responder : day->m_dayResponders) {
      responders.push_back(responder.get());
    }
  }
  return responders;
}

static const StoryProgressionDayItemDefinition* itemOf(const ProgressionNode& node) {
  return dynamic_cast<const StoryProgressionDayItemDefinition*>(node.definition.get());
}

GoalProgressionNode* IGoalChildNode::parent() const {
  // The field needs its class name here, because this method hides it.
  return dynamic_cast<GoalProgressionNode*>(ProgressionNode::parent);
}

CharacterDefinition* IGoalChildNode::referenceCharacter() const {
  return itemOf(*this) ? itemOf(*this)->m_referenceCharacter.value() : nullptr;
}

MapObjectDefinition* IGoalChildNode::referenceObject() const {
  return itemOf(*this) ? itemOf(*this)->m_referenceObject.value() : nullptr;
}

// What the cutscene says about its first command of that kind.
template <class Command, class Config>
static const Config* findConfig(const CutsceneDefinition* cutscene) {
  const CutsceneTemplateDefinition* choreography = cutscene ? cutscene->m_template.value() : nullptr;
  if (!choreography) return nullptr;
  for (const Ref<CutsceneTemplateStep>& step : choreography->m_steps) {
    if (!step) continue;
    for (const Ref<CutsceneTemplateCommand>& command : step->m_commands) {
      // The first command of the kind ends the search, even when its config is missing or of
      // another type, which gives null.
      if (dynamic_cast<const Command*>(command.get())) {
        return dynamic_cast<const Config*>(cutscene->GetConfig(*command));
      }
    }
  }
  return nullptr;
}

MapUpgradeDefinition* IGoalChildNode::upgrade() const {
  const auto* config = findConfig<CutsceneTemplateCommandUpgrade, CutsceneCommandConfigUpgrade>(cutscene());
  return config ? config->m_upgrade.value() : nullptr;
}

MapUpgradeOption* IGoalChildNode::upgradeVariant() const {
  const auto* config =
      findConfig<CutsceneTemplateCommandShopItemUpgradeVariant, CutsceneCommandConfigShopItemUpgradeVariant>(
          cutscene());
  return config ? config->GetMapUpgradeOption() : nullptr;
}

int32_t IGoalChildNode::costOfFinalDay() const {
  // The call is qualified to get the plain price. The virtual coinCost() of a task or an outro
  // would come back here without end.
  const int32_t cost = AbstractStoryProgressionNode::coinCost();
  const ContentDatabase* content = CMS::content();
  // With a gate at 5, days 1 to 4 keep their price. From day 5 on, while the feature is active, a
  // price of 40 with a multiplier of 1.5 becomes 60.
  if (!content || !content->m_config || gameDay() < EndOfContentManager::StoryContentGate() ||
      !FeatureModel::IsFeatureActive(GameFeature::EndOfContent_FinalDayCostMultiplier)) {
    return cost;
  }
  return roundToInt(float(cost) * content->m_config->m_finalDayCostMultiplier);
}

ProgressionStep StoryEndProgressionNode::allCompletedSteps() const {
  return ProgressionStep(int32_t(ProgressionStep::Visible) | int32_t(ProgressionStep::Unlocked));
}

void StoryGateProgressionNode::SetGateProxy(AbstractStoryProgressionNode& node) {
  // Reset comes first, so that the place taken over from the node is what remains.
  Reset();
  m_proxyNode = &node;
  timeline = node.timeline;
  index = node.index;
  pathIndex = node.pathIndex;
}

std::string StoryGateProgressionNode::saveId() const {
  return m_proxyNode ? m_proxyNode->saveId() : std::string();
}

// The path stores this address when it moves to the gate, so a save names the node that is waited
// for, not the gate.
StoryProgressionNodeAddress StoryGateProgressionNode::address() const {
  return m_proxyNode ? m_proxyNode->address() : StoryProgressionNodeAddress();
}

int32_t StoryGateProgressionNode::gameDay() const { return m_proxyNode ? m_proxyNode->gameDay() : -1; }

// Ties each kind of content to its node class. The end node is registered under the timeline's own
// class instead of a piece of content.
void addStoryNodes(ProgressionFrameworkItemIndex& types) {
  types.Add<StoryProgressionDayDefinition, GoalProgressionNode>();
  types.Add<DayIntroDataDefinition, GoalIntroProgressionNode>();
  types.Add<DayTaskDataDefinition, TaskProgressionNode>();
  types.Add<DayOutroDataDefinition, GoalOutroProgressionNode>();
  types.Add<StoryProgressionTimeline, StoryEndProgressionNode>();
}

}  // namespace mirrowen
