#include "meta/collection/PackOpening.h"

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "meta/IRewardPresenter.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

COMPONENT_TYPE(CollectionPackRewardPopup,
               DefaultSoundsPopupBase,
               (m_motions, m_cards, m_points, m_balance, m_total, m_completion, m_card),
               (Skip))

void CollectionPackRewardPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  (void)openAll();
}

Async<> CollectionPackRewardPopup::openAll() {
  while (const Ref<PackCollectionHistoryDto> pack = Injection::Get<CollectionManager>()->GetWaitingPack()) {
    const Async<> opening = open(pack);
    co_await opening;
  }
  Close();
}

Async<> CollectionPackRewardPopup::open(Ref<PackCollectionHistoryDto> pack) {
  using State = PackCard::State;
  const auto* points = Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::CollectionPoints);
  int32_t balance = points ? int32_t(points->GetValue()) : 0;
  const std::vector<PackCard> cards = Injection::Get<CollectionManager>()->GetCards(*pack);
  if (m_balance) m_balance->m_text = std::to_string(balance);
  const Async<> tearing = play("open", Taps::Skip);
  co_await tearing;
  for (size_t i = 0; i < cards.size(); ++i) {
    const PackCard& drawn = cards[i];
    const bool isGold = drawn.state == State::Prestige, isPrecious = isGold || drawn.state == State::New;
    const RarityDefinition* rarity = drawn.card->m_rarity.value();
    const int32_t stars = rarity ? rarity->m_uiStarCount : 1;
    auto* card = m_card.instantiate(*m_cards);
    card->SetCard(*drawn.card);
    card->SetCount(drawn.count, drawn.state == State::Duplicate);
    const Async<> drawing = play("draw", isPrecious ? Taps::Wait : Taps::LeadOn);
    co_await drawing;
    showPrizes(cards, i);
    if (m_points) m_points->m_text = "+" + std::to_string(drawn.points);
    const char* const flips[] = {"flip", "flipFine", "flipRare"};
    const Async<> flipping =
        play(isGold ? "flipGold" : flips[std::clamp(stars, 1, 3) - 1], isPrecious ? Taps::Wait : Taps::Skip);
    const char* const news = drawn.points > 0 ? "points" : drawn.state == State::New ? "new" : "again";
    const Async<> telling = play(news, isPrecious ? Taps::Wait : Taps::Skip);
    co_await flipping;
    if (isGold) card->SetCount(drawn.count, true);
    co_await telling;
    if (m_balance) m_balance->m_text = std::to_string(balance += drawn.points);
    const Async<> leaving = play("leave", Taps::LeadOn);
    co_await leaving;
    card->object().destroy();
  }
  const Async<> ending = play("end", Taps::Skip);
  Injection::Get<CollectionManager>()->OpenPack(*pack);
  co_await ending;
}

Async<> CollectionPackRewardPopup::play(std::string motion, Taps taps) {
  const SceneObject* place = m_motions ? m_motions->child(motion) : nullptr;
  const Weak<PlayableDirector> director = place ? place->find<PlayableDirector>() : nullptr;
  if (!director) co_return;
  director->setTime(0);
  if (taps == Taps::LeadOn && m_isHurried) {
    director->play();
    director->skipToEnd();
    co_return;
  }
  m_isHurried = false;
  m_skippable = taps == Taps::Wait ? nullptr : director.get();
  director->play();
  const Async<> playing = director->end();
  co_await playing;
}

void CollectionPackRewardPopup::Skip() {
  if (!m_skippable || !m_skippable->playing()) return;
  m_isHurried = true;
  m_skippable->skipToEnd();
}

// The cards before this one count already, though they are not yet the player's.
void CollectionPackRewardPopup::showPrizes(const std::vector<PackCard>& cards, size_t index) {
  using State = PackCard::State;
  const RoomDefinition* room = cards[index].card->m_room.value();
  if (!room) return;
  int32_t copies = 0, found = 0;
  for (size_t i = 0; i <= index; ++i) {
    if (cards[i].card->m_room.value() != room) continue;
    copies += cards[i].state != State::Duplicate;
    found += cards[i].state == State::New;
  }
  if (m_total) m_total->Show(*room, RoomPrize::Kind::CardTotal, copies);
  if (m_completion) m_completion->Show(*room, RoomPrize::Kind::Album, found);
}

Async<> OpenPacksQueueItem::open() {
  const auto* collection = Injection::Get<CollectionManager>();
  if (collection && collection->IsActive() && collection->GetWaitingPack()) {
    const auto showing = make<ShowPopupQueueItem<CollectionPackRewardPopup>>(
        assetGuid(collection->config()->m_packRewardPopup),
        std::function<void(CollectionPackRewardPopup&)>(),
        AutoUnloadRule::UnloadOnClose,
        &OstrelUIController::Layers::CollectionPackReward);
    showing->Start();
    while (showing->isRunning()) co_await Injection::Get<World>()->nextFrame;
  }
  End();
}

void GivePack(const std::string& id) {
  auto* rewards = Injection::Get<RewardsManager>();
  if (!rewards) return;
  const auto reward = make<RewardItemCollectionPack>();
  reward->m_pack.setValue(CMS::collection()->m_packs->GetById(id));
  (void)rewards->ApplyRewardWithRewardUIQueue(
      ApplyRewardData({reward}, RewardContext::Debug()), {}, FlySourceType::Core);
}

}  // namespace mirrowen
