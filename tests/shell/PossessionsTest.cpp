/*
 * Plays a game at random and checks, frame by frame, that possessions change only for a reason.
 * frame() hooks look() and some event listeners into whichever app is running; the listeners
 * collect grants and prices, and look() sets them against the wallet and adds changed states to
 * history. readDisk() searches that history for what the save files hold. The test mixes deeds,
 * aimless touches and mishaps, and notes them in diary for the failure messages. A step that
 * changes values without an event must correct purse, explained or history itself, or the next
 * look() reports a loss.
 */
#include <cstdlib>
#include <deque>
#include <iostream>
#include <map>

#include "economy/CurrencyEvents.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "economy/RewardsManager.h"
#include "engine/Files.h"
#include "engine/Links.h"
#include "foundation/EventDispatcher.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/screens/CommunityGoalPopups.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "liveops/screens/StarExchangePopup.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "meta/collection/PackOpening.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/Quest.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "save/CloudSaves.h"
#include "save/IdentityLinkageModel.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/QuestSaveRecords.h"
#include "services/ModelFile.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "services/providers/SaveFolder.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "support/BusyPlayer.h"
#include "support/CuriousPlayer.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// The day, the lessons, the place in the story and both random sources come from this, so a
// failure can be sought again with the same SEED and STEPS. It has to stand above the next
// constant, which reads it: globals of one file are set up in order.
const int seed = wish("SEED", 319);

// The default 319 gives 319 % 40 = 39 and so 351 days after the first day, with lessons because it
// is odd. In the constructor 319 % 6 = 1 picks address 4.1.
const Doing everything{.name = "everything",
                       .day = DateTime(2027, 1, 5) + TimeSpan::fromDays(seed % 40 * 9),
                       .story = nullptr,
                       .hasLessons = seed % 2 == 1};

// Somebody does all that there is to do, in any order and on two phones, while the game is built anew, put
// away, closed, killed and cut off. Beside them somebody keeps the books: no coin comes or goes without a
// grant or a price, each price brings its goods at once, and what is on the disk is always what they had a
// few seconds ago, all of it, and is there again after the next start, and on the other phone.
//
//   SEED=7 STEPS=1000 build/release/days --gtest_filter='*PossessionsTest*'
class PossessionsTest : public BusyPlayer {
 protected:
  // While the base classes are being constructed, their calls reach their own frame(), so the
  // books begin only in this body.
  PossessionsTest() : BusyPlayer(everything) {
    board.isDisturbed = true;  // by scenes that go on after a start, and by events that end
    // A static hook, which the destructor clears again for the tests that come after.
    Links::opener = [](const std::string&) { return true; };
    publishPackages();
    const char* const days[] = {"2.1", "4.1", "6.1", "9.1", "11.1", "15"};
    Injection::Need<ProgressionManager>().ForceProgressionToAddress(days[seed % 6]);
    for (int i = 0; i < 8; ++i) PlayableBoard::levelUp();
    frame(60);
    // The later of the two, so that the clock never goes back between the first start and this
    // one.
    startGame(std::max(doing.day, app->clock()->utcNow()));
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      setValue(currency, 2000);
    // setValue() has no grant behind it. With an empty purse the next look() takes the new amounts
    // as its starting point and does not ask where they came from.
    purse.clear();
    frame(600);
  }

  ~PossessionsTest() override { Links::opener = nullptr; }

  using Possessions = std::map<std::string, int64_t>;

  // ---- The books

  void frame(int count = 1) override {
    // follow() comes before each frame, because the app may have been replaced since the last one.
    // The disk is looked at about once in 333 frames. That roll uses luck and not chance, so a
    // different number of frames does not change which deeds are drawn.
    for (; count > 0; --count) {
      follow();
      EverydayPlayer::frame();
      if (luck.unit() < 0.003f) lookAtDisk();
    }
  }
  // Each game anew, before its first frame.
  void follow() {
    auto* known = Injection::Get<EventDispatcher>();
    // Nothing happens until the game has its event bus, and after that only once for each app; a
    // second round would count each grant twice.
    if (followed.get() == app.get() || !known) return;
    followed = app.get();
    // Only the last state goes over to the new app, which is then compared with it. Its time
    // becomes zero, since the old times were read from the former app's clock.
    if (!history.empty()) history = {{{}, std::move(history.back().what)}};
    // More than the 100 frames that compare() asks for, so the board is checked from the first
    // look on, unless the player is already there.
    sinceBoard = 1000;
    app->world().layout.add(*ear, [this] { look(); });
    EventDispatcher& bus = *known;
    bus.Add<GameEvents::RewardsClaimed>(*ear, [this](const GameEvents::RewardsClaimed& grant) {
      for (const auto& [name, count] : grant.wallet.Items()) explained[name] += count;
      told = grant.context.value + " " + grant.reason.value + " " + grant.rewardId;
      // No currency is spent on a letter. Listing it among the prices lets compare() ask for its
      // goods all the same.
      if (grant.rewardId.ends_with("story_shared")) paid.push_back("a letter");
    });
    bus.Add<GameCurrencySpentEvent>(*ear, [this](const GameCurrencySpentEvent& spent) {
      EXPECT_EQ(spent.newValue, spent.oldValue - spent.amount)
          << "bought " << spent.context << " for " << spent.oldValue << diary;
      explained[CurrencyName::FromEnum(spent.currencyId)] -= spent.amount;
      paid.push_back(spent.context);
    });
    bus.Add<CoinsSpentEvent>(*ear, [this](const CoinsSpentEvent& spent) {
      explained[CurrencyName::FromEnum(CurrencyId::Coins)] -= float(spent.cost);
      paid.push_back(spent.context);
    });
  }
  void look() {
    const auto* session = Injection::Get<SessionTracker>();
    // Once a deletion has been seen this stays set, even if the session is gone by the next frame,
    // until the test loop takes it and begins anew.
    isDeleted |= session && session->isGameBricked();
    if (isDeleted || isMoving) return;
    const auto* currencies = Injection::Get<CurrencyManager>();
    if (!currencies || currencies->GetCurrencies().empty()) return;
    for (const CurrencyId id : {CurrencyId::Coins,
                                CurrencyId::Gems,
                                CurrencyId::CollectionPoints,
                                CurrencyId::Experience,
                                CurrencyId::Energy}) {
      const std::string& name = CurrencyName::FromEnum(id);
      const auto known = purse.find(id);
      if (known != purse.end()) {
        // With 2000 coins before, a price of 50 and a grant of 20, the purse has to hold 1970 now.
        // If it holds 1960, less is 10 and the test fails; a surplus makes less negative and fails
        // too, except for energy. A currency missing from the purse is taken over unasked.
        const float less = known->second + explained[name] - valueOf(id);
        // Energy comes back by itself.
        EXPECT_TRUE(less == 0 || (id == CurrencyId::Energy && less < 0))
            << less << " " << name << " are gone, " << told << diary;
      }
      purse[id] = valueOf(id);
    }
    explained.clear();
    // Emptied before the early return below, so that prices from a frame without saving are not
    // held against the goods of a later one.
    const auto bought = std::exchange(paid, {});
    auto& models = Injection::Need<ModelManager>();
    if (!models.enableSaving()) return;
    Possessions now = owned(*models.find<PlayerModel>(), *models.find<GameplayModel>());
    // Compared before it is added, while the back of history is still the state before this frame.
    // Only changes are added, so since is the moment when a state began, and a long quiet time
    // takes up one entry.
    if (!history.empty()) compare(history.back().what, now, bought);
    if (history.empty() || history.back().what != now)
      history.push_back({app->clock()->steadyNow(), std::move(now)});
    if (history.size() > 2000) history.pop_front();
  }

  void compare(const Possessions& before, const Possessions& now, const std::vector<std::string>& bought) {
    // These may grow or stay but never shrink. Packs, quests and waiting rewards can go down in
    // normal play, so they are left out here and count only when the disk is compared.
    for (const char* lasts :
         {"level", "story", "places", "decorations", "cards", "gold", "prizes", "slots", "lessons"})
      EXPECT_GE(now.at(lasts), before.at(lasts)) << lasts << diary;
    // A new season starts without a pass, so passes are held to this only within the same one.
    if (now.at("season") == before.at("season")) EXPECT_GE(now.at("passes"), before.at("passes")) << diary;
    // Nobody takes anything from the board but who plays there.
    sinceBoard = isOnBoard() ? 0 : sinceBoard + 1;
    for (const auto& [what, count] : before) {
      // Changes may still be under way shortly after the player leaves the board, hence the 100
      // frames. Boards of events are left out, as they go with their event. An item whose key has
      // vanished counts as 0, so losing the last one is noticed too.
      if (sinceBoard > 100 && what.starts_with(BoardId::Default))
        EXPECT_GE(now.contains(what) ? now.at(what) : 0, count) << what << diary;
    }
    // All in one frame: whoever is killed has both or neither.
    static const std::map<std::string, const char*> goods{{"LevelUp", "level"},
                                                          {"task", "story"},
                                                          {"StorageSlot", "slots"},
                                                          {"ItemShop", "decorations"},
                                                          {"card_prestiged", "gold"},
                                                          {"coin_to_star", "dinners"},
                                                          {"a letter", "letters"},
                                                          {"energy", "energies"}};
    for (const std::string& price : bought) {
      // A context that is not in the table passes unchecked. A new thing to buy needs an entry
      // there and a count in owned() that grows in the same frame as the payment.
      const auto wanted = goods.find(price);
      if (wanted != goods.end())
        EXPECT_GT(now.at(wanted->second), before.at(wanted->second)) << "paid for " << price << diary;
    }
  }

  // The merge path goes first and the definition's own id second. Items with neither share one
  // name and are counted together, so they still cannot disappear unnoticed.
  static std::string nameOf(const GameEntityDto& item) {
    if (const auto* onPath = dynamic_cast<const GameEntityMergePathIdentifierDto*>(item.m_identifier.get()))
      return onPath->ToString();
    const auto* own = dynamic_cast<const GameEntityDefinitionIdentifierDto*>(item.m_identifier.get());
    return own ? own->m_gameEntityId : "something";
  }
  // What lies on the board, waits beside it or is stored there. The crates on the board of an event go with
  // that, whenever it is saved.
  static void addThings(Possessions& all, BoardModel& board) {
    const auto add = [&](const std::vector<Ref<GameEntityDto>>& items) {
      for (const Ref<GameEntityDto>& item : items) {
        const bool isKept =
            item && (board.boardId() == BoardId::Default ||
                     dynamic_cast<const GameEntityMergePathIdentifierDto*>(item->m_identifier.get()));
        // A new key starts at 0, so three equal items make one entry of 3. The board's id in front
        // keeps equal items on two boards apart, and compare() and readDisk() read it back from
        // there.
        if (isKept) ++all[board.boardId().id + "/" + nameOf(*item)];
      }
    };
    add(board.grid().GetEntityDto());
    add(board.inventory().GetStoredEntities());
    add(board.inventory().GetExtraStoredEntities());
    for (const Ref<GameplayItemQueueDto>& waiting : board.itemQueue().GetQueuedItems()) {
      if (const auto* items = dynamic_cast<const GameplayGameEntityItemQueueDto*>(waiting.get()))
        add(items->m_entities);
    }
  }
  // "7.3" comes after "7.Intro" and before "7.Outro".
  static int64_t placeInStory(const std::string& address) {
    const size_t dot = address.find('.');
    if (dot == std::string::npos) return 0;
    const std::string task = address.substr(dot + 1);
    // "7.3" becomes 703, "7.Intro" 700, because atoi() finds no number in it, and "7.Outro" 799.
    // The order holds as long as a chapter has fewer than 99 tasks.
    return 100 * std::atoi(address.c_str()) + (task == "Outro" ? 99 : std::atoi(task.c_str()));
  }

  static Possessions owned(PlayerModel& player, GameplayModel& gameplay) {
    // The fixed keys are there from the start, even at 0: at() throws on a missing one, and
    // readDisk() compares two of these maps entry by entry. What is added here is therefore
    // checked against the disk without further work.
    Possessions all{{"level", player.CurrentPlayerLevel()},
                    {"story", placeInStory(player.CurrentStoryAddress())},
                    {"places", std::ssize(player.mapUpgrades.GetUpgradeRecords())},
                    {"decorations", std::ssize(player.itemShop.GetPurchasedItems())},
                    {"waiting rewards",
                     std::ssize(player.pendingMetaRewardsModel.Items()) +
                         std::ssize(player.pendingMetaRewardsModel.waitingRewards())},
                    {"lessons", 0},
                    {"season", 0},
                    {"dinners", 0},
                    {"letters", 0},
                    {"passes", 0},
                    {"cards", 0},
                    {"gold", 0},
                    {"packs", 0},
                    {"prizes", 0},
                    {"quests", 0}};
    for (const CurrencyId id : {CurrencyId::Coins,
                                CurrencyId::Gems,
                                CurrencyId::Experience,
                                CurrencyId::Energy,
                                CurrencyId::CollectionPoints,
                                CurrencyId::TipJarPoints,
                                CurrencyId::Stars})
      all[CurrencyName::FromEnum(id)] = int64_t(player.currency.GetValue(id));
    // A price with the context "energy" may have bought any of the three kinds, so compare() looks
    // at their sum.
    for (const CurrencyId id : {CurrencyId::Energy, CurrencyId::ArcadeEnergy, CurrencyId::ToyshopEnergy})
      all["energies"] += int64_t(player.currency.GetValue(id));
    const CollectionModelDto& album = player.collectionModel.saved();
    for (const auto& card : album.m_collectionCards) {
      all["cards"] += card->m_numCollected;
      all["gold"] += card->m_isPrestiged;
    }
    for (const auto& pack : album.m_collectionHistory) all["packs"] += !pack->IsRewardAcknowledged();
    for (const auto& room : album.m_collectionRooms)
      all["prizes"] += room->m_completeAcknowledged + room->m_prestigeAcknowledged +
                       room->m_cardCountAtHighestCardTotalRewardCollected;
    // What lessons give for nothing stands there until it is taken.
    for (const CmsId& lesson : player.tutorial.saved().m_seenTutorialIdentifiers)
      all["lessons"] += !lesson.m_Id.starts_with("Gift-");
    for (const Ref<LiveOpEventDto>& event : player.liveOps.GetLiveOpEvents()) {
      for (const auto& feature : event->m_featureProcessors) {
        if (const auto* exchange = dynamic_cast<const CoinDonationLiveOpFeatureDto*>(feature.get()))
          all["dinners"] += exchange->m_timesUsedCoinDonation;
        if (const auto* survey = dynamic_cast<const SurveyLiveOpFeatureDto*>(feature.get()))
          all["letters"] += survey->m_rewardClaimed;
        const auto* season = dynamic_cast<const SeasonPassLiveOpFeatureDto*>(feature.get());
        if (!season) continue;
        // Tells it from others.
        all["season"] += int64_t(std::hash<std::string>()(event->m_iterationData->m_instanceId) % 1000);
        // Counts 0, 1 or 2, so that an upgrade on top of the premium pass still shows as one more.
        all["passes"] += season->m_hasPurchasedPremiumPass + season->m_hasPurchasedUpgradedPass;
      }
    }
    for (const auto& quest : player.dailyQuest.saved().m_quests) all["quests"] += quest->m_rewardClaimed;
    BoardModel& market = gameplay.boards().defaultBoard();
    all["slots"] = market.inventory().unlockedInventorySlots();
    addThings(all, market);
    for (const Ref<BoardModel>& board : gameplay.boards().GetAdditionalBoards()) addThings(all, *board);
    return all;
  }
  // From 5 cards and 2 gold to 7 cards and no entry for gold, this gives " +2 cards -2 gold". The
  // second loop is there for things that the later state no longer lists.
  static std::string difference(const Possessions& from, const Possessions& to) {
    std::string text;
    for (const auto& [what, count] : to) {
      const auto before = from.find(what);
      const int64_t more = count - (before == from.end() ? 0 : before->second);
      if (more != 0) text += (more > 0 ? " +" : " ") + std::to_string(more) + " " + what;
    }
    for (const auto& [what, count] : from) {
      if (!to.contains(what)) text += " " + std::to_string(-count) + " " + what;
    }
    return text;
  }
  static std::string print(const Possessions& all) {
    std::string text;
    for (const auto& [what, count] : all) text += " " + std::to_string(count) + " " + what;
    return text;
  }

  // A mishap may have left the connection broken, and then a start can stop at this question until
  // somebody answers it.
  void answerAtStart() override {
    BusyPlayer::answerAtStart();
    if (auto* question = openAccountPopup<ServerConnectionRequiredPopup>()) question->TryToReconnect();
  }

  // ---- What befalls the game

  template <class Model>
  static Ref<Model> read(const std::filesystem::path& folder) {
    // Without a file the model stays as Initialize() leaves it, and the check in readDisk() then
    // sees a player who has nothing saved.
    const auto model = make<Model>();
    model->Initialize();
    const auto bytes = readFile(folder / (std::string(model->name()) + ".dat"));
    if (bytes) model->LoadFromDto(*ModelFile::read(*model, *bytes));
    return model;
  }
  // What a game that is killed now leaves there is what the player had some seconds ago, at one and the same
  // time.
  Possessions readDisk() {
    // Writes that are still under way are finished first, so the copy is not taken in the middle
    // of one. Recover() works on the copy, because the running game still uses the folder itself.
    Injection::Need<ServiceManager>().worker().finish();
    const TemporaryFolder copy;
    std::filesystem::copy(
        folder.path / "mirrowen" / "Models", copy.path, std::filesystem::copy_options::recursive);
    SaveFolder(copy.path).Recover();
    Possessions saved = owned(*read<PlayerModel>(copy.path), *read<GameplayModel>(copy.path));
    // The board of an event that is over goes from the disk with the next change there, or at the next start.
    const auto isOver = [&boards = Injection::Need<GameplayModel>().boards()](const auto& thing) {
      // The part before the slash is the board's id. Keys without a slash, such as "level", belong
      // to no board and stay.
      const size_t idEnd = thing.first.find('/');
      return idEnd != std::string::npos && !boards.GetBoard(BoardId(thing.first.substr(0, idEnd)));
    };
    std::erase_if(saved, isOver);
    // The same things have to leave the history, or its states could no longer equal what is left
    // of saved.
    for (State& state : history) std::erase_if(state.what, isOver);
    // In the rest of a frame that was saved in the middle, a lesson may be learnt, and a season go with its
    // pass.
    const auto known = std::find_if(history.rbegin(), history.rend(), [&](const State& state) {
      const bool isOtherSeason = state.what.at("season") != saved.at("season");
      // Both maps are sorted by key, so they can be walked in step, and a thing that only one of
      // them has makes them unequal. The search runs from the newest state back, so a state that
      // occurred twice counts as the later one.
      return std::ranges::equal(state.what, saved, [&](const auto& then, const auto& there) {
        const std::string& what = then.first;
        const bool mayDiffer = what == "lessons" || (isOtherSeason && (what == "season" || what == "passes"));
        return then == there || (mayDiffer && what == there.first);
      });
    });
    if (known == history.rend()) {
      std::string last;
      // Shows how the disk differs from up to eight of the latest states; the smallest difference
      // usually tells what was saved without the rest.
      for (size_t i = history.size() - std::min<size_t>(history.size(), 8); i < history.size(); ++i)
        last += "\n    " + difference(history[i].what, saved);
      ADD_FAILURE() << "has never been so: " << print(saved) << "\n  beside the last states:" << last
                    << diary;
    } else if (known != history.rbegin()) {
      // Age counts from the moment the next newer state began, as that is when the disk fell
      // behind. If the disk holds state A and B followed at second 104, then at second 111 it is 7
      // seconds late, which passes, and at second 115 it is 11 late and fails. With the newest
      // state on the disk there is no next one and nothing to ask.
      const TimeSpan age = app->clock()->steadyNow() - std::prev(known)->since;
      EXPECT_LE(age.totalSeconds(), 10)
          << "not saved yet:" << difference(saved, history.back().what) << diary;
    }
    return saved;
  }
  void lookAtDisk() {
    constexpr double longestUnsaved = 15;
    // The disk may rightly be up to ten seconds behind. The history must reach back further than
    // that, or a state from before its beginning would look like one that has never been.
    const bool isPlayed = Injection::Get<CurrencyManager>() && !isDeleted && !isMoving && !history.empty() &&
                          (app->clock()->steadyNow() - history.front().since).totalSeconds() > longestUnsaved;
    if (isPlayed) (void)readDisk();
  }
  // Sets the books to a known state, so that the next look() measures the game against that and
  // not against what was in memory. Only currencies already in the purse are set.
  void goOnWith(Possessions saved) {
    for (auto& [id, value] : purse) value = float(saved.at(CurrencyName::FromEnum(id)));
    history = {{{}, std::move(saved)}};
  }
  // The disk is read while the game still runs, and the books follow it before the kill. What was
  // not saved yet is lost by right, together with its grants and prices, but what was saved has to
  // be there after the next start.
  void beKilled() {
    goOnWith(readDisk());
    explained.clear();
    kill();
  }

  // The phone that they left has the game of those days when they come back to it.
  void changePhone() {
    const auto isSignedIn = [] {
      return Injection::Need<ModelManager>().find<IdentityLinkageModel>()->state ==
             IdentityLinkageState::IdentityLinked;
    };
    if (!isSignedIn()) signIn();
    frame(300);
    Possessions mine;  // all of which has reached the cloud
    // Frames go by while the cloud is saving, and the player may get something in them. The round
    // is repeated until the state at its end is the one it began with.
    do {
      mine = history.back().what;
      auto& models = Injection::Need<ModelManager>();
      models.OnApplicationPause();
      while (models.cloud().isCloudSaving()) frame();
    } while (mine != history.back().what);
    // From here on look() does nothing: the other phone first shows its own old or empty game,
    // which would count as a great loss. The time is read before the game goes, since the clock
    // belongs to the app.
    isMoving = true;
    const DateTime now = app->clock()->utcNow();
    game.reset();
    const std::filesystem::path here = folder.path / "mirrowen", there = otherPhone.path / "mirrowen";
    std::filesystem::create_directory(there);
    // These stand for the world outside the phones and must not stay behind with one of them. They
    // move into the other phone's folder first and so are back in place after the swap below.
    for (const char* outside : {"backend.db", "backend.db.key", "StandInStore.json"}) {
      if (std::filesystem::exists(here / outside)) std::filesystem::rename(here / outside, there / outside);
    }
    // Three renames swap the two folders by way of a third name. Afterwards the game's usual
    // folder holds the other phone, empty on the first change, and otherPhone keeps the one just
    // put down.
    std::filesystem::rename(here, otherPhone.path / "left");
    std::filesystem::rename(there, here);
    std::filesystem::rename(otherPhone.path / "left", there);
    explained.clear();
    startGame(now);
    // A phone that has never had the account must sign in and fetch the progress. Its own new game
    // may hand out grants while it settles, so these are struck off before the fetch.
    if (!isSignedIn()) {
      settle();
      explained.clear();
      fetchProgress();
    }
    isMoving = false;
    sinceBoard = 1000;
    // The state of the phone left behind becomes the measure, so the frame after this already
    // checks money, board and lasting things on the new one.
    goOnWith(mine);
    frame();
  }

  void suffer() {
    constexpr const char* connections[] = {"online", "offline", "failing", "slow 2", "muddled 2"};
    const auto note = [this](const std::string& what) { diary += "\n  " + what; };
    // One time in five the span may be up to 499 hours instead of 29; the upper bound of between()
    // is not included.
    const int hours = chance.between(1, chance.unit() < 0.2f ? 500 : 30);
    // The roll is 0 to 8, so three times in nine the game is killed and twice, for 7 and 8, the
    // connection changes. That connection stays until the next deed puts it back online.
    switch (chance.between(0, 9)) {
      case 0:
        note("is built anew");
        return app->said.raise("reload");
      case 1:
        note("is put away for " + std::to_string(hours) + " hours");
        return app->said.raise("away " + std::to_string(hours * 60));
      case 2:
        note("is closed for " + std::to_string(hours) + " hours");
        return startGame(app->clock()->utcNow() + TimeSpan::fromHours(hours));
      case 3:
      case 4:
      case 5:
        note("is killed");
        return beKilled();
      case 6:
        note("stutters");
        // Frames of uneven length up to a second, run on the world directly. They pass by frame(),
        // so the disk is not looked at in between.
        for (int i = 0; i < 20; ++i) app->world().runFrame(TimeSpan::fromSeconds(chance.unit()));
        return;
      default:
        const char* const connection = connections[chance.between(0, 5)];
        note(connection);
        app->said.raise(std::string("connection ") + connection);
    }
  }

  // ---- What the player does

  void act() {
    struct Deed {
      const char* name;
      std::function<void(PossessionsTest&)> act;
    };
    using Test = PossessionsTest;
    // The table is static and outlives a single test, so a deed gets the test as an argument and
    // must not capture it.
    static const Deed deeds[] = {
        {"plays", [](Test& p) { p.playSession(p.chance.between(5, 40)); }},
        {"looks around", &Test::lookAround},
        {"does a task",
         [](Test& p) {
           for (int i = 0; i < 10; ++i) p.town->takeTurn();
         }},
        {"buys gems", [](Test& p) { p.pay("handfulOfGems", "gems"); }},
        {"buys a decoration",
         [](Test& p) {
           // The shop has no second one.
           const bool isForSale = p.history.back().what.at("decorations") == 0;
           if (isForSale && gems() >= 100) p.pay("goldenLetterBox", "decorations");
         }},
        {"buys the pass", [](Test& p) { p.pay("lanternPass", "passes"); }},
        {"buys tips", [](Test& p) { p.buy("saucepan"); }},
        {"opens a pack",
         [](Test& p) {
           GivePack("treasure");
           p.frame(p.chance.between(1, 100));
           p.openPack();
         }},
        {"does quests",
         [](Test& p) {
           // Loops over a copy, since progress may change the manager's own list. With a target of
           // 5 the roll is 0 to 9, so some quests stay open and others are overfilled.
           for (const Ref<Quest>& quest : std::vector(Injection::Need<DailyQuestManager>().quests()))
             quest->AddProgress(p.chance.between(0, 2 * quest->target()));
           p.claimQuests();
         }},
        {"plays events",
         [](Test& p) {
           for (const Ref<LiveOpEvent>& event :
                std::vector(Injection::Need<LiveOpsManager>().runningEvents())) {
             // The whole amount of the current goal is given at once. Events without goals, or
             // with none left, are passed over.
             auto* goals = event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
             if (goals && goals->CurrentGoal()) goals->AddProgress(goals->CurrentGoal()->GetRequiredAmount());
           }
           p.frame(p.chance.between(1, 100));
           p.lookAround();
         }},
        {"wants energy",
         [](Test& p) {
           p.setValue(CurrencyId::Energy, 5);
           // Five was set without a price, so the energy is forgotten here and the next look()
           // takes it over as it finds it.
           p.purse.erase(CurrencyId::Energy);
           if (gems() > 300) p.refillEnergy();
         }},
        {"buys a slot", &Test::buySlot},
        {"reads a letter",
         [](Test& p) {
           p.writeLetter();
           p.readLetter();
         }},
        {"opens a link", &Test::openLink},
        {"buys a dinner", &Test::buyDinner},
        {"writes to an event", &Test::writeToEvent},
        {"takes the other phone", &Test::changePhone},
    };
    const Deed& deed = deeds[chance.between(0, int32_t(std::size(deeds)))];
    diary += std::string("\n  ") + deed.name;
    // Mishaps may have left the game offline or with popups open. A deed starts connected, in the
    // town and settled, because pay() counts missing goods as a failure.
    app->said.raise("connection online");
    waitForTown();
    settle();
    deed.act(*this);
  }
  // Whoever has paid has the goods.
  void pay(const char* product, const char* goods) {
    const auto& offer =
        dynamic_cast<const StoreProduct&>(*Injection::Need<StoreManager>().Products.GetProduct(product));
    // Goods that cannot be applied right now are not bought, as the growth expected below would
    // not come.
    if (!Injection::Need<RewardsManager>().CanApply(ApplyRewardData(offer.GetRewards()))) return;
    const int64_t before = history.back().what.at(goods);
    buy(product);
    closePopups();
    EXPECT_GT(history.back().what.at(goods), before) << "bought " << product << diary;
  }
  template <class Feature>
  void showEventWith() {
    // Loops over a copy, because the frames inside may end an event or start one. Where the event
    // has a ranking, the player is enlisted before the popup is opened.
    for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents())) {
      if (!event->TryGetFeatureProcessor<Feature>()) continue;
      if (auto* ranking = event->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
      frame(100);
      settle();
      if (auto* phase = event->GetCurrentPhase()) phase->ShowPhasePopup();
      frame(100);
    }
  }
  // Coins for stars.
  void buyDinner() {
    showEventWith<CoinDonationLiveOpFeature>();
    if (auto* button = app->world().root().findBelow<StarExchangeButton>()) button->OnClick();
    auto* const exchange = awaited<StarExchangePopup>();
    // Twice with no frame between, as by a hasty double tap. Both exchanges then fall into one
    // look(), where coins, prices and dinners have to agree.
    for (int i = 0; i < 2 && exchange; ++i) exchange->PerformCoinsToStarsConversion();
    frame(chance.between(1, 300));
    closePopups();
  }
  void writeToEvent() {
    showEventWith<SurveyLiveOpFeature>();
    if (auto* event = top<CommunityGoalRunningPopup>()) event->OnShareYourStoryButton();
    auto* const letter = awaited<CommunityGoalShareStoryPopup>();
    // Also twice in a row: a reward claimed again at once must not put anything into the purse
    // that no grant explains.
    for (int i = 0; i < 2 && letter; ++i) {
      letter->OnSurveyLinkButton();
      letter->ClaimRewardsButton();
    }
    frame(chance.between(1, 300));
    closePopups();
  }
  void touch() {
    diary += "\n  touches this and that";
    CuriousPlayer child(*app, chance.next());
    // The child plays on this one app. If its touches lead to another app taking its place, the
    // weak reference turns null and the loop ends before the child reaches for the old one.
    const Weak<App> same = app.get();
    for (int i = chance.between(5, 40); i > 0 && same && !isDeleted && !HasFailure(); --i) child.play(1);
  }

  // The account was deleted, and the game left with it.
  void beginAnew() {
    diary += "\n  has a new game";
    // Nothing of the deleted account may be expected of the new game, so both the purse and the
    // history start empty and the first look() fills them.
    purse.clear();
    history.clear();
    startGame(app->clock()->utcNow() + TimeSpan::fromHours(1));
  }

  struct State {
    TimeSpan since;
    Possessions what;
  };
  // The one listener that the subscriptions in follow() are given. It belongs to the test and so
  // lasts through the changes of app.
  const Ref<Object> ear = make<Object>();
  Weak<App> followed;
  std::map<CurrencyId, float> purse;
  std::map<std::string, float> explained;  // of this frame
  std::deque<State> history;               // since this start
  std::vector<std::string> paid;           // in this frame: for what
  // The first holds only the latest grant, as a hint for the message about missing money; the
  // second grows over the whole test.
  std::string told, diary;
  bool isDeleted = false;
  bool isMoving = false;  // between two phones
  const TemporaryFolder otherPhone;
  int sinceBoard = 0;  // in frames
  Random chance{uint64_t(seed)}, luck{uint64_t(seed)};
};

TEST_F(PossessionsTest, ComeFromWhatThePlayerDid) {
  try {
    // Stops after the first step with a failure, so the diary ends close to the deed or mishap
    // that caused it.
    for (int i = 0; i < wish("STEPS", 3) && !HasFailure(); ++i) {
      chance.unit() < 0.5f ? act() : touch();
      // A deed or a touch may have deleted the account. A deletion noticed later, in the frames
      // below, keeps the mishap away and is dealt with in the next round.
      if (std::exchange(isDeleted, false)) beginAnew();
      frame(chance.between(0, 200));
      if (chance.unit() < 0.5f && !isDeleted) suffer();
    }
  } catch (const std::exception& error) {
    // Caught here so that the diary is printed with the error; otherwise an exception would be
    // reported without what led to it.
    ADD_FAILURE() << error.what() << diary;
  }
  if (std::getenv("STEPS")) std::cout << print(history.back().what) << diary << std::endl;
}

}  // namespace
}  // namespace mirrowen
