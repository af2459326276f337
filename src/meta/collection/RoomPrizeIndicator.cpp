/*
 * Shows how far a room's cards have come towards their next prize, and hands the prize over when
 * it is claimed. Show asks CollectionManager for the prize each time and keeps the room and the
 * kind, which ShowRoom and Claim read, so it has to come before them. Claim ends by calling Show
 * again, so that the bars move on to what comes next.
 */
#include "meta/collection/RoomPrizeIndicator.h"

#include "content/data/collection/CardDefinitions.h"
#include "engine/Tween.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/tutorials/TutorialManager.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

SCREEN_TYPE(RoomPrizeIndicator,
            Component,
            (m_bar,
             m_barNew,
             m_count,
             m_tooltipText,
             m_reward,
             m_tooltipRewards,
             m_roomPicture,
             m_animator,
             m_tooltip),
            (Claim, OnInfoButton))

void RoomPrizeIndicator::Show(const RoomDefinition& room, RoomPrize::Kind kind, int32_t ahead) {
  // A tween left from an earlier Show would go on writing its own value to m_barNew.
  if (const Ref<Tween> before = m_growing.lock()) before->kill();
  m_room = &room;
  m_kind = kind;
  const RoomPrize prize = Injection::Need<CollectionManager>().GetPrize(room, kind);
  object().setActive(prize.rewards && !prize.rewards->empty());
  if (!object().activeSelf()) return;
  // With 3 of 10 cards and `ahead` 2, count is 5 and before is 4: both bars start at 4/10 and
  // m_barNew grows to 5/10. With `ahead` 0 the two are equal and nothing moves. The cap at total
  // keeps a surplus from overfilling the bar.
  const int32_t count = std::min(prize.count + ahead, prize.total);
  const int32_t before = ahead > 0 ? std::min(prize.count + ahead - 1, prize.total) : count;
  const auto partOf = [&](int32_t cards) {
    return prize.total > 0 ? float(std::max(cards, 0)) / float(prize.total) : 1;
  };
  m_bar->m_value = partOf(before);
  m_barNew->m_value = partOf(before);
  showCount(before, prize.total);
  if (count > before) {
    const auto growing = tweenMember(object().world(), *m_barNew, m_barNew->m_value, partOf(count), 0.4f);
    growing->delay(0.4f);
    m_growing = growing;
    // Runs after Show has returned, so count and total are captured by value.
    growing->completed.add(*this, [this, count, total = prize.total] {
      showCount(count, total);
      m_animator->setBool("isReady", count >= total);
    });
  }
  m_reward->SetReward(*prize.rewards->front());
  // Judged by `before`: a prize that the growing card completes turns ready only when the tween
  // ends.
  m_animator->setBool("isReady", before >= prize.total);
  m_animator->setBool("isPrestige", prize.isForGold);
  if (m_tooltipRewards) m_tooltipRewards->SetRewards(*prize.rewards);
  if (m_tooltipText) {
    m_tooltipText->object().setActive(count < prize.total);
    const char* text = kind == RoomPrize::Kind::CardTotal
                           ? "ui-collection-popup-gallery-milestonetooltipcardsleft"
                       : prize.isForGold ? "album-gold-cards-left"
                                         : "album-new-cards-left";
    m_tooltipText->m_text = Loc::TranslateWithReplacement(text, "0", std::to_string(prize.total - count));
  }
}

// Newer content may count fewer copies than those that the prize before was taken for.
void RoomPrizeIndicator::showCount(int32_t count, int32_t total) {
  m_count->m_text = std::to_string(std::max(count, 0)) + "/" + std::to_string(total);
}

void RoomPrizeIndicator::ShowRoom() {
  m_roomPicture->object().setActive(true);
  m_roomPicture->Show(assetGuid(m_room->m_roomIconMilestone));
}

void RoomPrizeIndicator::Claim() {
  // A prize is more than any words about its album: a lesson makes room for it, and comes again.
  if (auto* lessons = Injection::Get<TutorialManager>()) lessons->ClearActiveTutorial();
  auto& collection = Injection::Need<CollectionManager>();
  // Fetched before the claim, because onClaimed has to tell of this prize while Show may already
  // present another.
  const Rewards* prize = collection.GetPrize(*m_room, m_kind).rewards;
  const auto flights = collection.ClaimPrize(*m_room, m_kind, &m_reward->object());
  // Refreshed even if the claim brought nothing; only the flights and the event depend on it.
  Show(*m_room, m_kind);
  if (!flights) return;
  Injection::Need<IRewardPresenter>().Play(flights);
  onClaimed.raise(*prize);
}

void RoomPrizeIndicator::OnInfoButton() {
  // Who is asked to open an album taps it anywhere.
  Button* const album = isLessonOn() ? object().findAbove<Button>() : nullptr;
  // During a lesson the tap counts as one on the button above, and neither tooltip nor onInfo
  // follows.
  if (album) return album->click();
  if (m_tooltip) {
    m_tooltip->object().setActive(true);
    m_tooltip->setTrigger("Trigger");
    leadListTo(m_tooltip->object());
  }
  onInfo.raise();
}

}  // namespace mirrowen
