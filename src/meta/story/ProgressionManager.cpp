/*
 * Keeps the player's levels and story as two timelines under one evaluator. Both are built when
 * the manager starts, set to the saved position and then evaluated. From then on each change the
 * evaluator reports is saved first, then shown to the conditions, then sent to the meta bus and to
 * this manager's own listeners. The queries read the current nodes of the timelines. Most of them
 * answer with null or an empty value while there are no timelines.
 */
#include "meta/story/ProgressionManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "delivery/IPackageDownloadManager.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

static void evaluateConditions() { Injection::Need<ConditionUpdater>().EvaluateProgressionChange(); }

// The index of node and responder types must be filled before the timelines are made, since both
// receive it. Handlers are attached before the first evaluation, so a change raised there is saved
// and reported like a later one.
void ProgressionManager::Initialize() {
  Injection::Map<IProgressionManager>(Ref(this));
  const auto types = make<ProgressionFrameworkItemIndex>();
  addStoryNodes(*types);
  addExperienceNodes(*types);
  addContentResponders(*types);
  m_playerLevel = make<ExperienceProgressionTimeline>(types);
  m_story = make<StoryProgressionTimeline>(types);
  m_evaluator = make<ProgressionEvaluator>();
  m_evaluator->AddProgressionTimeline(m_playerLevel);
  m_evaluator->AddProgressionTimeline(m_story);

  // One handler serves both timelines, so both are saved whichever of them disabled something.
  const auto onDisabled = [this] {
    saveLevel();
    saveStory();
    evaluateConditions();
    tellMeta(ProgressionResponderDisabledEvent());
  };
  m_playerLevel->path().onResponderDisabled.add(*this, onDisabled);
  m_story->path().onResponderDisabled.add(*this, onDisabled);
  // Saving comes before the conditions and the listeners, so whoever reacts to the change finds
  // the player model already up to date.
  m_evaluator->onChange.add(*this, [this](ProgressionTimeline& timeline, ProgressionNode* node) {
    &timeline == m_playerLevel.get() ? saveLevel() : saveStory();
    evaluateConditions();
    tellMeta(ProgressionChangedEvent{{}, &timeline, node});
    onChange.raise(timeline, node);
  });
  m_evaluator->onResponderActivated.add(*this,
                                        [this](auto&... change) { onResponderActivated.raise(change...); });
  m_evaluator->onResponderDeactivated.add(
      *this, [this](auto&... change) { onResponderDeactivated.raise(change...); });

  // The saved position is set between the two steps, so that evaluation goes on from where the
  // player stood.
  m_evaluator->RebuildAll();
  load();
  m_evaluator->EvaluateAll();
  // Runs even if the evaluation changed nothing, so conditions have seen the loaded progress at
  // least once.
  evaluateConditions();
}

// Clears only the listeners of this manager's own events. Its handlers on the timelines and the
// evaluator stay.
void ProgressionManager::UnsubscribeFromEvents() {
  onChange.clear();
  onResponderActivated.clear();
  onResponderDeactivated.clear();
}

void ProgressionManager::Destroy() {
  m_playerLevel.reset();
  m_story.reset();
  m_evaluator.reset();
}

// A level is stored by its index, a story position by the text of its address, which is parsed
// again here.
void ProgressionManager::load() {
  const PlayerModel& player = Injection::Need<PlayerModel>();
  const ProgressionModelPlayerLevelData& level = player.progression.GetPlayerLevelData();
  m_playerLevel->path().SetProgression(
      level.experienceCurrent, level.experienceStep, level.experienceDisabledResponders);
  const ProgressionModelStoryData& story = player.progression.GetStoryData();
  m_story->path().SetProgression(
      StoryProgressionNodeAddress(story.storyCurrent), story.storyStep, story.storyDisabledResponders);
}

void ProgressionManager::saveLevel() {
  PlayerModel& player = Injection::Need<PlayerModel>();
  const ExperienceProgressionPath& path = m_playerLevel->path();
  // Without a current node the save stays as it was, disabled responders included.
  if (!path.currentNode()) return;
  player.progression.SetPlayerLevelData(
      {path.currentNode()->index, path.currentNode()->completedStep(), path.disabledResponders()});
}

void ProgressionManager::saveStory() {
  PlayerModel& player = Injection::Need<PlayerModel>();
  const StoryProgressionPath& path = m_story->path();
  const AbstractStoryProgressionNode* node = path.currentNode();
  if (!node) return;
  // Starts from the saved data, so that the old position survives when the check below leaves it
  // alone.
  ProgressionModelStoryData story = player.progression.GetStoryData();
  // Whose day only newer content knows waits at the end, and goes on where he was.
  if (!node->isEndOfPath() || StoryProgressionNodeAddress(story.storyCurrent) < node->address()) {
    // Address and step change together. If 7.2 is saved and the path now ends at a node that sorts
    // before it, both stay as they are. An end node beyond 7.2 replaces them.
    story.storyCurrent = node->address().ToString();
    story.storyStep = node->completedStep();
  }
  // Written even when the position is kept.
  story.storyDisabledResponders = path.disabledResponders();
  player.progression.SetStoryData(std::move(story));
}

void ProgressionManager::EvaluateAll() {
  if (m_evaluator) m_evaluator->EvaluateAll();
}

std::optional<int32_t> ProgressionManager::TryGetCurrentPlayerLevel() const {
  const ProgressionNode* level = currentPlayerLevel();
  return level ? std::optional(level->index) : std::nullopt;
}

const ProgressionNode* ProgressionManager::currentPlayerLevel() const {
  return m_playerLevel ? m_playerLevel->path().currentNode() : nullptr;
}

const ProgressionNode* ProgressionManager::currentStoryNode() const {
  return m_story ? m_story->path().currentNode() : nullptr;
}

const ProgressionNode* ProgressionManager::GetStoryNodeFromAddress(const std::string& address) const {
  return m_story ? m_story->path().GetNodeFromAddress(StoryProgressionNodeAddress(address)) : nullptr;
}

ProgressionValues ProgressionManager::GetProgressionValues() const {
  ProgressionValues values;
  const CurrencyManager& currencies = Injection::Need<CurrencyManager>();
  // Both timelines are made in Initialize and dropped in Destroy, so this check covers the level
  // timeline used below as well.
  if (!m_story) return values;
  const AbstractStoryProgressionNode* node = m_story->path().currentNode();
  if (const auto* item = dynamic_cast<const IGoalChildNode*>(node)) {
    // Tasks count from 1. With an intro, index 1 is task 1 and index 0 gives 0; without one, index
    // 0 is already task 1.
    values.task = item->index + (item->parent()->hasIntro() ? 0 : 1);
  }
  if (node) values.gameDay = std::max(node->gameDay(), 0);
  if (const CurrencyStat* coins = currencies.GetCurrency(CurrencyId::Coins)) {
    values.openTasks = m_story->path().CalculateAvailableTasks(coins->GetValue());
  }
  const ExperienceProgressionNode* level = m_playerLevel->path().currentNode();
  const CurrencyStat* experience = currencies.GetCurrency(CurrencyId::Experience);
  if (level && experience) {
    // The value is a fraction in spite of its name: 30 of 120 experience gives 0.25. It isn't
    // capped, so 150 of 120 gives 1.25.
    values.level = level->playerLevel();
    // A level that asks for nothing is full.
    values.xpPercentToNextLevel =
        level->experience() > 0 ? experience->GetValue() / float(level->experience()) : 1;
  }
  return values;
}

// The story goes before the levels, and the content's default comes last. Within a timeline the
// last active responder that has a configuration wins; those without one are passed over.
CustomerConfig* ProgressionManager::GetActiveCustomerConfig() const {
  for (const ProgressionTimeline* timeline :
       {(ProgressionTimeline*)m_story.get(), (ProgressionTimeline*)m_playerLevel.get()}) {
    if (!timeline) continue;
    CustomerConfig* last = nullptr;
    for (const auto& responder : timeline->responders.GetActiveResponders<CustomerConfigResponder>()) {
      const auto* content = responder->content();
      if (content && content->m_customerConfig) last = content->m_customerConfig.get();
    }
    if (last) return last;
  }
  const ContentDatabase* content = CMS::content();
  return content ? content->m_customerConfig.get() : nullptr;
}

int32_t ProgressionManager::CalculatePackageIndexOfStory(bool advance) const {
  const auto* item = dynamic_cast<const IGoalChildNode*>(currentStoryNode());
  const PackageDatabase* packages = CMS::packages();
  if (!item || !packages) return INT32_MAX;
  const ProgressionNode* day = item->parent();
  // The next step leaves the day only from its last item. On the third of five items the day stays
  // the same, on the fifth it is the following one, and the last day of all stays.
  if (advance && !item->nextSibling && day->nextSibling) day = day->nextSibling;

  int32_t lowest = INT32_MAX;
  for (const AssetPackageDefinition& package : *packages->m_progressionPackages) {
    const bool hasDay = std::ranges::any_of(package.m_days, [&](const auto& packed) {
      return packed.value() && day->definition && packed.value()->m_Id == day->definition->id();
    });
    // Several packages may list the same day. If those with index 7 and 3 do, the answer is 3; if
    // none does, INT32_MAX remains.
    if (hasDay) lowest = std::min(lowest, package.m_packageIndex);
  }
  return lowest;
}

bool ProgressionManager::RequireStoryAssets() const {
  auto* packages = Injection::Get<IPackageDownloadManager>();
  // Without a download manager there is nothing to wait for, so the answer is true.
  return !packages || packages->RequirePackageIndex(CalculatePackageIndexOfStory(true));
}

void ProgressionManager::ForceProgressionToAddress(std::string requestedAddress) {
  // People write "intro" as well.
  for (const char* word : {"intro", "outro"}) {
    // The search is case-sensitive and raises just the first letter: "3.intro" becomes "3.Intro",
    // while "3.Intro" passes unchanged.
    const size_t at = requestedAddress.find(word);
    if (at != requestedAddress.npos) requestedAddress[at] = char(std::toupper(word[0]));
  }
  AbstractStoryProgressionNode* node =
      m_story ? m_story->path().GetNodeFromAddress(StoryProgressionNodeAddress(requestedAddress)) : nullptr;
  if (!node) {
    return Log::MessageRelease(
        "Forced Progression Adjustment failed: Unable to find requested progression node");
  }
  // The target starts with no step completed, even if it was finished before. Disabled responders
  // are carried over, so forcing a position doesn't bring them back.
  m_story->path().SetProgression(
      node->address(), ProgressionStep::None, m_story->path().disabledResponders());
  m_story->EvaluateTo(*node);
}

}  // namespace mirrowen
