/*
 * Shows what the milestones of a community goal bring: letters, stories of the town and good
 * deeds. AddStories queues the popups and cutscenes for one goal's rewards, while ShowStoryAgain
 * opens one of them at once, as when a completed cell of the milestone track is tapped. Both
 * choose by the runtime type of the reward item. Deeds are listed in the toolkit popup and read in
 * the action popup, which tells the toolkit feature that they were read. Setup or Initialise must
 * run before a letter or a deed is shown, since DoShow reports the event and tracking id they
 * store.
 */
#include "liveops/screens/CommunityGoalStories.h"

#include <algorithm>

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/screens/CommunityGoalPopups.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/ShowPopupQueueItem.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(CommunityGoalStoryUnlockedPopup,
            DefaultSoundsPopupBase,
            (m_playerStoryText, m_marqueeStoryText, m_storyIcon))
SCREEN_TYPE(CommunityGoalPlayerStoryPopup,
            DefaultSoundsPopupBase,
            (m_storyText, m_playerName, m_playerCountry, m_profileImage, m_giftButton, m_quitButton))
SCREEN_TYPE(CommunityGoalShareStoryPopup,
            DefaultSoundsPopupBase,
            (m_container, m_shareYourStoryButton, m_claimRewardButton, m_breadcrumb, m_claimed),
            (OnSurveyLinkButton, ClaimRewardsButton, OnClickCell))
SCREEN_TYPE(CommunityGoalToolkitCell,
            Component,
            (m_picture, m_title, m_targetNumberText, m_locked, m_breadcrumb, m_opens))
SCREEN_TYPE(CommunityGoalToolkitPopup, DefaultSoundsPopupBase, (m_itemParent, m_itemTemplate))
SCREEN_TYPE(CommunityGoalActionContent, Component, (m_image, m_picture, m_text))
SCREEN_TYPE(CommunityGoalActionPopup,
            DefaultSoundsPopupBase,
            (m_title, m_contentParent, m_contentTemplate),
            (ShowMoreButton))

SCREEN_TYPE(GoodCauseRewardCell,
            Component,
            (m_locked, m_completed, m_targetNumberText, m_rewards),
            (OnClickCell))
SCREEN_TYPE(GoodCauseMilestoneTrack, LiveOpView, (m_cellParent, m_cell))

static void report(const ILiveOpEvent* event, const std::string& page, bool isOpened) {
  // Only a LiveOpEvent has the schedule whose template id names the area. For a null event, or one
  // of another class, nothing is reported.
  const auto* run = dynamic_cast<const LiveOpEvent*>(event);
  if (!run) return;
  track(UiScreenEvent{.area = "liveops-" + run->schedule().TemplateId(),
                      .visitReason = page,
                      .action = isOpened ? "entry" : "exit"});
}

// ---- Letters

void CommunityGoalStoryUnlockedPopup::Setup(const AbstractGoodCauseRewardItem& story) {
  // Letters are told apart by type alone; whatever else comes as a story gets the marquee text, so
  // one of the two is on, and not both.
  const bool isLetter = dynamic_cast<const RewardItemGoodCausePlayerStory*>(&story);
  setActive(m_playerStoryText, isLetter);
  setActive(m_marqueeStoryText, !isLetter);
  VeskAssetReferenceWrapper* icon = story.m_rewardIcon.AssetWrapper();
  // Without an icon in the story the picture stays as it was.
  if (m_storyIcon && icon) m_storyIcon->Show(assetGuid(Ref(icon)));
}

void CommunityGoalPlayerStoryPopup::Setup(const RewardItemGoodCausePlayerStory& story,
                                          const ILiveOpEvent& event,
                                          bool isPresent) {
  m_liveOpEvent = &event;
  // The story itself isn't kept, so the id is copied here for DoShow and DoHide, which both need
  // it later.
  m_trackingId = story.m_trackingId;
  if (m_storyText) m_storyText->m_text = Loc::Translate(story.m_storyText);
  if (m_playerName) m_playerName->m_text = Loc::Translate(story.m_playerName);
  if (m_playerCountry) m_playerCountry->m_text = Loc::Translate(story.m_playerCountry);
  if (m_profileImage) ShowAvatar(*m_profileImage, story.m_playerAvatarIcon.rowId());
  // One button takes the place of the other: AddStories passes true for a new letter,
  // ShowStoryAgain false for one that is read again.
  setActive(m_giftButton, isPresent);
  setActive(m_quitButton, !isPresent);
}

void CommunityGoalPlayerStoryPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  report(m_liveOpEvent.get(), "player_story_" + m_trackingId, true);
}

void CommunityGoalPlayerStoryPopup::DoHide() {
  DefaultSoundsPopupBase::DoHide();
  // The page name must be the same as in DoShow, or the exit can't be matched with its entry.
  report(m_liveOpEvent.get(), "player_story_" + m_trackingId, false);
}

static SurveyLiveOpFeature* surveyOf(const Weak<ILiveOpEvent>& event) {
  // Null stands both for an empty reference and for an event without this feature, so callers have
  // a single check to make.
  return event ? event->TryGetFeatureProcessor<SurveyLiveOpFeature>() : nullptr;
}

void CommunityGoalShareStoryPopup::Initialise(ILiveOpEvent& event) {
  m_liveOpEvent = &event;
  const SurveyLiveOpFeature* survey = surveyOf(m_liveOpEvent);
  const Rewards rewards =
      survey && survey->definition().m_rewards ? survey->definition().m_rewards->m_rewardItems : Rewards();
  // Only the first reward has a place here. The container is hidden when there are none, and the
  // list is checked before its first element is read.
  if (m_container) m_container->object().setActive(!rewards.empty());
  if (m_container && !rewards.empty()) m_container->SetReward(*rewards[0]);
  SetButtonState();
}

void CommunityGoalShareStoryPopup::SetButtonState() {
  const SurveyLiveOpFeature* survey = surveyOf(m_liveOpEvent);
  if (!survey) return;
  // Sharing and claiming exclude each other, and the breadcrumb goes with the claim. The claimed
  // mark has a state of its own. Without the survey feature everything stays as it is.
  setActive(m_claimRewardButton, survey->canClaim());
  setActive(m_shareYourStoryButton, !survey->canClaim());
  setActive(m_breadcrumb, survey->canClaim());
  setActive(m_claimed, survey->hasClaimedReward());
}

void CommunityGoalShareStoryPopup::OnSurveyLinkButton() {
  if (SurveyLiveOpFeature* survey = surveyOf(m_liveOpEvent)) survey->OpenSurvey();
  // Read again after the survey was opened, so that a claim which has become possible shows
  // without opening the popup anew.
  SetButtonState();
}

void CommunityGoalShareStoryPopup::ClaimRewardsButton() {
  SurveyLiveOpFeature* survey = surveyOf(m_liveOpEvent);
  const Ref<MergerRewardUISequenceQueue> flight = survey ? survey->ClaimReward() : nullptr;
  // The container's position has to be given before Play starts the sequence. The buttons are set
  // last, so that they show the state after the claim.
  if (flight && m_container) flight->ResetPosition({&m_container->object()}, false);
  MergerUIRewardController::Play(flight.get());
  SetButtonState();
}

void CommunityGoalShareStoryPopup::OnClickCell() {
  const SurveyLiveOpFeature* survey = surveyOf(m_liveOpEvent);
  const Ref<RewardDefinition> reward = survey ? survey->definition().m_rewards : nullptr;
  const auto* prize = reward ? townPrizeAmong(reward->m_rewardItems) : nullptr;
  // Only a prize for the town has a preview. With other rewards, or none, the tap does nothing.
  if (prize)
    m_preview->show(PrizePreview::dataOf(*prize, m_liveOpEvent->eventDefinition(), "shareYourStory"));
}

// ---- Good deeds

static ActionToolkitLiveOpFeature* toolkitOf(const Weak<ILiveOpEvent>& event) {
  return event ? event->TryGetFeatureProcessor<ActionToolkitLiveOpFeature>() : nullptr;
}

static void showDeed(ILiveOpEvent& event, const Ref<const RewardItem>& deed) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const auto* toolkit = event.TryGetFeatureProcessor<ActionToolkitLiveOpFeature>();
  VeskAssetReferenceWrapper* popup = toolkit ? toolkit->definition().m_actionPopup.AssetWrapper() : nullptr;
  // The popup's asset comes from the toolkit's definition, so an event without that feature can't
  // show a deed.
  if (!popups || !popup) return;
  // The lambda holds a Ref of its own, which keeps the deed alive until the popup is set up, even
  // if that happens after this call.
  popups->ShowPopup<CommunityGoalActionPopup>(
      assetGuid(Ref(popup)),
      about(event, [deed](auto& shown, auto& event) { shown.Initialise(event, *deed); }));
}

void CommunityGoalToolkitCell::Initialise(const ActionToolkitLiveOpFeature::Action& action,
                                          int64_t pointsUpToIt) {
  const RewardItemGoodCauseActionToolKitItem& item = *action.item;
  if (m_picture && item.m_rewardThumbnail) m_picture->Show(assetGuid(item.m_rewardThumbnail));
  if (m_title) m_title->m_text = Loc::Translate(item.m_actionTitle);
  if (m_targetNumberText) m_targetNumberText->m_text = ConvertGoalTotalToShorthand(pointsUpToIt);
  m_isNew = !action.isLocked && !action.hasRead;
  // An unlocked deed that hasn't been seen still looks shut, so that Open has a padlock to open.
  // The check for playing keeps it so if the cell is set again during the animation. Without a
  // timeline only isLocked counts: isLocked false and hasSeen false give shut with m_opens, and
  // open without it.
  const bool isShut = action.isLocked || (m_opens && (!action.hasSeen || m_opens->playing()));
  setActive(m_locked, isShut);
  setActive(m_breadcrumb, m_isNew && !isShut);
}

void CommunityGoalToolkitCell::Open(double wait) {
  if (!m_opens) return;
  // Initialise holds the breadcrumb back while the padlock is there, so it has to come on here.
  // m_isNew is read when the timeline stops, not when it starts, and so follows changes made in
  // between.
  m_opens->stopped.set(*this, [this](PlayableDirector&) { setActive(m_breadcrumb, m_isNew); });
  // A start before zero serves as the delay: with a wait of 0.6 the timeline begins at -0.6 and
  // needs 0.6 seconds to reach its first frame.
  m_opens->setTime(-wait);
  m_opens->play();
}

void CommunityGoalToolkitPopup::Initialise(ILiveOpEvent& event) {
  // Taken off the earlier event first, so that a second Initialise neither leaves this popup
  // listening to the old one nor adds the same listener twice.
  if (m_liveOpEvent) m_liveOpEvent->onChange.remove(*this);
  m_liveOpEvent = &event;
  event.onChange.add(*this, [this](ILiveOpEvent&) { show(); });
  show();
}

void CommunityGoalToolkitPopup::show() {
  const ActionToolkitLiveOpFeature* toolkit = toolkitOf(m_liveOpEvent);
  if (!toolkit || !m_itemParent) return;
  const auto actions = toolkit->GetActions();
  // Cells are kept and filled again by index, and only missing ones are made: with 3 cells and 5
  // actions, numbers 3 and 4 are added. The click listener is therefore added once for each cell,
  // however often show runs.
  for (size_t i = m_cells.size(); i < actions.size(); ++i) {
    m_cells.push_back(m_itemTemplate.instantiate(*m_itemParent));
    auto* button = m_cells[i]->object().find<Button>();
    if (!button) continue;
    button->clicked.add(*this, [this, i] {
      // The lambda knows only the index. It asks for the actions again at the tap, because what
      // was locked when the cell was made may be open by now, and the list may have another
      // length.
      const ActionToolkitLiveOpFeature* shown = toolkitOf(m_liveOpEvent);
      const auto now = shown ? shown->GetActions() : std::vector<ActionToolkitLiveOpFeature::Action>();
      if (i < now.size() && !now[i].isLocked) showDeed(*m_liveOpEvent, now[i].item);
    });
  }
  const auto* goal = m_liveOpEvent->TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  for (size_t i = 0; i < actions.size(); ++i) {
    // The action's own milestone counts here, not its place in the list. Without a community goal
    // the number is 0.
    const int64_t points = goal ? goal->GetRequirementUpTo(actions[i].milestone) : 0;
    m_cells[i]->Initialise(actions[i], points);
  }
  // Changes that come while the popup stands open have to start the padlocks here. Before that
  // DoCompleteShow does it, so that none opens while the popup is still coming in.
  if (state() == UiShowHideState::Shown) openNewOnes();
}

void CommunityGoalToolkitPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  openNewOnes();
}

// One after the other, and each only once.
void CommunityGoalToolkitPopup::openNewOnes() {
  ActionToolkitLiveOpFeature* toolkit = toolkitOf(m_liveOpEvent);
  if (!toolkit) return;
  const auto actions = toolkit->GetActions();
  double wait = 0;
  for (size_t i = 0; i < std::min(actions.size(), m_cells.size()); ++i) {
    // Deeds that are skipped add no delay: for seen, new, locked, new the two new ones wait 0 and
    // 0.3 seconds.
    if (actions[i].isLocked || actions[i].hasSeen || !m_cells[i]) continue;
    m_cells[i]->Open(wait);
    wait += 0.3;
  }
  // Stands after the loop, which chooses by hasSeen. From then on the running timelines, not
  // hasSeen, keep the cells shut until they stop.
  toolkit->AcknowledgeActions();
}

void CommunityGoalActionContent::Initialise(const ActionToolKitPopupContent& content) {
  const auto* image = dynamic_cast<const ActionToolKitPopupImageItem*>(&content);
  const auto* text = dynamic_cast<const ActionToolKitPopupTextItem*>(&content);
  // Each piece of content is a picture or a text, and the other part is hidden. Content of a third
  // type would hide both.
  setActive(m_image, image);
  if (m_picture && image && image->m_image) m_picture->Show(assetGuid(image->m_image));
  if (!m_text) return;
  m_text->object().setActive(text);
  // Translated first, so that links within the translated words are formatted too.
  if (text) m_text->m_text = MoravelStringUtil::FormatHyperlink(Loc::TranslateWithEmojis(text->m_text));
}

void CommunityGoalActionContent::pointerClick(const Pointer& pointer) {
  const std::string link(m_text ? m_text->linkAt(pointer.position) : std::string_view());
  // An empty link, as where there is no label, opens nothing.
  if (!link.empty()) Links::open(link);
}

void CommunityGoalActionPopup::Initialise(ILiveOpEvent& event, const RewardItem& deed) {
  m_liveOpEvent = &event;
  ActionToolkitLiveOpFeature* toolkit = toolkitOf(m_liveOpEvent);
  const auto actions = toolkit ? toolkit->GetActions() : std::vector<ActionToolkitLiveOpFeature::Action>();
  // Deeds are compared by address, not by content. The caller has to pass the very item that the
  // toolkit lists; a copy with the same text isn't found, and the popup stays unfilled.
  const auto action = std::ranges::find_if(
      actions, [&](const ActionToolkitLiveOpFeature::Action& known) { return known.item.get() == &deed; });
  if (action == actions.end() || !m_contentParent) return;
  m_trackingId = action->item->m_trackingId;
  if (m_title) m_title->m_text = Loc::Translate(action->item->m_actionTitle);
  // Pieces of an earlier deed go first, or a second Initialise would put the new ones below them.
  for (const Weak<CommunityGoalActionContent>& old : m_contentItems) {
    if (old) old->object().destroy();
  }
  m_contentItems.clear();
  for (const Ref<ActionToolKitPopupContent>& content : action->item->m_actionContentItems) {
    if (!content) continue;
    m_contentItems.push_back(m_contentTemplate.instantiate(*m_contentParent));
    m_contentItems.back()->Initialise(*content);
  }
  // The toolkit can't be null here: without it the list was empty and the method has returned.
  // Reading is noted by milestone, not by item.
  toolkit->SetActionItemRead(action->milestone);
}

void CommunityGoalActionPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  report(m_liveOpEvent.get(), "action_toolkit_" + m_trackingId, true);
}

void CommunityGoalActionPopup::DoHide() {
  DefaultSoundsPopupBase::DoHide();
  report(m_liveOpEvent.get(), "action_toolkit_" + m_trackingId, false);
}

void CommunityGoalActionPopup::ShowMoreButton() {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const ActionToolkitLiveOpFeature* toolkit = toolkitOf(m_liveOpEvent);
  VeskAssetReferenceWrapper* popup =
      toolkit ? toolkit->definition().m_actionToolkitPopup.AssetWrapper() : nullptr;
  // If this deed was opened from the toolkit, that popup is still there, and closing this one is
  // enough. A second toolkit isn't put on top.
  if (popups && popup && !popups->GetPopupOfType<CommunityGoalToolkitPopup>())
    popups->ShowPopup<CommunityGoalToolkitPopup>(assetGuid(Ref(popup)), about(*m_liveOpEvent));
  Close();
}

// ---- With a milestone

// Of several sets the last.
static const GoodCauseRunningPhaseAssets* popupsOf(const ILiveOpEvent& event) {
  const auto* assets = event.eventDefinition().GetComponent<LiveOpExtraAssetsDataComponent>();
  const GoodCauseRunningPhaseAssets* last = nullptr;
  for (const auto& set : assets ? assets->m_extraAssets : std::vector<Ref<AbstractLiveOpExtraAssets>>()) {
    // No break here, as a later set must win. An event without extra assets gives null.
    if (const auto* popups = dynamic_cast<const GoodCauseRunningPhaseAssets*>(set.get())) last = popups;
  }
  return last;
}

// A popup without an asset is left out and the rest of the queue stays as it is, so callers may
// pass null.
template <class T, class SetUp>
static void addPopup(AbstractExecutionQueue& queue, VeskAssetReferenceWrapper* popup, SetUp setUp) {
  if (popup) queue.Add(make<ShowPopupQueueItem<T>>(assetGuid(Ref(popup)), setUp));
}

void AddStories(ILiveOpEvent& event, const ILiveOpGoal& goal, AbstractExecutionQueue& queue) {
  const GoodCauseRunningPhaseAssets* popups = popupsOf(event);
  const auto* together = event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  for (const Ref<RewardItem>& item : goal.reward() ? goal.reward()->m_rewardItems : Rewards()) {
    const Ref<AbstractGoodCauseRewardItem> story(dynamic_cast<AbstractGoodCauseRewardItem*>(item.get()));
    // Rewards that are no story add nothing to this queue.
    if (!story) continue;
    if (dynamic_cast<const RewardItemGoodCauseActionToolKitItem*>(item.get())) {
      addPopup<CommunityGoalActionPopup>(
          queue,
          together ? together->definition().m_communityGoalActionToolkitRewardPopup.AssetWrapper() : nullptr,
          about(event, [item](auto& popup, auto& event) { popup.Initialise(event, *item); }));
      // A deed has just its own popup, taken from the community goal's definition. The
      // announcement below, from the event's extra assets, is for stories only.
      continue;
    }
    addPopup<CommunityGoalStoryUnlockedPopup>(
        queue,
        popups ? popups->m_storyUnlockedPopup.AssetWrapper() : nullptr,
        [story](CommunityGoalStoryUnlockedPopup& popup) { popup.Setup(*story); });
    const auto* ofTown = dynamic_cast<const RewardItemGoodCauseMarqueeStory*>(item.get());
    // Queued after the announcement, so that the player learns of the story before it plays. One
    // without a cutscene is only announced.
    if (ofTown && ofTown->m_cutscene.value()) queue.Add(make<CutsceneQueueItem>(*ofTown->m_cutscene.value()));
    const Ref<RewardItemGoodCausePlayerStory> letter(
        dynamic_cast<RewardItemGoodCausePlayerStory*>(item.get()));
    if (!letter) continue;
    addPopup<CommunityGoalPlayerStoryPopup>(
        queue,
        popups ? popups->m_playerStoryPopup.AssetWrapper() : nullptr,
        about(event, [letter](auto& popup, auto& event) { popup.Setup(*letter, event, true); }));
  }
}

// ---- To see again

template <class T>
static Ref<T> rewardOf(const ILiveOpGoal& goal) {
  // Held in a local Ref, so that the reward lives until the item found in it has a Ref of its own.
  // Null for a goal without a reward or without such an item.
  const Ref<RewardDefinition> reward = goal.reward();
  return Ref<T>(reward ? reward->GetRewardItemType<T>() : nullptr);
}

void ShowStoryAgain(ILiveOpEvent& event, const ILiveOpGoal& goal) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  const GoodCauseRunningPhaseAssets* assets = popupsOf(event);
  VeskAssetReferenceWrapper* popup = assets ? assets->m_playerStoryPopup.AssetWrapper() : nullptr;
  const auto letter = rewardOf<RewardItemGoodCausePlayerStory>(goal);
  // A letter goes before a story of the town, and that before a deed. The first that can be shown
  // ends the search; a letter without a popup asset falls through to the others.
  if (letter && popups && popup) {
    popups->ShowPopup<CommunityGoalPlayerStoryPopup>(
        assetGuid(Ref(popup)),
        about(event, [letter](auto& shown, auto& event) { shown.Setup(*letter, event, false); }));
    return;
  }
  const auto ofTown = rewardOf<RewardItemGoodCauseMarqueeStory>(goal);
  auto* phase = dynamic_cast<AbstractLiveOpPhase*>(event.GetCurrentPhase());
  // Cutscenes are handed to the current phase, and only up to the running one. In a later phase
  // the search goes on to the deed.
  if (ofTown && ofTown->m_cutscene.value() && phase && phase->phaseId() <= LiveOpPhaseId::Running)
    return phase->TryImmediateProcessAction(make<CutsceneQueueItem>(*ofTown->m_cutscene.value()));
  if (const auto deed = rewardOf<RewardItemGoodCauseActionToolKitItem>(goal)) showDeed(event, deed);
}

void GoodCauseRewardCell::Initialise(ILiveOpEvent& event, const LiveOpGoal& milestone, int64_t pointsUpToIt) {
  const Ref<RewardDefinition> reward = milestone.reward();
  // Refresh calls this repeatedly for the same milestone, so the rewards are set only when the
  // goal is another one. The comparison has to come before m_goal is assigned below.
  if (m_rewards && m_goal != &milestone)
    m_rewards->SetRewards(reward ? reward->m_rewardItems : Rewards(), true);
  m_liveOp = &event;
  m_goal = &milestone;
  setActive(m_locked, !milestone.IsCompleted());
  setActive(m_completed, milestone.IsCompleted());
  if (m_targetNumberText) m_targetNumberText->m_text = ConvertGoalTotalToShorthand(pointsUpToIt);
}

void GoodCauseRewardCell::OnClickCell() {
  // Locked milestones don't give away what they bring: a tap on them does nothing.
  if (m_liveOp && m_goal && m_goal->IsCompleted()) ShowStoryAgain(*m_liveOp, *m_goal);
}

void GoodCauseMilestoneTrack::Refresh() {
  const auto* goal = feature<CommunityGoalLiveOpFeature>();
  if (!goal || !m_cellParent || !m_cell) return;
  for (size_t i = 0; i < goal->milestones().size(); ++i) {
    // At most one cell is missing at each step, so comparing for equality is enough and m_cells[i]
    // exists afterwards. Cells stay in the order of the milestones.
    if (i == m_cells.size()) m_cells.emplace_back(m_cell.instantiate(*m_cellParent));
    if (m_cells[i]) m_cells[i]->Initialise(*liveOp(), *goal->milestones()[i], goal->GetRequirementUpTo(i));
  }
}

}  // namespace mirrowen
