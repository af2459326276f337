#include "meta/story/ProgressionHandlingTask.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/Math.h"
#include "engine/canvas/Stage.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/IRewardPresenter.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/collection/PackOpening.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/MapCamera.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/PlayerLevelUpPopup.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/ResponderProcessorIndex.h"
#include "meta/story/StoryEvents.h"
#include "meta/tutorials/TutorialManager.h"
#include "state/progression/ContentResponders.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

namespace {

// Behind the cutscene of its task.
class CompleteStoryNodeQueueItem final : public AbstractQueueItem {
 public:
  explicit CompleteStoryNodeQueueItem(Ref<ProgressionTaskState> state) : m_taskState(std::move(state)) {}

 private:
  void Execute() override {
    m_taskState->ProgressUnlocked();
    m_taskState->CommitComplete();
    tellMeta(TaskCompleteEvent{{}, m_taskState});
    End();
  }

  const Ref<ProgressionTaskState> m_taskState;
};

// Something to look at. Who can do nothing else meanwhile, and has seen enough, taps.
class LookQueueItem final : public AbstractQueueItem {
 public:
  LookQueueItem(float seconds, bool blocksTouches, const MergerRewardUISequenceQueue& rewards)
      : m_seconds(seconds), m_blocksTouches(blocksTouches), m_rewards(&rewards) {}

 private:
  void Execute() override {
    auto* camera = Injection::Get<MapCamera>();
    const auto* screen = Injection::Get<OstrelUIController>();
    if (!camera || !screen || (m_rewards && m_rewards->isHurried())) return End();
    tweenWait(camera->world(), *this, m_seconds)->unscaled().completed.add(*this, [this] { End(); });
    if (!m_blocksTouches) return;
    screen->inputInterceptor()->InterceptEverything(this);
    Injection::Need<Stage>().tapped.add(*this, [this](const Pointer&) { End(); });
  }
  void OnComplete() override {
    stopListening();
    if (const auto* screen = Injection::Get<OstrelUIController>())
      screen->inputInterceptor()->InterceptNothing(this);
  }

  const float m_seconds;
  const bool m_blocksTouches;
  const Weak<const MergerRewardUISequenceQueue> m_rewards;
};

ProgressionManager& progression() { return Injection::Need<ProgressionManager>(); }

CurrencyStat* statOf(CurrencyId currency) { return Injection::Need<CurrencyManager>().GetCurrency(currency); }

bool canAfford(const IGoalChildNode& node) {
  return Injection::Need<CurrencyManager>().CanAffordToSpendCurrency(CurrencyId::Coins,
                                                                     float(node.coinCost()));
}

// Those still on their way count.
bool hasStarsForLevel() {
  const ExperienceProgressionNode* level = progression().playerLevel()->path().currentNode();
  return level && roundToInt(statOf(CurrencyId::Experience)->GetValue()) >= level->experience();
}

bool opensPacks(const MergerRewardUISequenceQueue& rewards) {
  return std::ranges::any_of(rewards.GetItems(), [](const Ref<AbstractQueueItem>& step) {
    return dynamic_cast<const OpenPacksQueueItem*>(step.get()) != nullptr;
  });
}

}  // namespace

void ProgressionHandlingTask::Initialise() {
  m_queue = make<ProgressionHandlingQueue>();
  Injection::Map<ProgressionHandlingQueue>(m_queue);
}

void ProgressionHandlingTask::SecondaryConstruct() {
  statOf(CurrencyId::Experience)->changeCallback.add(*this, [this](StatValue&, float, float) {
    checkLevel();
  });
  progression().playerLevel()->onStepExecuted.add(
      *this, [this](ProgressionTimeline&, ProgressionNode&, ProgressionStep step) {
        if (step == ProgressionStep::Completed) checkLevel();
      });
  const auto process = [this](ResponderProcessorAction action) {
    return [this, action](
               ProgressionTimeline&, ProgressionResponder& responder, ProgressionNode&, ProgressionStep) {
      const auto* processors = Injection::Get<ResponderProcessorIndex>();
      if (!processors) return;
      if (const auto processor = processors->create(responder, action)) m_queue->Add(processor);
    };
  };
  progression().onResponderActivated.add(*this, process(ResponderProcessorAction::Activate));
  progression().onResponderDeactivated.add(*this, process(ResponderProcessorAction::Deactivate));
  // With the first frame: what support has sent may move the story as the town opens. Until then the game is
  // busy, or the day's news would come up over a scene that goes on.
  m_queue->Add(make<CallFunctionQueueItem>(
      [this] {
        goOn();
        checkLevel();
      },
      "go on where the player was"));
  playOpeningScenes();
  cacheStoryIcons();
  // New players merge before anything else.
  if (auto* tutorials = Injection::Get<TutorialManager>()) tutorials->RequestTutorial("Game-Intro");
  hearMeta<StartStoryProgressionNodeEvent>(*this, [this](const auto&) { startCurrentTask(); });
  hearMeta<TaskCompleteEvent>(*this,
                              [this](const TaskCompleteEvent& event) { onTaskComplete(*event.taskState); });
}

// Those that go with where the player stands.
void ProgressionHandlingTask::playOpeningScenes() {
  StoryProgressionTimeline& story = *progression().storyProgressionPath();
  for (const Ref<CutsceneResponder>& responder : story.responders.GetActiveResponders<CutsceneResponder>()) {
    const CutsceneResponderDefinition* content = responder->content();
    auto* scene = content ? dynamic_cast<CutsceneDefinition*>(content->m_cutscene.value()) : nullptr;
    if (!scene) continue;
    m_queue->Add(make<CutsceneQueueItem>(*scene, nullptr, content->m_startLevel));
    if (responder->startNode) story.path().ProcessStep(ProgressionStep::Unlocked, *responder->startNode);
  }
}

void ProgressionHandlingTask::cacheStoryIcons() {
  ProgressionNode* const node = progression().storyProgressionPath()->path().currentNode();
  const ProgressionNode* const day = node && !node->isEndOfPath() ? &node->GetTopLevelNode() : nullptr;
  if (!day || day == m_iconCachedDay) return;
  m_iconCachedDay = day;
  const Ref<LoadQueue> former = std::exchange(m_iconCacheLoadQueue, make<LoadQueue>());
  m_iconCacheLoadQueue->ignoreFailedItems = true;
  for (const ProgressionNode* task : day->children) {
    const auto* story = dynamic_cast<const AbstractStoryProgressionNode*>(task);
    if (story) m_iconCacheLoadQueue->AddAsset(assetGuid(Ref(story->icon())));
  }
  m_iconCacheLoadQueue->Start();
}

// Whoever left in the middle of a scene or a pack goes on there.
void ProgressionHandlingTask::goOn() {
  auto* node = dynamic_cast<IGoalChildNode*>(progression().storyProgressionPath()->path().currentNode());
  if (node && ScenePlace::Find(*node) && canAfford(*node)) startNode(*node, nullptr);
  if (CollectionPackRewardPopup::WasLeft()) m_queue->Add(make<OpenPacksQueueItem>());
}

void ProgressionHandlingTask::Update() { runQueue(); }

// What runs may end later than the town, and then nothing may begin.
void ProgressionHandlingTask::Exit() {
  m_afterQueue.clear();
  m_queue->Clear();
}

void ProgressionHandlingTask::runQueue() {
  if (m_queue->empty() || m_queue->isRunning()) return;
  m_queue->onComplete.add(*this, [this](AbstractQueueItem&) {
    // First, so that what the calls add stays.
    m_queue->Clear();
    for (const auto& call : std::exchange(m_afterQueue, {})) call();
  });
  m_queue->Start();
}

void ProgressionHandlingTask::afterQueue(std::function<void()> call) {
  if (m_queue->empty() && !m_queue->isRunning()) return call();
  m_afterQueue.push_back(std::move(call));
}

// A second tap must neither start the task again, nor the next one while this one is under way.
void ProgressionHandlingTask::startCurrentTask() {
  if (std::exchange(m_isStartWanted, true)) return;
  const ProgressionNode* wanted = progression().currentStoryNode();
  afterQueue([this, wanted] {
    m_isStartWanted = false;
    auto* node = dynamic_cast<IGoalChildNode*>(progression().storyProgressionPath()->path().currentNode());
    if (node && node == wanted && canAfford(*node)) startNode(*node, nullptr);
  });
}

void ProgressionHandlingTask::startNode(IGoalChildNode& node,
                                        const Ref<MergerRewardUISequenceQueue>& pendingRewards) {
  const auto state = make<ProgressionTaskState>(node);
  state->ProgressUnlocked();
  state->rewardSequenceItem = pendingRewards;
  // Where there is no town, as in tests, the task is done without being seen.
  const bool canPlay = Injection::Get<MapCamera>();
  CutsceneDefinition* const cutscene = canPlay ? node.cutscene() : nullptr;
  if (cutscene) m_queue->Add(make<CutsceneQueueItem>(*cutscene, state.get()));
  m_queue->Add(make<CompleteStoryNodeQueueItem>(state));
  if (cutscene) m_queue->Add(make<CharacterRefreshQueueItem>());
  IRewardPresenter* presenter = Injection::Get<IRewardPresenter>();
  const Rewards rewards = node.rewardItems();
  if (!rewards.empty() && presenter) {
    state->rewardSequenceItem = presenter->QueueRewards(rewards, {}, FlySourceType::Core);
  }
}

void ProgressionHandlingTask::onTaskComplete(ProgressionTaskState& state) {
  cacheStoryIcons();
  const StoryProgressionPath& story = progression().storyProgressionPath()->path();
  const bool isEnd = story.IsEndOfContent();
  if (isEnd) {
    // Once the last prizes have arrived, which would fly over it.
    afterQueue([] {
      auto* popups = Injection::Get<MoravelUIPopupController>();
      const SettingsDatabase* settings = CMS::settings();
      if (popups && settings) popups->ShowPopup(assetGuid(settings->m_metaModule->m_endOfStoryPopup));
    });
  } else if (auto* intro = dynamic_cast<GoalIntroProgressionNode*>(story.currentNode());
             intro && intro->cutscene()) {
    // The next day begins by itself, and what was earned is shown once it has.
    return startNode(*intro, state.rewardSequenceItem);
  }
  if (!state.rewardSequenceItem) return;
  // Until the talk has faded, and the camera has come to rest with the repaired place in the middle: there
  // the rewards begin. A breath after them, there may be a new level. Both are steps of theirs, so that no
  // lesson comes in between. Where a level, a pack or the last word follows, nobody is to be elsewhere by
  // then. Else the player goes on at once.
  const bool bringsLevel = hasStarsForLevel();
  const bool isAwaited = isEnd || bringsLevel || opensPacks(*state.rewardSequenceItem);
  MergerRewardUISequenceQueue& rewards = *state.rewardSequenceItem;
  rewards.Insert(0, make<LookQueueItem>(0.9f, isAwaited, rewards));
  if (bringsLevel) rewards.Add(make<LookQueueItem>(0.6f, true, rewards));
  if (isAwaited) rewards.BlockTouches();
  m_queue->Add(state.rewardSequenceItem);
}

void ProgressionHandlingTask::checkLevel() {
  ExperienceProgressionPath& path = progression().playerLevel()->path();
  const Ref<ExperienceProgressionNode> level(path.currentNode());
  if (!level) return;
  if (!level->HasCompletedStep(ProgressionStep::Started)) startLevel(*level);
  if (!path.CanProcessStep(ProgressionStep::Completed, *level) || m_lastLevelUpNode == level.get()) return;
  // Stars that are still to fly there bring the level as they land: it would cover what they come from.
  const StatValueWithOffset& stars = *statOf(CurrencyId::Experience);
  if (stars.IsLocked() || roundToInt(stars.GetValue()) < level->experience()) return;
  m_lastLevelUpNode = level;
  afterQueue([this] { levelUp(); });
}

// It has started before its rewards are granted: they may bring experience, which leads here again.
void ProgressionHandlingTask::startLevel(ExperienceProgressionNode& level) {
  progression().playerLevel()->path().ProcessStep(ProgressionStep::Started, level);
  const Rewards rewards = level.rewardItems();
  const std::string number = std::to_string(level.playerLevel());
  Log::MessageRelease("PLAYER LEVEL (" + number + ") Progression, applying START STEP to current node (" +
                      number + "), given rewards: " + (rewards.empty() ? "False" : "True"));
  if (rewards.empty()) return;
  Injection::Need<RewardsManager>().ApplyReward(
      ApplyRewardData(rewards, RewardContext::Progression(), RewardReasonProgression::LevelUp(), number));
}

void ProgressionHandlingTask::levelUp() {
  const Ref<ExperienceProgressionNode> level(progression().playerLevel()->path().currentNode());
  auto* next = level ? static_cast<ExperienceProgressionNode*>(level->nextSibling) : nullptr;
  if (!next || statOf(CurrencyId::Experience)->GetValue() < float(level->experience())) {
    m_lastLevelUpNode.reset();
    return;
  }
  m_queue->Add(make<ArrivalQueueItem>());
  m_queue->Add(make<PlayerLevelUpQueueItem>(*level, *next));
  Injection::Need<EventDispatcher>().Dispatch(
      GameEvents::LevelUp{{}, next->playerLevel(), next->rewardItems()});
  afterQueue([this] { checkLevel(); });
}

}  // namespace mirrowen
