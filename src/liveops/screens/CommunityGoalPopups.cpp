/*
 * Shows how far a community goal has come and leads on to its mission, survey and toolkit popups.
 * The screens look up the feature through their event whenever they need it and keep little of
 * their own. Phase popups reach the event through m_phase, while the mission popup has no phase
 * and asks for a running event with such a goal. The progress bar draws the live total unless a
 * score is forced on it, as the milestone popup does.
 */
#include "liveops/screens/CommunityGoalPopups.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpCommunityGoalProgressBar,
            LiveOpView,
            (m_barFillRectMask,
             m_barFillEdge,
             m_currentGoalRectTransform,
             m_currentProgressMinYPos,
             m_currentProgressMaxYPos,
             m_currentGoalText,
             m_currentProgressText,
             m_totalGoalText,
             m_progressText1,
             m_showRequiredGoalTargetAmount))
SCREEN_TYPE(CommunityGoalRunningPopup,
            AbstractLiveOpPhasePopup,
            (m_speechBubble,
             m_shareYourStoryBreadcrumb,
             m_actionToolkitBreadcrumb,
             m_communityInfoButton,
             m_shareYourStoryButton),
            (OnMissionButton, OnCommunityInfoButton, OnShareYourStoryButton, OnOpenActionToolkitButton))
SCREEN_TYPE(CommunityGoalMilestonePopup,
            AbstractLiveOpPhasePopup,
            (m_communityGoalProgressBar, m_funFactText))
SCREEN_TYPE(CommunityGoalFunFactPopup, AbstractLiveOpPhasePopup, (m_funFactText))
SCREEN_TYPE(CommunityGoalMissionPopup, DefaultSoundsPopupBase, (m_openButton, m_doneButton), (OpenUrl))

static const char* infoOfNoGoal =
    "Trying to use Community Goal popup for event with no community goal definition!";

std::string ConvertGoalTotalToShorthand(int64_t total) {
  // Rounds to a tenth of a billion before dividing by the language's unit, or by 1e9 without a
  // language. 1,260,000,000 is 12.6 tenths, rounds to 13 and reads 1.3 before the abbreviation. An
  // even 2,000,000,000 reads 2, as %g drops trailing zeros, and anything below 50,000,000 reads 0.
  constexpr double tenth = 1e8;
  const LanguageDefinition* language = Loc::selectedLanguage();
  char number[32];
  std::snprintf(number,
                sizeof number,
                "%.12g",
                std::round(double(total) / tenth) * tenth / (language ? language->billionsUnit : 1e9));
  return number + Loc::GetTranslationById("ui-numbers-billions-abbr");
}

// ---- The light

void LiveOpCommunityGoalProgressBar::SetForcedScore(int64_t score) {
  m_forcedScore = score;
  // The score may be set before the bar has an event. It is then only stored, and the next Refresh
  // picks it up.
  if (liveOp()) Refresh();
}

std::string LiveOpCommunityGoalProgressBar::GetGoalProgressString() const {
  // The feature must be there: Refresh checks for it before it calls this. The amounts are the
  // live ones even when a score is forced, so this text and the bar can differ.
  const auto& goal = *feature<CommunityGoalLiveOpFeature>();
  if (!m_showRequiredGoalTargetAmount || goal.IsLogicComplete())
    return Loc::GetNumber(goal.GetTotalPlayerCollectionAmount());
  const auto next = std::ranges::find_if(goal.milestones(),
                                         [](const auto& milestone) { return !milestone->IsCompleted(); });
  return std::to_string(goal.GetTotalCommunityCollectionAmount()) + "/" +
         std::to_string(goal.GetRequirementUpTo(size_t(next - goal.milestones().begin())));
}

void LiveOpCommunityGoalProgressBar::Refresh() {
  const auto* goal = feature<CommunityGoalLiveOpFeature>();
  if (!goal) return;
  const int64_t score = m_forcedScore.value_or(goal->GetTotalCommunityCollectionAmount());
  const int64_t all = goal->GetTotalRequirementAmount();
  // Having finished all goals isn't enough: the score shown must reach the total too. Otherwise a
  // popup that forces an early milestone would show a full bar once the event is done.
  const bool isComplete = goal->HasFinishedAllGoals() && score >= all;
  const auto part = [all, isComplete](int64_t amount) {
    // 300 of 600 gives 0.5, and 700 of 600 is held at 1. A total of 0 gives an empty bar instead
    // of a division by zero. The division is done in double, as a float can't hold totals of
    // billions exactly.
    return isComplete ? 1.f : all > 0 ? std::clamp(float(double(amount) / double(all)), 0.f, 1.f) : 0.f;
  };
  if (m_barFillRectMask) m_barFillRectMask->m_anchorMax.y = part(score);
  setActive(m_barFillEdge, part(score) < 1);
  if (m_currentProgressText) m_currentProgressText->m_text = ConvertGoalTotalToShorthand(score);
  if (m_totalGoalText) m_totalGoalText->m_text = ConvertGoalTotalToShorthand(all);
  if (m_progressText1) m_progressText1->m_text = GetGoalProgressString();

  // Adds up milestones until the sum passes the score. With steps of 100, 200 and 300 the sums are
  // 100, 300 and 600: a score of 150 gives 300, a score of exactly 300 already gives 600, and from
  // 600 on it stays at 600.
  int64_t next = 0;
  for (const Ref<LiveOpGoal>& milestone : goal->milestones()) {
    next += milestone->GetRequiredAmount();
    if (next > score) break;
  }
  if (m_currentGoalText) m_currentGoalText->m_text = ConvertGoalTotalToShorthand(next);
  if (!m_currentGoalRectTransform) return;
  m_currentGoalRectTransform->object().setActive(!isComplete);
  // The marker stands at the next milestone, not at the score. With a next of 300 out of 600 and
  // positions from 10 to 210, it is placed at 110.
  m_currentGoalRectTransform->m_anchoredPosition.y =
      m_currentProgressMinYPos + part(next) * (m_currentProgressMaxYPos - m_currentProgressMinYPos);
}

// ---- The event

// Opens a popup about the event as a whole.
template <class T>
static void showFor(ILiveOpEvent& event, VeskAssetReferenceWrapper* popup, const char* name) {
  auto* popups = Injection::Get<MoravelUIPopupController>();
  // One log line covers both a missing controller and a missing asset, and nothing is opened in
  // either case.
  if (!popups || !popup) return Log::Error(std::string(name) + " popup is null!");
  popups->ShowPopup<T>(assetGuid(Ref(popup)), about(event));
}

// Looks only at the last milestone. Null can mean no feature, no milestones, no reward or no town
// prize in it; OnInitialise then hides the info button.
static const ShopItemDefinitionUpgradeOption* finalPrize(const ILiveOpEvent& event) {
  const auto* goal = event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  const Ref<RewardDefinition> reward =
      goal && !goal->milestones().empty() ? goal->milestones().back()->reward() : nullptr;
  return reward ? townPrizeAmong(reward->m_rewardItems) : nullptr;
}

void CommunityGoalRunningPopup::OnInitialise() {
  setActive(m_communityInfoButton, finalPrize(m_phase->liveOpEvent()));
  const auto* goal = m_phase->liveOpEvent().TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  const int64_t wanted = goal ? goal->GetTotalRequirementAmount() : 0;
  // Leaves before the division below when there is no goal or nothing is required.
  if (wanted <= 0) return say("");
  sayProgress(float(goal->GetTotalCommunityCollectionAmount()) / float(wanted));
}

void CommunityGoalRunningPopup::DoShow() {
  AbstractLiveOpPhasePopup::DoShow();
  if (!m_phase) return;
  const ILiveOpEvent& event = m_phase->liveOpEvent();
  const auto* survey = event.TryGetFeatureProcessor<SurveyLiveOpFeature>();
  const auto* toolkit = event.TryGetFeatureProcessor<ActionToolkitLiveOpFeature>();
  // A survey that can be claimed keeps the button visible even when it is no longer offered, and
  // adds the breadcrumb. One that is only offered has the button alone.
  setActive(m_shareYourStoryButton, survey && (survey->isOffered() || survey->canClaim()));
  setActive(m_shareYourStoryBreadcrumb, survey && survey->canClaim());
  setActive(m_actionToolkitBreadcrumb, toolkit && !toolkit->AllRewardsRead());
}

// Like the other button handlers, it looks up phase and feature anew at the press, so if either is
// gone this ends in a log line.
void CommunityGoalRunningPopup::OnMissionButton() {
  const auto* goal =
      m_phase ? m_phase->liveOpEvent().TryGetFeatureProcessor<CommunityGoalLiveOpFeature>() : nullptr;
  if (!goal) return Log::Error(infoOfNoGoal);
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(Ref(goal->definition().m_communityGoalMissionStatementPopup.AssetWrapper())));
}

void CommunityGoalRunningPopup::OnCommunityInfoButton() {
  const ShopItemDefinitionUpgradeOption* prize = m_phase ? finalPrize(m_phase->liveOpEvent()) : nullptr;
  if (!prize) return Log::Error("Cannot find shop item in final reward for community track");
  MetaItemPreviewData data =
      PrizePreview::dataOf(*prize, m_phase->liveOpEvent().eventDefinition(), "CommunityTrack");
  data.isPremium = data.forceShowTooltip = true;
  m_preview->show(data);
}

void CommunityGoalRunningPopup::OnShareYourStoryButton() {
  const auto* survey =
      m_phase ? m_phase->liveOpEvent().TryGetFeatureProcessor<SurveyLiveOpFeature>() : nullptr;
  if (!survey) return Log::Error("Share Your Story button active but the SurveyLiveOpFeature is null!");
  showFor<CommunityGoalShareStoryPopup>(
      m_phase->liveOpEvent(), survey->definition().m_surveyPopup.AssetWrapper(), "Share Your Story");
}

void CommunityGoalRunningPopup::OnOpenActionToolkitButton() {
  const auto* toolkit =
      m_phase ? m_phase->liveOpEvent().TryGetFeatureProcessor<ActionToolkitLiveOpFeature>() : nullptr;
  if (!toolkit) return Log::Error("Action Toolkit button active but the ActionToolkitLiveOpFeature is null!");
  showFor<CommunityGoalToolkitPopup>(
      m_phase->liveOpEvent(), toolkit->definition().m_actionToolkitPopup.AssetWrapper(), "Action Toolkit");
}

// ---- A milestone

static const LiveOpGoal* lastReached(const AbstractLiveOpPhase& phase) {
  const auto* goal = phase.liveOpEvent().TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  if (!goal) Log::Error(infoOfNoGoal);
  return goal ? goal->GetLastReached() : nullptr;
}

static void showFact(const Weak<Label>& label, const LiveOpGoal* reached) {
  // Only a GoodCauseCommunityGoalDefinition carries a fact. For any other goal, or none, the label
  // keeps the text it had.
  const auto* content =
      reached ? dynamic_cast<const GoodCauseCommunityGoalDefinition*>(&reached->definition()) : nullptr;
  if (content && label) label->m_text = Loc::Translate(content->m_funFact);
}

void CommunityGoalMilestonePopup::OnInitialise() {
  const LiveOpGoal* reached = lastReached(*m_phase);
  showFact(m_funFactText, reached);
  const auto* goal = m_phase->liveOpEvent().TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  if (goal && !reached) Log::Error("Null goal in MilestoneReachedPopup");
  if (!reached || !m_communityGoalProgressBar) return;
  // A reached goal came from this same feature, so goal can't be null here. The forced score holds
  // the bar at the milestone being celebrated, even if the community has moved on since.
  m_communityGoalProgressBar->SetForcedScore(goal->GetRequirementUpTo(size_t(reached->goalIndex())));
}

void CommunityGoalFunFactPopup::OnInitialise() { showFact(m_funFactText, lastReached(*m_phase)); }

// Where to read more; empty when there is no such page.
static std::string pageOf(const ILiveOpEvent* event) {
  // Only the event is checked, not its feature: both callers ask for an event that has this one.
  if (!event) return "";
  return WebPages::addressOf(
      event->TryGetFeatureProcessor<CommunityGoalLiveOpFeature>()->definition().m_donationUrl);
}

void CommunityGoalMissionPopup::DoShow() {
  ILiveOpEvent* event = RunningEventWith<CommunityGoalLiveOpFeature>();
  if (event) LiveOpView::show(object(), *event);
  // Just one of the two buttons is shown. With no running event the address is empty, so the
  // player gets the done button.
  const bool hasPage = !pageOf(event).empty();
  setActive(m_openButton, hasPage);
  setActive(m_doneButton, !hasPage);
  DefaultSoundsPopupBase::DoShow();
}

void CommunityGoalMissionPopup::OpenUrl() {
  // The address is looked up again at the press, since DoShow keeps neither it nor the event.
  Links::open(pageOf(RunningEventWith<CommunityGoalLiveOpFeature>()));
}

}  // namespace mirrowen
