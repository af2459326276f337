#include <cstdlib>
#include <functional>

#include "board/managers/BoardManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "content/CMSService.h"
#include "content/data/ads/AdsDatabase.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/framework/VeskJson.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/TimeText.h"
#include "engine/canvas/Toggle.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/MetaPriorityManager.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/collection/PackOpening.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/GodRayRewardPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/surveys/SurveyPopups.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "store/screens/StandInStorePopup.h"
#include "support/AlbumPlayer.h"
#include "support/EverydayPlayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

class DisturbedTest;

// Something that players do. Whoever was disturbed does it again, as far as it isn't done.
struct Doing {
  const char* name;
  void (DisturbedTest::*prepare)();
  void (DisturbedTest::*play)();
  std::string (DisturbedTest::*result)();
  // What an undisturbed run gives; null to ask one.
  const char* expected = nullptr;
  // Of an event.
  DateTime begin = {}, end = {};
};
void PrintTo(const Doing& doing, std::ostream* out) { *out << doing.name; }

// Whatever comes between, players have in the end what an undisturbed run gives: never less, never twice.
//
//   DISTURBED=all ./test --gtest_filter='*DisturbedTest*'
//
// tries everything at each step, DISTURBED=reload only that. Otherwise a few are disturbed once.
class DisturbedTest : public EverydayPlayer, public testing::WithParamInterface<Doing> {
 public:
  // ---- What is done

  void writeLetter() {
    leaveAt(DateTime(2027, 1, 20));  // between two seasons
    const std::string sent = toIsoText(app->clock()->utcNow() - TimeSpan::fromMinutes(1));
    IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
        "inboxMessage:sorry",
        R"({"m_bodyText": {"m_baseText": "Here"}, "m_titleText": {"m_baseText": "Sorry"}, "m_sentDate": ")" +
            sent + R"(", "m_gifts": )" + gifts + "}",
        UserDataValuePermission::Private);
    frame(60);
  }
  void readLetter() {
    auto& inbox = Injection::Need<InboxManager>();
    inbox.LoadState();
    const auto letter = std::ranges::find(inbox.Messages(), "sorry", [](const auto& m) { return m->Id(); });
    if (letter == inbox.Messages().end() || (*letter)->CtaUsed()) return;
    for (int i = 0; i < 30 && !(*letter)->IsVisible(); ++i) frame(60);  // the server knows what time it is
    InboxPopup::ShowPopup();
    frame(60);
    step();
    for (auto* cell : awaited<InboxPopup>().object().findAllBelow<InboxMessageCell>()) {
      if (cell->m_titleText->m_text == "Sorry") cell->Open();
    }
    step();
    awaited<InboxMessagePopup>().ExecuteCta();
    step();
    frame(20);
    step();
    frame(240);
  }

  void waitForSupport() { leaveAt(DateTime(2027, 1, 20)); }
  void askSupport() {
    if (gems() > 40) return;
    Json data = Json::object(), call = Json::object();
    data.set("CSGifts", R"({"m_gifts": )" + std::string(gifts) + "}");
    call.set("Data", std::move(data));
    (void)Injection::Get<ServiceManager>()->GetProvider<ProviderBackend>()->client().Call("UpdatePlayerData",
                                                                                          std::move(call));
    frame(60);
    goAway(2);
    step();
  }
  // The pass comes with the next season.
  std::string inTheNextSeason() {
    startGame(DateTime(2027, 2, 2));
    for (int i = 0; i < 100; ++i, settle(), frame(60)) {
      for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
        const auto* pass = event->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
        if (pass) return std::to_string(gems()) + " gems" + (pass->hasPremiumPass() ? " and a pass" : "");
      }
    }
    return "no season";
  }

  void leaveHome() { leaveAt(DateTime(2027, 1, 20), "2.2"); }
  void openLink() {
    app->said.raise("connection slow 4");  // the answer comes late
    app->linkOpened.raise("mirrowen://giftlinks/add?id=ahoy");
    frame(30);
    app->said.raise("connection online");
    for (int i = 0; i < 5; ++i) {
      step();
      frame(60);
    }
    frame(60);
  }
  void buyGems() {
    if (gems() < 40) buy("handfulOfGems");
  }
  void buy(const char* name) {
    dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask = StandInStorePopup::Ask;
    auto& store = Injection::Need<StoreManager>();
    auto& product = dynamic_cast<StoreProduct&>(*store.Products.GetProduct(name));
    Injection::Need<BankController>().PurchaseProduct(product, nullptr);
    frame(60);
    step();
    if (auto* till = top<StandInStorePopup>()) till->OnBuy();
    step();
    frame(10);
    step();
    frame(120);
  }
  std::string ownedGems() { return std::to_string(gems()) + " gems"; }

  void prepareTask() {
    leaveAt(DateTime(2027, 1, 20), "2.2");
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->SetValue(1000, true);
  }
  void doTask() {
    for (int i = 0; i < 60 && Injection::Need<PlayerModel>().CurrentStoryAddress() == "2.2"; ++i) {
      town->takeTurn();
      if (i % 3 == 0) step();
    }
    frame(300);
  }
  std::string story() {
    const PlayerModel& player = Injection::Need<PlayerModel>();
    return player.CurrentStoryAddress() + ", " + std::to_string(int(valueOf(CurrencyId::Coins))) +
           " coins, " + std::to_string(player.mapUpgrades.GetUpgradeRecords().size()) + " places";
  }

  void writeQuestion() {
    leaveAt(DateTime(2027, 1, 20), "2.2");
    app->said.raise(
        R"(title ingameSurvey:tea={"m_enabled":true,"m_questionText":{"m_baseText":"Tea?"},"m_answers":[{"m_id":"a","m_text":{"m_baseText":"Yes"}}],"m_triggerConditions":[],"m_rewards":[{"$type":"RewardItemGem","m_rewardAmount":3}]})");
    frame(60);
  }
  void answerQuestion() {
    const auto& popups = Injection::Need<MoravelUIPopupController>();
    const auto isAsked = [] {
      const auto* question = top<InGameSurveyPopup>();
      return question && question->isShown() && question->object().findBelow<InGameSurveyRadioOption>();
    };
    for (int i = 0; i < 60 && !isAsked(); ++i) {
      if (popups.GetTopActivePopup()) app->stage().back.raise();
      frame(20);
    }
    if (!isAsked()) return;
    auto* question = top<InGameSurveyPopup>();
    step();
    question->object().findBelow<InGameSurveyRadioOption>()->m_toggle->set(true);
    step();
    question->Send();
    step();
    frame(20);
    step();
    frame(240);
  }

  static ExperienceProgressionNode& level() {
    return *Injection::Need<ProgressionManager>().playerLevel()->path().currentNode();
  }
  void earnLevel() {
    leaveAt(DateTime(2027, 1, 20), "2.2");
    settle();
    Injection::Need<CurrencyManager>()
        .GetCurrency(CurrencyId::Experience)
        ->SetValue(float(level().experience() - 1), true);
  }
  void riseALevel() {
    const int32_t before = level().playerLevel();
    if (before > 10) return;
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience)->AddToValue(1, true);
    for (int i = 0; i < 5; ++i) {
      frame(40);
      step();
    }
    settle();
  }
  std::string reachedLevel() {
    return "level " + std::to_string(level().playerLevel()) + ", " + ownedGems() + ", " +
           std::to_string(int(valueOf(CurrencyId::Experience))) + " experience";
  }

  void getPack() {
    leaveAt(DateTime(2027, 1, 20), "4.1");
    settle();
    GivePack("treasure");
  }
  void openPack() {
    const auto& popups = Injection::Need<MoravelUIPopupController>();
    for (int i = 0; i < 40; ++i) {
      frame(30);
      if (!popups.GetTopActivePopup()) continue;
      if (i % 4 == 0) step();
      town->tapLargest(Injection::Need<OstrelUIController>().object());
    }
    AlbumPlayer(*app).play();
  }
  std::string cards() {
    int32_t copies = 0;
    for (const CardDefinition& card : *CMS::collection()->m_cards)
      copies += Injection::Need<CollectionManager>().GetCollectedCardCount(card);
    return std::to_string(copies) + " cards";
  }

  void watchAd() {
    if (valueOf(CurrencyId::Energy) > 100) return;
    OutOfEnergyPopup::Show(CurrencyId::Energy);
    auto& popup = awaited<OutOfEnergyPopup>();
    for (int i = 0; i < 60 && !Injection::Need<AdsManager>().CanShowAd(RewardedAdType::MainEnergy); ++i)
      frame(60);
    popup.OnPlayAdButton();
    for (int i = 0; i < 4; ++i) {
      frame(150);
      step();
    }
    frame(300);
  }
  std::string energy() { return std::to_string(int(valueOf(CurrencyId::Energy))) + " energy"; }

  static LiveOpEvent* event(const char* name) {
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      if (event->schedule().TemplateId() == name) return event.get();
    }
    return nullptr;
  }
  void awaitEvent(const char* name, LiveOpPhaseId phase = LiveOpPhaseId::Running) {
    const auto isThere = [&] { return event(name) && event(name)->GetCurrentPhase()->phaseId() >= phase; };
    for (int i = 0; i < 100 && !isThere(); ++i, frame(60)) closePopups();
  }
  // Reads one after the other.
  void seeItsEnd(const char* name, DateTime end) {
    if (app->clock()->utcNow() < end) startGame(end);
    const auto& popups = Injection::Need<MoravelUIPopupController>();
    for (int i = 0; i < 100 && event(name); ++i) {
      frame(30);
      m_hasSeenPrize |= top<GodRayRewardPopup>() && top<GodRayRewardPopup>()->isShown();
      if (!popups.GetTopActivePopup()) continue;
      step();
      town->tapLargest(Injection::Need<OstrelUIController>().object());
    }
  }

  void winRanking() {
    leaveAt(DateTime(2027, 1, 21), "8.1");
    awaitEvent("longQueue", LiveOpPhaseId::Starting);
    event("longQueue")->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()->Enlist();
    awaitEvent("longQueue");
    const auto points = make<RewardItemCustomerClashPoint>();
    points->m_rewardAmount = 5000;
    Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({points}));
    frame(120);
  }
  void seeCeremony() { seeItsEnd("longQueue", DateTime(2027, 1, 24)); }
  std::string rank() {
    const auto results =
        Injection::Need<LiveOpsManager>().GetResults(*CMS::liveOps()->m_eventIds->GetById("CustomerClash"));
    const auto* result =
        results.empty() ? nullptr : dynamic_cast<LiveOpResultLeaderboardDto*>(results.back().get());
    return result ? "rank " + std::to_string(result->m_rankReached) : "no result";
  }

  // Has reached some of what there is to reach.
  void playEvent() {
    leaveAt(GetParam().begin, "8.1");
    awaitEvent(GetParam().name, LiveOpPhaseId::Starting);
    if (auto* ranking = event(GetParam().name)->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>())
      ranking->Enlist();
    awaitEvent(GetParam().name);
    auto* goals = event(GetParam().name)->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
    for (int i = 0; i < 3 && goals && goals->CurrentGoal(); ++i)
      goals->AddProgress(goals->CurrentGoal()->GetRequiredAmount());
    frame(60);
  }
  void seeEventEnd() { seeItsEnd(GetParam().name, GetParam().end); }
  std::string purse() {
    size_t things = 0;  // on any board
    for (const BoardManager* board : Injection::Need<MultipleBoardsManager>().GetAllBoardManagers())
      things += board->model()->itemQueue().GetQueuedItems().size();
    return ownedGems() + ", " + std::to_string(int(valueOf(CurrencyId::Coins))) + " coins, " +
           std::to_string(things) + " things, " +
           std::to_string(Injection::Need<PlayerModel>().mapUpgrades.GetUpgradeRecords().size()) + " places";
  }

  void buyPass() {
    auto* season = event("paperLanterns")->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    if (!season->hasPremiumPass()) buy("lanternPass");
    for (RewardTierGoal* tier : season->AllGoals()) {
      for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
        if (!season->CanCollect(*tier, side)) continue;
        const auto flight = season->Collect(*tier, side, Injection::Need<OstrelUIController>().object());
        step();
        if (flight) flight->Start();
        frame(20);
        step();
      }
    }
    frame(200);
  }

  void earnTokens() {
    playEvent();
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::LiveOpArcadePoints)->SetValue(500, true);
    frame(60);
  }
  void spendTokens() {
    const char* wanted[] = {"fairGems", "fairCarouselSeat"};
    for (const char* product : wanted) {
      const auto tokens = [] { return int(valueOf(CurrencyId::LiveOpArcadePoints)); };
      if (tokens() > (product == wanted[0] ? 499 : 379)) buy(product);
    }
  }
  std::string tokens() {
    return purse() + ", " + std::to_string(int(valueOf(CurrencyId::LiveOpArcadePoints))) + " tokens";
  }

  void saveGems() {
    leaveHome();
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->SetValue(100, true);
    frame(60);
  }
  void buyDecoration() {
    if (gems() == 100) buy("goldenLetterBox");
  }
  std::string decorations() {
    const auto* box = CMS::content()->m_shopItems->GetById("goldenLetterBox");
    const bool isOwned = Injection::Need<ItemShopManager>().IsItemPurchased(*box);
    return ownedGems() + (isOwned ? " and a letter box" : "");
  }

  void signIn() {
    Injection::Need<CloudSaveManager>().ShowIdentityLinkUI();
    awaited<IdentityProviderSignInPopup>().OnSocialButtonClick();
  }
  // Another device knows nothing but the way to the backend.
  void changeDevice() {
    leaveHome();
    settle();
    signIn();
    frame(300);
    goAway(0.1);
    game.reset();
    const TemporaryFolder backend;
    const std::filesystem::path data = folder.path / "mirrowen";
    std::filesystem::copy(data / "backend.db", backend.path / "backend.db");
    std::filesystem::remove_all(data);
    std::filesystem::create_directory(data);
    std::filesystem::copy(backend.path / "backend.db", data / "backend.db");
    startGame(DateTime(2027, 1, 21));
  }
  void fetchProgress() {
    if (Injection::Need<PlayerModel>().CurrentStoryAddress() == "2.2") return;
    signIn();
    step();
    frame(60);
    step();
    for (int i = 0; i < 20 && !top<CloudSaveConflictResolutionPopup>(); ++i) frame(20);
    if (top<CloudSaveConflictResolutionPopup>()) {
      awaited<CloudSaveConflictResolutionPopup>().OnUseCloudDataClick();
      step();
      frame(30);
      step();
    }
    frame(100);
    waitForTown();
  }

  void prepareOrder() {
    leaveHome();
    settle();
    openBoard(BoardId(BoardId::Default));
    for (int i = 0; i < 300 && !readyOrder(); ++i) board.play(1);
    leaveBoard();
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins)->SetValue(0, true);
    frame(60);
  }
  static Ref<GameplayOrder> readyOrder() {
    for (const Ref<GameplayOrder>& order :
         Injection::Need<MultipleBoardsManager>().defaultBoardManager()->orders()->GetCurrentActiveOrders()) {
      if (order->isOrderReady()) return order;
    }
    return nullptr;
  }
  void serveOrder() {
    if (valueOf(CurrencyId::Coins) > 0) return;
    openBoard(BoardId(BoardId::Default));
    step();
    const Ref<GameplayOrder> order = readyOrder();
    if (order) static_cast<PlayableBoard&>(*this).serve(*order);
    step();
    frame(60);
    step();
    leaveBoard();
  }

  void deleteAccount() {
    if (Injection::Need<PlayerModel>().CurrentStoryAddress() != "2.2") return;
    ConfirmAccountDeletion();
    auto& question = awaited<DeleteAccountPopup>();
    step();
    question.OnConfirmDeleteClicked();
    step();
    frame(2);
    step();
    awaited<AccountDeletedPopup>();
    step();
    startGame(app->clock()->utcNow() + TimeSpan::fromHours(1));
  }

  // The last milestone is reached in the last hours, when most players aren't there.
  void lightLanterns() {
    leaveAt(DateTime(2027, 1, 25), "6.1");
    awaitEvent("lanternNight");
  }
  void seeLastLantern() { seeItsEnd("lanternNight", DateTime(2027, 1, 31)); }
  std::string seen() { return m_hasSeenPrize ? "seen" : "not seen"; }

  void fulfilQuests() {
    leaveAt(DateTime(2027, 1, 20), "6.1");
    startGame(app->clock()->utcNow());  // they are there once the town knows the player's level
    settle();
    for (const Ref<Quest>& quest : Injection::Need<DailyQuestManager>().quests())
      quest->AddProgress(quest->target());
  }
  void claimQuests() {
    auto& quests = Injection::Need<DailyQuestManager>();
    for (const Ref<Quest>& quest : std::vector(quests.quests())) {
      if (quest->state() != QuestState::Complete) continue;
      quests.Claim(*quest, Injection::Need<OstrelUIController>().object());
      step();
      frame(30);
      step();
    }
    frame(200);
  }
  std::string claimedQuests() {
    return std::to_string(Injection::Need<DailyQuestManager>().GetNumberOfClaimedQuests()) + " quests";
  }

 protected:
  enum class Disturbance { None, BuiltAnew, Away, Closed, Killed, CutOff };
  static constexpr const char* names[] = {"nothing", "reload", "away", "closed", "killed", "offline"};
  struct Disturbed {};

  // Between two things that the player does.
  void step() {
    if (++m_step != m_disturbedAt || m_disturbance == Disturbance::None) return;
    const DateTime now = app->clock()->utcNow();
    switch (m_disturbance) {
      case Disturbance::CutOff:
        return app->said.raise("connection offline");  // and the player goes on
      case Disturbance::BuiltAnew:
        app->said.raise("reload");
        frame(5);
        waitForTown();
        break;
      case Disturbance::Away:
        goAway(2);
        break;
      case Disturbance::Closed:
        startGame(now);
        break;
      default: {
        // What the game would still write when it is closed goes with it.
        const TemporaryFolder left;
        copyAll(folder, left);
        game.reset();
        copyAll(left, folder);
        startGame(now);
      }
    }
    throw Disturbed();
  }

  static void copyAll(const TemporaryFolder& from, const TemporaryFolder& to) {
    for (const auto& entry : std::filesystem::directory_iterator(to.path))
      std::filesystem::remove_all(entry.path());
    std::filesystem::copy(from.path, to.path, std::filesystem::copy_options::recursive);
  }

  // False when there are fewer steps.
  bool play(Disturbance disturbance, int at) {
    m_disturbance = disturbance;
    m_disturbedAt = at;
    m_step = 0;
    m_hasSeenPrize = false;
    const Doing& doing = GetParam();
    // Popups are answered, but for the one that the player waits for.
    const bool waitsForPopup = doing.play == &DisturbedTest::answerQuestion;
    if (m_begin == DateTime()) {
      (this->*doing.prepare)();
      m_begin = app->clock()->utcNow();
      game.reset();
      copyAll(folder, m_prepared);
    } else {
      game.reset();
      copyAll(m_prepared, folder);
    }
    startGame(m_begin);
    if (!waitsForPopup) settle();
    for (int tries = 0; tries < 3; ++tries) {
      try {
        (this->*doing.play)();
        if (disturbance != Disturbance::CutOff || m_step < at) break;
        app->said.raise("connection online");
        frame(300);
      } catch (const Disturbed&) {
      }
      if (!waitsForPopup) settle();
    }
    const bool wasDisturbed = disturbance != Disturbance::None && m_step >= at;
    m_disturbedAt = 0;
    startGame(app->clock()->utcNow());
    settle();
    const std::string result = (this->*doing.result)();
    if (m_expected.empty()) m_expected = doing.expected ? doing.expected : result;
    EXPECT_EQ(result, m_expected) << names[int(disturbance)] << " at step " << at;
    return wasDisturbed;
  }

  // At that place of the story, at another time.
  void leaveAt(DateTime now, const char* address = "6.1") {
    Injection::Need<ProgressionManager>().ForceProgressionToAddress(address);
    Injection::Need<PlayerModel>().progression.SetPlayerLevelData({9, {}, {}});
    startGame(now);
  }

  // Until the town has nothing more to say.
  void settle() {
    for (int i = 0; i < 60; ++i) {
      closePopups();
      const auto* priorities = Injection::Get<MetaPriorityManager>();
      if (!priorities) {  // the last popup had kept the game from being built anew
        waitForTown();
      } else if (hasAny(priorities->GetMetaIdleFlags(),
                        MetaIdleFlags::Cutscenes | MetaIdleFlags::ProgressionQueue | MetaIdleFlags::Popups)) {
        town->takeTurn();
      } else {
        return;
      }
    }
  }
  template <class T>
  T& awaited() {
    for (int i = 0; i < 30 && !(top<T>() && top<T>()->isShown()); ++i) frame(20);
    if (!top<T>()) throw std::runtime_error("it doesn't come up");
    return *top<T>();
  }
  template <class T>
  static T* top() {
    return Injection::Need<MoravelUIPopupController>().GetPopupOfType<T>();
  }
  static float valueOf(CurrencyId id) {
    return Injection::Need<CurrencyManager>().GetCurrency(id)->GetValue();
  }
  static int gems() { return int(valueOf(CurrencyId::Gems)); }

  static constexpr const char* gifts =
      R"([{"$type":"RewardItemGem","m_rewardAmount":500},{"$type":"RewardItemSeasonPremiumPass","m_rewardAmount":1}])";
  bool m_hasSeenPrize = false;
  std::string m_expected;
  TemporaryFolder m_prepared;
  DateTime m_begin;
  Disturbance m_disturbance = Disturbance::None;
  int m_step = 0, m_disturbedAt = 0;
};

TEST_P(DisturbedTest, GivesWhatAnUndisturbedRunGives) {
  const char* wanted = std::getenv("DISTURBED");
  if (!GetParam().expected) play(Disturbance::None, 0);
  if (!wanted) return void(play(Disturbance::BuiltAnew, 2));
  for (size_t i = 0; i < std::size(names); ++i) {
    if (names[i] != std::string(wanted) && std::string(wanted) != "all") continue;
    for (int at = 1; play(Disturbance(i), at); ++at) {
    }
  }
}

// The first few are those that were lost most easily.
std::vector<Doing> doingsToTry() {
  using Test = DisturbedTest;
  std::vector<Doing> doings = {
      {"letter", &Test::writeLetter, &Test::readLetter, &Test::inTheNextSeason, "535 gems and a pass"},
      {"link", &Test::leaveHome, &Test::openLink, &Test::ownedGems, "45 gems"},
      {"task", &Test::prepareTask, &Test::doTask, &Test::story, "2.3, 900 coins, 1 places"},
      {"question", &Test::writeQuestion, &Test::answerQuestion, &Test::ownedGems, "38 gems"},
      {"support", &Test::waitForSupport, &Test::askSupport, &Test::inTheNextSeason, "535 gems and a pass"},
      {"payment", &Test::leaveHome, &Test::buyGems, &Test::ownedGems, "85 gems"},
      {"ranking", &Test::winRanking, &Test::seeCeremony, &Test::rank, "rank 1"},
      {"lanterns", &Test::lightLanterns, &Test::seeLastLantern, &Test::seen, "seen"},
      {"level", &Test::earnLevel, &Test::riseALevel, &Test::reachedLevel, "level 11, 35 gems, 0 experience"},
      {"pack", &Test::getPack, &Test::openPack, &Test::cards, "6 cards"},
      {"ad", &Test::leaveHome, &Test::watchAd, &Test::energy, "120 energy"},
      {"quests", &Test::fulfilQuests, &Test::claimQuests, &Test::claimedQuests, "4 quests"},
      {"secondDevice", &Test::changeDevice, &Test::fetchProgress, &Test::story},
      {"deletion", &Test::leaveHome, &Test::deleteAccount, &Test::story},
      {"order", &Test::prepareOrder, &Test::serveOrder, &Test::story},
      {"decoration", &Test::saveGems, &Test::buyDecoration, &Test::decorations, "40 gems and a letter box"},
      {"paperLanterns", &Test::playEvent, &Test::buyPass, &Test::purse, nullptr, DateTime(2027, 2, 3)},
      {"toyFair", &Test::earnTokens, &Test::spendTokens, &Test::tokens, nullptr, DateTime(2027, 2, 23)}};
  // How events end. Whoever taps all that comes up may take a thing of the season on the way: gems tell.
  const auto addEnd = [&](const char* name, DateTime begin, int days) {
    doings.push_back({name,
                      &Test::playEvent,
                      &Test::seeEventEnd,
                      &Test::ownedGems,
                      nullptr,
                      begin,
                      begin + TimeSpan::fromDays(days)});
  };
  addEnd("boatLanterns", DateTime(2027, 3, 1), 14);
  addEnd("island", DateTime(2027, 2, 2), 5);
  addEnd("biscuitTin", DateTime(2027, 2, 9), 3);
  addEnd("stallOpposite", DateTime(2027, 2, 12), 2);
  if (!std::getenv("DISTURBED")) doings.resize(4);
  return doings;
}
INSTANTIATE_TEST_SUITE_P(Players, DisturbedTest, testing::ValuesIn(doingsToTry()), [](const auto& doing) {
  return std::string(doing.param.name);
});

}  // namespace
}  // namespace mirrowen
