/*
 * Carries one story task from its start to its completion. Choices and the place in the cutscene
 * are collected in memory and kept on the device at each change, so a new state for the same task
 * can pick them up. Only the commit turns them into recorded upgrades, rewards, spent coins and a
 * completed step.
 */
#include "meta/story/ProgressionTaskState.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"

namespace mirrowen {

// Without a kept place for this task the scene begins at step 0, with no lines and no choices.
ProgressionTaskState::ProgressionTaskState(IGoalChildNode& node)
    : m_storyNode(&node), m_place(ScenePlace::Find(node).value_or(ScenePlace())) {}

ProgressionTaskState::~ProgressionTaskState() = default;

IGoalChildNode& ProgressionTaskState::storyNode() const { return *m_storyNode; }

static StoryProgressionPath& storyPath() {
  return Injection::Need<ProgressionManager>().storyProgressionPath()->path();
}

void ProgressionTaskState::AddUpgrade(const MapUpgradeDefinition& upgrade, int32_t option) {
  // An upgrade has one entry at most. Choosing option 1 and then option 2 leaves only option 2,
  // moved to the end of the list.
  std::erase_if(m_place.upgrades, [&](const auto& chosen) { return chosen.first == upgrade.id(); });
  m_place.upgrades.emplace_back(upgrade.id(), option);
  m_place.Keep(*m_storyNode);
}

int32_t ProgressionTaskState::chosenOption(const MapUpgradeDefinition& upgrade) const {
  const auto chosen =
      std::ranges::find(m_place.upgrades, upgrade.id(), [](const auto& c) { return c.first; });
  return chosen == m_place.upgrades.end() ? -1 : chosen->second;
}

void ProgressionTaskState::SetPlace(int32_t step, int32_t lines) {
  // The choices stay as they are. With the default of 0 lines the place is written to the device
  // at once; with more it is only set in the preferences.
  m_place.step = step;
  m_place.lines = lines;
  m_place.Keep(*m_storyNode);
}

void ProgressionTaskState::ProgressUnlocked() {
  if (!m_storyNode->HasCompletedStep(ProgressionStep::Unlocked)) {
    storyPath().ProcessStep(ProgressionStep::Unlocked, *m_storyNode);
  }
}

// Whatever was still shown as the player's flies off with it.
static void takeCoins(int32_t cost) {
  const Ref<CurrencyStat> coins(CurrencyManager::Coins());
  if (!coins) return;
  coins->SetValue(coins->GetValue() - float(cost), false);
  coins->UnlockAll();
}

void ProgressionTaskState::CommitComplete() {
  // A second call must not grant the rewards or take the coins again.
  if (m_storyNode->isCompleted()) return;
  const Ref<EventDispatcher> bus(metaBus());
  // Removes only the copy on the device. The choices in m_place are still needed by the loop
  // below.
  ScenePlace::Forget();
  for (const auto& [id, option] : m_place.upgrades) {
    const MapUpgradeDefinition* upgrade = CMS::map()->m_mapUpgrades->GetById(id);
    // A choice whose upgrade the content doesn't know is skipped; the others still count.
    if (!upgrade) continue;
    Injection::Need<MapUpgradeManager>().RecordMapUpgradeResult(*upgrade, option);
    if (bus)
      bus->Dispatch(UpgradeChoiceMadeEvent{{}, upgrade->m_Id, std::to_string(option), false, "initial"});
  }
  const int32_t cost = m_storyNode->coinCost();
  const Rewards items = m_storyNode->rewardItems();
  RewardsManager& rewards = Injection::Need<RewardsManager>();
  if (!items.empty()) {
    // Day 3 and index 1 give "3_1".
    const std::string id = std::to_string(m_storyNode->gameDay()) + "_" + std::to_string(m_storyNode->index);
    rewards.ApplyReward(
        ApplyRewardData(items, RewardContext::Progression(), RewardReasonProgression::Task(), id));
  }
  takeCoins(cost);
  Injection::Need<EventDispatcher>().Dispatch(CoinsSpentEvent{{}, "task", cost});
  // Comes after recording, granting and paying, so whoever reacts to the completed step finds all
  // of that done.
  storyPath().ProcessStep(ProgressionStep::Completed, *m_storyNode);
  ModelManager* models = Injection::Get<ModelManager>();
  // Asked for last, once the step is processed, and only for tasks that gave items.
  if (!items.empty() && models) models->cloud().CloudSave(CloudSavePriority::Low);
}

}  // namespace mirrowen
