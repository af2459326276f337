/*
 * Fills and runs the popups that go with a live event from its announcement to its farewell.
 * Initialise comes before showing: it stores the phase, hands the event to the views below and
 * lets the subclass choose its words in OnInitialise. Words go through say, which hides an empty
 * text together with its bubble. A completed show marks the phase as seen and tracks the visit,
 * and a completed close detaches timer and views. Helpers such as sayGoodbye and sayProgress
 * dereference m_phase, so they need Initialise to have run.
 */
#include "liveops/screens/LiveOpPhasePopups.h"

#include "board/BoardEvents.h"
#include "board/managers/IBoardOwner.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardItemExtensions.h"
#include "engine/ComponentType.h"
#include "engine/Random.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/screens/LiveOpPopupCharacterController.h"
#include "liveops/screens/LiveOpView.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocTextField.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(AbstractLiveOpPhasePopup,
            DefaultSoundsPopupBase,
            (m_title, m_characterText, m_timer),
            (OnStartSellingButton))
SCREEN_TYPE(LiveOpForeshadowingPopup, AbstractLiveOpPhasePopup, ())
SCREEN_TYPE(LiveOpsStartPopup, LiveOpForeshadowingPopup, (m_openRunningPhasePopup))
SCREEN_TYPE(LiveOpsRunningPopup, AbstractLiveOpPhasePopup, (m_speechBubble))
SCREEN_TYPE(LiveOpRewardsPopup, AbstractLiveOpPhasePopup, (m_rewards), (OnReward))
SCREEN_TYPE(LiveOpMissedRewardsPopup, LiveOpRewardsPopup, ())
SCREEN_TYPE(LiveOpsCompletedPopup, AbstractLiveOpPhasePopup, ())
SCREEN_TYPE(LiveOpFarewellsPopup, LiveOpRewardsPopup, (m_gifts, m_goodbye, m_buttonText, m_farewellText))

void AbstractLiveOpPhasePopup::Initialise(AbstractLiveOpPhase& phase) {
  // The phase has to be stored before OnInitialise, since the overrides read their texts and goals
  // through it.
  m_phase = &phase;
  if (m_title) m_title->m_text = Loc::Translate(phase.liveOpEvent().eventDefinition().m_Name);
  if (m_timer) m_timer->Initialise(phase);
  LiveOpView::show(object(), phase.liveOpEvent());
  OnInitialise();
}

const SkinObjectDefinition* AbstractLiveOpPhasePopup::skin() const {
  return m_phase ? m_phase->liveOpEvent().eventDefinition().GetSkin() : nullptr;
}

void AbstractLiveOpPhasePopup::OnStartSellingButton() {
  // Without a phase, or in any phase but the running one, the button merely closes the popup.
  if (!m_phase || m_phase->phaseId() != LiveOpPhaseId::Running) return Close();
  // Once its time is up, the event goes on to its end by itself.
  const IBoardOwner* own = m_phase->liveOpEvent().board();
  // An event without a board of its own passes this check; only a board that exists and is shut
  // ends it here.
  if (own && !own->isOpen()) return Close();
  // Taken by value before Close, so that the request needs nothing from the phase once the popup
  // is closing.
  const BoardId board = BoardOf(&m_phase->liveOpEvent());
  Close();
  tellMeta(GameEvents::RequestPlayCore(board));
}

void AbstractLiveOpPhasePopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  // A popup shown without a phase is neither marked nor tracked, as both steps would dereference
  // null.
  if (!m_phase) return;
  markAsSeen();
  const auto& event = static_cast<const LiveOpEvent&>(m_phase->liveOpEvent());
  track(UiScreenEvent{.area = "liveops-" + event.schedule().TemplateId(),
                      .context = visit().kind,
                      .visitReason = visit().reason,
                      .action = "entry"});
}

void AbstractLiveOpPhasePopup::markAsSeen() { m_phase->SetStartPopupSeen(); }

void AbstractLiveOpPhasePopup::DoCompleteClose() {
  if (m_timer) m_timer->Cleanup();
  // Undoes the show in Initialise: without it the views below would go on refreshing for the event
  // after the popup has closed.
  LiveOpView::leave(object());
  DefaultSoundsPopupBase::DoCompleteClose();
}

void AbstractLiveOpPhasePopup::say(const std::string& text) {
  // Without a character label the bubble keeps its state as well.
  if (!m_characterText) return;
  m_characterText->m_text = text;
  m_characterText->object().setActive(!text.empty());
  setActive(m_speechBubble, !text.empty());
}

void AbstractLiveOpPhasePopup::reportMissing(const std::string& feature) const {
  Log::Error(className(typeid(*this)) + ": Could not find " + feature + "! (" +
             m_phase->liveOpEvent().eventDefinition().m_Id + ")");
}

static const UICharacterTextLiveOpComponent* textsOf(const ILiveOpPhase& phase) {
  return phase.liveOpEvent().eventDefinition().GetComponent<UICharacterTextLiveOpComponent>();
}

void AbstractLiveOpPhasePopup::sayGoodbye() {
  const auto* texts = textsOf(*m_phase);
  if (!texts || !texts->m_textOptions) return;
  const auto* collected = m_phase->liveOpEvent().TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  // An event without a goal provider counts as not done and gets the words for an ended event.
  const bool isDone = collected && collected->HasCompletedAllGoals();
  say(Loc::TranslateWithReplacements(isDone ? texts->m_textOptions->m_allGoalsComplete
                                            : texts->m_textOptions->m_eventEnded));
}

// An event without words leaves the popup those that it has itself.
void LiveOpForeshadowingPopup::OnInitialise() {
  const auto* texts = textsOf(*m_phase);
  // Copied before say writes to the label. Handing it back isn't idle: it also shows or hides
  // label and bubble by whether there are words.
  const std::string own = m_characterText ? m_characterText->m_text : "";
  say(texts ? Loc::TranslateWithReplacements(texts->m_foreshadowingText) : own);
}

void LiveOpsStartPopup::DoCompleteClose() {
  ILiveOpPhase* running =
      m_phase && m_openRunningPhasePopup ? m_phase->liveOpEvent().GetPhase(LiveOpPhaseId::Running) : nullptr;
  // When this popup already belongs to the running phase nothing is queued, or closing it would
  // ask for the same phase's popup again.
  if (running && running != m_phase.get()) running->QueueStartPopup();
  LiveOpForeshadowingPopup::DoCompleteClose();
}

// One of them, by chance.
static std::string sayOneOf(const std::vector<Ref<LocStringRef>>& lines) {
  Random chance = Random::unpredictable();
  if (lines.empty()) return {};
  const Ref<LocStringRef>& line = lines[size_t(chance.between(0, int32_t(lines.size())))];
  return line ? Loc::TranslateWithReplacements(line->m_loc) : std::string();
}

static std::string lineFor(const LiveOpCharacterTextOptions& options, float progress) {
  // Each threshold is the first percent that no longer belongs to its group: with 30 and 70,
  // progress 0.53 becomes 53 and takes the medium lines, while 0.7 becomes 70 and takes the high
  // ones.
  const auto percent = int32_t(progress * 100 + 0.001f);  // 53 of 100 come as a little less
  if (progress >= 1) return Loc::TranslateWithReplacements(options.m_allGoalsComplete);
  if (percent < options.m_lowProgressThresholdPercent) return sayOneOf(options.m_lowProgressOptions);
  if (percent < options.m_medProgressThresholdPercent) return sayOneOf(options.m_medProgressOptions);
  return sayOneOf(options.m_highProgressOptions);
}

void AbstractLiveOpPhasePopup::sayProgress(float progress) {
  const auto* texts = textsOf(*m_phase);
  // Content without text options gives an empty text, so the label and its bubble disappear.
  say(texts && texts->m_textOptions ? lineFor(*texts->m_textOptions, progress) : "");
}

// The words go with the goal that the player works on.
void LiveOpsRunningPopup::OnInitialise() {
  const auto* behaviour = needFeature<IRewardBehaviourLiveOpFeature>();
  if (!behaviour) return say("");
  const ILiveOpGoal* active = behaviour->GetActiveGoal();
  // No active goal, or one that is completed and collected, counts as everything done.
  const bool isDone = !active || (active->IsCompleted() && active->HasRewardBeenCollected());
  // A goal that is full but not yet collected must not get the words for all goals complete: its 1
  // is capped to 0.999, which lineFor turns into 99 percent.
  sayProgress(isDone ? 1 : std::min(active->GetProgress(), 0.999f));
}

void LiveOpsRunningPopup::SetHasJustCompletedGoal() {
  const auto* texts = textsOf(*m_phase);
  const std::string line =
      texts && texts->m_textOptions ? sayOneOf(texts->m_textOptions->m_justCompletedGoalOptions) : "";
  // Replaces the words from OnInitialise, so this belongs after Initialise. Without a line for the
  // occasion the progress words stay.
  if (!line.empty()) say(line);
  auto* host = object().findBelow<LiveOpPopupCharacterController>(Inactive::Include);
  if (host) host->SetAnimation(LiveOpPopupCharacterAnimation::MilestoneReached);
}

void LiveOpRewardsPopup::SetRewards(const Rewards& rewards, const Flights& flights) {
  // The panel is filled before the flights below receive it.
  if (m_rewards) m_rewards->SetRewards(RewardItemExtensions::GroupRewards(rewards));
  for (const auto& flight : flights) {
    if (flight) flight->LeaveWith(*this, m_rewards.get());
  }
}

void LiveOpMissedRewardsPopup::OnInitialise() { sayGoodbye(); }
void LiveOpsCompletedPopup::OnInitialise() { sayGoodbye(); }

void LiveOpFarewellsPopup::SetFarewells(const std::string& words, const Flights& flights) {
  say(words);
  Rewards rewards;
  // Items of all flights go into one list, so that SetRewards groups them across the events.
  for (const auto& flight : flights)
    rewards.insert(rewards.end(), flight->RewardItems().begin(), flight->RewardItems().end());
  SetRewards(rewards, flights);
  m_gifts->setActive(!rewards.empty());
  m_goodbye->setActive(rewards.empty());
  // With something to take, the button keeps the text it already has; the farewell text replaces
  // it only when the list is empty.
  if (!rewards.empty()) return;
  m_buttonText->m_locText = m_farewellText;
  m_buttonText->UpdateText();
}

}  // namespace mirrowen
