/*
 * Plays a long random run of deeds against the game's managers and keeps a second account, the
 * ledger, of what the player is entitled to, comparing the two after each deed. Most deeds change
 * the game and the ledger side by side, but coins and gems enter the ledger only through the
 * claimed reward event, which note() books. The storage hook serialises the player and copies the
 * ledger at the same moment, so that startAgain() can put both back to one point. Payments and
 * letters are kept outside the ledger, since neither the shop nor the server forgets anything when
 * the game is killed. The order of a restart matters: leave town, end the managers, load the save,
 * restore the ledger, then make the managers and enter town again.
 */
#include <map>
#include <set>

#include "board/RandomNumberGenerators.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/SurveyDefinition.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Links.h"
#include "engine/TimeText.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Toggle.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "meta/surveys/SurveyPopups.h"
#include "meta/tipjar/MetaTipJarTask.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/player/SurveySaveRecords.h"
#include "services/ServiceManager.h"
#include "shell/Conditions.h"
#include "store/Bank.h"
#include "store/screens/BankTasks.h"
#include "support/EventGame.h"
#include "support/StoreGame.h"
#include "support/Wish.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Somebody collects cards and turns them gold, does quests, reads letters, answers questions, visits the
// game's pages and fills the tip jar, in any order, while the game is closed, killed and put away for weeks,
// payments come late, the disk is full, the server is gone and clocks jump. Whatever was promised comes once:
// each quest, letter and answer pays one coin or gem, and so does each prize of an album.
//
//   SEED=7 STEPS=1000 ./test --gtest_filter='PromisesTest.*'
class PromisesTest : public StoreGame {
 protected:
  // What the player must have. It is killed with the game, and goes on from what was saved.
  struct Ledger {
    // Stops growing once a card is gold, because further copies turn into points. It has to equal
    // the count that the collection manager reports.
    std::map<std::string, int> copies;  // of each card, out of packs
    std::set<std::string> gold;         // that were bought
    int packs = 0;                      // that wait
    // The key is the reason of the reward, a space and the reward's id. note() raises the count
    // and fails as soon as it isn't 1.
    std::map<std::string, int> prizes;  // how often each was taken
    // Points are booked by the deeds themselves, coins and gems by note().
    int points = 0, gems = 0, coins = 0;
    // The day's list, and what all of them owe and have paid.
    int32_t day = -1, lastGoodDay = -1;
    // done counts the finished quests of the current day and goes back to 0 with each new one.
    // owed is a running total of coins that is never reset, so it can be compared with coins
    // directly.
    int done = 0, owed = 0;
    // The gifts of all streaks that are over, and of all.
    int streak = 0, giftsOwed = 0, gifts = 0;
    int jars = 0;
    // Set before the purchase starts and cleared when the jar is paid, when no payment was made or
    // when a late one fails.
    std::optional<int> promisedJar;  // that is to be paid, in gems
    std::set<std::string> decided;   // questions that were answered, or refused
    // A refusal uses up one, a visit uses up all that are left.
    int invitations = 2;             // to the game's pages, that may still come

    // Lets startAgain() compare the whole ledger with its saved copy in one go, new fields
    // included.
    bool operator==(const Ledger&) const = default;
  };
  struct Letter {
    DateTime sent;
    std::optional<DateTime> opened;
  };

  PromisesTest() {
    addConditionsOfAllRooms();
    // A question published during play lands in this object, which outlives the managers, so it is
    // still there when they are made again.
    Injection::Map<ITitleDataProvider>(published);
    // There is nothing that could be shown.
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
    Injection::Map<MoravelUIPopupController>(
        Ref(&world->root().createChild("popups").add<MoravelUIPopupController>()));
    Injection::Map<ServiceManager>(make<ServiceManager>(clock, folder.path));
    Injection::Map<RandomNumberGenerators>(make<RandomNumberGenerators>(uint64_t(wish("SEED", 1))));
    // One unit per reward makes amounts count events: a coin too many or too few is a quest paid
    // twice or not at all.
    const auto pay = [](CurrencyId currency) {
      const auto reward = make<RewardDefinition>();
      reward->m_rewardItems = {CreateCurrencyReward(currency, 1)};
      return reward;
    };
    // The definitions are changed in place. Fixed reward, random rewards and default currency are
    // all replaced, or a quest would pay more than the one coin that doQuest() books for it.
    for (DailyQuestDefinition& quest : *CMS::quests()->m_dailyQuestDefinintions) {
      quest.m_rewards = pay(CurrencyId::Coins);
      quest.m_randomisedRewards.clear();
      quest.m_defaultCurrencyReward = 0;
      // What is paid here counts for no other quest.
      std::erase_if(quest.m_trackers, [](const auto& tracker) {
        return dynamic_cast<const CurrencyTrackerDefinition*>(tracker.get());
      });
    }
    // Quests pay coins and streak gifts pay gems, so note() can tell them apart although both have
    // the same reward context.
    for (const auto& gift : DailyQuestManager::settings()->m_streakMilestones)
      gift->m_rewards = {pay(CurrencyId::Gems)};
    for (RoomDefinition& room : *CMS::collection()->m_rooms) {
      room.m_completeReward = room.m_prestigeReward = pay(CurrencyId::Gems)->m_rewardItems;
      for (const auto& step : room.m_cardTotalRewards) step->m_reward = room.m_completeReward;
    }
    SurveyDefinition& invitation = *CMS::settings()->m_surveys->GetById("friends");
    invitation.m_enabled = true;
    invitation.m_conditions.clear();
    invitation.m_behaviour = CMS::settings()->m_surveys->GetById("opinion")->m_behaviour;  // by days
    // Answers true for any link without opening one. The opener isn't a member of this fixture, so
    // the destructor has to clear it.
    Links::opener = [](const std::string&) { return true; };
    player->progression.SetStoryData({.storyCurrent = "9.1"});
    // The player always agrees to pay. The counter goes up whenever the platform asks, and
    // buyJar() compares it before and after to see whether a purchase was made at all.
    platform->ask = [this](const IIAPService::Product&, const MockIAPService::Answer& answer) {
      ++payments;
      answer(true);
    };
    // Whatever reaches the storage becomes the state that a killed game goes on from.
    storage.onWrite = [this] { save(); };
    shellBus->Add<GameEvents::RewardsClaimed>(
        *quiet, [this](const GameEvents::RewardsClaimed& grant) { note(grant); });
  }
  ~PromisesTest() override {
    Links::opener = nullptr;
    Injection::DestroyProvider(InjectionContext::Gameplay);
  }

  void makeManagers() override {
    // The features are switched on before the managers are made, so that each manager finds its
    // own active from the start.
    for (const GameFeatureId& feature : {GameFeature::CollectionFeature,
                                         GameFeature::Meta_DailyQuests,
                                         GameFeature::Store_TipJar,
                                         GameFeature::Settings_Inbox,
                                         GameFeature::Settings_InGameSurveys,
                                         GameFeature::Settings_Surveys})
      FeatureModel::GetFeature(feature)->SetActive(true);
    StoreGame::makeManagers();
    add<MetaPriorityManager>()->Activate(*quiet);
    // These plain pointers are filled again on each call. After a restart, anything still holding
    // an earlier value would point to a manager of the game that has ended.
    jar = add<TipJarManager>();
    addTipJarRewards(*rewards);
    inbox = add<InboxManager>();
    cards = add<CollectionManager>();
    addCollectionRewards(*rewards);
    Injection::Map<IBank>(Ref(add<Bank>()));
    quests = add<DailyQuestManager>();
    questions = add<InGameSurveyManager>();
    pages = add<SurveyManager>();
  }
  void SetUp() override {
    StoreGame::SetUp();
    // The ledger starts with zero gems and coins, so the purse has to as well, or the first
    // check() would fail.
    setBalance(CurrencyId::Gems, 0);
    setBalance(CurrencyId::Coins, 0);
    enterTown();
    // Without this first save a kill in the very first step might have nothing to load.
    save();
  }
  void TearDown() override { leaveTown(); }
  void enterTown() {
    jarClock = make<MetaTipJarTask>();
    jarClock->Enter();
    inbox->LoadState();
    // The listener is added before Activate(), so that a day announced during activation isn't
    // missed. It hangs on jarClock, which leaveTown() silences.
    quests->onNewDay.add(*jarClock, [this] { beginDay(); });
    quests->Activate();
    latePayments = make<BankResumePendingPurchasesTask>();
    live(1);
  }
  // Has to run before endMeta() while the managers still exist. The listeners are silenced one by
  // one, or a task of the old town could still answer events of the next one.
  void leaveTown() {
    task->Exit();
    task->stopListening();
    jarClock->stopListening();
    latePayments->stopListening();
    quests->Deactivate();
  }
  void live(double seconds) {
    // The time passes in one jump and the updates then run once. A day passed this way is a single
    // long gap, not many frames.
    pass(TimeSpan::fromSeconds(seconds));
    store->EvaluateConditionItems();
    task->Update();
    latePayments->Update();
    Injection::Need<MetaPriorityManager>().Update();
    Injection::Need<ModelManager>().Update();
  }

  // ---- Saves

  void save() {
    // The two files and the ledger have to be taken together. If one were older than the others, a
    // kill would restore a ledger that doesn't fit the player.
    file = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer();
    registryFile = VeskDataVersion::Wrap(registry->SaveToDto())->ToBuffer();
    saved = ledger;
  }
  void startAgain(bool isKilled, TimeSpan away = {}) {
    if (!isKilled) Injection::Need<ModelManager>().SaveQueued();
    // A proper close on a disk with room must lose nothing. On a full disk the last save may be
    // older, and then the ledger simply goes back with it.
    if (!isKilled && !storage.isFull) EXPECT_TRUE(saved == ledger) << "not all of it was saved" << diary;
    // A kill drops the writes still waiting, a proper close lets them finish.
    isKilled ? storage.waiting.clear() : storage.finish();
    leaveTown();
    endMeta();
    // Done while no manager exists, so the harder quests are met only on loading, as after an
    // update of the content.
    if (chances(0.2f)) changeQuests();
    // The time away also passes without managers, so they have to catch up with all of it when
    // they start.
    pass(away);
    player->Reset();
    player->LoadFromDto(*VeskDataVersion::Unwrap(file, PlayerModelDto::Record));
    registry->Reset();
    registry->LoadFromDto(*VeskDataVersion::Unwrap(registryFile, RegistryModelDto::Record));
    // Forgets what was done since the last save, just as the player does. payments isn't put back:
    // a jar paid for and then lost in a kill has to be delivered again.
    ledger = saved;
    startMeta();
    openStore();
    enterTown();
  }

  // A newer version of the content asks for more.
  void changeQuests() {
    diary += " and finds harder quests";
    // between() leaves out its upper bound, so a target grows by 0 to 4. The growth adds up over
    // restarts, because the definitions themselves are changed.
    for (DailyQuestDefinition& quest : *CMS::quests()->m_dailyQuestDefinintions)
      quest.m_targetAmount += chance.between(0, 5);
  }

  // ---- The ledger

  void note(const GameEvents::RewardsClaimed& grant) {
    // One grant may hold several currencies, so its wallet is summed up first; other currencies
    // are passed over here.
    int coins = 0, gems = 0;
    for (const auto& [name, count] : grant.wallet.Items()) {
      if (name == CurrencyName::FromEnum(CurrencyId::Coins)) coins += count;
      if (name == CurrencyName::FromEnum(CurrencyId::Gems)) gems += count;
    }
    ledger.coins += coins;
    ledger.gems += gems;
    if (grant.context == RewardContext::DailyQuest()) ledger.gifts += gems;
    if (grant.context == RewardContext::IAP()) {
      ++ledger.jars;
      // With a promise of 180, exactly 180 gems have to come. A kill may have taken the promise
      // out of the ledger; then any amount from 150 up is accepted: 200 is compared with 200, but
      // 100 with 150, which fails.
      EXPECT_EQ(gems, ledger.promisedJar.value_or(std::max(gems, 150))) << "the jar" << diary;
      ledger.promisedJar.reset();
    }
    // The same pack can rightly be opened many times, so packs are left out of the prizes that may
    // come only once.
    const bool isPack = grant.reason == RewardReasonCollectionFeature::CollectionPack();
    if ((grant.context == RewardContext::CollectionFeature() && !isPack) ||
        grant.reason == RewardReasonGift::Inbox() || grant.reason == RewardReasonGift::InGameSurvey())
      EXPECT_EQ(++ledger.prizes[grant.reason.value + " " + grant.rewardId], 1)
          << grant.reason.value << " " << grant.rewardId << diary;
  }

  static int giftsOf(int streak) {
    // The days of the last gift are taken as the length of a round, after which the gifts start
    // over. With gifts at 3, 5 and 7 days, a streak of 10 gives 10 / 7 * 3 = 3 for the full round
    // and 1 more for the remaining 3 days, 4 in all.
    const auto& gifts = DailyQuestManager::settings()->m_streakMilestones;
    const int round = gifts.back()->m_daysRequired;
    return streak / round * int(gifts.size()) + int(std::ranges::count_if(gifts, [&](const auto& gift) {
             return gift->m_daysRequired <= streak % round;
           }));
  }
  // Of that day there are other quests now.
  void beginDay() {
    const int32_t today = quests->GetDaySet();
    diary += "\n    day " + std::to_string(today);
    // Quests that were finished but never claimed must have been paid by now, so coins and owed
    // are equal here, while check() only asks that coins aren't ahead.
    EXPECT_EQ(ledger.coins, ledger.owed) << "quests of day " << ledger.day << diary;
    // Three finished quests make a good day. It joins the streak only now, when the day is over.
    if (ledger.done >= 3) {
      ++ledger.streak;
      ledger.lastGoodDay = ledger.day;
    }
    // After a good day 10, day 11 still continues the streak. If day 12 begins and 10 is still the
    // last good one, day 11 was missed and the streak is over. At the very start the streak is 0
    // and adds no gifts.
    if (today - ledger.lastGoodDay >= 2 && !travels) {
      ledger.giftsOwed += giftsOf(std::exchange(ledger.streak, 0));
      EXPECT_EQ(ledger.gifts, ledger.giftsOwed) << "a streak is over" << diary;
    }
    // Comes last, since the lines above still need the number and the count of the day that has
    // ended.
    ledger.day = today;
    ledger.done = 0;
  }

  int countPacks() const {
    return int(std::ranges::count_if(player->collectionModel.saved().m_collectionHistory,
                                     [](const auto& entry) { return !entry->IsRewardAcknowledged(); }));
  }
  void check() {
    EXPECT_EQ(countPacks(), ledger.packs) << diary;
    EXPECT_EQ(int(balance(CurrencyId::Coins)), ledger.coins) << diary;
    EXPECT_EQ(int(balance(CurrencyId::Gems)), ledger.gems) << diary;
    EXPECT_EQ(int(balance(CurrencyId::CollectionPoints)), ledger.points) << diary;
    // Less is fine, as coins may still wait to be claimed. More means that a quest was paid twice.
    EXPECT_LE(ledger.coins, ledger.owed) << diary;
    // The streak in the ledger lacks today until the next day begins, though its gift can be
    // claimed already, hence the one day more.
    if (!travels) EXPECT_LE(ledger.gifts, ledger.giftsOwed + giftsOf(ledger.streak + 1)) << diary;
    for (const auto& [id, count] : ledger.copies) {
      const CardDefinition& card = *CMS::collection()->m_cards->GetById(id);
      EXPECT_EQ(cards->GetCollectedCardCount(card), count) << id << diary;
      EXPECT_EQ(cards->IsCardPrestiged(card), isGold(card)) << id << diary;
    }
    const InGameSurvey* asked = questions->pendingSurvey();
    // As long as one known question is undecided, one has to be pending; once all are decided,
    // none may be.
    EXPECT_EQ(questions->surveys().size() > ledger.decided.size(), asked != nullptr) << diary;
    EXPECT_TRUE(!asked || !ledger.decided.contains(asked->Id())) << "asked again" << diary;
  }

  // ---- What the player does

  bool chances(float share) { return chance.unit() < share; }
  // The list must not be empty. The result refers into the list, so with a list made on the spot
  // it may be used only within the same statement.
  template <class List>
  auto& any(List&& list) {
    return list[size_t(chance.between(0, int32_t(std::ssize(list))))];
  }

  template <class T>
  T& open(const char* screen) {
    // Loads the screen from the game's own assets, not from the empty folder mapped for the
    // managers. The caller has to destroy the object it gets.
    const Ref<Object> source = templates->loadNow(guidOfPath(screen));
    return *dynamic_cast<const Template&>(*source).instantiate(world->root()).find<T>();
  }

  void openPack() {
    const auto pack = cards->GetWaitingPack();
    if (!pack) return;
    diary += "\n  opens " + pack->m_pack.m_Id;
    // Booked card by card, since a pack can turn a card gold halfway through. With a threshold of
    // 3 and 2 copies owned, a pack with two more gives one copy and then points for the second.
    for (const CmsId& id : pack->m_cards) {
      const CardDefinition& card = *CMS::collection()->m_cards->GetById(id);
      int& copies = ledger.copies[card.id()];
      if (!isGold(card)) {
        ++copies;
      } else {
        ledger.points += card.m_rarity.value()->m_duplicatePointValue;
      }
    }
    // The second opening stands for a double tap and must change nothing, so the ledger loses only
    // one pack.
    for (int i = 0; i < 2; ++i) cards->OpenPack(*pack);
    --ledger.packs;
  }
  bool isGold(const CardDefinition& card) {
    // Gold is either bought or reached by copies. The lookup adds a card not seen before with 0
    // copies, and check() then covers it too.
    return ledger.gold.contains(card.id()) || ledger.copies[card.id()] >= card.m_prestigeThreshold;
  }
  // Two taps on the button.
  void turnGold() {
    std::vector<const CardDefinition*> all;
    for (const CardDefinition& card : *CMS::collection()->m_cards) all.push_back(&card);
    const CardDefinition& card = *any(all);
    // 0 to 39 points are given first, and they stay in the ledger even if nothing is bought
    // afterwards.
    const int points = chance.between(0, 40);
    rewards->ApplyReward(ApplyRewardData({CreateCurrencyReward(CurrencyId::CollectionPoints, points)}));
    ledger.points += points;
    if (isGold(card)) return;
    int& copies = ledger.copies[card.id()];
    // Only the missing copies are paid for: at 4 points each, a threshold of 5 and 2 copies owned,
    // that is 4 * (5 - 2) = 12.
    const int price = card.m_rarity.value()->m_duplicatePointCost * (card.m_prestigeThreshold - copies);
    if (price > ledger.points) return;
    diary += "\n  turns " + card.id() + " gold";
    auto& popup = open<CollectionCardInfoPopup>("templates/CollectionCardInfoPopup");
    popup.m_card->SetCard(card);
    for (int i = 0; i < 2; ++i) popup.OnPrestigeButton();
    popup.object().destroy();
    ledger.points -= price;
    ledger.gold.insert(card.id());
    // Somebody who buys a card without owning it has one copy from then on. Copies already owned
    // are kept as they are.
    copies = std::max(copies, 1);
  }
  void swapForPack() {
    // Has to match what the product costs in the content, or the points in check() drift apart.
    constexpr int price = 15;
    if (ledger.points < price) return;
    diary += "\n  swaps points for a pack";
    buy("pocketfulForPoints");
    ledger.points -= price;
    ++ledger.packs;
  }
  void takePrizes() {
    diary += "\n  takes prizes";
    for (const RoomDefinition* room : cards->GetAvailableRooms()) {
      for (const RoomPrize::Kind kind : {RoomPrize::Kind::Album, RoomPrize::Kind::CardTotal}) {
        // The result is ignored and nothing is booked here. A prize that is paid reaches the
        // ledger through note(), which also notices a second payment.
        if (chances(0.5f)) (void)cards->ClaimPrize(*room, kind, nullptr);
      }
    }
  }

  void doQuest() {
    Quest& quest = *any(quests->quests());
    if (quest.state() != QuestState::Active) return;
    diary += "\n  does " + quest.definition().id();
    // With a target of 5 the progress is 1 to 9, so it may fall short, fit exactly or overshoot.
    // An overshoot still owes a single coin.
    quest.AddProgress(chance.between(1, quest.target() * 2));
    if (quest.state() != QuestState::Complete) return;
    ++ledger.owed;
    // Finishing the last quest of the list brings extra coins, the sum of what each quest's record
    // says it gives on completion.
    if (++ledger.done < std::ssize(quests->quests())) return;
    for (const Ref<Quest>& each : quests->quests())
      ledger.owed += each->record<DailyQuestDto>()->m_giveOnCompletion;
  }
  void takeQuests() {
    diary += "\n  takes what quests bring";
    // Goes through a copy, so that a claim may change the manager's list without breaking the
    // loop. Quests that are unfinished or already claimed are tried too and must not pay.
    for (const Ref<Quest>& quest : std::vector(quests->quests())) {
      if (chances(0.5f)) quests->Claim(*quest, world->root());
    }
    if (chances(0.3f)) quests->ClaimNextMilestone(world->root());
  }

  void writeLetter() {
    // Letters are never removed from the map, so its size is always a new id.
    const std::string id = std::to_string(letters.size());
    diary += "\n  is sent letter " + id;
    // Server time, because the player's own clock is moved about by another step.
    letters[id].sent = *services->serverTime;
    playerData.values["inboxMessage:" + id] =
        R"({"m_bodyText": {"m_baseText": "Here"}, "m_titleText": {"m_baseText": "Sorry"}, "m_sentDate": ")" +
        toIsoText(letters[id].sent) + R"(", "m_gifts": [{"$type": "RewardItemGem", "m_rewardAmount": 1}]})";
  }
  void readLetter(InboxMessage& letter, bool takesGifts) {
    if (!letter.IsVisible()) return;
    diary += "\n  reads letter " + letter.Id() + (takesGifts ? " and takes its gift" : "");
    SceneObject& screen = world->root().createChild("letter");
    auto& popup = screen.add<InboxMessagePopup>();
    // This popup is put together by hand, and its texts and button have to be set before
    // Initialise() is called.
    for (Weak<Label>* label : {&popup.m_titleText, &popup.m_bodyText, &popup.m_ctaButtonText})
      *label = &screen.createChild("text").add<Label>();
    popup.m_ctaButton = &screen.createChild("button").add<Button>();
    popup.Initialise(letter);
    letter.Read();
    inbox->UpdatePlayerData();
    // Only the first reading counts; later ones must not extend the time for which the gift has to
    // be there.
    if (!letters[letter.Id()].opened) letters[letter.Id()].opened = *services->serverTime;
    if (takesGifts && letter.HasPendingRewards()) popup.ExecuteCta();
    screen.destroy();
  }
  // Those that must be there still have their gift.
  void lookForLetters() {
    const DateTime now = *services->serverTime;
    for (const auto& [id, letter] : letters) {
      const TimeSpan age = now - letter.opened.value_or(letter.sent);
      // An opened letter is expected for 6 days, an unopened one for 89. Beyond that nothing is
      // checked, whether it is still there or not.
      if (age > TimeSpan::fromDays(letter.opened ? 6 : 89)) continue;
      const auto found =
          std::ranges::find(inbox->Messages(), id, [](const auto& message) { return message->Id(); });
      if (found == inbox->Messages().end()) continue;  // it comes with the next start
      EXPECT_TRUE((*found)->IsVisible()) << "letter " << id << diary;
      // The gift waits exactly until note() has booked it. After a kill the ledger may have
      // forgotten the gift, and then the letter has to offer it again.
      EXPECT_EQ((*found)->HasPendingRewards(),
                !ledger.prizes.contains(RewardReasonGift::Inbox().value + " " + id))
          << "letter " << id << diary;
    }
  }

  // The game hears of it when it starts again.
  void askQuestion() {
    // Nothing is taken out of the published data, so its size is a new id each time.
    const std::string id = std::to_string(published->all.size());
    diary += "\n  is to be asked " + id;
    published->all["ingameSurvey:" + id] =
        R"({"m_enabled": true, "m_questionText": {"m_baseText": "Tea?"}, "m_triggerConditions": [],
            "m_answers": [{"m_id": "yes"}, {"m_id": "no"}],
            "m_rewards": [{"$type": "RewardItemGem", "m_rewardAmount": 1}]})";
  }
  void answerQuestion() {
    InGameSurvey* const question = questions->pendingSurvey();
    if (!question) return;
    const std::string id = question->Id();
    auto& popup = open<InGameSurveyPopup>("templates/InGameSurveyPopup");
    popup.Initialise(*question);
    // 70 in 100 are answered and 21 refused (0.3 * 0.7). In the other 9 the popup just vanishes,
    // which decides nothing, so the question has to stay pending.
    if (chances(0.7f)) {
      diary += "\n  answers " + id;
      any(popup.object().findAllBelow<InGameSurveyRadioOption>())->m_toggle->pointerClick({});
      ledger.decided.insert(id);
      // Sent twice but paid once. Closing the popup afterwards must not turn the answer into a
      // refusal, hence the look at the status below.
      for (int i = 0; i < 2; ++i) popup.Send();
      popup.OnCloseButton();
      EXPECT_EQ(ledger.prizes[RewardReasonGift::InGameSurvey().value + " " + id], 1) << diary;
      EXPECT_EQ(player->surveys.GetSurveyOffer(id)->m_triggerStatus, SurveyTriggerStatus::Accepted) << diary;
    } else if (chances(0.7f)) {
      diary += "\n  refuses to answer " + id;
      ledger.decided.insert(id);
      popup.OnCloseButton();
    }
    popup.object().destroy();
    // Lets the next question come up at once, as check() expects one while any is undecided.
    questions->EvaluateConditions();
  }

  // Only the first visit is paid, and then nobody is invited again.
  void visitPages() {
    const SurveyDefinition* const invitation = pages->ResolveSurveys();
    if (!invitation) return;
    EXPECT_GT(ledger.invitations, 0) << "invited again" << diary;
    auto& popup = open<SocialMediaPopup>("templates/SocialMediaPopup");
    popup.Initialise(*invitation);
    const int before = ledger.gems;
    // 40 in 100 visit, 42 refuse (0.6 * 0.7), and 18 leave without either, which uses up no
    // invitation.
    if (chances(0.4f)) {
      diary += "\n  visits pages";
      ledger.invitations = 0;
      // Both pages are opened, yet the gems may rise by 10 only once.
      popup.OnInstagramButton();
      popup.OnFacebookButton();
      popup.OnCloseButton();
      EXPECT_EQ(ledger.gems, before + 10) << diary;
    } else if (chances(0.7f)) {
      diary += "\n  refuses to visit pages";
      --ledger.invitations;
      popup.OnCloseButton();
    }
    popup.object().destroy();
  }

  void tip() {
    if (!jar->IsInProgress()) return;
    const int32_t tips = chance.between(1, 60);
    diary += "\n  gets " + std::to_string(tips) + " tips";
    jar->RecordMilestoneSeen(1);  // nobody looks
    const int before = jar->GetCurrentTipJarRewardAmount();
    rewards->ApplyReward(ApplyRewardData({CreateCurrencyReward(CurrencyId::TipJarPoints, tips)}));
    // The jar is capped: with 480 in it and room for 500, 59 tips leave it at 500.
    EXPECT_EQ(jar->GetCurrentTipJarRewardAmount(), std::min(before + tips, jar->GetMaxGems())) << diary;
  }
  void buyJar() {
    if (!jar->CanBuyTipJar()) return;
    const int promised = jar->GetCurrentTipJarRewardAmount();
    diary += "\n  buys " + std::to_string(promised) + " tips";
    const int before = ledger.gems, paid = payments;
    platform->useDeferredPurchases = chances(0.4f);
    // Set before buying, because the jar may be paid during the call and note() then needs the
    // amount.
    ledger.promisedJar = promised;
    buy("saucepan");
    // The platform never asked, so no jar was bought. For a purchase that is merely pending the
    // promise stays.
    if (payments == paid) ledger.promisedJar.reset();
    const bool isPending = bank->IsPurchasePending(product("saucepan"));
    // The gems come at once only if a payment was made and isn't deferred; otherwise the balance
    // must not move yet.
    EXPECT_EQ(ledger.gems, before + (payments > paid && !isPending ? promised : 0)) << diary;
  }

  // Nothing comes of a payment that was to follow.
  void failToPay() {
    if (!bank->IsPurchasePending(product("saucepan")) || bank->HasPendingPurchase()) return;
    diary += "\n  a late payment fails";
    const StorePurchase late = platform->GetPendingPurchases().back();
    platform->ConfirmPendingPurchase(late.transactionId);
    platform->onPurchaseFailed.raise(late.purchaseId, PurchaseFailureReason::UserCancelled);
    // The payment is taken back, or the count of jars at the end would wait for one that never
    // comes.
    --payments;
    // The tips set aside for the failed purchase have to be back in the jar in full.
    EXPECT_EQ(jar->GetCurrentTipJarRewardAmount(), ledger.promisedJar) << diary;
    ledger.promisedJar.reset();
    // Cleared in the saved copy too. Otherwise a kill before the next save would bring back a
    // promise that the shop has already dropped.
    saved.promisedJar.reset();
  }

  void step() {
    constexpr const char* packs[] = {"pocketful", "armful", "treasure", "tildasPick"};
    // The upper bound is left out, so the numbers run from -6 to 25, and 24 and 25 end up in the
    // default. A deed with several cases is that much more frequent.
    switch (chance.between(-6, 26)) {
      case -6:
        visitPages();
        break;
      case -5:
        failToPay();
        break;
      case -4:
        askQuestion();
        break;
      case -3:
        answerQuestion();
        break;
      case -2:
        chances(0.7f) ? turnGold() : swapForPack();
        break;
      case -1:
        // The store tells what was paid for.
        diary += "\n  late payments";
        platform->SetOpen(true);
        break;
      case 0:
      case 1:
      case 2: {
        const auto pack = make<RewardItemCollectionPack>();
        pack->m_pack.setValue(CMS::collection()->m_packs->GetById(any(packs)));
        pack->m_rewardAmount = chance.between(1, 4);
        diary += "\n  is given " + pack->m_pack.value()->id();
        rewards->ApplyReward(ApplyRewardData({pack}));
        ledger.packs += pack->m_rewardAmount;
        break;
      }
      case 3:
      case 4:
      case 5:
        openPack();
        break;
      case 6:
        takePrizes();
        break;
      case 7:
      case 8:
      case 9:
      case 10:
      case 11:
        doQuest();
        break;
      case 12:
        takeQuests();
        break;
      case 13:
        writeLetter();
        break;
      case 14:
        if (!inbox->Messages().empty()) readLetter(*any(inbox->Messages()), chances(0.6f));
        break;
      case 15:
      case 16:
        tip();
        break;
      case 17:
        buyJar();
        break;
      case 18:
        diary += "\n  starts again";
        startAgain(false);
        break;
      case 19:
        diary += "\n  is killed";
        startAgain(true);
        break;
      case 20: {
        // Mostly 1 or 2 days, which a streak may survive, and sometimes up to 29.
        const int days = chance.between(1, chances(0.3f) ? 30 : 3);
        diary += "\n  is away for " + std::to_string(days) + " days";
        startAgain(chances(0.3f), TimeSpan::fromDays(days));
        break;
      }
      case 21:
        // The two are drawn independently. A disk that is both full and slow appears in the diary
        // as full.
        storage.isFull = chances(0.5f);
        storage.isSlow = chances(0.5f);
        diary += storage.isFull ? "\n  a full disk" : storage.isSlow ? "\n  a slow disk" : "\n  a good disk";
        break;
      case 22:
        // Switches between a fresh contact with the server and one 30 minutes old; the player's
        // data can be reached only in the first case.
        services->sinceRefresh = services->sinceRefresh > TimeSpan() ? TimeSpan() : TimeSpan::fromMinutes(30);
        playerData.isReached = services->sinceRefresh == TimeSpan();
        diary += playerData.isReached ? "\n  online" : "\n  offline";
        break;
      case 23:
        diary += "\n  another clock";
        // Measured from server time, so repeated jumps don't add up: the clock is at most 20 days
        // off.
        clock->utc = *services->serverTime + TimeSpan::fromDays(chance.between(-20, 20));
        if (travels) clock->offset = TimeSpan::fromHours(chance.between(-11, 13));
        break;
      default: {
        const int hours = chance.between(1, 24);
        diary += "\n  " + std::to_string(hours) + " hours";
        live(hours * 3600);
      }
    }
    // Otherwise no update runs before the check, so the balances have to be right straight after
    // the deed.
    if (chances(0.7f)) live(chance.between(0, 4));
    // Offline the letters can't be fetched, so nothing can be expected of them.
    if (playerData.isReached) lookForLetters();
    check();
  }

  const Ref<QuietTown> quiet = make<QuietTown>();
  const Ref<DeliveredData> published = make<DeliveredData>();
  // Those screens that are not made by hand.
  const Ref<Assets> templates = make<Assets>(*world, assetPath(""));
  TipJarManager* jar = nullptr;
  InboxManager* inbox = nullptr;
  CollectionManager* cards = nullptr;
  DailyQuestManager* quests = nullptr;
  InGameSurveyManager* questions = nullptr;
  SurveyManager* pages = nullptr;
  Ref<MetaTipJarTask> jarClock;
  Ref<BankResumePendingPurchasesTask> latePayments;
  // The first is what holds now, the second what held at the last write.
  Ledger ledger, saved;
  std::vector<uint8_t> file, registryFile;
  // Not part of the ledger, so a kill takes back neither a letter nor the moment it was first
  // opened.
  std::map<std::string, Letter> letters;
  int payments = 0;
  // Added to each failure message, so that the deeds leading up to it can be read in order.
  std::string diary;
  // How long a streak is on a journey, DailyQuestManagerTest knows.
  const bool travels = wish("SEED", 1) % 4 == 0;
  Random chance{uint64_t(wish("SEED", 1))};
};

TEST_F(PromisesTest, AreKeptOnce) {
  // Stops at the first failure, as later ones would mostly follow from it and only lengthen the
  // diary.
  for (int i = 0; i < wish("STEPS", 150) && !HasFailure(); ++i) step();
  diary += "\n  the end";
  // All obstacles are cleared first, so whatever is still owed has no reason left to stay away.
  storage.isFull = storage.isSlow = false;
  playerData.isReached = true;
  services->sinceRefresh = {};
  clock->utc = *services->serverTime;
  for (int i = 0; i < 2; ++i) {
    // With room on the disk again, each of these closes also checks that the saved ledger equals
    // the current one.
    startAgain(false);
    live(1);
    live(1);
  }
  // The counter of payments survived all kills, while the jars went back with the saves. They are
  // equal only if each payment was delivered in the end, and once.
  EXPECT_EQ(ledger.jars, payments) << diary;
  // After one that was bought, and after one that nobody wants.
  for (int jars = 0; jars < 2; ++jars) {
    // One call per day, so that updates run on each of the twelve days and not just after the
    // last.
    for (int day = 0; day < 12; ++day) live(24 * 3600);
    EXPECT_TRUE(jar->IsInProgress()) << "there is another jar" << diary;
    jar->RecordMilestoneSeen(1);
    // Fills the jar up without buying it, so the second round has to get past a full jar that was
    // left alone.
    setBalance(CurrencyId::TipJarPoints, float(jar->GetMaxGems()));
  }
  check();
}

}  // namespace
}  // namespace mirrowen
