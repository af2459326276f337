/*
 * Lets the players of a live event fill one row of milestones together, and adds two features
 * beside it: good deeds that come with the milestones, and a survey with a reward. The player's
 * own points are only sent to the backend; the milestones move when a total arrives, by an update
 * or by ask(), or when a simulated score is ahead of it, and distribute spreads what is new over
 * them. Reached milestones are paid by payReached and shown step by step by addLastReached, which
 * keeps count of what is still unseen so that a later run can go on from there. The deeds have no
 * progress of their own but read the milestones of CommunityGoalLiveOpFeature.
 */
#include "liveops/features/CommunityGoalFeatures.h"

#include <algorithm>
#include <charconv>
#include <numeric>

#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/framework/VeskAnimationCurve.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/RewardsManager.h"
#include "engine/Links.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "foundation/MoravelStringUtil.h"
#include "liveops/EventCutscenes.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/screens/CommunityGoalPopups.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "meta/IRewardPresenter.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "meta/quests/GameplayTracker.h"
#include "meta/rewards/GodRayRewardPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "services/AnalyticsEvents.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/ITitleDataService.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

// Looked up anew at each call and null when there is no such service, so callers test it first.
static ICommunityGoalService* backend() { return IServiceManager::Find<ICommunityGoalService>(); }

// ---- The total

CommunityGoalLiveOpFeature::~CommunityGoalLiveOpFeature() = default;

// A number that the backend gives to each run, under which it counts.
static std::optional<int32_t> readIteration(const std::string& event) {
  const auto* titleData = Injection::Get<ITitleDataProvider>();
  const std::string* text = titleData ? titleData->GetTitleData("cgIteration:" + event) : nullptr;
  if (!text) {
    Log::Error("Could not find cgIteration for event " + event);
    return std::nullopt;
  }
  int32_t iteration = 0;
  const char* last = text->data() + text->size();
  // from_chars skips no blanks at the front and stops at the first character that doesn't belong
  // to the number. So "12" with a line break after it gives 12, while "12a", " 12", an empty text
  // or a number too large for int32_t end in the error below.
  const auto [end, error] = std::from_chars(text->data(), last, iteration);
  if (error == std::errc() && MoravelStringUtil::IsBlank(std::string_view(end, last))) return iteration;
  Log::Error("Could not parse iteration ID " + *text + " for event " + event);
  return std::nullopt;
}

void CommunityGoalLiveOpFeature::Initialize() {
  const auto* track = definition().m_communityGoalTrack.value();
  if (!track)
    return Log::Error("Event " + m_event.eventDefinition().m_Id + " has no milestones for everybody");
  // A copy, so that the registry and parent set here don't touch the track in the shared content.
  m_track = VeskItemUtil::Duplicate(*track);
  CMSService::SharedRegistry().PropagateRegistry(*m_track);
  m_track->CmsSetParent(&definition());
  for (const Ref<AbstractLiveOpGoalDefinition>& goal : m_track->m_goals) {
    if (!goal) continue;
    // The index is the place among the goals that exist, so a null entry in the content leaves no
    // gap.
    const auto milestone = make<LiveOpGoal>(goal, LiveOpGoal::Targets(), int32_t(m_milestones.size()));
    milestone->onChange.add(*this, [this] { RegisterChange(); });
    trackRewards(*milestone, m_event, *this);
    m_milestones.push_back(milestone);
  }
  const std::optional<int32_t> iteration = readIteration(m_event.eventDefinition().m_Id);
  // The milestones are kept, but without a number for the run no trackers are made, and so none of
  // the player's points are sent.
  if (!iteration) return;
  m_iteration = *iteration;
  for (const Ref<AbstractTrackerDefinition>& tracked : m_track->m_trackers) {
    if (!tracked) continue;
    const auto tracker = make<GameplayTracker>(tracked);
    tracker->onTrackerUpdate.add(*this, [this](int32_t points) {
      if (backend()) backend()->SendScore(goalId(), m_iteration, points);
    });
    m_trackers.push_back(tracker);
  }
}

std::string CommunityGoalLiveOpFeature::goalId() const {
  return m_event.LiveOpId() ? m_event.LiveOpId()->m_Id : std::string();
}

void CommunityGoalLiveOpFeature::Activate() {
  Log::Message("Starting Community Goal Tracker");
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Activate();
  if (backend()) {
    backend()->onCommunityGoalProgressUpdated.add(m_whileActive, [this](ICommunityGoalProgress& progress) {
      // Both the event and its run must match, or the total of an earlier run would fill the
      // milestones of this one.
      if (progress.eventId == goalId() && progress.leaderboardIteration == m_iteration)
        onServerTotal(progress.achievedTotalScore);
    });
  }
  // Asked after the listener is in place, so that no update is lost between the two.
  ask();
}

void CommunityGoalLiveOpFeature::Deactivate() {
  Log::Message("Stopping Community Goal Tracker");
  for (const Ref<GameplayTracker>& tracker : m_trackers) tracker->Deactivate();
}

void CommunityGoalLiveOpFeature::ask() {
  // Without a backend the simulated score alone moves the milestones.
  if (!backend()) return onTotal(0);
  // One request at a time; a finished one is replaced, so that a later call can fetch a newer
  // total.
  if (m_request && !m_request->isComplete()) return;
  m_request = backend()->GetCommunityGoalProgress(goalId(), m_iteration);
  m_request->OnSuccess(*this, [this](ServiceRequest<Ref<ICommunityGoalProgress>>& answer) {
    onServerTotal(answer.GetResponseData()->achievedTotalScore);
  });
}

// For totals from the backend only: the 0 that ask() passes on without one must not set the flag.
void CommunityGoalLiveOpFeature::onServerTotal(int64_t achieved) {
  m_hasReceivedServerProgress = true;
  onTotal(achieved);
}

// The part of all requirements that the curve gives for the time played. Five days into an event
// of ten, played is 0.5; if the curve has 0.25 there and the requirements are 1000, this is 250.
// Times outside the event count as its start or end, and a negative curve value as 0. Without
// server time, a curve or a length it is 0, which leaves the decision to the real total.
int64_t CommunityGoalLiveOpFeature::simulatedScore() const {
  const auto* time = IServiceManager::Find<IServerTimeService>();
  const std::optional<DateTime> now = time ? time->GetServerTime() : std::nullopt;
  const TimeSpan length = m_event.GetEndDate() - m_event.GetStartDate();
  if (!now || !definition().m_simulationEaseCurve || length <= TimeSpan()) return 0;
  const double played = (*now - m_event.GetStartDate()).totalDays() / length.totalDays();
  const float part =
      definition().m_simulationEaseCurve->GetCurve().evaluate(float(std::clamp(played, 0., 1.)));
  return int64_t(std::max(double(part), 0.) * double(GetTotalRequirementAmount()));
}

// What everybody has may only be known in part: nothing that was reached is taken back.
void CommunityGoalLiveOpFeature::onTotal(int64_t achieved) {
  // Only the difference to what the milestones already hold is spread. With 300 achieved, 250
  // simulated and 280 collected, 20 are left to add. If more was collected than either says, the
  // difference is negative and distribute stops at once.
  distribute(std::max(achieved, simulatedScore()) - GetTotalCommunityCollectionAmount());
}

void CommunityGoalLiveOpFeature::distribute(int64_t total) {
  // Walks over a copy, so that the loop holds even if somebody who is told of a milestone changes
  // the list. When milestones of 100 and 200 get 150, the first takes 100 and is reported, and the
  // second takes 50 and stays open.
  for (const Ref<LiveOpGoal>& milestone : std::vector(m_milestones)) {
    if (total < 1) return;
    if (milestone->IsCompleted()) continue;
    total -= milestone->IncreaseCollectedAmount(total, false);
    if (!milestone->IsCompleted()) continue;
    Log::Message("CommunityGoalTracker: community goalComplete " + std::to_string(milestone->goalIndex()));
    trackCommunityMilestone(m_event, milestone->goalIndex());
    tellMeta(LiveOpGameEvents::CommunityGoalComplete{{{}, &m_event, milestone.get()}});
  }
}

LiveOpGoal* CommunityGoalLiveOpFeature::GetLastReached() const {
  const auto last = std::find_if(m_milestones.rbegin(), m_milestones.rend(), [](const auto& milestone) {
    return milestone->IsCompleted();
  });
  return last == m_milestones.rend() ? nullptr : last->get();
}

bool CommunityGoalLiveOpFeature::HasFinishedAllGoals() const {
  // Looking at the last one is enough, since distribute fills them in order and MakeEnding fills
  // them all.
  return !m_milestones.empty() && m_milestones.back()->IsCompleted();
}

bool CommunityGoalLiveOpFeature::IsLogicComplete() const {
  return HasFinishedAllGoals() && !definition().m_waitsForEndOfScheduleToComplete;
}

int64_t CommunityGoalLiveOpFeature::GetTotalCommunityCollectionAmount() const {
  return std::accumulate(
      m_milestones.begin(), m_milestones.end(), int64_t(0), [](int64_t sum, const auto& one) {
        return sum + one->GetCompletedAmount();
      });
}

int64_t CommunityGoalLiveOpFeature::GetTotalRequirementAmount() const {
  return GetRequirementUpTo(m_milestones.size());
}

// Includes the milestone itself: of 100, 200 and 300, index 1 gives 300. An index past the end
// gives the sum of all, which GetTotalRequirementAmount relies on.
int64_t CommunityGoalLiveOpFeature::GetRequirementUpTo(size_t milestone) const {
  int64_t sum = 0;
  for (size_t i = 0; i <= milestone && i < m_milestones.size(); ++i)
    sum += m_milestones[i]->GetRequiredAmount();
  return sum;
}

// The player's own goals belong to another feature of the event; without one the sum is 0.
int64_t CommunityGoalLiveOpFeature::GetTotalPlayerCollectionAmount() const {
  const auto* own = m_event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  int64_t sum = 0;
  for (const ILiveOpGoal* goal : own ? own->Goals() : std::vector<ILiveOpGoal*>())
    sum += goal->GetCompletedAmount();
  return sum;
}

// Asked again until it is: the total is known once it was fetched in this run, and final once nobody can add
// to it any more.
bool CommunityGoalLiveOpFeature::IsResultFinal() {
  if (!backend()) return true;
  const bool isKnown = m_request && m_request->isSuccess();
  const bool isFinal = isKnown && backend()->IsScoreFinal(goalId(), m_iteration);
  // Does nothing while a request is under way. After a success that isn't final yet it starts a
  // new one, and the total counts as unknown until that one succeeds.
  if (!isFinal) ask();
  return isFinal;
}

// ---- What it brings

Rewards CommunityGoalLiveOpFeature::TakeMissedRewards() {
  // Hands over the full rewards, with the items that goodsOf leaves out. What payReached has paid
  // is marked as collected and doesn't come twice.
  Rewards missed;
  for (const Ref<LiveOpGoal>& milestone : m_milestones) {
    if (!milestone->IsCompleted() || milestone->HasRewardBeenCollected()) continue;
    if (milestone->reward())
      std::ranges::copy(milestone->reward()->m_rewardItems, std::back_inserter(missed));
    milestone->SetRewardAsCollected();
  }
  return missed;
}

// Letters, stories and deeds are shown; the rest goes to the player.
static Rewards goodsOf(const LiveOpGoal& milestone) {
  // A copy, so that erasing from it leaves the milestone's own reward as it is.
  Rewards goods = milestone.reward() ? milestone.reward()->m_rewardItems : Rewards();
  std::erase_if(goods, [](const Ref<RewardItem>& item) {
    return !item || dynamic_cast<const AbstractGoodCauseRewardItem*>(item.get());
  });
  return goods;
}

// Pays what was reached since the last call. Of three new milestones the first two are paid
// without a flight, and the third, as the last reached, gives the one that is returned; without a
// new one it is null.
Ref<MergerRewardUISequenceQueue> CommunityGoalLiveOpFeature::payReached() {
  Ref<MergerRewardUISequenceQueue> flight;
  auto& rewards = Injection::Need<RewardsManager>();
  for (const Ref<LiveOpGoal>& milestone : m_milestones) {
    if (!milestone->IsCompleted() || milestone->HasRewardBeenCollected()) continue;
    // In reports the number alone is a goal of the player's own, which such an event has, too.
    const ApplyRewardData grant =
        liveOpGrant(m_event, goodsOf(*milestone), "milestone" + std::to_string(milestone->goalIndex()));
    if (milestone == GetLastReached()) {
      flight = rewards.ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI).flight;
      // Stands for all steps, as their number isn't known yet; addLastReached cuts it down to the
      // real count.
      m_unseenSteps = INT32_MAX;
    } else {
      rewards.ApplyReward(grant);
    }
    milestone->SetRewardAsCollected();
  }
  return flight;
}

void CommunityGoalLiveOpFeature::addLastReached(AbstractLiveOpPhase& phase,
                                                Ref<MergerRewardUISequenceQueue> flight,
                                                AbstractExecutionQueue& queue) {
  if (m_unseenSteps == 0) return;
  // Not null here: steps are unseen only after a reached milestone was paid, and load drops the
  // count when none is reached.
  const LiveOpGoal& milestone = *GetLastReached();
  const auto all = make<ExecutionQueue>();
  const auto addPopup = [&](VeskAssetReferenceWrapper* popup) {
    if (popup)
      all->Add(make<ShowPopupQueueItem<AbstractLiveOpPhasePopup>>(assetGuid(Ref(popup)), about(phase)));
  };
  addPopup(definition().m_communityGoalMilestoneAchievedPopup.AssetWrapper());
  addPopup(definition().m_communityGoalFunFactPopup.AssetWrapper());
  // A letter ends with its gift.
  AddStories(m_event, milestone, *all);
  if (const Rewards goods = goodsOf(milestone); !goods.empty()) {
    // They may have been granted in an earlier run, which ended before the player had seen them.
    auto* presenter = Injection::Get<IRewardPresenter>();
    if (!flight && presenter) flight = presenter->QueueRewards(goods, {}, FlySourceType::UI);
    all->Add(GodRayRewardPopup::MakeStep(goods, flight, m_event.LiveOpId(), milestone.goalIndex()));
  }
  const auto* scene =
      milestone.reward() ? milestone.reward()->GetRewardItemType<RewardItemCutscene>() : nullptr;
  if (scene && scene->m_cutscene.value()) all->Add(make<CutsceneQueueItem>(*scene->m_cutscene.value()));

  // Only the number of unseen steps is saved, so they are found by counting from the end: of five
  // steps with two unseen, steps[3] and steps[4] are queued. The order above therefore has to stay
  // the same from run to run, or the player would miss a step or see one twice. Without any steps
  // the count falls to 0, and nothing stays pending.
  const std::vector<Ref<AbstractQueueItem>> steps = all->GetItems();
  m_unseenSteps = std::min(m_unseenSteps, int32_t(steps.size()));
  for (int32_t left = m_unseenSteps; left > 0; --left) {
    queue.Add(steps[steps.size() - size_t(left)]);
    // Follows each step with the count that is then left, so that a run that ends halfway goes on
    // with the next step. The queue may outlive the feature, hence the weak pointer.
    queue.Add(make<CallFunctionQueueItem>(
        [self = Weak(this), left] {
          if (!self) return;
          self->m_unseenSteps = left - 1;
          self->RegisterChange();
        },
        "Noting what was seen:"));
  }
}

Ref<AbstractQueueItem> CommunityGoalLiveOpFeature::TakePendingAction() {
  const auto isNew = [](const Ref<LiveOpGoal>& milestone) {
    return milestone->IsCompleted() && !milestone->HasRewardBeenCollected();
  };
  if (m_unseenSteps == 0 && std::ranges::none_of(m_milestones, isNew)) return nullptr;
  // While it is played, the next can wait until there is time for all of it.
  if (m_event.IsRunningEventLogic() && !m_event.GetCurrentPhase()->mayTell(3)) return nullptr;
  // Paid only once the queue is sure to be handed out, so a milestone that has to wait stays
  // unpaid and is found again by the next call.
  const Ref<MergerRewardUISequenceQueue> flight = payReached();
  const auto queue = make<CancellableExecutionQueue>();
  queue->ignoreFailedItems = true;
  addLastReached(*m_event.GetCurrentPhase(), flight, *queue);
  return queue;
}

Ref<AbstractQueueItem> CommunityGoalLiveOpFeature::MakeEnding(AbstractLiveOpPhase& phase) {
  if (m_milestones.empty()) return nullptr;
  // Fills each milestone whatever the total was, so the event ends with all of them reached and
  // payReached pays those that were still open. This goes past distribute, so
  // trackCommunityMilestone and CommunityGoalComplete are left out for them.
  for (const Ref<LiveOpGoal>& milestone : m_milestones)
    milestone->IncreaseCollectedAmount(milestone->GetRequiredAmount(), false);
  const Ref<MergerRewardUISequenceQueue> flight = payReached();
  if (flight) flight->BlockTouches();  // somebody may talk next
  const auto queue = make<CancellableExecutionQueue>();
  queue->ignoreFailedItems = true;
  // The farewell is left out once it was seen, while the steps after it follow their own count.
  if (!phase.seenStartPopup()) {
    const Ref<AbstractQueueItem> farewell = makePhasePopupItem<AbstractLiveOpPhasePopup>(phase);
    // A popup that can't be shown must not hold up the event.
    farewell->onComplete.add(phase, [&phase](AbstractQueueItem& shown) {
      if (shown.result() == ExecutionQueueResult::Fail) phase.SetStartPopupSeen();
    });
    queue->Add(farewell);
  }
  addLastReached(phase, flight, *queue);
  queue->Add(make<EventCutscene>(m_event, CutscenePlacement::Outro));
  return queue;
}

void CommunityGoalLiveOpFeature::save(CommunityGoalTrackLiveOpFeatureDto& record) const {
  record.m_unseenSteps = m_unseenSteps;
  SaveGoals(m_milestones, record.m_goalRecords);
}

void CommunityGoalLiveOpFeature::load(const CommunityGoalTrackLiveOpFeatureDto& record) {
  // The goals come first, as GetLastReached reads them. Without a reached milestone the count must
  // be 0, since addLastReached takes it as proof that there is one; a negative count becomes 0,
  // too.
  LoadGoals(m_milestones, record.m_goalRecords);
  m_unseenSteps = GetLastReached() ? std::max(record.m_unseenSteps, 0) : 0;
}

// ---- Good deeds

void ActionToolkitLiveOpFeature::Initialize() {
  if (!m_event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>())
    Log::Error("Attempting to use the ActionToolkitLiveOpFeature without a CommunityGoalLiveOpFeature!");
}

// Deeds come in the order of the milestones and are locked until theirs is reached. What was seen
// and read is kept per milestone, so two deeds of the same one share it. m_items may be shorter
// than the list of milestones or have null entries; both flags are false then. Without a community
// goal the list is empty.
std::vector<ActionToolkitLiveOpFeature::Action> ActionToolkitLiveOpFeature::GetActions() const {
  const auto* goal = m_event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  std::vector<Action> actions;
  for (size_t i = 0; goal && i < goal->milestones().size(); ++i) {
    const LiveOpGoal& milestone = *goal->milestones()[i];
    const ActionToolKitItemDto* known = i < m_items.size() ? m_items[i].get() : nullptr;
    for (const Ref<RewardItem>& item : milestone.reward() ? milestone.reward()->m_rewardItems : Rewards()) {
      auto* deed = dynamic_cast<RewardItemGoodCauseActionToolKitItem*>(item.get());
      if (deed)
        actions.push_back({Ref(deed),
                           i,
                           !milestone.IsCompleted(),
                           known && known->m_hasBeenAcknowledged,
                           known && known->m_hasBeenRead});
    }
  }
  return actions;
}

// Makes what is missing: asked for milestone 3 while the list is empty, it adds items 0 to 3 and
// returns the last.
ActionToolKitItemDto& ActionToolkitLiveOpFeature::itemOf(size_t milestone) {
  while (m_items.size() <= milestone) m_items.push_back(make<ActionToolKitItemDto>());
  if (!m_items[milestone]) m_items[milestone] = make<ActionToolKitItemDto>();
  return *m_items[milestone];
}

void ActionToolkitLiveOpFeature::AcknowledgeActions() {
  bool isAnyNew = false;
  for (const Action& action : GetActions()) {
    // Locked deeds are passed over, so that they still count as new when their milestone is
    // reached.
    if (action.isLocked || action.hasSeen) continue;
    ActionToolKitItemDto& item = itemOf(action.milestone);
    item.m_hasBeenCollected = item.m_hasBeenAcknowledged = isAnyNew = true;
  }
  // Registered once for all, and not at all when nothing was new.
  if (isAnyNew) RegisterChange();
}

void ActionToolkitLiveOpFeature::SetActionItemRead(size_t milestone) {
  ActionToolKitItemDto& item = itemOf(milestone);
  // A deed can be read before AcknowledgeActions has run, so the earlier states are set along with
  // it.
  item.m_hasBeenCollected = item.m_hasBeenAcknowledged = item.m_hasBeenRead = true;
  RegisterChange();
}

bool ActionToolkitLiveOpFeature::AllRewardsRead() const {
  const std::vector<Action> actions = GetActions();
  // Locked deeds don't stand in the way, so this is also true while none is unlocked.
  return std::ranges::all_of(actions, [](const Action& action) { return action.isLocked || action.hasRead; });
}

void ActionToolkitLiveOpFeature::save(ActionToolkitLiveOpFeatureDto& record) const {
  record.m_actionToolKitItems = m_items;
}

void ActionToolkitLiveOpFeature::load(const ActionToolkitLiveOpFeatureDto& record) {
  m_items = record.m_actionToolKitItems;
}

// ---- Writing to them

bool SurveyLiveOpFeature::isOffered() const { return !WebPages::addressOf(definition().m_surveyURL).empty(); }

void SurveyLiveOpFeature::OpenSurvey() {
  std::string address = WebPages::addressOf(definition().m_surveyURL);
  if (address.empty()) return;
  // The address is searched again for each placeholder: the first gets a question mark unless
  // there is one already, and those after it an ampersand. The values are filled in only when the
  // address is complete.
  for (const char* parameter : {"<playerId>", "<level>", "<payer>"})
    address += (address.find('?') == address.npos ? "?" : "&") + std::string(parameter);
  // When the page can't be opened nothing is tracked and the survey stays open.
  if (!Links::open(PlayerDataUriBuilder::ReplaceWildCardsWithPlayerDataParametersForUri(address))) return;
  track(InGameSurveyPresentedEvent{definition().m_trackingName});
  // Tells that the page was opened; whether the player answered anything isn't known here.
  m_hasCompletedSurvey = true;
  RegisterChange();
}

Rewards SurveyLiveOpFeature::rewards() const {
  return definition().m_rewards ? definition().m_rewards->m_rewardItems : Rewards();
}

Ref<MergerRewardUISequenceQueue> SurveyLiveOpFeature::ClaimReward() {
  if (!canClaim()) return nullptr;
  const GivenRewards given = Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(
      liveOpGrant(m_event, rewards(), "story_shared"), {}, FlySourceType::UI);
  // A grant that fails leaves the reward unclaimed.
  m_hasClaimedReward = given.isGiven;
  RegisterChange();
  return given.flight;
}

// Unlike ClaimReward this grants nothing itself: the reward is marked as claimed, and handing it
// out is up to the caller.
Rewards SurveyLiveOpFeature::TakeMissedRewards() {
  if (!canClaim()) return {};
  m_hasClaimedReward = true;
  RegisterChange();
  return rewards();
}

void SurveyLiveOpFeature::save(SurveyLiveOpFeatureDto& record) const {
  record.m_hasCompletedSurvey = m_hasCompletedSurvey;
  record.m_rewardClaimed = m_hasClaimedReward;
}

void SurveyLiveOpFeature::load(const SurveyLiveOpFeatureDto& record) {
  m_hasCompletedSurvey = record.m_hasCompletedSurvey;
  m_hasClaimedReward = record.m_rewardClaimed;
}

}  // namespace mirrowen
