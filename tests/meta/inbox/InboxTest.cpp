/*
 * Plays letters through two fixtures. InboxTest runs the whole game: write() stores a letter as
 * player data, bringLetters() makes the manager load it, and the popups are then opened and
 * followed as a player would, with frames run in between. LetterTest sets up the managers around a
 * single letter with a gem, and moves clock, level and storage to see when its gift is there,
 * taken or kept. In both, stored data has no effect on the manager's letters until the state is
 * loaded again.
 */
#include <algorithm>

#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "debug/DebugOptions.h"
#include "engine/Links.h"
#include "engine/TimeText.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "meta/MetaPreviewRunner.h"
#include "meta/hud/MetaHudController.h"
#include "meta/inbox/InboxManager.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/map/MapPicture.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "save/records/economy/ItemShopRecords.h"
#include "services/IAuthenticationService.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/ServiceManager.h"
#include "shell/Conditions.h"
#include "store/IBank.h"
#include "support/ConsoleRecorder.h"
#include "support/EventGame.h"
#include "support/RunningGame.h"
#include "support/StoreGame.h"

namespace mirrowen {
namespace {

// Letters as support writes them to one player.
class InboxTest : public GameWithoutLessons {
 protected:
  // The welcome popup and the tutorials would stand in the way of the inbox, so both go before a
  // test begins.
  InboxTest() {
    popup<WelcomePopup>()->Close();
    Injection::Get<TutorialManager>()->Destroy();
    frames(60);
  }
  // The letter is dated one minute back, so that it counts as sent. The title and the additions
  // are put into the JSON as they are: more has to start with a comma and bring whole fields. What
  // follows "inboxMessage:" in the key becomes the letter's id.
  void write(const std::string& key, const std::string& title, const std::string& more = "") {
    const std::string sent = toIsoText(Injection::Need<Clock>().utcNow() - TimeSpan::fromMinutes(1));
    IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
        key,
        R"({"m_bodyText": {"m_baseText": "Ahoy!"},
            "m_titleText": {"$type": "InboxInPlaceLocalisableText", "m_baseText": ")" +
            title + R"("}, "m_sentDate": ")" + sent + "\"" + more + "}",
        UserDataValuePermission::Private);
    frames(5);
  }
  // Gives null when there is no such letter. The pointer belongs to the manager's list, so the
  // tests ask again after loading.
  static InboxMessage* letter(const std::string& id) {
    for (const Ref<InboxMessage>& message : Injection::Need<InboxManager>().Messages()) {
      if (message->Id() == id) return message.get();
    }
    return nullptr;
  }
  InboxMessageCell* cell(const std::string& id) {
    for (auto* cell : popup<InboxPopup>()->object().findAllBelow<InboxMessageCell>()) {
      // Cells are found by the title they show, not by the id. That is why a letter with the id
      // "soup" may have to be looked up as "Soup".
      if (cell->m_titleText->m_text == id) return cell;
    }
    return nullptr;
  }
  // Tests a single point, the letter's position, against the viewport, so a letter may be partly
  // visible and still count as out of sight. The popup has to be open and have the cell.
  bool isInSight(const std::string& id) {
    SceneObject& letter = cell(id)->object();
    RectTransform& seen = letter.findAbove<ScrollView>()->viewport();
    const Vector3 at = letter.worldPosition();
    return seen.rect().contains(seen.toLocal({at.x, at.y}));
  }
  static void bringLetters() { Injection::Need<InboxManager>().LoadState(); }
  void openAndFollow(const std::string& id) {
    InboxPopup::ShowPopup();
    frames(60);
    cell(id)->Open();
    frames(60);
    // A failed ASSERT leaves just this helper; the calling test goes on with its next line.
    ASSERT_TRUE(popup<InboxMessagePopup>());
    popup<InboxMessagePopup>()->ExecuteCta();
    frames(240);
  }
};

TEST_F(InboxTest, WhatWasDoneWithALetterIsKeptWhileItCantBeRead) {
  write("inboxMessage:soup", "Soup");
  bringLetters();
  ASSERT_TRUE(letter("soup"));
  letter("soup")->Read();
  // Stores that the letter was read before it becomes unreadable, so the last check depends on
  // what was kept.
  Injection::Need<InboxManager>().UpdatePlayerData();

  const ConsoleRecorder console;
  // A blank title makes the letter unreadable: it is left out and one error is logged. The
  // recorder starts after the good letter, so earlier errors aren't counted.
  write("inboxMessage:soup", " ");
  bringLetters();
  EXPECT_FALSE(letter("soup"));
  EXPECT_EQ(console.errors.size(), 1u);

  write("inboxMessage:soup", "Soup");
  bringLetters();
  ASSERT_TRUE(letter("soup"));
  EXPECT_TRUE(letter("soup")->IsRead());
}

// A letter is there at once, and what it gives may come with the content of the next start.
TEST_F(InboxTest, GiftsThatOnlyNewerContentKnowsComeWithIt) {
  const Ref<VeskTableItem> rows[] = {Ref(CMS::gameplay()->m_gameEntities->GetById("top-hat")),
                                     Ref(CMS::collection()->m_packs->GetById("treasure")),
                                     Ref(CMS::content()->m_shopItems->GetById("marketTable"))};
  // With these rows gone, the content doesn't know what the gifts name. The references in rows
  // keep the removed objects alive.
  for (const auto& row : rows) static_cast<AbstractVeskTable&>(*row->parent()).Remove(*row);
  write("inboxMessage:soup", "Soup", R"(, "m_gifts": [
    {"$type": "RewardItemSupportGameEntity", "m_entityIds": ["top-hat"], "m_rewardAmount": 1},
    {"$type": "RewardItemSupportCollectionPack", "m_packId": "treasure", "m_rewardAmount": 1},
    {"$type": "RewardItemSupportShopItem", "m_itemIds": ["marketTable"]}])");
  bringLetters();
  openAndFollow("Soup");
  EXPECT_TRUE(letter("soup")->CtaUsed());
  // Adds up queued items, opened packs and purchased items, one place for each gift, so 0 becomes
  // 3 when all have come. Everything is looked up anew, because the game is reloaded between the
  // two calls.
  const auto arrived = [] {
    const PlayerModel& player = Injection::Need<PlayerModel>();
    return Injection::Need<IDefaultBoardManager>().itemQueue()->GetAllItems().size() +
           player.collectionModel.saved().m_collectionHistory.size() +
           player.itemShop.GetPurchasedItems().size();
  };
  EXPECT_EQ(arrived(), 0);
  app.said.raise("reload");
  frames(5);
  waitForGreeting();
  EXPECT_EQ(arrived(), 3);
}

TEST_F(InboxTest, LettersComeWithTheConnection) {
  write("inboxMessage:soup", "soup");
  bringLetters();
  app.said.raise("connection offline");
  // The letter was loaded before the connection went, but after six minutes without one the popup
  // has to say that it waits, not that the inbox is empty.
  dynamic_cast<SettableClock&>(*app.clock()).advance(TimeSpan::fromMinutes(6));
  InboxPopup::ShowPopup();
  frames(60);
  EXPECT_FALSE(cell("soup"));
  EXPECT_TRUE(popup<InboxPopup>()->m_waitingText->activeSelf());
  EXPECT_FALSE(popup<InboxPopup>()->m_emptyText->activeSelf());
  app.said.raise("connection online");
  frames(600);
  EXPECT_TRUE(cell("soup"));
  EXPECT_FALSE(popup<InboxPopup>()->m_waitingText->activeSelf());
}

// Older than all that the player has read, and far below them.
TEST_F(InboxTest, ShowsTheLetterThatWaits) {
  write("inboxMessage:old", "old");
  // Time passes before the others are written, so this letter has the earliest date.
  frames(120);
  for (const char* id : {"a", "b", "c", "d", "e", "f", "g"}) write(std::string("inboxMessage:") + id, id);
  bringLetters();
  for (const Ref<InboxMessage>& message : Injection::Need<InboxManager>().Messages()) {
    // Whatever else is in the inbox is read and used, which leaves one letter for the popup to
    // scroll to.
    if (message->Id() == "old") continue;
    message->Read();
    message->CallToAction();
  }
  InboxPopup::ShowPopup();
  frames(120);
  EXPECT_TRUE(isInSight("old"));
}

TEST_F(InboxTest, WhoBeginsWithTheOldestLettersStaysAmongThem) {
  for (const char* id : {"old", "a", "b", "c", "d", "e", "f", "g"}) {
    write(std::string("inboxMessage:") + id, id);
    // The pause gives the letters different dates, in the order of the list. None is read, so the
    // popup opens far from the oldest.
    frames(60);
  }
  bringLetters();
  InboxPopup::ShowPopup();
  frames(60);
  EXPECT_FALSE(isInSight("old"));
  // Scrolls to the end where the oldest letter is. Opening and closing it must not send the list
  // back to where it began.
  cell("old")->object().findAbove<ScrollView>()->setNormalizedPosition({0, 0});
  cell("old")->Open();
  frames(60);
  popup<InboxMessagePopup>()->Close();
  frames(120);
  EXPECT_TRUE(isInSight("old")) << "and beside it, the next one";
}

TEST_F(InboxTest, LeadsToThePageOrThePlaceThatItNames) {
  // Static, so that the lambda can write to it without a capture.
  static std::string page;
  Links::opener = [](const std::string& url) {
    page = url;
    return true;
  };
  write("inboxMessage:web",
        "web",
        R"(, "m_buttonActionUrl": " https://mirrowen.example/tea?<level>&<payer> ")");
  write("inboxMessage:shop", "shop", R"(, "m_buttonActionUrl": "mirrowen://popup/open?id=store")");
  write("inboxMessage:disk", "disk", R"(, "m_buttonActionUrl": "file:///etc/hosts")");
  bringLetters();
  openAndFollow("disk");
  // An address of a file never gets to the opener, so the page is still empty.
  EXPECT_EQ(page, "");
  back();
  back();
  openAndFollow("web");
  EXPECT_EQ(page, "https://mirrowen.example/tea?l=1&p=0");
  back();
  back();
  EXPECT_FALSE(Injection::Get<IBank>()->IsBankOpen());
  openAndFollow("shop");
  EXPECT_TRUE(Injection::Get<IBank>()->IsBankOpen());
  // The opener is shared by the whole program and would otherwise stay for later tests.
  Links::opener = nullptr;
}

// What a letter brings for the town is seen there.
TEST_F(InboxTest, ADecorationIsLookedAtInTown) {
  const auto& picture = Injection::Need<MapPicture>();
  ASSERT_FALSE(picture.isShown("frogFountain"));
  write("inboxMessage:frog",
        "frog",
        R"(, "m_gifts": [{"$type": "RewardItemSupportShopItem", "m_itemIds": ["frogFountain"]}])");
  write(
      "inboxMessage:news",
      "news",
      R"(, "m_targetingConditions": [{"$type": "PlayerLevelCondition", "m_compare": 3, "m_playerLevel": 2}])");
  bringLetters();
  InboxPopup::ShowPopup();
  frames(60);
  cell("frog")->Open();
  frames(60);
  // The level changes while the frog's letter is open, and the news letter's condition depends on
  // it. The gift is then taken from a popup that was opened before the change.
  ASSERT_TRUE(setDebugOption("PlayerLevel 4"));
  frames(120);
  popup<InboxMessagePopup>()->ExecuteCta();
  // Leaves time for the inbox to close and the preview in town to end; afterwards the fountain
  // stands and the HUD is back.
  frames(480);
  EXPECT_FALSE(popup<InboxPopup>());
  EXPECT_TRUE(picture.isShown("frogFountain"));
  EXPECT_FALSE(MetaPreviewRunner::HasActiveRunner());
  EXPECT_TRUE(Injection::Need<MetaHudController>().isShown());
}

// On a slow line, the game of another account comes a while after the sign-in.
TEST_F(InboxTest, WhatWasDoneWithThemStaysWithTheAccount) {
  bringLetters();
  letter("welcome")->CallToAction();
  Injection::Need<ServiceManager>().storage().GetStorage("Device").Set(StorageKeys::DeviceId, "another");
  IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::DeviceId, true});
  frames(60);
  // The sign-in is done, but the new account's game may not be there yet. Storing now must not
  // mark the welcome letter as used for that account, so its rewards still have to be pending.
  Injection::Need<InboxManager>().UpdatePlayerData();
  bringLetters();
  EXPECT_TRUE(letter("welcome")->HasPendingRewards());
}

TEST_F(InboxTest, WhoGoesOnInAnotherAccountFindsItsLetters) {
  write("inboxMessage:soup", "Soup");
  bringLetters();
  ASSERT_TRUE(letter("soup"));
  Injection::Need<ServiceManager>().storage().GetStorage("Device").Set(StorageKeys::DeviceId, "another");
  IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::DeviceId, true});
  frames(200);
  EXPECT_TRUE(letter("soup")) << "another game may come from there";
  // Up to here the first account's letters stay. The cloud save brings the change to the other
  // account, which has a welcome letter but no soup.
  ASSERT_TRUE(Injection::Need<ModelManager>().cloud().CloudSave(CloudSavePriority::Critical));
  frames(200);
  EXPECT_FALSE(letter("soup"));
  EXPECT_TRUE(letter("welcome"));
}

// A letter with a gift for beginners, which can be received for a day, as each start of the game finds it.
class LetterTest : public StoreGame {
 protected:
  LetterTest() {
    addConditionsOfAllRooms();
    Injection::Map<ITitleDataProvider>(make<DeliveredData>());
    Injection::Map<ServiceManager>(make<ServiceManager>(clock, folder.path));
    // Put straight into the stored values, before any manager exists. The dates come from the
    // test's clock: sent now, to be received within one day.
    playerData.values["inboxMessage:soup"] =
        R"({"m_bodyText": {"m_baseText": "Ahoy!"}, "m_titleText": {"m_baseText": "Soup"},
            "m_targetingConditions": [{"$type": "PlayerLevelCondition", "m_compare": 5, "m_playerLevel": 1}],
            "m_gifts": [{"$type": "RewardItemGem", "m_rewardAmount": 1}], "m_sentDate": ")" +
        toIsoText(clock->utc) + R"(", "m_maxReceptionDate": ")" +
        toIsoText(clock->utc + TimeSpan::fromDays(1)) + "\"}";
  }
  void makeManagers() override {
    StoreGame::makeManagers();
    inbox = add<InboxManager>();
  }
  void SetUp() override {
    StoreGame::SetUp();
    setLevel(1);
    // Kept as bytes, so later changes to the player can't reach it. loseProgress() goes back to
    // this state, at level 1.
    before = VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer();
  }
  // The game was killed before anything was saved.
  void loseProgress() { player->LoadFromDto(*VeskDataVersion::Unwrap(before, PlayerModelDto::Record)); }
  // Loads the state again at each call, as a start of the game would. Messages() has to be filled
  // this way before takeGift() or a test uses its first letter.
  bool hasGift() {
    inbox->LoadState();
    const auto& letters = inbox->Messages();
    return letters.size() == 1 && letters[0]->IsVisible() && letters[0]->HasPendingRewards();
  }
  void takeGift() {
    SceneObject& screen = world->root().createChild("letter");
    auto& popup = screen.add<InboxMessagePopup>();
    // The popup is built by hand here, so its labels and button have to be set before Initialise.
    for (Weak<Label>* label : {&popup.m_titleText, &popup.m_bodyText, &popup.m_ctaButtonText})
      *label = &screen.createChild("text").add<Label>();
    popup.m_ctaButton = &screen.createChild("button").add<Button>();
    popup.Initialise(*inbox->Messages()[0]);
    // Taps twice where the button is still there, so a gift that could be taken twice would show
    // in the balance.
    for (int tap = 0; tap < 2; ++tap) {
      if (popup.m_ctaButton->object().activeSelf()) popup.ExecuteCta();
    }
    screen.destroy();
  }

  InboxManager* inbox = nullptr;
  std::vector<uint8_t> before;
};

TEST_F(LetterTest, StaysWithWhoeverHasReceivedIt) {
  ASSERT_TRUE(hasGift());
  // Half an hour after the last refresh the time isn't relied on, and the gift is hidden until the
  // refresh is recent again.
  services->sinceRefresh = TimeSpan::fromMinutes(30);
  EXPECT_FALSE(hasGift()) << "nobody knows the time";
  services->sinceRefresh = {};
  // Two days are past the last day of reception, and level 5 is no longer the beginner's level 1.
  // The letter stays because it was received before both.
  pass(TimeSpan::fromDays(2));
  setLevel(5);
  EXPECT_TRUE(hasGift());
}

TEST_F(LetterTest, ComesAlsoWhereTheDevicesClockIsSlow) {
  // By this clock the letter is sent three hours from now, and still it has to be there.
  clock->utc = clock->utc - TimeSpan::fromHours(3);
  EXPECT_TRUE(hasGift());
}

TEST_F(LetterTest, WhoOpensItLateHasAWeekForItsGift) {
  ASSERT_TRUE(hasGift());
  // Unopened, the letter outlasts its day of reception by far. Reading it on day 89 starts the
  // week: on day 95 the gift is still there, on day 96 it is gone.
  pass(TimeSpan::fromDays(89));
  ASSERT_TRUE(hasGift());
  inbox->Messages()[0]->Read();
  inbox->UpdatePlayerData();
  pass(TimeSpan::fromDays(6));
  EXPECT_TRUE(hasGift());
  pass(TimeSpan::fromDays(1));
  EXPECT_FALSE(hasGift());
}

// The backend calls its translations by a name of their own.
TEST_F(LetterTest, MayBringTranslations) {
  std::string& letter = playerData.values["inboxMessage:soup"];
  // The quoted title is 6 characters long, so the translations land right behind it, inside
  // m_titleText.
  letter.insert(letter.find("\"Soup\"") + 6, R"(, "m_localisedTexts": [{"$type": "InboxLocalisedText"}])");
  EXPECT_TRUE(hasGift());
}

TEST_F(LetterTest, WhatCantBeGivenWaitsOn) {
  ASSERT_TRUE(hasGift());
  // The cast is needed because gifts() is read-only, while failToGive takes a list that can be
  // changed.
  failToGive(const_cast<Rewards&>(inbox->Messages()[0]->gifts()), [this] { takeGift(); });
  EXPECT_TRUE(hasGift());
}

TEST_F(LetterTest, ItsGiftIsTakenWithTheSaveThatHasIt) {
  ASSERT_TRUE(hasGift());
  // With a full storage neither the gift nor its mark is saved, so after the loss the letter must
  // offer it again.
  storage.isFull = true;
  takeGift();
  loseProgress();
  EXPECT_TRUE(hasGift()) << "nothing was saved";
  storage.isFull = false;
  storage.isSlow = true;
  const float gems = balance(CurrencyId::Gems);
  // On a slow storage the gem counts at once and the letter is used up at once. Two taps still
  // give one gem.
  takeGift();
  EXPECT_EQ(balance(CurrencyId::Gems), gems + 1);
  EXPECT_FALSE(hasGift()) << "though nobody else has heard of it";
}

TEST_F(LetterTest, ItsGiftIsThereForEachPlayerOfAPhone) {
  ASSERT_TRUE(hasGift());
  takeGift();
  loseProgress();
  // The player's own save is back at the start, yet the gift stays taken, because the inbox status
  // is kept apart from it.
  EXPECT_FALSE(hasGift());
  auto& preferences = Injection::Need<Preferences>();
  // The status is kept in two places. A changed beginning makes the phone's text somebody else's,
  // and the copy in the player data is erased; with both out of the way, the gift is there again.
  preferences.setText("InboxStatus", "somebody" + preferences.getText("InboxStatus"));
  playerData.values.erase(PlayerDataKeys::Inbox_MessagesStatus.ToString());
  EXPECT_TRUE(hasGift());
}

}  // namespace
}  // namespace mirrowen
