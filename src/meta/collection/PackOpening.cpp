/*
 * Opens the waiting packs card by card and hands what came out to the history popup.
 * OpenPacksQueueItem::open runs the opening popup and collects an OpenedPack for each pack; in the
 * popup, openAll takes the packs in turn, show() goes through the cards of one, and play() runs a
 * single motion that taps may cut short. The cards are only previewed at first: takeCards hands
 * them over at the end of the pack, or on closing once one was shown. Until then a note on the
 * device tells at which card to go on.
 */
#include "meta/collection/PackOpening.h"

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/rewards/CollectionRewards.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/Preferences.h"
#include "engine/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/IRewardPresenter.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/PackHistory.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "meta/map/PrizePreview.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "services/MomentScope.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

SCREEN_TYPE(CollectionPackRewardPopup,
            DefaultSoundsPopupBase,
            (m_motions,
             m_cards,
             m_back,
             m_nextBack,
             m_points,
             m_balance,
             m_flyingPoint,
             m_pointSource,
             m_pointTarget,
             m_total,
             m_completion,
             m_full,
             m_card),
            (Skip, TurnGold, OnCloseButton))

// While a pack is opened, the device remembers which card of it is shown.
struct ShownCard {
  static void remember(const PackCollectionHistoryDto& pack, size_t card) {
    if (auto* preferences = Injection::Get<Preferences>())
      preferences->setText(key, std::to_string(card) + " " + pack.m_guid);
  }
  static void forget() {
    if (auto* preferences = Injection::Get<Preferences>()) preferences->remove(key);
  }
  // None of a pack that wasn't left: the progress may be another one since.
  static std::optional<size_t> of(const PackCollectionHistoryDto& pack) {
    const auto* preferences = Injection::Get<Preferences>();
    const std::string note = preferences ? preferences->getText(key) : "";
    // The note reads like "2 abc", the index before the guid. There is one note for all packs, so
    // it is checked against this one; atoi then stops at the space.
    if (!note.ends_with(" " + pack.m_guid)) return std::nullopt;
    return size_t(std::atoi(note.c_str()));
  }

 private:
  static constexpr const char* key = "PackCard";
};

bool CollectionPackRewardPopup::WasLeft() {
  const auto* collection = Injection::Get<CollectionManager>();
  const Ref<PackCollectionHistoryDto> pack = collection ? collection->GetWaitingPack() : nullptr;
  return pack && ShownCard::of(*pack);
}

void CollectionPackRewardPopup::OnCloseButton() {
  // openAll looks at this when show() returns and then stops, so takeCards isn't run a second time
  // for the pack. A pack of which no card was turned goes on waiting; after the first one, closing
  // takes all its cards.
  m_isPutOff = true;
  if (m_hasShownCard) takeCards();
  Close();
}

void CollectionPackRewardPopup::takeCards() {
  // Cleared first, so that the close button, pressed during the end motion, doesn't take the same
  // pack again.
  m_hasShownCard = false;
  ShownCard::forget();
  onPackOpened.raise(Injection::Need<CollectionManager>().OpenPack(*m_pack));
}

void CollectionPackRewardPopup::OnBeforeHideWait() {
  DefaultSoundsPopupBase::OnBeforeHideWait();
  if (isToClose()) onLeave.raise();
}

void CollectionPackRewardPopup::DoHide() {
  const MomentScope moment("CollectionPackFlowEnd");
  DefaultSoundsPopupBase::DoHide();
}

void CollectionPackRewardPopup::DoCompleteClose() {
  // Done only when closing is complete, as show() doesn't stop at m_isPutOff and may still note a
  // further card while the popup leaves. A pack that was put off on purpose thus isn't one that
  // WasLeft reports.
  if (m_isPutOff) ShownCard::forget();
  DefaultSoundsPopupBase::DoCompleteClose();
}

void CollectionPackRewardPopup::DoShow() {
  clear();
  DefaultSoundsPopupBase::DoShow();
}

// No card of the pack has been seen yet.
void CollectionPackRewardPopup::clear() {
  m_shownBalance =
      int32_t(Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints)->GetValue());
  m_balance->m_text = std::to_string(m_shownBalance);
  m_total->object().setActive(false);
  m_completion->object().setActive(false);
}

void CollectionPackRewardPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  const MomentScope moment("CollectionPackFlowStart");
  (void)openAll();
}

Async<> CollectionPackRewardPopup::openAll() {
  while ((m_pack = Injection::Need<CollectionManager>().GetWaitingPack())) {
    if (const PackDefinition* known = CMS::collection()->m_packs->GetById(m_pack->m_pack))
      ColourPack(object(), *known);
    // Asked pack by pack, since opening one changes what the next is worth: a card that is New in
    // the first may be Normal in the second.
    co_await show(Injection::Need<CollectionManager>().GetCards(*m_pack));
    if (m_isPutOff) co_return;
    // Started before the cards are taken and awaited after, so that the change happens while it
    // runs. The pack then no longer waits, and the loop gets the next one or null.
    const Async<> ending = play("end", Taps::Skip);
    takeCards();
    co_await ending;
  }
  Close();
}

static void showBack(SceneObject& back, const std::vector<PackCard>& cards, size_t index) {
  back.setActive(index < cards.size());
  back.child("gold")->setActive(index < cards.size() && cards[index].state == PackCard::State::Duplicate);
}

Async<> CollectionPackRewardPopup::show(std::vector<PackCard> cards) {
  using State = PackCard::State;
  clear();
  const size_t first = ShownCard::of(*m_pack).value_or(0);
  showBack(*m_nextBack, cards, first);
  co_await play("open", Taps::Skip);
  for (size_t i = first; i < cards.size(); ++i) {
    // Noted before the card is drawn, so a game that is closed in the middle of it begins with
    // this card again.
    ShownCard::remember(*m_pack, i);
    const PackCard& drawn = cards[i];
    const bool isGold = drawn.state == State::Prestige, isPrecious = isGold || drawn.state == State::New;
    const RarityDefinition* rarity = drawn.card->m_rarity.value();
    const int32_t stars = rarity ? rarity->m_uiStarCount : 1;
    auto* card = m_card.instantiate(*m_cards);
    card->SetCard(*drawn.card);
    if (drawn.state == State::Duplicate) {
      card->SetCount(drawn.count, true);
    } else {
      // One less than with this card: a third copy appears with 2 and counts up to 3 as it turns.
      card->SetCount(drawn.count - 1, false);
    }
    showBack(*m_back, cards, i);
    showBack(*m_nextBack, cards, i + 1);
    co_await play("draw", isPrecious ? Taps::Wait : Taps::LeadOn);
    // Until it turns, nothing tells which card it is.
    if (stars >= 3 && !isGold) co_await play("wobble", isPrecious ? Taps::Wait : Taps::LeadOn);
    m_hasShownCard = true;
    const bool fillsAlbum = showPrizes(cards, i);
    if (drawn.state != State::Duplicate) card->CountUp(drawn.count);
    m_points->m_text = "+" + std::to_string(drawn.points);
    // Stars choose the motion: up to 1 "flip", 2 "flipFine", 3 or more "flipRare".
    const char* const flips[] = {"flip", "flipFine", "flipRare"};
    const Async<> flipping =
        play(isGold ? "flipGold" : flips[std::clamp(stars, 1, 3) - 1], isPrecious ? Taps::Wait : Taps::Skip);
    const char* const news = drawn.points > 0 ? "points" : drawn.state == State::New ? "new" : "again";
    // Both motions are started before either is awaited, so they overlap. The turning one was
    // listed first, and so is the first that a tap ends.
    const Async<> telling = play(news, isPrecious ? Taps::Wait : Taps::Skip);
    co_await flipping;
    co_await telling;
    if (fillsAlbum) co_await play("full", Taps::Wait);
    if (drawn.points > 0) sendPoints(drawn.points);
    co_await play("leave", Taps::LeadOn);
    // Gone before the next card is made, so that TurnGold, which takes the first one below
    // m_cards, finds the card on show.
    card->object().destroy();
  }
}

// The counter has them when they are there.
void CollectionPackRewardPopup::sendPoints(int32_t points) {
  m_shownBalance += points;
  // The sum is copied into the callback: with 120 shown and 20 on the way, it writes "140" on
  // arrival, even if m_shownBalance has changed by then.
  const auto count = [this, balance = std::to_string(m_shownBalance)] {
    m_flyingPoint->setActive(false);
    m_balance->m_text = balance;
  };
  if (m_isHurried) return count();
  m_flyingPoint->setWorldPosition(m_pointSource->worldPosition());
  m_flyingPoint->setActive(true);
  tweenWorldMove(*m_flyingPoint, m_pointTarget->worldPosition(), 0.45f)->completed.add(*this, count);
}

Async<> CollectionPackRewardPopup::play(std::string motion, Taps taps) {
  const SceneObject* place = m_motions ? m_motions->child(motion) : nullptr;
  const Weak<PlayableDirector> director = place ? place->find<PlayableDirector>() : nullptr;
  // A missing motion is logged and counts as over, so the pack can still be opened to its end.
  if (!director) {
    Log::Error("[CollectionPackRewardPopup] No timeline helper of type " + motion + " found on object " +
               object().name);
    co_return;
  }
  director->setTime(0);
  // In a hurry the motion is still started and sent to its end, not left out, so that its final
  // state is reached. The hurry lasts over further LeadOn motions until one runs in full length.
  if (taps == Taps::LeadOn && m_isHurried) {
    director->play();
    director->skipToEnd();
    co_return;
  }
  m_isHurried = false;
  std::erase_if(m_skippable, [](const auto& other) { return !other || !other->playing(); });
  if (taps != Taps::Wait) m_skippable.push_back(director);
  director->play();
  co_await director->end();
  // It also ends as the game is left, and the next start goes on at this card.
  if (!object().activeInHierarchy()) co_await world().nextFrame;
}

// A card that turns shows its face. The next tap ends what is said of it, and makes room for what comes next.
void CollectionPackRewardPopup::Skip() {
  std::erase_if(m_skippable, [](const auto& motion) { return !motion || !motion->playing(); });
  if (m_skippable.empty()) return;
  const Weak<PlayableDirector> motion = m_skippable.front();
  m_skippable.erase(m_skippable.begin());
  // For a plain card, the first tap ends "flip" while "again" is still listed, so there is no
  // hurry. The second ends "again" and empties the list; "leave" and a plain next "draw" then jump
  // to their ends. The flag is set before skipToEnd, in case that resumes the waiting coroutine at
  // once.
  m_isHurried = m_skippable.empty();
  motion->skipToEnd();
}

void CollectionPackRewardPopup::TurnGold() {
  if (auto* card = m_cards->findBelow<CollectionCardUIElement>()) card->SetCount(0, true);
}

// The cards before this one count already, though they are not yet the player's. A prize to which it adds
// nothing is not shown. Whether it is the last one that its album needs.
bool CollectionPackRewardPopup::showPrizes(const std::vector<PackCard>& cards, size_t index) {
  using State = PackCard::State;
  const PackCard& drawn = cards[index];
  const RoomDefinition* room = drawn.card->m_room.value();
  const auto& collection = Injection::Need<CollectionManager>();
  const bool isForGold = room && collection.HasTakenAlbumPrize(*room);
  const State counted = isForGold ? State::Prestige : State::New;
  int32_t copies = 0, found = 0;
  // Starts at 0 even when the pack was resumed in the middle, because GetPrize doesn't include its
  // cards until OpenPack has run.
  for (size_t i = 0; i <= index; ++i) {
    if (cards[i].card->m_room.value() != room) continue;
    copies += cards[i].state != State::Duplicate;
    found += cards[i].state == counted;
  }
  m_total->object().setActive(false);
  m_completion->object().setActive(false);
  if (!room || drawn.state == State::Duplicate) return false;
  m_total->Show(*room, RoomPrize::Kind::CardTotal, copies);
  if (drawn.state != counted) return false;
  m_completion->Show(*room, RoomPrize::Kind::Album, found);
  m_full->m_text = Loc::GetTranslationById(isForGold ? "album-all-gold" : "album-full");
  const RoomPrize prize = collection.GetPrize(*room, RoomPrize::Kind::Album);
  // With 8 of 10 in the save, the second New card of this room makes 8 + 2 and fills the album.
  // Cards in other states have returned before this.
  return prize.rewards && prize.count + found == prize.total;
}

static Async<> playStep(Ref<AbstractQueueItem> step) {
  step->Start();
  while (step->isRunning()) co_await Injection::Get<World>()->nextFrame;
}

Async<> OpenPacksQueueItem::open() {
  if (m_leavesClosed) co_return End();
  // Another one may be at it, and takes these packs along. That of a game that was closed never ends.
  static Weak<OpenPacksQueueItem> s_current;
  static Weak<World> s_world;
  while (s_current && s_world) co_await Injection::Get<World>()->nextFrame;
  const auto* collection = Injection::Get<CollectionManager>();
  if (!collection || !CollectionManager::IsActive() || !collection->GetWaitingPack()) co_return End();
  // Nothing is awaited between the loop and this line, so of several items that wait, the first to
  // go on takes the place and the next ones see it taken.
  s_current = this;
  s_world = Injection::Get<World>();
  const Ref<AbstractQueueItem> opening = make<ShowPopupQueueItem<CollectionPackRewardPopup>>(
      assetGuid(CollectionManager::config()->m_packRewardPopup),
      [this](CollectionPackRewardPopup& popup) {
        popup.onLeave.add(*this, [this] { m_leaving.finish(); });
        popup.onPackOpened.add(*this, [this](const OpenedPack& opened) { m_opened.push_back(opened); });
      },
      AutoUnloadRule::UnloadOnClose,
      &OstrelUIController::Layers::CollectionPackReward);
  // What was in them comes in the frame in which they begin to leave, so that nothing behind lights up.
  const Guid summary = assetGuid(CollectionManager::config()->m_packRewardHistoryPopup);
  // Loading starts while the packs are being opened, and the handle is held until the coroutine
  // ends.
  const Ref<AssetLoad> summaryLoad = Injection::Need<Assets>().load(summary);
  // Covers a popup that completes without onLeave; the wait below would otherwise never end. Both
  // listeners are in place before Start, so no early signal is missed.
  opening->onComplete.add(*this, [this](AbstractQueueItem&) { m_leaving.finish(); });
  opening->Start();
  co_await m_leaving.async();
  while (m_opened.empty() && opening->isRunning()) co_await Injection::Get<World>()->nextFrame;
  // A reload of the game closes popups, too.
  if (!m_opened.empty() && Injection::Get<CollectionManager>()) {
    co_await playStep(make<ShowPopupQueueItem<CollectionPackRewardHistoryPopup>>(
        summary,
        [this](CollectionPackRewardHistoryPopup& popup) {
          popup.Initialise(m_opened);
          // The town is looked at afterwards.
          popup.onClaimed.add(*this, [this](const Rewards& prize) {
            if (const ShopItemDefinitionUpgradeOption* look = townPrizeAmong(prize))
              m_looks.push_back(make<PrizeInTown>(*look, "PackHistory"));
          });
        },
        AutoUnloadRule::UnloadOnClose,
        &OstrelUIController::Layers::CollectionPackReward));
    // Played one after the other once the history popup is done, as its prizes are claimed while
    // it is still open.
    for (const Ref<AbstractQueueItem>& look : m_looks) co_await playStep(look);
  }
  // Lets an item that waits in the loop above go on; it ends at once if no pack is left.
  s_current.reset();
  End();
}

// Takes the same way as other rewards, with a debug context. Without a RewardsManager nothing
// happens, and an unknown id is only logged.
void GivePack(const std::string& id) {
  auto* rewards = Injection::Get<RewardsManager>();
  if (!rewards) return;
  auto* pack = CMS::collection()->m_packs->GetById(id);
  if (!pack) return Log::Error("There is no pack \"" + id + "\" in content/collection/packs.json");
  const auto reward = make<RewardItemCollectionPack>();
  reward->m_pack.setValue(pack);
  (void)rewards->ApplyRewardWithRewardUIQueue(
      ApplyRewardData({reward}, RewardContext::Debug()), {}, FlySourceType::Core);
}

}  // namespace mirrowen
