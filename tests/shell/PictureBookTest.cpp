/*
 * Runs a windowless game through its popups, its board, its first turns and a random walk, and
 * saves PNG pictures of what it shows. A test opens a screen through show(), or gets there by taps
 * and calls look() itself, which writes one picture for each of four screen shapes. Without
 * PICTURES, SetUp() skips and no game is built. Time is counted in frames, so a screen needs
 * enough of them in wait() to come to rest before its picture. Nothing is compared with earlier
 * pictures; look() only expects that the file could be saved.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <optional>
#include <set>

#include "board/BoardEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/InventoryQuestions.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/managers/BoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/GameplayOrder.h"
#include "content/CMSService.h"
#include "content/data/collection/CardDefinitions.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "engine/Hash.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/PackDropRates.h"
#include "meta/hud/MetaHudController.h"
#include "meta/popups/ChestPopups.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestScreens.h"
#include "meta/story/StoryTaskPopup.h"
#include "shell/Game.h"
#include "support/CuriousPlayer.h"
#include "support/PlayableBoard.h"
#include "support/TemporaryFolder.h"
#include "support/TownPlayer.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// A picture book of the game, as screens of four shapes show it. What events show is in EventScreensTest.
//
//   PICTURES=FOLDER [SCREEN_LANGUAGE=ja] build/dev/mirrowen_tests --gtest_filter=PictureBookTest*
class PictureBookTest : public testing::Test {
 protected:
  // The data folder and the language go into the environment before the app is made. GoogleTest
  // leaves out the test body after a skip but still calls TearDown().
  void SetUp() override {
    if (!pictures) GTEST_SKIP() << "only with PICTURES=FOLDER";
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    // SCREEN_LANGUAGE=ja sets LANG to ja_XX.UTF-8. Without the variable LANG stays as it is.
    if (const char* language = std::getenv("SCREEN_LANGUAGE"))
      setenv("LANG", (std::string(language) + "_XX.UTF-8").c_str(), 1);
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {540, 960}, .touches = {}});
    // Only look() turns drawing on, so the many frames between two pictures cost little.
    app->stage().drawInterval = nobodyLooks;
    // Terms and lessons would otherwise come up over the screens that the tests want to show.
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    // The HUD controller is the sign that the start is through. The limit keeps a start that never
    // ends from hanging the run.
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    finger.emplace(*app);
    finger->wait(120);
  }
  // Runs before the members are destroyed, so the app and the game are still alive here. LANG ends
  // up as en_GB.UTF-8 whatever it was before, and later tests in the same process see that.
  void TearDown() override {
    unsetenv("XDG_DATA_HOME");
    setenv("LANG", "en_GB.UTF-8", 1);
  }

  void beRich() {
    for (int i = 0; i < 6; ++i) PlayableBoard::levelUp();
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      Injection::Get<CurrencyManager>()->GetCurrency(currency)->SetValue(10'000, true);
  }

  // The town picture, for example, becomes 1080x2340/town.png and three more in folders of their
  // own. The shape that SetUp() started with is last in the list and should stay there, so that
  // the taps that follow meet the screen they began on.
  void look(const std::string& screen) {
    app->stage().drawInterval = 1;
    for (const Vector2Int size :
         {Vector2Int{1080, 2340}, Vector2Int{1080, 1920}, Vector2Int{768, 1024}, Vector2Int{540, 960}}) {
      app->resize(size);
      finger->wait(20);  // until the town is sharp again
      const auto shape =
          std::filesystem::path(pictures) / (std::to_string(size.x) + "x" + std::to_string(size.y));
      std::filesystem::create_directories(shape);
      EXPECT_TRUE(app->picture().savePng(shape / (screen + ".png")));
    }
    app->stage().drawInterval = nobodyLooks;
  }

  // Some make room for others that have waited.
  void closeAll() {
    // Two rounds run even when no popup is open, since one may still come up in the 15 frames
    // after the first. Twelve rounds are the limit, so a popup that keeps coming back cannot hold
    // the test forever.
    auto& popups = Injection::Need<MoravelUIPopupController>();
    for (int i = 0; i < 12 && (i < 2 || popups.HasAnyActivePopups()); ++i) {
      popups.ForceCloseAllPopups();
      finger->wait(15);
    }
  }

  // The 100 frames give the popup time to come in before the picture. Closing at the end lets the
  // next screen start from the bare town or board.
  void show(const std::string& screen, const std::function<void()>& open) {
    open();
    finger->wait(100);
    look(screen);
    closeAll();
  }

  static constexpr int nobodyLooks = 1'000'000;
  const char* const pictures = std::getenv("PICTURES");
  // Members are destroyed in reverse order: the finger and the game before the app they were
  // given, and the folder last, after whatever might still write into it.
  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
  std::optional<Finger> finger;
};

// The order of the steps is part of the result. The welcome picture has to come before beRich()
// and closeAll(), and a debug option changes the game for what follows it: the same two album
// popups are shown before and after AllCardsOnce.
TEST_F(PictureBookTest, OnePopupAfterTheOther) {
  look("welcome");
  beRich();
  closeAll();
  look("town");

  const GameplayDatabase& gameplay = *CMS::gameplay();
  const auto item = [&](const char* id) -> const GameEntityDefinition& {
    return *gameplay.m_gameEntities->GetById(id);
  };
  for (const char* id : {"basket", "tulip", "gift", "backpack"})
    show(std::string("item-") + id, [&] { ItemDetailsPopup::ShowPopup(item(id)); });
  show("chest-chances", [&] { ItemDropRatePopup::ShowPopup(item("backpack")); });
  show("chest-choices", [&] { ChoiceChestDetailsPopup::ShowPopup(item("gift")); });
  show("gems", [] { NotEnoughGemsPopup::ShowPopup(20, 50, NotEnoughGemsContext::Storage); });
  show("energy", [] { OutOfEnergyPopup::Show(CurrencyId::Energy); });
  show("tasks", [] { StoryTaskPopup::ShowPopup(); });
  setDebugOption("NewQuests");
  show("quests", [] { DailyQuestPopup::ShowPopup(); });
  const auto& cards = *CMS::collection();
  show("albums", [] { CollectionPopup::ShowPopup(); });
  show("album", [&] { CollectionCardGalleryPopup::ShowPopup(*cards.m_rooms->begin()); });
  show("card", [&] { CollectionCardInfoPopup::ShowPopup(*cards.m_cards->begin()); });
  show("pack-chances", [&] { CollectionPackDropRatePopup::ShowPopup(*cards.m_packs->begin()); });
  // Here the debug option itself sets the pack going; show() only waits and takes the picture.
  show("pack", [] { setDebugOption("OpenPack treasure"); });
  setDebugOption("AllCardsOnce");
  show("albums-full", [] { CollectionPopup::ShowPopup(); });
  show("album-full", [&] { CollectionCardGalleryPopup::ShowPopup(*cards.m_rooms->begin()); });
  setDebugOption("PlayChat nellAsks");
  finger->wait(150);
  look("talk");
  closeAll();
  // These open by template name alone, as plain PopupBase and with no arguments. A further popup
  // of that kind only needs its name in this list, which also names its picture.
  for (const char* name : {"AccountDeletedPopup",
                           "ApplicationExitConfirmationPopup",
                           "AttPrePromptPopup",
                           "CallACustomerPopup",
                           "CloudSaveConflictResolutionConfirmationPopup",
                           "CloudSaveConflictResolutionPopup",
                           "CloudSaveForceLinkConfirmationPopup",
                           "CloudSaveForceSocialOverwriteConfirmationPopup",
                           "CollectionStorePopup",
                           "CollectionPackRewardHistoryPopup",
                           "ContentDownloadPopup",
                           "DailyQuestInfoPopup",
                           "DailyQuestMissedRewardsPopup",
                           "DefaultErrorPopup",
                           "DeleteAccountPopup",
                           "ForceUpdatePopup",
                           "GemsInfoPopup",
                           "IdentityProviderSignInPopup",
                           "IdentityProviderSignOutPopup",
                           "InventoryReturnItemsPopup",
                           "MetaSettingsPopup",
                           "NotificationsPromptPopup",
                           "ProfilePopup",
                           "ProgressionIssuePopup",
                           "RateUsPopup",
                           "SaveFileErrorPopup",
                           "SelectAvatarPopup",
                           "SelectLanguagePopup",
                           "ServerConnectionRequiredPopup",
                           "SocialMediaPopup",
                           "StartErrorPopup",
                           "StoryEndOfContentPopup",
                           "TaskReminderPopUp",
                           "TermsAndConditionsPopup",
                           "WelcomePopup"}) {
    show(name, [name] {
      Injection::Need<MoravelUIPopupController>().ShowPopup<PopupBase>(
          guidOfPath(std::string("templates/") + name));
    });
  }
}

TEST_F(PictureBookTest, TheMarket) {
  beRich();
  closeAll();
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
  finger->wait(300);
  closeAll();
  look("board");
  constexpr Vector2Int bucket{3, 3}, free{3, 4};
  // Unlike show(), this closes nothing, so whatever the tap opened or selected is still there for
  // the next step.
  const auto touch = [&](const std::string& screen, Vector2Int cell) {
    finger->tap(PlayableBoard::place(cell));
    finger->wait(90);
    look(screen);
  };
  // New items are put on the one free cell, so the item before has to be dead or dragged away by
  // then.
  const auto newItem = [&](const GameEntityDefinition& definition) -> GameEntity& {
    GameEntity& item = Injection::Get<Contexts>()->game().CreateEntity(&definition);
    item.set<GridPositionComponent>(free);
    finger->wait(20);
    return item;
  };
  const auto& items = *CMS::gameplay()->m_gameEntities;

  BoardManager& board = *Injection::Get<MultipleBoardsManager>()->currentBoard();
  // What the first active order lists goes into storage, so that the two storage pictures below
  // have something to show.
  const Ref<GameplayOrder> order = board.orders()->GetCurrentActiveOrders().at(0);
  for (const GameEntityDefinition* wanted : order->GetCollectedGameEntityDefinitions()) {
    GameEntity& item = newItem(*wanted);
    // Stored while it still lives, and marked dead only then, which frees the cell for the next
    // one.
    board.inventory()->StoreGameEntity(item);
    item.set<DeadComponent>();
  }
  finger->wait(60);
  show("board-from-storage", [&] { InventoryOrderConfirmPopup::ShowPopup(*order); });
  show("board-storage", [] { InventoryPopup::ShowPopup(); });

  GameEntity& chest = newItem(*items.GetById("backpack"));
  touch("board-chest", free);
  // Set before the trigger, which would otherwise meet the chest as it was made and not bring up
  // the warning.
  chest.set<GeneratorInventoryComponent>(3);
  show("board-chest-warning", [&] { chest.set<TriggerComponent>(); });
  chest.set<DeadComponent>();
  finger->wait(60);
  GameEntity& gift = newItem(*items.GetById("gift"));
  show("board-gift", [&] { gift.set<TriggerComponent>(); });
  gift.set<DeadComponent>();
  finger->wait(60);

  touch("board-generator", bucket);
  setDebugOption("ForceBubbleSpawn on");
  // Little things come without a bubble.
  for (int i = 0; i < 2; ++i) {
    // The first plant is dragged from the free cell to 4,3. The second starts on the same free
    // cell and lands on its twin, and that merge is what the bubble comes from.
    newItem(*items.GetById("potted-plant"));
    finger->drag(PlayableBoard::place(free), PlayableBoard::place({4, 3}));
  }
  finger->wait(120);
  look("board-bubble");
  setDebugOption("ForceBubbleSpawn off");
  // Energy is taken away last. The same tap on the bucket gave board-generator while there was
  // plenty, and now shows what comes without.
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Energy)->SetValue(0, true);
  touch("board-tired", bucket);
}

// Eighty turns in four shapes make 320 files. Counting from 100 gives each name three digits, so
// the pictures sort by name in the order of play. There is no beRich() here: the story starts with
// a new player's purse.
TEST_F(PictureBookTest, TheFirstDay) {
  TownPlayer player(*app, 5);
  for (int turn = 100; turn < 180; ++turn) {
    look("story-" + std::to_string(turn));
    player.takeTurn();
  }
}

// What else comes up on the way.
TEST_F(PictureBookTest, AWalk) {
  beRich();
  CuriousPlayer player(*app, 1);
  std::set<std::string> seen{""};
  for (int i = 0; i < 1500; ++i) {
    // After the 60 frames the place is asked for again, because the screen may have changed by
    // itself. If A has given way to B, the picture is filed under B, and A stays unseen and can be
    // caught on a later step.
    if (!seen.contains(CuriousPlayer::place())) {
      finger->wait(60);
      const std::string place = CuriousPlayer::place();
      if (seen.insert(place).second) look("walk-" + place);
    }
    player.play(1);
  }
}

}  // namespace
}  // namespace mirrowen
