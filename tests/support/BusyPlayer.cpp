/*
 * Drives the whole game through single chores: buying, reading letters, watching ads, serving
 * customers, playing events, changing accounts. A chore reaches the game through Injection or the
 * popup on top, acts on it, then runs frames so that the outcome can arrive. Many begin with a
 * guard on gems, coins, energy or the story's address, which turns a repeated call into nothing
 * once its effect is there. What is to come from the net is written as files below net(), after
 * which the game is started again or sent to the place that needs them.
 */
#include "support/BusyPlayer.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridHandlerManager.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/InventoryPopup.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/CMSService.h"
#include "content/data/ads/AdsDatabase.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "delivery/ContentDownloadPopUp.h"
#include "delivery/ContentNetwork.h"
#include "delivery/PackageDownloadManager.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "engine/Files.h"
#include "engine/TimeText.h"
#include "engine/canvas/Toggle.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/MetaPriorityManager.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "meta/collection/CollectionManager.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ProgressionManager.h"
#include "meta/surveys/SurveyPopups.h"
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
#include "support/NewerContent.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

// The base is built before the member doing, so its settings text is put together from the
// parameter. net() is static and can therefore be asked this early.
BusyPlayer::BusyPlayer(const Doing& doing)
    : EverydayPlayer((doing.hasLessons ? "" : WithoutLessons) +
                     ("\nweb.address = https://mirrowen.example\ndelivery.folder = " + net().string())),
      doing(doing) {}

// Sets the asset folder to the program's own when the player goes, so that no other folder
// outlasts it.
BusyPlayer::~BusyPlayer() { setAssetFolder(programPath("assets")); }

// One folder for the whole process, made at the first call. Players share it, so what one has
// published is still there for the next.
const std::filesystem::path& BusyPlayer::net() {
  static const TemporaryFolder folder;
  return folder.path;
}

// ---- Helps to do things

float BusyPlayer::valueOf(CurrencyId id) {
  return Injection::Need<CurrencyManager>().GetCurrency(id)->GetValue();
}

void BusyPlayer::setValue(CurrencyId id, float value) {
  Injection::Need<CurrencyManager>().GetCurrency(id)->SetValue(value, true);
}

// The way of asking has to be set before the purchase starts, as it decides that StandInStorePopup
// comes up. The popup has 60 frames to appear; if it isn't on top by then, nobody presses buy. The
// casts to references throw when the service or the product is of another kind.
void BusyPlayer::buy(const char* name) {
  dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask = StandInStorePopup::Ask;
  auto& store = Injection::Need<StoreManager>();
  auto& product = dynamic_cast<StoreProduct&>(*store.Products.GetProduct(name));
  Injection::Need<BankController>().PurchaseProduct(product, nullptr);
  frame(60);
  if (auto* till = top<StandInStorePopup>()) till->OnBuy();
  frame(10);
  frame(120);
}

// Deals with one popup at most. The wait of up to 20 times 5 frames goes on only while a popup is
// there but not fully shown; with none at all it ends at once and the call has cost just the first
// 30 frames.
void BusyPlayer::readOn() {
  frame(30);
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  const auto isThere = [&popups] {
    const Ref<PopupInstance> popup = popups.GetTopActivePopup();
    return popup && popup->instance() && popup->instance()->state() == UiShowHideState::Shown;
  };
  for (int i = 0; i < 20 && popups.GetTopActivePopup() && !isThere(); ++i) frame(5);
  if (!isThere()) return;
  // An offer is left with the back button, so that nothing within it gets tapped.
  const bool isForSale = popups.GetTopActivePopup()->instance()->object().name == "ProductPopup";
  if (isForSale) return app->stage().back.raise();
  town->tapLargest(Injection::Need<OstrelUIController>().object());
}

// The pointer is borrowed from the manager and is null when no running event has the wanted
// template. Callers ask again instead of keeping it while frames pass.
LiveOpEvent* BusyPlayer::event() {
  for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents()) {
    if (event->schedule().TemplateId() == doing.event) return event.get();
  }
  return nullptr;
}

void BusyPlayer::awaitEvent(LiveOpPhaseId phase) {
  // Phases are compared by order, so an event that is already further on counts as well.
  const auto isThere = [&] { return event() && event()->GetCurrentPhase()->phaseId() >= phase; };
  for (int i = 0; i < 100 && !isThere(); ++i, frame(60)) closePopups();
  ASSERT_TRUE(isThere());
}

// ---- What is done

std::string BusyPlayer::gifts() {
  return R"([{"$type":"RewardItemGem","m_rewardAmount":500},{"$type":"RewardItemSeasonPremiumPass","m_rewardAmount":1}])";
}

void BusyPlayer::writeLetter() {
  // Dated a minute before the game's clock, so that the letter already lies in the past when it is
  // read.
  const std::string sent = toIsoText(app->clock()->utcNow() - TimeSpan::fromMinutes(1));
  IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
      "inboxMessage:sorry",
      R"({"m_bodyText": {"m_baseText": "Here"}, "m_titleText": {"m_baseText": "Sorry"}, "m_sentDate": ")" +
          sent + R"(", "m_gifts": )" + gifts() + "}",
      UserDataValuePermission::Private);
  frame(60);
}

// Does nothing when the letter is missing or its gifts were taken. The state is loaded first, as
// the letter was written straight into the player's data and not through the inbox.
void BusyPlayer::readLetter() {
  auto& inbox = Injection::Need<InboxManager>();
  inbox.LoadState();
  const auto letter = std::ranges::find(inbox.Messages(), "sorry", [](const auto& m) { return m->Id(); });
  if (letter == inbox.Messages().end() || (*letter)->CtaUsed()) return;
  for (int i = 0; i < 30 && !(*letter)->IsVisible(); ++i) frame(60);  // the server knows what time it is
  InboxPopup::ShowPopup();
  auto* const letters = awaited<InboxPopup>();
  if (!letters) return;  // an event has begun, and its talk comes first
  for (auto* cell : letters->object().findAllBelow<InboxMessageCell>()) {
    if (cell->m_titleText->m_text == "Sorry") cell->Open();
  }
  if (auto* open = awaited<InboxMessagePopup>()) open->ExecuteCta();
  frame(20);
  frame(240);
}

// The gifts hold 500 gems, so more than 40 gems count as a sign that they have come. CSGifts is a
// text which itself contains JSON, not a nested object.
void BusyPlayer::askSupport() {
  if (gems() > 40) return;
  Json data = Json::object(), call = Json::object();
  data.set("CSGifts", R"({"m_gifts": )" + gifts() + "}");
  call.set("Data", std::move(data));
  (void)Injection::Get<ServiceManager>()->GetProvider<ProviderBackend>()->client().Call("UpdatePlayerData",
                                                                                        std::move(call));
  frame(60);
  goAway(2);
}

void BusyPlayer::openLink() {
  app->said.raise("connection slow 4");  // the answer comes late
  app->linkOpened.raise("mirrowen://giftlinks/add?id=ahoy");
  frame(30);
  // The link was opened while the connection was slow; now it gets 5 times 60 frames online to
  // finish.
  app->said.raise("connection online");
  for (int i = 0; i < 5; ++i) frame(60);
}

// Takes turns only while the story stands at 2.2, and 60 at most. At any other address just the
// 300 frames pass.
void BusyPlayer::doTask() {
  for (int i = 0; i < 60 && story() == "2.2"; ++i) town->takeTurn();
  frame(300);
}

void BusyPlayer::writeQuestion() {
  app->said.raise(
      R"(title ingameSurvey:tea={"m_enabled":true,"m_questionText":{"m_baseText":"Tea?"},"m_answers":[{"m_id":"a","m_text":{"m_baseText":"Yes"}}],"m_triggerConditions":[],"m_rewards":[{"$type":"RewardItemGem","m_rewardAmount":3}]})");
  frame(60);
}

void BusyPlayer::answerQuestion() {
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  // A shown popup isn't enough: its options must be there too, because the first one is ticked
  // below.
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
  // The choice has to be made before Send, with some frames between them for the popup to take it
  // in.
  question->object().findBelow<InGameSurveyRadioOption>()->m_toggle->set(true);
  frame(10);
  question->Send();
  frame(20);
  frame(240);
}

ExperienceProgressionNode& BusyPlayer::level() {
  return *Injection::Need<ProgressionManager>().playerLevel()->path().currentNode();
}

// Stops adding experience once the level is above 10, so repeated calls come to rest there.
void BusyPlayer::riseALevel() {
  if (level().playerLevel() > 10) return;
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience)->AddToValue(1, true);
  for (int i = 0; i < 5; ++i) frame(20);
  settle();
}

void BusyPlayer::openPack() {
  // Clears away what lies over the town before the album is played. With no popup at all, this
  // costs 20 times 30 frames.
  for (int i = 0; i < 20; ++i) readOn();
  AlbumPlayer(*app).play();
}

void BusyPlayer::watchAd() {
  // refillEnergy() has the same guard: once one of the two has brought energy above 100, the other
  // does nothing.
  if (valueOf(CurrencyId::Energy) > 100) return;
  OutOfEnergyPopup::Show(CurrencyId::Energy);
  auto* popup = awaited<OutOfEnergyPopup>();
  // An ad may not be ready yet, so this waits for up to 60 times 60 frames before the button is
  // pressed.
  for (int i = 0; i < 60 && !Injection::Need<AdsManager>().CanShowAd(RewardedAdType::MainEnergy); ++i)
    frame(60);
  popup->OnPlayAdButton();
  // The ad runs for 400 frames before its close button is raised.
  for (int i = 0; i < 4; ++i) frame(100);
  if (const auto* ad = app->world().root().findBelow<StandInAd>()) ad->m_close->clicked.raise();
  frame(100);
}

void BusyPlayer::refillEnergy() {
  if (valueOf(CurrencyId::Energy) > 100) return;
  OutOfEnergyPopup::Show(CurrencyId::Energy);
  if (auto* offer = awaited<OutOfEnergyPopup>()) offer->OnPurchaseButton();
  frame(10);
  frame(120);
}

void BusyPlayer::claimQuests() {
  auto& quests = Injection::Need<DailyQuestManager>();
  // Goes by index and asks for the list anew each time, which holds even if a claim or the frames
  // after it change the list.
  for (size_t i = 0; i < quests.quests().size(); ++i) {
    if (quests.quests()[i]->state() != QuestState::Complete) continue;
    quests.Claim(*quests.quests()[i], Injection::Need<OstrelUIController>().object());
    frame(30);
  }
  // Takes one milestone at most in a call, and looks for it only after the quests are claimed.
  if (quests.CanClaimNextMilestone())
    quests.ClaimNextMilestone(Injection::Need<OstrelUIController>().object());
  frame(30);
  frame(200);
}

// Sets every card of the first available room to a count of one, whatever it was before. There
// must be at least one such room. Rooms are compared by pointer, so both sides have to come from
// the same loaded content.
void BusyPlayer::fillRoom() {
  auto& cards = Injection::Need<CollectionManager>();
  const RoomDefinition* room = cards.GetAvailableRooms().front();
  for (const CardDefinition& card : *CMS::collection()->m_cards) {
    if (card.m_room.value() == room) cards.DebugSetCardCount(card, 1);
  }
}

void BusyPlayer::chooseLanguage() {
  if (Loc::selectedLanguage()->code != "ja") Loc::UserSelectedLanguage("ja");
  frame(10);
  waitForTown();
}

void BusyPlayer::visitPages() {
  if (gems() > 40) return;
  app->said.raise("ShowSurvey friends");
  if (auto* pages = awaited<SocialMediaPopup>()) pages->OnInstagramButton();
  frame(20);
  closePopups();
  frame(60);
}

// ---- What comes from the net

void BusyPlayer::publishContent() {
  // The spaces make the file differ from the one the program has, without changing its words. The
  // manifest is made from this same string, so it describes exactly the bytes that are written.
  const std::string social = *readFile(programPath("Cms") / "social") + "    ";
  const auto address = [](const char* file) {
    const std::string bucket = Injection::Need<EnvironmentModel>().cmsBucketId();
    return net() / bucketAddress(bucket, "", file).substr(std::string("https://").size());
  };
  replaceFile(address("manifest.json"), manifestOfNewer("99.0", social));
  replaceFile(address("social.bytes"), social);
}

void BusyPlayer::getContent() {
  publishContent();
  // Starts again at the same game time, so that the new content is met on starting up and no time
  // is skipped.
  startGame(app->clock()->utcNow());
  for (int i = 0; i < 5; ++i) frame(60);
}

// net() is shared, so the files may be there from an earlier player. Without skip_existing the
// copy would throw at the first of them.
void BusyPlayer::publishPackages() {
  std::filesystem::copy(
      programPath("net"),
      net(),
      std::filesystem::copy_options::recursive | std::filesystem::copy_options::skip_existing);
}

void BusyPlayer::goUpTheHill() {
  // The packages must lie ready before the story moves to 12.1, as that is where they are asked
  // for.
  publishPackages();
  if (story() != "12.1") Injection::Need<ProgressionManager>().ForceProgressionToAddress("12.1");
  if (Injection::Need<ProgressionManager>().RequireStoryAssets()) return;
  if (auto* download = awaited<ContentDownloadPopUp>()) download->OnClickPrompt();
  frame(10);
  frame(10);
  waitForTown();
}

// ---- Boards

void BusyPlayer::takeIn() {
  // Ends when the queue is empty. The limit of 10 ends it too when an item finds no place and
  // stays at the front.
  for (int i = 0; i < 10 && market().itemQueue()->GetNextItem(); ++i) {
    Injection::Need<Contexts>().playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(
        nullptr);
    frame(40);
  }
}

// openChest() finds the chest by the same id, gift, so the two have to change together.
void BusyPlayer::getChest() {
  const auto chest = make<GameEntityLevelLayoutItem>();
  chest->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById("gift"));
  const auto reward = make<RewardItemGameEntity>();
  reward->m_items = {chest};
  reward->m_boardId = market().boardId().id;
  Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({reward}));
}

void BusyPlayer::openChest() {
  openBoard(BoardId(BoardId::Default));
  // The chest may still be waiting in the queue, and the search below sees only what lies on the
  // grid.
  takeIn();
  for (const GameGridNode* node : Injection::Need<GridHandlerManager>().grid()->GetNodes()) {
    const GameEntity* item = GameMatcherCache::SelectableFilter().First(*node);
    if (!item || item->definition()->id() != "gift") continue;
    // Presses up to four times, with 20 frames after each, and stops once the popup is on top.
    // Only the first chest found is opened.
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

int BusyPlayer::lessons() {
  int learnt = 0;
  for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers)
    learnt += Injection::Need<PlayerModel>().tutorial.IsTutorialCompleted(CmsId(lesson));
  return learnt;
}

void BusyPlayer::learn() {
  board.isDisturbed = true;
  // Goes on until two lessons are learnt, for 20 rounds at most. Rounds 0 to 3 only settle and
  // close popups on the board; from round 4 on up to five moves are played, fewer if a lesson
  // comes up.
  for (int i = 0; i < 20 && lessons() < 2; ++i) {
    settle();
    if (!isOnBoard()) openBoard(BoardId(BoardId::Default));
    closePopups();
    frame(60);
    // The next one comes with what they do, also in the middle of it.
    for (int move = 0; move < 5 && i > 3 && Pupil::lesson().empty(); ++move) board.play(1);
  }
  if (isOnBoard()) leaveBoard();
}

Ref<GameplayOrder> BusyPlayer::readyOrder() {
  for (const Ref<GameplayOrder>& order : market().orders()->GetCurrentActiveOrders()) {
    if (order->isOrderReady()) return order;
  }
  return nullptr;
}

void BusyPlayer::prepareOrder() {
  openBoard(BoardId(BoardId::Default));
  for (int i = 0; i < 300 && !readyOrder(); ++i) board.play(1);
  leaveBoard();
  // Coins are emptied so that serveOrder() can tell by them whether the customer has already been
  // served.
  setValue(CurrencyId::Coins, 0);
}

void BusyPlayer::serveOrder() {
  if (valueOf(CurrencyId::Coins) > 0) return;
  openBoard(BoardId(BoardId::Default));
  // The cast picks the serve() of PlayableBoard, which takes the order itself.
  if (const Ref<GameplayOrder> order = readyOrder()) static_cast<PlayableBoard&>(*this).serve(*order);
  frame(10);
  frame(60);
  leaveBoard();
}

void BusyPlayer::buySlot() {
  if (gems() < 100) return;
  openBoard(BoardId(BoardId::Default));
  InventoryPopup::ShowPopup();
  auto* storage = awaited<InventoryPopup>();
  for (auto* cell : storage->object().findAllBelow<InventoryPopupItemController>()) {
    // Cells have the button whether or not they are for sale; only an active one can be bought.
    // One slot is bought in a call.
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

void BusyPlayer::playEvent() {
  awaitEvent(LiveOpPhaseId::Starting);
  // Enlisting is done as soon as the event is starting, before the wait for its next phase.
  if (auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
  awaitEvent();
  // Not every event has goals, so this may be null. Otherwise up to three are filled, each by its
  // full amount: a goal of 50 gets 50 added, and then the next current one is asked for.
  auto* goals = event()->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  for (int i = 0; i < 3 && goals && goals->CurrentGoal(); ++i)
    goals->AddProgress(goals->CurrentGoal()->GetRequiredAmount());
  frame(60);
}

void BusyPlayer::winRanking() {
  playEvent();
  const auto points = make<RewardItemCustomerClashPoint>();
  points->m_rewardAmount = 5000;
  Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({points}));
  frame(120);
}

void BusyPlayer::seeItsEnd() {
  // Starts again only if the clock is still before that time, so a second call doesn't turn it
  // back.
  if (app->clock()->utcNow() < doing.later) startGame(doing.later);
  for (int i = 0; i < 100 && event(); ++i) readOn();
}

void BusyPlayer::buyPass() {
  auto* season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  // The pass is bought before the tiers are gone through, so that the premium side can be
  // collected in the same call.
  if (!season->hasPremiumPass()) buy("lanternPass");
  for (RewardTierGoal* tier : season->AllGoals()) {
    for (const SeasonPassSide side : {SeasonPassSide::Free, SeasonPassSide::Premium}) {
      if (!season->CanCollect(*tier, side)) continue;
      const auto flight = season->Collect(*tier, side, Injection::Need<OstrelUIController>().object());
      frame(10);
      // Collect may give no flight; if it gives one, it has to be started here.
      if (flight) flight->Start();
      frame(20);
    }
  }
  frame(200);
}

// ---- Accounts

void BusyPlayer::signIn() {
  Injection::Need<CloudSaveManager>().ShowIdentityLinkUI();
  awaited<IdentityProviderSignInPopup>()->OnSocialButtonClick();
}

// Acts out a new device: all local data is removed but the backend's database, so progress can
// only come back from there. The database waits in a temporary folder, as remove_all takes the
// whole data folder.
void BusyPlayer::changeDevice() {
  signIn();
  frame(300);
  goAway(0.1);
  // The game has to be gone before its files are copied and removed, or it could still hold or
  // write them.
  game.reset();
  const TemporaryFolder backend;
  const std::filesystem::path data = folder.path / "mirrowen";
  std::filesystem::copy(data / "backend.db", backend.path / "backend.db");
  std::filesystem::remove_all(data);
  std::filesystem::create_directory(data);
  std::filesystem::copy(backend.path / "backend.db", data / "backend.db");
  startGame(doing.day);
  settle();
}

void BusyPlayer::fetchProgress() {
  // 77 gems are the mark that the other progress is already in place.
  if (gems() == 77) return;
  signIn();
  for (int i = 0; i < 10 && !top<CloudSaveConflictResolutionPopup>(); ++i) frame(20);
  takeOtherGame();
  frame(30);
  frame(100);
  waitForTown();
}

// Answers only a question that is fully shown and runs no frames itself, unlike takeOtherGame().
void BusyPlayer::answerAtStart() {
  EverydayPlayer::answerAtStart();
  auto* question = openAccountPopup<CloudSaveConflictResolutionPopup>();
  if (question && question->state() == UiShowHideState::Shown) question->OnUseCloudDataClick();
}

void BusyPlayer::takeOtherGame() {
  // Looks first, so that settle() doesn't wait for a question nobody has asked.
  if (!top<CloudSaveConflictResolutionPopup>()) return;
  if (auto* question = awaited<CloudSaveConflictResolutionPopup>()) question->OnUseCloudDataClick();
  frame(60);
  waitForTown();
}

void BusyPlayer::deleteAccount() {
  if (story() != "2.2") return;
  ConfirmAccountDeletion();
  awaited<DeleteAccountPopup>()->OnConfirmDeleteClicked();
  frame(10);
  (void)awaited<AccountDeletedPopup>();
  startGame(app->clock()->utcNow() + TimeSpan::fromHours(1));
}

// Comes back in the first round that finds nothing pending, after 60 rounds at most. The question
// about the cloud is answered before popups are closed, so that it isn't just dismissed.
void BusyPlayer::settle() {
  for (int i = 0; i < 60; ++i) {
    takeOtherGame();
    closePopups();
    // Asked with Get and not Need, since the manager can be missing while the game is being built;
    // that case waits for the town.
    const auto* priorities = Injection::Get<MetaPriorityManager>();
    // The last popup may have kept the game from being built anew.
    if (!priorities || Injection::Need<MoravelLoadingScreenController>().isVisible()) {
      waitForTown();
    } else if (hasAny(priorities->GetMetaIdleFlags(),
                      MetaIdleFlags::Cutscenes | MetaIdleFlags::ProgressionQueue | MetaIdleFlags::Popups)) {
      town->takeTurn();
    } else {
      return;
    }
  }
}

}  // namespace mirrowen
