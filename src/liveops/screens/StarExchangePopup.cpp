/*
 * Sells stars for coins on an event's ranking: a button opens the popup, which takes price, reward
 * and the exchange itself from the event's donation feature. PerformCoinsToStarsConversion makes
 * the exchange first and keeps the reward's flight in m_flight while the timeline plays. The
 * flight is then played by TriggerStarsReward, or by DoCompleteClose if the popup closes earlier.
 * m_isExchanging marks the time in between, and UpdateFillButton turns it into a locked main
 * button and a visible skip button.
 */
#include "liveops/screens/StarExchangePopup.h"

#include <utility>

#include "content/data/tutorials/TutorialObjects.h"
#include "economy/CurrencyManager.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/screens/LeaderboardList.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/tutorials/TutorialManager.h"
#include "state/features/FeatureModel.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// From here on the stars leave for the player's row.
constexpr double starsLeave = 3.15;

SCREEN_TYPE(StarExchangeButton, LiveOpView, (), (OnClick))
SCREEN_TYPE(StarExchangePopup,
            LeaderboardPopup,
            (m_close, m_price, m_starRewardText, m_playerEntry, m_coinTimeline, m_skipButton),
            (PerformCoinsToStarsConversion, SkipSequence, TriggerStarsReward))

static CoinDonationLiveOpFeature* exchangeOf(const Weak<AbstractLiveOpPhase>& phase) {
  // A phase that is gone gives null just as an event without this feature does, so callers need
  // one check.
  return phase ? phase->liveOpEvent().TryGetFeatureProcessor<CoinDonationLiveOpFeature>() : nullptr;
}

void StarExchangeButton::Refresh() {
  const auto* exchange = feature<CoinDonationLiveOpFeature>();
  const ILiveOpPhase* phase = liveOp()->GetCurrentPhase();
  // The order protects the calls: the feature is tested before its cost is asked for, and the
  // phase before its id. The cost is optional, so what counts is that there is one, not that it is
  // above zero.
  object().setActive(exchange && exchange->GetCostForStarDonation() && phase &&
                     FeatureModel::IsFeatureActive(GameFeature::EndOfContent_StarExchange) &&
                     phase->phaseId() == LiveOpPhaseId::Running);
}

void StarExchangeButton::OnClick() {
  auto* exchange = feature<CoinDonationLiveOpFeature>();
  // The popup needs the fuller type of phase. The cast gives null for no phase or one of another
  // kind, and the click then does nothing.
  auto* phase = exchange ? dynamic_cast<AbstractLiveOpPhase*>(liveOp()->GetCurrentPhase()) : nullptr;
  VeskAssetReferenceWrapper* popup =
      exchange ? exchange->definition().m_exchangePopup.AssetWrapper() : nullptr;
  if (!phase || !popup) return;
  Injection::Need<MoravelUIPopupController>().ShowPopup<StarExchangePopup>(assetGuid(Ref(popup)),
                                                                           about(*phase));
}

void StarExchangePopup::OnInitialise() {
  LeaderboardPopup::OnInitialise();
  needFeature<CoinDonationLiveOpFeature>();
}

// It costs nothing for as long as the lesson about it runs.
void StarExchangePopup::DoShow() {
  LeaderboardPopup::DoShow();
  if (auto* lessons = Injection::Get<TutorialManager>()) {
    // The end of a lesson can bring back the price and the close button, so both are worked out
    // again.
    lessons->onActiveTutorialCompleted.set(*this, [this] { UpdateFillButton(); });
  }
  UpdateFillButton();
}

void StarExchangePopup::UpdateFillButton() {
  const CoinDonationLiveOpFeature* exchange = exchangeOf(m_phase);
  const auto cost = exchange ? exchange->GetCostForStarDonation() : std::nullopt;
  const auto* lessons = Injection::Get<TutorialManager>();
  const bool isFree = lessons && lessons->IsFreePurchase(TutorialFreePurchaseId::StarExchange);
  setActive(m_close, !isFree);
  const auto& currencies = Injection::Need<CurrencyManager>();
  if (m_price && cost)
    isFree ? m_price->SetFree(CurrencyId::Coins) : m_price->SetValue(CurrencyId::Coins, *cost);
  if (m_starRewardText && cost)
    m_starRewardText->m_text = "+" + std::to_string(exchange->GetDonationReward()[0]->m_rewardAmount);
  // A free exchange doesn't look at the player's coins, but without a cost there is nothing to
  // exchange, lesson or not.
  const bool canPay =
      cost && (isFree || currencies.CanAffordToSpendCurrency(CurrencyId::Coins, float(*cost)));
  if (m_main) {
    // Too few coins only change the style. The button still takes the tap, so that
    // PerformCoinsToStarsConversion can tell the player why nothing happens.
    m_main->m_interactable = !m_isExchanging;
    m_main->m_style = canPay ? "sun" : "stone";
  }
  setActive(m_skipButton, m_isExchanging);
}

void StarExchangePopup::PerformCoinsToStarsConversion() {
  CoinDonationLiveOpFeature* exchange = exchangeOf(m_phase);
  // A second tap during the animation would replace m_flight before the first one was played.
  if (!exchange || m_isExchanging) return;
  const int32_t before = exchange->donationUses();
  m_flight = exchange->Exchange(m_starRewardText ? m_starRewardText->object() : object());
  // An exchange may succeed without a flight, so the number of uses is compared too: from 2 to 3
  // means that it went through, even if m_flight is null.
  m_isExchanging = m_coinTimeline && (m_flight || exchange->donationUses() != before);
  UpdateFillButton();
  if (!m_isExchanging) {
    return Injection::Need<ScreenBannerController>().ShowMessage(
        m_main->object(), Loc::GetTranslationById("store-too-few-coins"));
  }
  // The timeline may stand at the end of an earlier exchange.
  m_coinTimeline->setTime(0);
  m_coinTimeline->play();
}

void StarExchangePopup::SkipSequence() {
  // This only jumps forward: from 1.0 to 3.15, while at 4.0 the time stays as it is, or the stars
  // would leave twice.
  if (m_coinTimeline && m_coinTimeline->time() < starsLeave) m_coinTimeline->setTime(starsLeave);
  setActive(m_skipButton, false);
}

void StarExchangePopup::TriggerStarsReward() {
  m_isExchanging = false;
  // Taking the flight out of m_flight keeps DoCompleteClose from playing it again.
  MergerUIRewardController::Play(std::exchange(m_flight, nullptr).get());
  (void)Load();
}

void StarExchangePopup::Populate(const ILeaderboard& ranking) {
  const LeaderboardEntry& player = ranking.GetPlayerEntry();
  const std::vector<LeaderboardEntry>& all = ranking.GetEntries();
  if (m_playerEntry && !all.empty()) {
    // Scores are measured against the target, or against the first entry's score where there is no
    // target; hence the check for an empty list above.
    m_playerEntry->SetEntry(
        player, ranking, ranking.targetScore().value_or(all.front().score), m_phase->liveOpEvent());
    auto* row = m_playerEntry->object().find<Animator>();
    // A smaller rank is a better one. m_shownRank starts at 0, so a first filling with rank 5
    // plays nothing, but going from 5 to 3 does.
    if (row && player.rank < m_shownRank) row->setTrigger("RankUp");
  }
  m_shownRank = player.rank;
  UpdateFillButton();
}

void StarExchangePopup::DoCompleteClose() {
  // If the popup closes before the timeline has called TriggerStarsReward, the flight is still
  // here and is played now.
  MergerUIRewardController::Play(std::exchange(m_flight, nullptr).get());
  LeaderboardPopup::DoCompleteClose();
}

}  // namespace mirrowen
