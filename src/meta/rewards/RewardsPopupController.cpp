/*
 * Unpacks rewards one after another, at a pace set by timeline clips. Showing the popup builds one
 * held-back item per displayable reward and then starts the intro. Beats in that timeline climb to
 * the popup, take out the next item and, on a tap, finish it at once. The count of items still
 * waiting is what the two sides share: it decides whether a beat repeats, is left out or lets the
 * timeline go on. Day and rewards have to be set before the popup is shown.
 */
#include "meta/rewards/RewardsPopupController.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/ProgressionManager.h"
#include "ui/effects/TransformTweener.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(RewardsPopupItemController,
               Component,
               (m_image, m_label, m_showRewardSequence, m_rewardMoveTween))
SCREEN_TYPE(RewardsPopupController,
            DefaultSoundsPopupBase,
            (m_rewardsContainer,
             m_callToAction,
             m_rewardTweenStartPosition,
             m_currentDayText,
             m_nextDayText,
             m_templateRewardItem,
             m_templateDecorationItem,
             m_templateCutsceneItem,
             m_intro,
             m_clearRewardsSize,
             m_showCallToAction,
             m_hasNote))
SCREEN_TYPE(LiveOpRewardsPopupController,
            RewardsPopupController,
            (m_closedJar, m_openJar, m_closedJarPictures, m_openJarPictures))
COMPONENT_TYPE(RewardPopupItemClip,
               TimelineClip,
               (m_skipButton,
                m_loopWhenHasItems,
                m_skipWhenNoItems,
                m_skipWhenNoNote,
                m_inputStop,
                m_closePopUp,
                m_extraSkipSeconds))
COMPONENT_TYPE(RewardPopupItemSequenceClip, TimelineClip, ())

static void fill(std::string& text, std::string_view gap, const std::string& value) {
  // Only the first gap is filled, and a text without it stays as it is, so a label may leave out
  // the name or the amount.
  const size_t at = text.find(gap);
  if (at != std::string::npos) text.replace(at, gap.size(), value);
}

void RewardsPopupItemController::Setup(const RewardItem& reward) {
  const auto* settings = Injection::Need<RewardSettingsController>().GetRewardSettingsForRewardItem(&reward);
  if (m_image) m_image->SetReward(reward);
  // The reward's own picture comes first; the look from the settings steps in only when that left
  // the display without items.
  if (m_image && settings && !m_image->HasItems()) {
    m_image->object().setActive(true);
    m_image->SetReward(*settings);
  }
  if (m_label && settings) {
    // 0 and 1 take the singular, 2 and more the plural. With the default pattern, 3 of something
    // named "Coins" reads "3 Coins"; a map area shows its row id instead of a number.
    const LocString& name = reward.m_rewardAmount < 2 ? settings->m_singularName : settings->m_pluralName;
    m_label->m_text = settings->m_label.empty() ? "{VALUE} {NAME}" : settings->m_label;
    fill(m_label->m_text, "{NAME}", Loc::Translate(name));
    const auto* place = dynamic_cast<const RewardMapArea*>(&reward);
    fill(m_label->m_text, "{VALUE}", place ? place->m_area.rowId() : std::to_string(reward.m_rewardAmount));
  }
  if (!m_showRewardSequence) return;
  // Playing at speed 0 from time 0 holds the sequence on its first frame, until Reveal lets it
  // run.
  m_showRewardSequence->m_speed = 0;
  m_showRewardSequence->setTime(0);
  m_showRewardSequence->play();
}

void RewardsPopupItemController::Reveal() {
  if (m_showRewardSequence) m_showRewardSequence->m_speed = 1;
  if (m_rewardMoveTween) m_rewardMoveTween->StartFly();
}
void RewardsPopupItemController::Skip() {
  if (m_showRewardSequence) m_showRewardSequence->skipToEnd();
  if (m_rewardMoveTween) m_rewardMoveTween->SetProgress(1);
}

void RewardsPopupController::SetDay(int32_t day) {
  const auto write = [](const Weak<Label>& label, const std::string& text) {
    if (label) label->m_text = text;
  };
  const auto name = [](int32_t number) {
    return Loc::TranslateWithReplacement("ui-day-number", "0", std::to_string(number));
  };
  const int32_t days = Injection::Need<ProgressionManager>().storyProgressionPath()->path().totalOfGameDays();
  write(m_currentDayText, name(day));
  // With 10 days in total, day 8 names day 9 as the next, while day 9 leaves that label empty.
  write(m_nextDayText, day < days - 1 ? name(day + 1) : "");
}

void RewardsPopupController::SetReward(const RewardDefinition& reward) { SetReward(reward.m_rewardItems); }

const TemplateOf<RewardsPopupItemController>& RewardsPopupController::templateFor(
    const RewardItem& reward) const {
  // A special template counts only if it is set; otherwise such a reward falls through to the
  // general one.
  if (m_templateDecorationItem && dynamic_cast<const RewardItemShopItem*>(&reward)) {
    return m_templateDecorationItem;
  }
  if (m_templateCutsceneItem && dynamic_cast<const RewardItemCutscene*>(&reward))
    return m_templateCutsceneItem;
  return m_templateRewardItem;
}

void RewardsPopupController::DoShow() {
  // The list is emptied before it is built anew, so a popup shown again doesn't count the items of
  // last time.
  for (const auto& former : std::exchange(m_displayRewardItems, {})) {
    if (former) former->object().destroy();
  }
  m_currentItem = -1;
  m_nextItem = 0;
  setActive(m_callToAction, m_showCallToAction);
  for (const Ref<RewardItem>& reward : m_rewardItems) {
    // Null entries and timers get no item, so they don't count as remaining and no beat is spent
    // on them.
    if (!reward || dynamic_cast<const RewardItemTimer*>(reward.get())) continue;
    RewardsPopupItemController* item = templateFor(*reward).instantiate(*m_rewardsContainer);
    if (m_rewardTweenStartPosition && item->m_rewardMoveTween)
      item->m_rewardMoveTween->m_settings.m_startPosition =
          TransformTweenerPosition(*m_rewardTweenStartPosition);
    item->Setup(*reward);
    m_displayRewardItems.emplace_back(item);
  }
  // The items must exist by now: a beat that starts while none are counted would take the popup
  // for empty and leave.
  DefaultSoundsPopupBase::DoShow();
  if (!m_intro) return;
  // A beat that waits for a tap sets its timeline's speed to 0, so the speed is set anew along
  // with the time.
  m_intro->m_speed = 1;
  m_intro->setTime(0);
  m_intro->play();
}

void RewardsPopupController::ShowNextItem() {
  if (remainingItemsCount() <= 0) return;
  // With room for 3, the fourth reward hides the first three and the seventh hides the first six.
  // Testing for a size above 0 comes before the modulo, which keeps 0 from dividing and lets -1
  // mean no clearing.
  if (m_nextItem > 0 && m_clearRewardsSize > 0 && m_nextItem % m_clearRewardsSize == 0) {
    for (int32_t i = 0; i < m_nextItem; ++i) m_displayRewardItems[size_t(i)]->object().setActive(false);
  }
  m_currentItem = m_nextItem++;
  m_displayRewardItems[size_t(m_currentItem)]->Reveal();
}

void RewardsPopupController::SkipCurrentItem() {
  if (m_currentItem >= 0) m_displayRewardItems[size_t(m_currentItem)]->Skip();
  // Forgetting the item makes a second skip do nothing until another one is taken out.
  m_currentItem = -1;
}

void LiveOpRewardsPopupController::SetReward(const RewardDefinition& reward, int32_t tier) {
  const auto show = [tier](const Weak<Image>& jar, const std::vector<Ref<Picture>>& pictures) {
    // Tiers count from 1, so tier 2 takes the picture at index 1. Tier 0 or one beyond the list
    // leaves the jar as it looks.
    if (jar && tier > 0 && size_t(tier) <= pictures.size()) jar->m_picture = pictures[size_t(tier) - 1];
  };
  show(m_closedJar, m_closedJarPictures);
  show(m_openJar, m_openJarPictures);
  RewardsPopupController::SetReward(reward);
}

RewardsPopupController* RewardPopupItemClip::popup() const {
  const SceneObject* object = target();
  return object ? object->findAbove<RewardsPopupController>() : nullptr;
}

bool RewardPopupItemClip::shouldSkip() const {
  // Where the note matters, it alone decides; the number of items left is then not asked.
  return m_skipWhenNoNote ? !popup()->m_hasNote : m_skipWhenNoItems && popup()->remainingItemsCount() < 1;
}
bool RewardPopupItemClip::shouldLoop() const {
  return m_loopWhenHasItems && popup()->remainingItemsCount() > 0;
}

void RewardPopupItemClip::clipStarted() {
  if (!popup()) return;
  m_isLeaving = false;
  // A beat that loops can start again, and a second listener would make one tap count twice.
  stopListening();
  if (m_skipButton) m_skipButton->clicked.add(*this, [this] { OnSkip(); });
  begin();
}

void RewardPopupItemClip::begin() {
  // Closing goes before skipping, and skipping before waiting or taking out an item.
  if (m_closePopUp) return popup()->Close();
  if (shouldSkip()) return leave();
  if (m_inputStop) {
    // The timeline stands still here until OnSkip sets its speed back to 1.
    director().m_speed = 0;
  } else if (!m_skipWhenNoNote) {
    popup()->ShowNextItem();
  }
}

void RewardPopupItemClip::OnSkip() {
  if (m_isLeaving) return;
  popup()->SkipCurrentItem();
  director().m_speed = 1;
  if (!shouldLoop()) return leave();
  // Back to the start of the same beat with the listener still in place, so begin is called
  // directly.
  director().setTime(m_from);
  begin();
}

void RewardPopupItemClip::leave() {
  // Set before the jump, since clipEnded reads it and would otherwise pull the timeline back for
  // waiting rewards. A beat ending at 4 with 0.5 extra seconds goes on at 4.5.
  m_isLeaving = true;
  director().setTime(m_to + m_extraSkipSeconds);
}

void RewardPopupItemClip::clipEnded() {
  stopListening();
  // A beat that runs out untouched repeats while rewards wait: three rewards take three rounds. A
  // timeline that no longer plays is not moved.
  if (!m_isLeaving && director().playing() && popup() && shouldLoop()) director().setTime(m_from);
}

void RewardPopupItemSequenceClip::clipStarted() { (void)showPopup(); }

Async<> RewardPopupItemSequenceClip::showPopup() {
  // Keeps the clip alive while the popup is open, as m_to is read afterwards. The director is held
  // weakly and may be gone by then.
  const Ref<RewardPopupItemSequenceClip> self(this);
  SceneObject* object = target();
  auto* popup = object ? object->find<RewardsPopupController>() : nullptr;
  if (!popup) co_return;
  const Weak<PlayableDirector> outer = &director();
  // The outer timeline rests at speed 0 and later gets back the speed it had, which need not be 1.
  const float speed = std::exchange(outer->m_speed, 0.f);
  popup->Show();
  co_await popup->untilHidden();
  if (!outer) co_return;
  outer->m_speed = speed;
  outer->setTime(m_to);
}

}  // namespace mirrowen
