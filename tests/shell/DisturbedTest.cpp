#include <cstdlib>
#include <cstring>
#include <functional>
#include <set>

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridHandlerManager.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/InventoryPopup.h"
#include "board/managers/BoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "content/CMSService.h"
#include "content/data/ads/AdsDatabase.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/VeskJson.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/ContentDownloadPopUp.h"
#include "delivery/ContentNetwork.h"
#include "delivery/PackageDownloadManager.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "economy/RewardsManager.h"
#include "engine/Files.h"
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
#include "meta/accounts/ShowAccountPopup.h"
#include "meta/collection/PackOpening.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/surveys/SurveyPopups.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/StandInAd.h"
#include "state/environment/EnvironmentModel.h"
#include "store/bank/BankController.h"
#include "store/framework/StoreManager.h"
#include "store/screens/StandInStorePopup.h"
#include "support/AlbumPlayer.h"
#include "support/EverydayPlayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

class DisturbedTest;
using Play = std::function<void(DisturbedTest&)>;

// Something that players do on a day, at a place of the story. Whoever was disturbed does it again, as far as
// it isn't done.
struct Doing {
  const char* name;
  DateTime day;
  const char* story;
  Play prepare, play;
  // Among what they have in the end.
  const char* gives = "";
  // When they look what they have.
  DateTime later = {};
  // The only event of those days; or else there is none.
  const char* event = "";
  // Popups are left to it.
  bool answersPopups = false;
  bool hasLessons = false;
};
void PrintTo(const Doing& doing, std::ostream* out) { *out << doing.name; }

// Whatever comes between, players have in the end what an undisturbed run gives, never less and never twice,
// and have seen what they reached.
//
//   DISTURBED=all TMPDIR=/dev/shm build/release/days --gtest_filter='*DisturbedTest*/letter'
//
// tries everything at many moments, DISTURBED=reload only that, DISTURBED=reload3 only at the third step.
// Otherwise a few are disturbed once.
class DisturbedTest : public EverydayPlayer, public testing::WithParamInterface<Doing> {
 public:
  DisturbedTest()
      : EverydayPlayer((GetParam().hasLessons ? "" : WithoutLessons) +
                       ("\ndelivery.folder = " + net().string())) {
    Finger::onWait = [this] { step(); };
  }
  ~DisturbedTest() override {
    Finger::onWait = nullptr;
    setAssetFolder(programPath("assets"));
  }
  // Where the game finds what is published after it was installed.
  static const std::filesystem::path& net() {
    static const TemporaryFolder folder;
    return folder.path;
  }

  // ---- Helps to do things

  static float valueOf(CurrencyId id) {
    return Injection::Need<CurrencyManager>().GetCurrency(id)->GetValue();
  }
  static void setValue(CurrencyId id, float value) {
    Injection::Need<CurrencyManager>().GetCurrency(id)->SetValue(value, true);
  }
  static int gems() { return int(valueOf(CurrencyId::Gems)); }
  template <class T>
  static T* top() {
    return Injection::Need<MoravelUIPopupController>().GetPopupOfType<T>();
  }
  template <class T>
  T* awaited() {
    for (int i = 0; i < 60 && !(top<T>() && top<T>()->isShown()); ++i) frame(10);
    return top<T>() && top<T>()->isShown() ? top<T>() : nullptr;
  }
  void buy(const char* name) {
    dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask = StandInStorePopup::Ask;
    auto& store = Injection::Need<StoreManager>();
    auto& product = dynamic_cast<StoreProduct&>(*store.Products.GetProduct(name));
    Injection::Need<BankController>().PurchaseProduct(product, nullptr);
    frame(60);
    if (auto* till = top<StandInStorePopup>()) till->OnBuy();
    frame(10);
    frame(120);
  }
  // Looks at what has come up, and takes it, but for what is for sale.
  void readOn() {
    frame(30);
    const auto& popups = Injection::Need<MoravelUIPopupController>();
    const auto isThere = [&popups] {
      const Ref<PopupInstance> popup = popups.GetTopActivePopup();
      return popup && popup->instance() && popup->instance()->state() == UiShowHideState::Shown;
    };
    for (int i = 0; i < 20 && popups.GetTopActivePopup() && !isThere(); ++i) frame(5);
    if (!isThere()) return;
    const bool isForSale = popups.GetTopActivePopup()->instance()->object().name == "ProductPopup";
    if (isForSale) return app->stage().back.raise();
    town->tapLargest(Injection::Need<OstrelUIController>().object());
  }

  static LiveOpEvent* event() {
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      if (event->schedule().TemplateId() == GetParam().event) return event.get();
    }
    return nullptr;
  }
  void awaitEvent(LiveOpPhaseId phase = LiveOpPhaseId::Running) {
    const auto isThere = [&] { return event() && event()->GetCurrentPhase()->phaseId() >= phase; };
    for (int i = 0; i < 100 && !isThere(); ++i, frame(60)) closePopups();
    ASSERT_TRUE(isThere());
  }
  static std::string story() { return Injection::Need<PlayerModel>().CurrentStoryAddress(); }

  // ---- What is done

  static std::string gifts() {
    return R"([{"$type":"RewardItemGem","m_rewardAmount":500},{"$type":"RewardItemSeasonPremiumPass","m_rewardAmount":1}])";
  }
  void writeLetter() {
    const std::string sent = toIsoText(app->clock()->utcNow() - TimeSpan::fromMinutes(1));
    IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
        "inboxMessage:sorry",
        R"({"m_bodyText": {"m_baseText": "Here"}, "m_titleText": {"m_baseText": "Sorry"}, "m_sentDate": ")" +
            sent + R"(", "m_gifts": )" + gifts() + "}",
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
    for (auto* cell : awaited<InboxPopup>()->object().findAllBelow<InboxMessageCell>()) {
      if (cell->m_titleText->m_text == "Sorry") cell->Open();
    }
    if (auto* open = awaited<InboxMessagePopup>()) open->ExecuteCta();
    frame(20);
    frame(240);
  }
  void askSupport() {
    if (gems() > 40) return;
    Json data = Json::object(), call = Json::object();
    data.set("CSGifts", R"({"m_gifts": )" + gifts() + "}");
    call.set("Data", std::move(data));
    (void)Injection::Get<ServiceManager>()->GetProvider<ProviderBackend>()->client().Call("UpdatePlayerData",
                                                                                          std::move(call));
    frame(60);
    goAway(2);
  }
  void openLink() {
    app->said.raise("connection slow 4");  // the answer comes late
    app->linkOpened.raise("mirrowen://giftlinks/add?id=ahoy");
    frame(30);
    app->said.raise("connection online");
    for (int i = 0; i < 5; ++i) frame(60);
  }
  void doTask() {
    for (int i = 0; i < 60 && story() == "2.2"; ++i) town->takeTurn();
    frame(300);
  }
  void writeQuestion() {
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
    frame(10);
    question->object().findBelow<InGameSurveyRadioOption>()->m_toggle->set(true);
    frame(10);
    question->Send();
    frame(20);
    frame(240);
  }

  static ExperienceProgressionNode& level() {
    return *Injection::Need<ProgressionManager>().playerLevel()->path().currentNode();
  }
  void riseALevel() {
    if (level().playerLevel() > 10) return;
    Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience)->AddToValue(1, true);
    for (int i = 0; i < 5; ++i) frame(20);
    settle();
  }
  void openPack() {
    for (int i = 0; i < 20; ++i) readOn();
    AlbumPlayer(*app).play();
  }
  void watchAd() {
    if (valueOf(CurrencyId::Energy) > 100) return;
    OutOfEnergyPopup::Show(CurrencyId::Energy);
    auto* popup = awaited<OutOfEnergyPopup>();
    for (int i = 0; i < 60 && !Injection::Need<AdsManager>().CanShowAd(RewardedAdType::MainEnergy); ++i)
      frame(60);
    popup->OnPlayAdButton();
    for (int i = 0; i < 4; ++i) frame(100);
    if (const auto* ad = app->world().root().findBelow<StandInAd>()) ad->m_close->clicked.raise();
    frame(100);
  }
  void refillEnergy() {
    if (valueOf(CurrencyId::Energy) > 100) return;
    OutOfEnergyPopup::Show(CurrencyId::Energy);
    awaited<OutOfEnergyPopup>()->OnPurchaseButton();
    frame(10);
    frame(120);
  }
  void claimQuests() {
    auto& quests = Injection::Need<DailyQuestManager>();
    for (size_t i = 0; i < quests.quests().size(); ++i) {
      if (quests.quests()[i]->state() != QuestState::Complete) continue;
      quests.Claim(*quests.quests()[i], Injection::Need<OstrelUIController>().object());
      frame(30);
    }
    if (quests.CanClaimNextMilestone())
      quests.ClaimNextMilestone(Injection::Need<OstrelUIController>().object());
    frame(30);
    frame(200);
  }

  void fillRoom() {
    auto& cards = Injection::Need<CollectionManager>();
    const RoomDefinition* room = cards.GetAvailableRooms().front();
    for (const CardDefinition& card : *CMS::collection()->m_cards) {
      if (card.m_room.value() == room) cards.DebugSetCardCount(card, 1);
    }
  }
  void chooseLanguage() {
    if (Loc::selectedLanguage()->code != "ja") Loc::UserSelectedLanguage("ja");
    frame(10);
    waitForTown();
  }
  void visitPages() {
    if (gems() > 40) return;
    app->said.raise("ShowSurvey friends");
    if (auto* pages = awaited<SocialMediaPopup>()) pages->OnInstagramButton();
    frame(20);
    closePopups();
    frame(60);
  }

  // ---- What comes from the net

  void publishContent() {
    const std::string social = *readFile(programPath("Cms") / "social") + "    ";
    Json manifest = Json::parse(*readFile(programPath("Cms") / "manifest")), items = Json::list();
    for (Json item : manifest["items"].elements()) {
      if (item["databaseId"].text() == "social") {
        item.set("checksum", checksumOf(social));
        item.set("byteSize", int64_t(social.size()));
      }
      items.add(item);
    }
    manifest.set("items", items);
    manifest.set("contentVersion", "99.0");
    const auto address = [](const char* file) {
      const std::string bucket = Injection::Need<EnvironmentModel>().cmsBucketId();
      return net() / bucketAddress(bucket, "", file).substr(std::string("https://").size());
    };
    replaceFile(address("manifest.json"), manifest.write());
    replaceFile(address("social.bytes"), social);
  }
  void getContent() {
    publishContent();
    startGame(app->clock()->utcNow());
    for (int i = 0; i < 5; ++i) frame(60);
  }
  static void publishPackages() {
    std::filesystem::copy(
        programPath("net"),
        net(),
        std::filesystem::copy_options::recursive | std::filesystem::copy_options::skip_existing);
  }
  void goUpTheHill() {
    publishPackages();
    if (story() != "12.1") Injection::Need<ProgressionManager>().ForceProgressionToAddress("12.1");
    if (Injection::Need<ProgressionManager>().RequireStoryAssets()) return;
    if (auto* download = awaited<ContentDownloadPopUp>()) download->OnClickPrompt();
    frame(10);
    frame(10);
    waitForTown();
  }

  // ---- Boards

  // Everything that waits is put onto a free cell.
  void takeIn() {
    for (int i = 0; i < 10 && market().itemQueue()->GetNextItem(); ++i) {
      Injection::Need<Contexts>().playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(
          nullptr);
      frame(40);
    }
  }
  void getChest() {
    const auto chest = make<GameEntityLevelLayoutItem>();
    chest->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("gift"));
    const auto reward = make<RewardItemGameEntity>();
    reward->m_items = {chest};
    reward->m_boardId = market().boardId().id;
    Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({reward}));
  }
  void openChest() {
    openBoard(BoardId(BoardId::Default));
    takeIn();
    for (const GameGridNode* node : Injection::Need<GridHandlerManager>().grid()->GetNodes()) {
      const GameEntity* item = GameMatcherCache::SelectableFilter().First(*node);
      if (!item || item->definition()->id() != "gift") continue;
      for (int i = 0; i < 4 && !top<ChoiceChestOpenedPopup>(); ++i) {
        press(node->position);
        frame(20);
      }
      break;
    }
    closePopups();
    frame(60);
    leaveBoard();
  }
  static int lessons() {
    int learnt = 0;
    for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers)
      learnt += Injection::Need<PlayerModel>().tutorial.IsTutorialCompleted(CmsId(lesson));
    return learnt;
  }
  void learn() {
    for (int i = 0; i < 20 && lessons() < 2; ++i) {
      settle();
      if (!isOnBoard()) openBoard(BoardId(BoardId::Default));
      closePopups();
      frame(60);
      if (i > 3 && Pupil::lesson().empty()) board.play(5);  // the next one comes with what they do
    }
    if (isOnBoard()) leaveBoard();
  }

  static BoardManager& market() { return *Injection::Need<MultipleBoardsManager>().defaultBoardManager(); }
  static Ref<GameplayOrder> readyOrder() {
    for (const Ref<GameplayOrder>& order : market().orders()->GetCurrentActiveOrders()) {
      if (order->isOrderReady()) return order;
    }
    return nullptr;
  }
  void prepareOrder() {
    openBoard(BoardId(BoardId::Default));
    for (int i = 0; i < 300 && !readyOrder(); ++i) board.play(1);
    leaveBoard();
    setValue(CurrencyId::Coins, 0);
  }
  void serveOrder() {
    if (valueOf(CurrencyId::Coins) > 0) return;
    openBoard(BoardId(BoardId::Default));
    if (const Ref<GameplayOrder> order = readyOrder()) static_cast<PlayableBoard&>(*this).serve(*order);
    frame(10);
    frame(60);
    leaveBoard();
  }
  void buySlot() {
    if (gems() < 100) return;
    openBoard(BoardId(BoardId::Default));
    InventoryPopup::ShowPopup();
    auto* storage = awaited<InventoryPopup>();
    for (auto* cell : storage->object().findAllBelow<InventoryPopupItemController>()) {
      if (!cell->m_buySlotButton->object().activeInHierarchy()) continue;
      storage->OnItemPurchaseAttempt(*cell);
      break;
    }
    frame(20);
    frame(100);
    closePopups();
    leaveBoard();
  }

  // ---- Events

  // Has reached some of what there is to reach.
  void playEvent() {
    awaitEvent(LiveOpPhaseId::Starting);
    if (auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
    awaitEvent();
    auto* goals = event()->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
    for (int i = 0; i < 3 && goals && goals->CurrentGoal(); ++i)
      goals->AddProgress(goals->CurrentGoal()->GetRequiredAmount());
    frame(60);
  }
  void winRanking() {
    playEvent();
    const auto points = make<RewardItemCustomerClashPoint>();
    points->m_rewardAmount = 5000;
    Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({points}));
    frame(120);
  }
  void seeItsEnd() {
    if (app->clock()->utcNow() < GetParam().later) startGame(GetParam().later);
    for (int i = 0; i < 100 && event(); ++i) readOn();
  }
  void buyPass() {
    auto* season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
    if (!season->hasPremiumPass()) buy("lanternPass");
    for (RewardTierGoal* tier : season->AllGoals()) {
      for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
        if (!season->CanCollect(*tier, side)) continue;
        const auto flight = season->Collect(*tier, side, Injection::Need<OstrelUIController>().object());
        frame(10);
        if (flight) flight->Start();
        frame(20);
      }
    }
    frame(200);
  }

  // ---- Accounts

  void signIn() {
    Injection::Need<CloudSaveManager>().ShowIdentityLinkUI();
    awaited<IdentityProviderSignInPopup>()->OnSocialButtonClick();
  }
  // Another device knows nothing but the way to the backend.
  void changeDevice() {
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
    startGame(GetParam().day);
    settle();
  }
  void fetchProgress() {
    if (gems() == 77) return;
    signIn();
    for (int i = 0; i < 10 && !top<CloudSaveConflictResolutionPopup>(); ++i) frame(20);
    takeOtherGame();
    frame(30);
    frame(100);
    waitForTown();
  }
  void answerAtStart() override {
    EverydayPlayer::answerAtStart();
    auto* question = openAccountPopup<CloudSaveConflictResolutionPopup>();
    if (question && question->state() == UiShowHideState::Shown) question->OnUseCloudDataClick();
  }
  // When the player is asked which.
  void takeOtherGame() {
    if (!top<CloudSaveConflictResolutionPopup>()) return;
    if (auto* question = awaited<CloudSaveConflictResolutionPopup>()) question->OnUseCloudDataClick();
    frame(60);
    waitForTown();
  }
  void deleteAccount() {
    if (story() != "2.2") return;
    ConfirmAccountDeletion();
    awaited<DeleteAccountPopup>()->OnConfirmDeleteClicked();
    frame(10);
    (void)awaited<AccountDeletedPopup>();
    startGame(app->clock()->utcNow() + TimeSpan::fromHours(1));
  }

  using EverydayPlayer::startGame;

  // ---- What they have

  std::string owned() {
    if (GetParam().hasLessons)
      return lessons() < 2 ? "nothing learnt" : "the first lessons";  // all else is chance
    const auto& player = Injection::Need<PlayerModel>();
    std::string text = "day " + story() + ", level " + std::to_string(level().playerLevel());
    const auto add = [&text](const std::string& what, int64_t count) {
      if (count != 0) text += ", " + std::to_string(count) + " " + what;
    };
    add("gems", gems());
    add("coins", int64_t(valueOf(CurrencyId::Coins)));
    add("experience", int64_t(valueOf(CurrencyId::Experience)));
    add("tokens", int64_t(valueOf(CurrencyId::LiveOpArcadePoints)));
    if (std::string_view(GetParam().gives).find("energy") !=
        std::string_view::npos)  // else it comes by itself
      add("more energy", int64_t(valueOf(CurrencyId::Energy) - 100));
    add("places", int64_t(player.mapUpgrades.GetUpgradeRecords().size()));
    int64_t cards = 0, decorations = 0, things = 0;
    for (const CardDefinition& card : *CMS::collection()->m_cards)
      cards += Injection::Need<CollectionManager>().GetCollectedCardCount(card) +
               Injection::Need<CollectionManager>().GetPendingCardCount(card);
    for (const ShopItemDefinition& item : *CMS::content()->m_shopItems)
      decorations += Injection::Need<ItemShopManager>().IsItemPurchased(item);
    for (const BoardManager* board : Injection::Need<MultipleBoardsManager>().GetAllBoardManagers())
      things += int64_t(board->model()->itemQueue().GetQueuedItems().size() +
                        board->model()->grid().GetEntityDto().size() +
                        board->model()->inventory().GetStoredEntities().size());
    add("cards", cards);
    add("decorations", decorations);
    add("things", things);
    add("slots", market().model()->inventory().unlockedInventorySlots());
    add("quests", Injection::Need<DailyQuestManager>().GetNumberOfClaimedQuests());
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      const auto* season = event->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
      if (season && season->hasPremiumPass()) text += ", a pass";
    }
    for (const auto& result : Injection::Need<RegistryModel>().liveOps.GetLiveOpResults()) {
      if (const auto* ranking = dynamic_cast<const LiveOpResultLeaderboardDto*>(result.get()))
        text += ", rank " + std::to_string(ranking->m_rankReached);
    }
    text += ", " + Loc::selectedLanguage()->code + ", content " +
            Injection::Need<CMSContentDeliveryService>().activeManifest().contentVersion;
    return text;
  }

  // ---- Disturbances

  enum class Disturbance { None, BuiltAnew, Away, Closed, Killed, CutOff };
  static constexpr const char* names[] = {"nothing", "reload", "away", "closed", "killed", "offline"};
  struct Disturbed {};

  void frame(int count = 1) override {
    if (count > 5) step();
    for (; count > 0; count -= 5) {
      EverydayPlayer::frame(std::min(count, 5));
      watch();
    }
  }

  // Between two things that the player does.
  void step() {
    watch();
    if (!m_isPlaying || ++m_step != m_disturbedAt || m_disturbance == Disturbance::None) return;
    if (m_disturbance == Disturbance::CutOff) return app->said.raise("connection offline");
    throw Disturbed();
  }

  // What tells of something reached. Whoever was disturbed meanwhile may see it once more, others may not.
  void watch() {
    listen();
    const auto* popups = Injection::Get<MoravelUIPopupController>();
    std::set<std::string> shown;
    for (const auto& popup : popups ? popups->GetActivePopups() : std::vector<Ref<PopupInstance>>()) {
      if (!popup->instance() || !popup->instance()->isShown()) continue;
      const std::string& name = popup->instance()->object().name;
      const auto tells = [&name](const char* part) { return name.find(part) != name.npos; };
      if (tells("Completed") || tells("Podium") || tells("LevelUp") || tells("GodRay") || tells("Result") ||
          tells("Missed"))
        shown.insert(name);
    }
    for (const std::string& name : shown) {
      const bool isNew = m_shown.contains(name) || m_seen.insert(name).second;
      EXPECT_TRUE(isNew || m_disturbance != Disturbance::None) << name << " comes up twice";
    }
    m_shown = std::move(shown);
  }

  // What the player got, and why: for those who look for a fault.
  void listen() {
    auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Shell);
    if (!bus || m_bus.get() == bus) return;
    m_bus = bus;
    bus->Add<GameEvents::RewardsClaimed>(*app, [this](const GameEvents::RewardsClaimed& claimed) {
      m_diary += "\n  " + claimed.context.value + " " + claimed.reason.value + " " + claimed.rewardId + ":";
      for (const auto& [id, count] : claimed.wallet.Items())
        m_diary += " " + std::to_string(int(count)) + " " + id;
    });
  }

  void disturb() {
    const DateTime now = app->clock()->utcNow();
    m_shown.clear();
    switch (m_disturbance) {
      case Disturbance::BuiltAnew:
        app->said.raise("reload");
        EverydayPlayer::frame(5);
        return waitForTown();
      case Disturbance::Away:
        return goAway(2);
      case Disturbance::Closed:
        return startGame(now);
      default: {
        // What the game would still write when it is closed goes with it.
        const TemporaryFolder left;
        copyAll(folder, left);
        game.reset();
        copyAll(left, folder);
        startGame(now);
      }
    }
  }
  static void copyAll(const TemporaryFolder& from, const TemporaryFolder& to) {
    for (const auto& entry : std::filesystem::directory_iterator(to.path))
      std::filesystem::remove_all(entry.path());
    std::filesystem::copy(from.path, to.path, std::filesystem::copy_options::recursive);
  }

  // Until the town has nothing more to say.
  void settle() {
    for (int i = 0; i < 60; ++i) {
      takeOtherGame();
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

  void prepare() {
    const Doing& doing = GetParam();
    std::filesystem::remove_all(net());
    if (std::string_view(doing.name) != "package") publishPackages();
    const Json calendar = Json::parse(*readFile(programPath("Cms") / "schedules.json"));
    for (const auto& [name, dates] : calendar.members()) {
      const std::string wanted = name == doing.event ? dates.write() : "";
      app->said.raise("title liveOpSchedule:" + name + "=" + wanted);
    }
    // A free present of the day would be taken in one run and not in another.
    app->said.raise("title feature_Store-CatalogDailyOffers=false");
    if (doing.story) {
      Injection::Need<ProgressionManager>().ForceProgressionToAddress(doing.story);
      Injection::Need<PlayerModel>().progression.SetPlayerLevelData({9, {}, {}});
    }
    frame(30);
    startGame(doing.day);
    settle();
    setValue(CurrencyId::Energy, 100);
    if (doing.prepare) doing.prepare(*this);
    frame(60);
    m_begin = app->clock()->utcNow();
    game.reset();
    copyAll(folder, m_prepared);
  }

  int steps() const { return m_step; }
  const std::string& diary() const { return m_diary; }
  const std::set<std::string>& seen() const { return m_seen; }
  // What they have in the end.
  std::string play(Disturbance disturbance, int at) {
    m_disturbance = disturbance;
    m_disturbedAt = at;
    m_step = 0;
    m_seen.clear();
    m_diary.clear();
    m_shown.clear();
    const Doing& doing = GetParam();
    game.reset();
    copyAll(m_prepared, folder);
    startGame(m_begin);
    for (int tries = 0; tries < 3; ++tries) {
      if (!doing.answersPopups) settle();
      try {
        m_isPlaying = true;
        doing.play(*this);
        m_isPlaying = false;
        if (disturbance != Disturbance::CutOff ||
            std::exchange(m_disturbance, Disturbance::None) == Disturbance::None)
          break;
        app->said.raise("connection online");
        frame(300);
      } catch (const Disturbed&) {
        m_isPlaying = false;
        disturb();
      } catch (const std::exception&) {  // the town waits for the connection
        m_isPlaying = false;
        if (disturbance != Disturbance::CutOff) throw;
        m_disturbance = Disturbance::None;
        app->said.raise("connection online");
        waitForTown();
      }
    }
    settle();
    startGame(std::max(app->clock()->utcNow(), doing.later));
    settle();
    frame(300);
    settle();
    return owned();
  }

 private:
  Weak<EventDispatcher> m_bus;
  std::string m_diary;
  std::set<std::string> m_shown, m_seen;
  TemporaryFolder m_prepared;
  DateTime m_begin;
  Disturbance m_disturbance = Disturbance::None;
  bool m_isPlaying = false;
  int m_step = 0, m_disturbedAt = 0;
};

TEST_P(DisturbedTest, GivesWhatAnUndisturbedRunGives) {
  constexpr int mostMoments = 6;
  const char* wanted = std::getenv("DISTURBED");
  prepare();
  const std::string expected = play(Disturbance::None, 0);
  const int last = steps();
  const std::string diary = this->diary();
  const std::set<std::string> seen = this->seen();
  if (wanted) {
    std::cout << GetParam().name << ", " << last << " steps: " << expected << "; saw";
    for (const std::string& popup : seen) std::cout << " " << popup;
    std::cout << std::endl;
  }
  EXPECT_TRUE(expected.find(GetParam().gives) != expected.npos) << expected;
  if (!wanted) {
    EXPECT_EQ(play(Disturbance::BuiltAnew, (last + 1) / 2), expected);
    return;
  }
  for (size_t i = 1; i < std::size(names); ++i) {
    const bool isAll = std::string_view(wanted) == "all";
    if (!isAll && !std::string_view(wanted).starts_with(names[i])) continue;
    const int only = isAll ? 0 : std::atoi(wanted + std::strlen(names[i]));
    const int moments = only > 0 ? 1 : std::min(last, mostMoments);
    for (int moment = 0; moment < moments; ++moment) {
      const int at = only > 0 ? only : 1 + moment * (last - 1) / std::max(moments - 1, 1);
      const std::string when =
          std::string(names[i]) + " at step " + std::to_string(at) + " of " + std::to_string(last);
      EXPECT_EQ(play(Disturbance(i), at), expected) << when << this->diary() << "\nUndisturbed:" << diary;
      for (const std::string& popup : seen)
        EXPECT_TRUE(this->seen().contains(popup)) << when << ", " << popup << " was never seen";
    }
  }
}

using Test = DisturbedTest;
constexpr auto has = [](CurrencyId id, float value) { return [=](Test&) { Test::setValue(id, value); }; };

// The first few are those that were lost most easily.
std::vector<Doing> doingsToTry() {
  const DateTime winter(2027, 1, 20), february(2027, 2, 2);
  const auto once = [](const char* product, auto isBought) {
    return [=](Test& player) {
      if (!isBought()) player.buy(product);
    };
  };
  std::vector<Doing> doings = {
      {"letter", winter, "6.1", &Test::writeLetter, &Test::readLetter, "535 gems", february, "paperLanterns"},
      {"link", winter, "2.2", {}, &Test::openLink, "45 gems"},
      {"task", winter, "2.2", has(CurrencyId::Coins, 1000), &Test::doTask, "day 2.3"},
      {.name = "question",
       .day = winter,
       .story = "2.2",
       .prepare = &Test::writeQuestion,
       .play = &Test::answerQuestion,
       .gives = "38 gems",
       .answersPopups = true},
      {"support", winter, "6.1", {}, &Test::askSupport, "535 gems", february, "paperLanterns"},
      {"payment", winter, "2.2", {}, once("handfulOfGems", [] { return Test::gems() > 40; }), "85 gems"},
      {"level",
       winter,
       "2.2",
       [](Test&) { Test::setValue(CurrencyId::Experience, float(Test::level().experience() - 1)); },
       &Test::riseALevel,
       "level 11"},
      {"pack", winter, "4.1", [](Test&) { GivePack("treasure"); }, &Test::openPack, "6 cards"},
      {"ad", winter, "2.2", {}, &Test::watchAd, "20 more energy"},
      {"refill", winter, "2.2", has(CurrencyId::Gems, 100), &Test::refillEnergy, "100 more energy"},
      {"quests",
       winter,
       "6.1",
       [](Test& player) {
         player.startGame(Test::GetParam().day);  // they are there once the town knows the player's level
         player.frame(60);
         for (const Ref<Quest>& quest : Injection::Need<DailyQuestManager>().quests())
           quest->AddProgress(quest->target());
       },
       &Test::claimQuests,
       "4 quests"},
      {"secondDevice",
       winter,
       "6.1",
       [](Test& player) {
         Test::setValue(CurrencyId::Gems, 77);
         player.changeDevice();
       },
       &Test::fetchProgress,
       "77 gems"},
      {"rivalDevice",
       winter,
       "6.1",
       [](Test& player) {
         Test::setValue(CurrencyId::Gems, 77);
         player.changeDevice();
         Injection::Need<PlayerModel>().progression.SetPlayerLevelData({8, {}, {}});
         player.frame(60);
       },
       &Test::fetchProgress,
       "77 gems"},
      {"deletion", winter, "2.2", {}, &Test::deleteAccount, "level 1,"},
      {"order", winter, "2.2", &Test::prepareOrder, &Test::serveOrder, "coins"},
      {"slot", winter, "2.2", has(CurrencyId::Gems, 100), &Test::buySlot, "slots"},
      {"decoration",
       winter,
       "2.2",
       has(CurrencyId::Gems, 100),
       once("goldenLetterBox", [] { return Test::gems() < 100; }),
       "1 decorations"},
      {"album", winter, "4.1", &Test::fillRoom, &Test::openPack, "cards"},
      {"tips",
       winter,
       "6.1",
       [](Test&) { Injection::Need<TipJarManager>().DebugSetTips(60); },
       once("saucepan", [] { return Test::gems() > 60; }),
       "185 gems"},
      {"language", winter, "2.2", {}, &Test::chooseLanguage, ", ja,"},
      {"pages", winter, "2.2", {}, &Test::visitPages, "45 gems"},
      {"content", winter, "2.2", {}, &Test::getContent, "content 99.0"},
      {"package", winter, "11.1", {}, &Test::goUpTheHill, "day 12.1"},
      {"chest", winter, "2.2", &Test::getChest, &Test::openChest, "things"},
      {.name = "lesson",
       .day = winter,
       .play = &Test::learn,
       .gives = "the first lessons",
       .hasLessons = true},
      {"ranking",
       {2027, 1, 21},
       "8.1",
       &Test::winRanking,
       &Test::seeItsEnd,
       "rank 1",
       {2027, 1, 24},
       "longQueue"},
      {"pass", {2027, 2, 3}, "7.1", &Test::playEvent, &Test::buyPass, "a pass", {}, "paperLanterns"},
      {"tokens",
       {2027, 2, 23},
       "6.1",
       [](Test& player) {
         player.playEvent();
         Test::setValue(CurrencyId::LiveOpArcadePoints, 500);
       },
       [](Test& player) {
         if (Test::valueOf(CurrencyId::LiveOpArcadePoints) > 499) player.buy("fairGems");
         if (Test::valueOf(CurrencyId::LiveOpArcadePoints) > 379) player.buy("fairCarouselSeat");
       },
       "1 decorations",
       {},
       "toyFair"},
  };
  // How each event ends.
  struct Event {
    const char* name;
    DateTime begin;
    int days;
    const char* story = "9.1";
  };
  const Event events[] = {{"toyWorkshop", {2027, 2, 16}, 5},
                          {"toyWorkshopRanks", {2027, 1, 19}, 5},
                          {"island", {2027, 2, 2}, 5},
                          {"biscuitTin", {2027, 2, 9}, 3, "10.1"},
                          {"stallOpposite", {2027, 2, 12}, 2, "11.1"},
                          {"gift", {2027, 1, 31}, 1},
                          {"lanternNight", {2027, 1, 25}, 6},
                          {"toyFair", {2027, 2, 22}, 6},
                          {"lanternSeason", {2027, 4, 26}, 14},
                          {"paperLanterns", {2027, 2, 1}, 14},
                          {"boatLanterns", {2027, 3, 1}, 14},
                          {"turnipLanterns", {2027, 3, 29}, 14},
                          {"criticsDinner", {2027, 1, 20}, 7, "15"},
                          {"criticsVisit", {2027, 1, 27}, 7, "15"}};
  for (const Event& event : events) {
    doings.push_back({event.name,
                      event.begin,
                      event.story,
                      &Test::playEvent,
                      &Test::seeItsEnd,
                      "",
                      event.begin + TimeSpan::fromDays(event.days),
                      event.name});
  }
  if (!std::getenv("DISTURBED")) doings.resize(4);
  return doings;
}
INSTANTIATE_TEST_SUITE_P(Players, DisturbedTest, testing::ValuesIn(doingsToTry()), [](const auto& doing) {
  return std::string(doing.param.name);
});

}  // namespace
}  // namespace mirrowen
