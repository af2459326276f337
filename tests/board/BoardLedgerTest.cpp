/*
 * Plays the merge game at random and keeps a ledger of it: a change in what the player owns must
 * be explained by deeds noted before. A Session is one run of the game, new or from a Save. The
 * fixture's step() picks a deed, notes its possible outcomes and moves the finger; frame() lets
 * time pass and compares possessions. Once the board has come to rest, settle() checks what was
 * promised, starts a new balance and checks the orders. A kill replaces the Session by one loaded
 * from bytes. Some scripted tests come before the random one.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <optional>
#include <set>

#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/grid/BoardRestrictions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/InventoryQuestions.h"
#include "board/hud/ItemActions.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "board/items/MergePath.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/moves/BoardStatic.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/MergeUtils.h"
#include "board/screen/InventoryButtonController.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "economy/AdsManager.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Toggle.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/popups/BoardQuestions.h"
#include "meta/popups/ChestWarningPopup.h"
#include "meta/quests/Quest.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/records/economy/CustomerAndQuestRecords.h"
#include "support/EndlessAds.h"
#include "support/Finger.h"
#include "support/OpenBoard.h"
#include "support/TemporaryFolder.h"
#include "support/Wish.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

// How many more there are of each item and currency.
using Change = std::map<std::string, int>;

// Entries that come to 0 are erased, so that equal balances are equal maps: {a: 2} plus {a: -2} is
// {}. An entry of 0 in b vanishes as well, which is why sums with a price that may be 0 start from
// an empty Change.
Change operator+(Change a, const Change& b) {
  for (const auto& [what, count] : b) {
    if ((a[what] += count) == 0) a.erase(what);
  }
  return a;
}
// Follows the same rule about 0. What a doesn't have goes negative: {} minus {a: 1} is {a: -1}.
Change operator-(Change a, const Change& b) {
  for (const auto& [what, count] : b) {
    if ((a[what] -= count) == 0) a.erase(what);
  }
  return a;
}
// Each entry begins with a blank, so the text can follow a colon directly: {a: -2, b: 1} gives "
// -2 a +1 b".
std::string print(const Change& change) {
  std::string text;
  for (const auto& [what, count] : change)
    text += " " + std::string(count > 0 ? "+" : "") + std::to_string(count) + " " + what;
  return text.empty() ? " nothing" : text;
}

// One of these comes of what the player does, all at once, or nothing.
struct Deed {
  // The first word is the key for counts, and the whole name tells whether a serving or an ad is
  // already pending.
  std::string name;
  // Alternatives, of which explains() takes one at most. An empty list means that the deed must
  // not change the possessions, as when an item only moves into the storage.
  std::vector<Change> outcomes;
  // Who does it while nothing else happens finds this in the end; empty where it may be refused.
  std::function<bool()> isDone = {};
};

// What outlives a kill: both models as bytes, and the time at which the next Session starts its
// clocks. Empty player bytes mean that nothing has been written yet.
struct Save {
  std::vector<uint8_t> player, gameplay;
  DateTime time;
};

// What the player does counts for them, as surely as it brings items.
constexpr const char *merging = "tidyUp", *generating = "showingUp", *selling = "springCleaning",
                     *serving = "regulars", *energy = "kettleOn";
// The ids look up the quest definitions and are also keys in a Change, beside the ids of items.
constexpr const char* quests[] = {merging, generating, selling, serving, energy};

// From a start of the game to its end, on one of its boards.
class Session final : public OpenBoard {
 public:
  // The save, the clocks and the owner are set before SetUp, because makeManagers and makeBoard go
  // by them. Those overrides can be reached from here, as all members, ads included, exist once
  // the constructor's body runs.
  Session(const std::string& board, const Save* save) : m_save(save) {
    if (save) clock->utc = save->time, services->serverTime = save->time;
    if (board != "default")
      m_owner = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById(board));
    SetUp();
  }
  // Popups go before the boards that they are about.
  ~Session() override {
    for (PopupBase* shown : world->root().findAllBelow<PopupBase>()) shown->object().destroy();
    // The flag is static and would otherwise carry over into the next session.
    BonusItemManager::forceBubbleSpawn = false;
  }
  // Gtest leaves this pure virtual. A Session is made by hand and not run as a test, so there is
  // nothing to do.
  void TestBody() override {}

  // What the game writes by itself, a moment after something has changed.
  Save written() {
    return {VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer(),
            VeskDataVersion::Wrap(gameplay->SaveToDto())->ToBuffer(),
            clock->utc};
  }
  // When it is put away.
  Save save() {
    // Asks for the board to be saved before the models are turned into bytes, whereas written()
    // takes the models as they stand.
    Injection::Need<EventDispatcher>().Dispatch(SaveBoardNowEvent{});
    return written();
  }
  void pass(TimeSpan time) override {
    stage->update(float(time.totalSeconds()));
    OpenBoard::pass(time);
  }
  // With a finger that drags it to the storage.
  void putAway(Vector2Int cell) {
    // Positions are read from the layout, so it has to be up to date before the button's middle is
    // taken.
    stage->layOut();
    const Vector2 basket = Finger::middleOf(screen->inventoryButtonController()->object());
    stage->pointerDown(0, place(cell));
    stage->pointerMove(0, basket);
    // Lets the game see the finger above the basket before it is lifted there.
    frame();
    stage->pointerUp(0, basket);
    frame(30);
  }
  // In front of all others; null for none.
  static PopupBase* popup() {
    const Ref<PopupInstance> top = Injection::Need<MoravelUIPopupController>().GetTopActivePopup();
    return top ? top->instance() : nullptr;
  }

  // Goes by everything on the item's node, so what lies in a bubble and the bubble itself both
  // give true. A dead bubble encloses nothing any more, and an item without a position is in none.
  static bool isInBubble(const GameEntity& item) {
    const auto* place = item.find<GridPositionComponent>();
    const GameGridNode* node = place ? handler()->grid()->GetNode(place->position) : nullptr;
    return node && std::ranges::any_of(node->GetEntities(), [](const GameEntity* other) {
             return other->has<BonusItemComponent>() && !other->has<DeadComponent>();
           });
  }
  // All that the player has. What is in a bubble must be bought first.
  Change possessions() const {
    // Board, storage, queue, quest progress and currencies go into one map, so an item that only
    // changes its place changes nothing here. Entities without a definition, dead ones, blockers
    // and placeholders aren't counted.
    Change all;
    for (const GameEntity* item : contexts().game().GetEntities()) {
      const bool isThere =
          item->definition() && !item->has<DeadComponent>() && !item->has<BlockerComponent>();
      if (!isThere || item->has<PlaceholderComponent>() || isInBubble(*item)) continue;
      ++all[item->definition()->id()];
    }
    const auto add = [&all](const GameEntityDto* item) {
      if (item) ++all[GameEntityDtoUtil::FindGameEntityDefinition(item)->id()];
    };
    for (const InventorySlot* slot : board().inventory()->GetAllInventorySlots())
      add(slot->m_storedEntity.get());
    // What waits for room already belongs to the player, so placing it later must not look like a
    // gain.
    for (const auto* waiting : board().itemQueue()->GetPlaceableItems()) {
      for (const Ref<GameEntityDto>& item : waiting->gameEntityDto()) add(item.get());
    }
    for (const Ref<Quest>& quest : m_quests) all[quest->definition().id()] = quest->progress();
    for (const CurrencyId id : {CurrencyId::Coins,
                                CurrencyId::Gems,
                                CurrencyId::Energy,
                                CurrencyId::Experience,
                                CurrencyId::ToyshopEnergy,
                                CurrencyId::LiveOpToyshopPoints,
                                CurrencyId::ArcadeEnergy,
                                CurrencyId::LiveOpArcadePoints,
                                CurrencyId::LiveOpEventPoints}) {
      // Amounts are cut to whole numbers. A currency at 0 gets no entry.
      if (const int amount = int(balance(id))) all[nameOf(id)] = amount;
    }
    return all;
  }
  // The prefix keeps currencies apart from the ids of items and quests, and isSettled() recognises
  // them by it.
  static std::string nameOf(CurrencyId id) { return "currency " + std::to_string(int(id)); }

  using OpenBoard::balance;
  using OpenBoard::currencies;
  using OpenBoard::rewards;
  using OpenBoard::screen;
  using OpenBoard::setBalance;
  using OpenBoard::stage;
  using OpenBoard::tasks;

 private:
  // The saved models are loaded before the base class makes its managers, so that these start from
  // the saved state and not from a new one. The ad service is likewise in place before the ads
  // manager is added.
  void makeManagers() override {
    Injection::Map<IPlayerModel>(player);
    Injection::Map<Preferences>(make<Preferences>(m_folder.path / "preferences.json"));
    if (m_save) {
      // The models are emptied first, so that nothing they held before is mixed with the save.
      player->Reset();
      player->LoadFromDto(*VeskDataVersion::Unwrap(m_save->player, PlayerModelDto::Record));
      gameplay->Reset();
      gameplay->LoadFromDto(*VeskDataVersion::Unwrap(m_save->gameplay, GameplayModelDto::Record));
    }
    OpenBoard::makeManagers();
    startQuests();
    addBoardRewards(*rewards);
    services->ads = ads.get();
    for (const GameFeatureId& feature : {GameFeature::Ads_BubbleUnlock, GameFeature::Ads_GeneratorSpeedup})
      FeatureModel::GetFeature(feature)->SetActive(true);
    add<AdsManager>();
    ads->InitialiseSdk();
    Injection::Map<IBoardQuestions, BoardQuestions>();
    Injection::Map<ITutorialManager>(Ref(add<TutorialManager>()));
    player->tutorial.SetTutorialCompleted(CmsId::parse("Game-Intro"));
    Injection::Map<HapticsController>();
  }
  // So much is left to do that none is ever done.
  void startQuests() {
    auto& saved = player->dailyQuest.edit().m_quests;
    // A save may bring its quests along, so the loop starts behind them and adds what is missing;
    // a new player gets all five.
    for (size_t i = saved.size(); i < std::size(quests); ++i) {
      saved.push_back(make<DailyQuestDto>());
      saved[i]->m_questId = CmsId(*CMS::quests()->m_dailyQuestDefinintions->GetById(quests[i]));
      // With 1000 to start from, the 1 that a buyback takes from the selling quest leaves the
      // progress well above nought.
      saved[i]->m_progress = 1000;
      saved[i]->m_targetMultiplier = 1e6f;
    }
    for (const Ref<DailyQuestDto>& quest : saved) {
      m_quests.push_back(Quest::Load(quest, CurrencyId::Coins));
      m_quests.back()->Activate();
    }
  }
  // The default board is left to the base class. Another board is created for its owner, unless
  // the save has brought it along; then it is given this session's owner, and after that it is
  // initialised.
  BoardManager& makeBoard(MultipleBoardsManager& boards) override {
    BoardManager* const saved = m_owner ? boards.GetBoard(m_owner->boardId()) : nullptr;
    if (!m_owner) return OpenBoard::makeBoard(boards);
    if (!saved) return *boards.CreateBoard(*m_owner);
    saved->SetBoardOwner(*m_owner);
    saved->Initialize();
    return *saved;
  }
  // With popups, and with what is said beside an item.
  void makeScreen() override {
    // The cast is to a reference, so an asset that isn't a Template throws here instead of giving
    // null.
    const auto create = [](const Guid& source, SceneObject& parent) -> SceneObject& {
      return dynamic_cast<const Template&>(*Injection::Need<Assets>().loadNow(source)).instantiate(parent);
    };
    auto* const ui = create(guidOfPath("templates/Screen"), world->root()).find<OstrelUIController>();
    Injection::Map<OstrelUIController>(Ref(ui));
    ui->Initialize();
    ui->ShowAllLayers();
    // popup() needs this mapping and finds no controller before it.
    Injection::Map<MoravelUIPopupController>(Ref(ui->popupController()));
    OpenBoard::makeScreen(ui->object());
    ui->AddElement(OstrelUIController::Layers::CoreHUD, *screen);
    auto* const banners =
        create(assetGuid(CMS::settings()->m_metaModule->m_hudScreenBannerController), ui->object())
            .find<ScreenBannerController>();
    Injection::Map<ScreenBannerController>(Ref(banners));
    ui->AddElement(OstrelUIController::Layers::ScreenBanners, *banners);
    banners->Show();
  }

  // Belongs to one Session, so preferences outlive reopen() but not a kill.
  const TemporaryFolder m_folder;
  const Save* m_save;
  Ref<LoneBoardOwner> m_owner;
  std::vector<Ref<Quest>> m_quests;

 public:
  const Ref<EndlessAds> ads = make<EndlessAds>();
};

// Somebody plays fast, with two fingers, on a slow device, leaves and comes back, and the game is killed in
// the middle of it. Whatever they have comes from what they did, and nothing of it is lost.
//
//   SEED=7 STEPS=1000 ./test --gtest_filter='*BoardLedgerTest.*'
class BoardLedgerTest : public testing::Test {
 protected:
  void start(const Save* save) {
    // The old session must be gone before the next one is built, since both map their objects into
    // the same Injection. A plain assignment would build the new one first.
    game.reset();
    game = std::make_unique<Session>(board, save);
    // Promise, finger and rest belonged to the old session. The pending deeds and the balance are
    // left alone; whoever goes on playing calls begin() afterwards.
    promised = nullptr;
    isHolding = false;
    quiet = 0;
  }
  // From 0 to count - 1, so any(4) == 0 comes true once in four. The count must be above 0.
  int any(size_t count) { return chance.between(0, int32_t(count)); }

  // Has to happen before the next look(), or what the deed brings is found unexplained. Just a
  // careful deed leaves a promise, since a hurried one may be crossed by others.
  void note(Deed deed) {
    diary += "\n  " + deed.name + (isCareful ? ", carefully" : "");
    ++counts[deed.name.substr(0, deed.name.find(' '))];
    if (isCareful) promised = deed.isDone;
    pending.push_back(std::move(deed));
    quiet = 0;
  }

  // On the island things fire, fall and grow by themselves. What was paid, merged and served adds up there,
  // too.
  bool isSettled(const Change& change) const {
    // An empty change is settled on every board, and this is where the search in explains() ends.
    // On the island items and the quests for generating, selling and energy are let through as
    // well.
    return std::ranges::all_of(change, [this](const auto& entry) {
      const std::string& what = entry.first;
      return board == "island" && !what.starts_with("currency") && what != merging && what != serving;
    });
  }
  // Tries for each deed to leave it out or to take one of its outcomes, until what is left is
  // settled. With a merge and a gift of {c: 1} pending, the change {c: 1} is found by skipping the
  // merge and subtracting the gift. The number of ways multiplies with each deed, so step() holds
  // back new ones while more than three are pending.
  bool explains(const std::vector<Deed>& deeds, size_t from, const Change& change) const {
    if (isSettled(change)) return true;
    if (from == deeds.size()) return false;
    if (explains(deeds, from + 1, change)) return true;
    return std::ranges::any_of(deeds[from].outcomes, [&](const Change& outcome) {
      return explains(deeds, from + 1, change - outcome);
    });
  }
  void look(const char* when) {
    const Change now = game->possessions();
    // Most frames change nothing, and the search is spared then.
    if (now == seen) return;
    seen = now;
    // The difference is taken from the last balance and not from the last look, because several
    // deeds may have had their effect since.
    EXPECT_TRUE(explains(pending, 0, now - before)) << when << ":" << print(now - before) << diary;
  }
  // Lets time pass, runs the tasks and then looks. Now and then it also keeps what the game has
  // written, together with the ledger of that very moment, which killBetweenSaves() needs in order
  // to judge it.
  void frame(double seconds = 1 / 60.0) {
    game->pass(TimeSpan::fromSeconds(seconds));
    game->tasks.Update();
    look("in a frame");
    if (any(30) == 0) written = {game->written(), pending, before};
    // What a popup was told begins once it has closed.
    const bool isBusy = Session::contexts().playerMove().count() > 0 || isChoosing() ||
                        !Injection::Get<BoardStaticHelper>()->isStatic() ||
                        (answered && answered->isToClose());
    // Three calm frames in a row count as rest. As settle() waits for exactly 3, it runs once for
    // each rest. After a popup the count starts at -60, so it takes 63 calm frames, unless
    // something moves and sets it back to 0.
    quiet = isBusy ? 0 : quiet + 1;
    // Time spent on choosing a booster's target is the player's own and doesn't count as
    // restlessness.
    restless = isBusy && !isChoosing() ? restless + seconds : 0;
    EXPECT_LT(restless, 60) << "it never ends" << diary;
    if (quiet == 3) settle();
  }
  void settle() {
    // Closes the books at rest. The promise is taken out before it is checked, so that step() is
    // free to go on.
    const Change now = game->possessions();
    // A popup may want to know more.
    const auto isDone = std::exchange(promised, {});
    EXPECT_TRUE(!isDone || isDone() || Session::popup()) << "nothing came of it" << diary;
    // A question that has just come up may yet be answered by a tap that was meant for the board.
    auto asked = Session::popup() ? std::move(pending) : std::vector<Deed>();
    // This empties pending, so the deeds that an open popup may still bring about were moved aside
    // above and are put back below.
    begin(now);
    pending = std::move(asked);
    checkOrders();
  }
  // What is owned now becomes the start of the next balance, and deeds still open can't explain
  // anything after it.
  void begin(const Change& now) {
    pending.clear();
    before = seen = now;
  }
  // Null as long as there is no gameplay screen.
  static MergerUIBoosterConfirmationPanel* boosterPanel() {
    const auto* const screen = GameplayScreenController::Current();
    return screen ? screen->boosterConfirmationPanel()->find<MergerUIBoosterConfirmationPanel>() : nullptr;
  }
  // A booster waits for its target, and keeps all else waiting.
  static bool isChoosing() { return boosterPanel() && boosterPanel()->isVisible(); }

  // Works out from the board and the storage which items should be marked and which orders should
  // be ready, and compares that with what the game says. It relies on the board being at rest,
  // hence the call from settle().
  void checkOrders() {
    std::set<const GameEntityDefinition*> wishes;
    for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
      for (const auto& item : order->GetOrderItems())
        if (!order->isCompleted()) wishes.insert(item->gameEntityDefinition.get());
    }
    static const GameBlockerNodeFilter top(
        GameMatcher().AllOf<CollectableComponent>().NoneOf<DeadComponent>());
    for (const GameGridNode* node : Session::handler()->grid()->GetNodes()) {
      const GameEntity* item = top.First(*node);
      if (item)
        EXPECT_EQ(item->has<GoalTargetComponent>(), wishes.contains(item->definition()))
            << item->definition()->id() << " is marked wrongly" << diary;
    }
    // What could be handed over: uncovered items on the board and those in the standard slots.
    std::map<const GameEntityDefinition*, int> there;
    for (const GameGridNode* node : Session::handler()->grid()->GetNodes()) {
      const auto items = node->GetEntities();
      const bool isCovered =
          std::ranges::any_of(items, [](auto* item) { return item->template has<BlockerComponent>(); });
      for (const GameEntity* item : items) {
        if (!isCovered && item->has<CollectableComponent>()) ++there[item->definition()];
      }
    }
    // Unlike possessions(), which goes through all slots, this counts the standard ones alone.
    for (const InventorySlot* slot : Session::board().inventory()->GetStandardSlots()) {
      if (slot->m_storedEntity)
        ++there[GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get())];
    }
    for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
      if (order->isCompleted()) continue;
      // Each order is weighed against the whole stock, so two orders can both be ready for the
      // same item. Within an order the copy is used up: with one Tea there, an order for two finds
      // 1 > 0 and then 0 > 0, and isn't ready.
      auto left = there;
      bool isReady = true;
      std::string wanted;
      for (const auto& item : order->GetOrderItems()) {
        isReady &= left[item->gameEntityDefinition.get()]-- > 0;
        wanted += " " + item->gameEntityDefinition->id();
      }
      EXPECT_EQ(order->isOrderReady(), isReady) << order->orderId << " wants" << wanted << diary;
    }
  }

  // ---- Deeds

  std::vector<GameEntity*> reachable() {
    std::vector<GameEntity*> items;
    for (const GameGridNode* node : Session::handler()->grid()->GetNodes()) {
      if (GameEntity* item = GameMatcherCache::SelectableFilter().First(*node)) items.push_back(item);
    }
    // Shuffles from the back, with any(i) giving 0 to i - 1. Therefore step() can take the first
    // item as a random one, and its loops don't favour a corner of the board.
    for (size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[size_t(any(i))]);
    return items;
  }
  static Vector2Int cellOf(const GameEntity& item) { return item.get<GridPositionComponent>().position; }

  // What is taken from the board, whatever becomes of it.
  static std::function<bool()> isGone(GameEntity& item) {
    // Holds the item weakly, so the promise doesn't keep alive what it waits to see gone.
    return [item = Weak(&item)] { return !item; };
  }
  // Compares with a copy of the balance at the time of the call. Whether the change is the right
  // one is left to look().
  std::function<bool()> hasChanged() {
    return [this, was = before] { return !(game->possessions() == was); };
  }
  // True if the filter picks this very item from its cell and not another one that shares it.
  static bool isMatchable(const GameEntity& item) {
    return GameMatcherCache::MatchableFilter().First(*Session::handler()->grid()->GetNode(cellOf(item))) ==
           &item;
  }
  // Who taps what they have just merged only looks at it.
  static bool isNew(const GameEntity& item) {
    return Injection::Need<World>().time.now - item.get<IdComponent>().time < 1;
  }
  static bool isFree(const GameEntity& item) {
    static const GameBlockerNodeFilter draggable(
        GameMatcher().AllOf<SelectableComponent, DraggableComponent>());
    return draggable.First(*Session::handler()->grid()->GetNode(cellOf(item))) == &item;
  }
  static int stored() {
    int count = 0;
    for (const InventorySlot* slot : Session::board().inventory()->GetAllInventorySlots())
      count += slot->m_storedEntity != nullptr;
    return count;
  }

  // Counts single items, because one entry of the queue may hold several.
  static size_t waiting() {
    size_t count = 0;
    for (const auto* entry : Session::board().itemQueue()->GetPlaceableItems())
      count += entry->gameEntityDto().size();
    return count;
  }

  // Needs no outcome for a drag that comes to nothing, since explains() may leave any deed out. At
  // the last level, or without levels, there is nothing to merge into, and the outcomes stay
  // empty.
  static Deed drag(const GameEntity& item) {
    const std::string name = item.definition()->id();
    const Vector2Int cell = cellOf(item);
    Deed deed{"drags " + name + " at " + std::to_string(cell.x) + "," + std::to_string(cell.y), {}};
    const auto* level = item.find<MergeLevelComponent>();
    const GameEntityDefinition* next = level ? level->GetNextLevel() : nullptr;
    if (!next) return deed;
    // Two of a kind become one of the next level, and the merging quest goes up by one. The second
    // outcome is the same with an extra coin, which lies on the board as an item and isn't money.
    const Change merged{{name, -2}, {next->id(), 1}, {merging, 1}};
    const Change coin{{CMS::gameplay()->m_gameplaySettings->m_extraCoinDefinition.value()->id(), 1}};
    deed.outcomes = {merged, merged + coin};
    return deed;
  }
  // A currency counts with its amount, and an item reward gives that amount of each item it lists:
  // 2 with the items a and b adds 2 of both. Other kinds of reward are passed over.
  static void add(Change& change, const Rewards& rewards) {
    for (const Ref<RewardItem>& reward : rewards) {
      if (const auto* money = dynamic_cast<const IRewardItemCurrency*>(reward.get())) {
        change = change + Change{{Session::nameOf(money->Currency()), reward->m_rewardAmount}};
      } else if (const auto* items = dynamic_cast<const RewardItemGameEntity*>(reward.get())) {
        for (const auto& item : items->m_items)
          change = change + Change{{item->GetGameEntityDefinition()->id(), reward->m_rewardAmount}};
      }
    }
  }
  // Reads from the item's components what a tap may bring. A reward is used up for its content, a
  // booster opens a question and changes nothing yet, and a generator has at least one outcome for
  // each group it may spawn. Without a value, a tap does nothing that the ledger knows of.
  static std::optional<Deed> tap(const GameEntity& item) {
    const std::string name = item.definition()->id();
    Deed deed{"taps " + name, {}};
    if (const auto* reward = item.find<RewardComponent>()) {
      Change change{{name, -1}};
      add(change, reward->rewardDefinition()->m_rewardItems);
      deed.outcomes = {change};
      return deed;
    }
    // It asks what for.
    if (item.has<BoosterComponent>()) return deed;
    const auto* generator = item.find<GeneratorComponent>();
    if (!generator) return std::nullopt;
    const SpawnDefinition* spawn = nullptr;
    if (const auto* own = item.find<GeneratorSpawnList>()) spawn = own->generatorSpawn();
    // Where an item has both lists, the shared one counts.
    if (const auto* shared = item.find<GeneratorGlobalSpawnList>())
      spawn = shared->spawnListReference()->m_generatorSpawn.get();
    const CurrencyId currency = Session::board().energyType();
    Change cost{{Session::nameOf(currency), -generator->energyCost()}};
    // The quest counts payments and not the energy spent: a price of 3 is still one. Other boards'
    // energy doesn't count for it.
    if (currency == CurrencyId::Energy && generator->energyCost() > 0) cost[energy] = 1;
    std::vector<Ref<SpawnDefinitionItem>> groups;
    if (spawn) groups = spawn->m_items;
    if (const auto* queue = item.find<QueueComponent>()) {
      // Which group comes next isn't looked up, so those in the queue are possible outcomes beside
      // those of the spawn list.
      for (const auto& group : queue->spawnQueueReference()->m_queueSpawn->m_items) groups.push_back(group);
    }
    for (const auto& group : groups) {
      // Adding to an empty Change drops a price of 0, which would otherwise stay as an entry.
      Change change = Change{} + cost;
      // Each thing made counts for the generating quest, so a group of two raises it by 2.
      for (const auto& made : group->m_items)
        change = change + Change{{made->GetGameEntityDefinition()->id(), 1}, {generating, 1}};
      deed.outcomes.push_back(change);
      // Such a generator may go with this tap. Each group then has up to three outcomes: it stays,
      // it goes, or it goes and leaves something behind.
      if (!item.has<GeneratorTemporary>()) continue;
      change = change + Change{{name, -1}};
      deed.outcomes.push_back(change);
      const auto* left = item.find<SpawnOnDeathComponent>();
      if (left) deed.outcomes.push_back(change + Change{{left->itemToSpawn()->id(), 1}});
    }
    return deed;
  }

  // Where the finger comes up on the item's own cell, that was a tap.
  Deed release(GameEntity& item, Vector2Int to) {
    if (to != cellOf(item)) return drag(item);
    // Should a popup about a chest come up, its answer needs to know which item was tapped.
    touched = &item;
    return tap(item).value_or(drag(item));
  }

  // Another finger may touch the board meanwhile.
  void move(Vector2 from, Vector2 to) {
    // The other finger's deed is worked out before anything is touched, while its item is sure to
    // be there. It goes straight to pending, without note(), so it neither enters the tally nor
    // sets back the rest. A careful player uses one finger.
    Stage& stage = *game->stage;
    const Vector2Int cell{any(7), any(9)};
    const Vector2 elsewhere = Session::place(cell);
    const bool isTouched = !isCareful && any(4) == 0;
    const GameEntity* other =
        GameMatcherCache::SelectableFilter().First(*Session::handler()->grid()->GetNode(cell));
    if (const auto deed = isTouched && other ? tap(*other) : std::nullopt) {
      diary += ", another finger " + deed->name;
      pending.push_back(*deed);
    }
    stage.pointerDown(0, from);
    // Half the time a frame passes between the events, so the game gets them one by one or several
    // in the same frame.
    if (any(2)) frame();
    if (isTouched) stage.pointerDown(1, elsewhere);
    stage.pointerMove(0, to);
    if (any(2)) frame();
    stage.pointerUp(0, to);
    if (isTouched) stage.pointerUp(1, elsewhere);
  }
  void move(Vector2Int from, Vector2Int to) {
    game->stage->layOut();
    move(Session::place(from), Session::place(to));
  }
  void press(const SceneObject& object) {
    game->stage->layOut();
    game->stage->pointerDown(0, Finger::middleOf(object));
    if (any(2)) frame();
    // The middle is taken afresh, as the object may have moved in the frame before.
    game->stage->pointerUp(0, Finger::middleOf(object));
  }

  // One decision of the player. The checks at the top are in order of rank: a running ad, a
  // resting finger, a popup, open promises, and a booster that wants its target. Then one of
  // twenty draws picks the deed, with merging, tapping and paid offers more frequent than the
  // rest.
  void step() {
    if (game->ads->shown && !game->ads->shown->isComplete()) return endAd();
    if (isHolding) return liftFinger();  // all else may wait for it
    PopupBase* const popup = Session::popup();
    // While a promise is open the popup has to wait, as settle() must judge the deed first.
    if (popup && !promised) return answer(*popup);
    // Lets the board come to rest, so that the deeds are settled before there are too many for
    // explains().
    if (promised || pending.size() > 3) return frame();
    // Carefully means from complete rest: settle() runs at 3, so beyond that the last balance is
    // closed and a promise is judged by this deed alone.
    isCareful = pending.empty() && quiet > 3 && any(2);
    if (isChoosing()) return chooseTarget();
    const std::vector<GameEntity*> items = reachable();
    if (items.empty()) return frame();
    GameEntity& item = *items[0];
    auto& moves = Session::contexts().playerMove().entityFactory();
    InventoryManager& storage = *Session::board().inventory();
    const std::vector<GameGridNode*> free = Session::handler()->gridGraph()->emptyNodes().nodes();
    switch (any(20)) {
      case 0:
      case 1:
      case 2:
      case 3: {
        // Takes the first two of a kind in the shuffled order. If the rules forbid the merge, or
        // something is in the way, the drag is made all the same, but nothing is promised.
        for (GameEntity* a : items) {
          for (GameEntity* b : items) {
            if (a == b || a->definition() != b->definition() || !a->has<DraggableComponent>()) continue;
            Deed deed = drag(*a);
            if (isFree(*a) && isMatchable(*a) && isMatchable(*b) &&
                MergeUtils::CanEntitiesNormalMerge(*a, *b))
              deed.isDone = isGone(*a);
            deed.name += " onto " + std::to_string(cellOf(*b).x) + "," + std::to_string(cellOf(*b).y);
            note(deed);
            return move(cellOf(*a), cellOf(*b));
          }
        }
        return;
      }
      case 4: {
        // The target may be the item's own cell, and release() takes that for a tap.
        const Vector2Int to{any(7), any(9)};
        note(release(item, to));
        return move(cellOf(item), to);
      }
      case 5:
        if (any(2)) return give();
        // Without outcomes: the passing of up to 59 minutes must not change what the player owns,
        // except where isSettled() lets it pass.
        note({"waits", {}});
        return game->pass(TimeSpan::fromMinutes(any(60)));
      case 6:
      case 7:
      case 8: {
        for (GameEntity* tapped : items) {
          auto deed = tap(*tapped);
          if (!deed) continue;
          const auto* left = tapped->find<GeneratorInventoryComponent>();
          static const GameBlockerNodeFilter usable(GameMatcher().AllOf<ActivationMethodComponent>());
          const bool isUsable = usable.First(*Session::handler()->grid()->GetNode(cellOf(*tapped))) == tapped;
          // A reward has to disappear when it is tapped, unless it is so new that the tap merely
          // looks at it.
          if (isUsable && tapped->has<RewardComponent>() && !isNew(*tapped)) deed->isDone = isGone(*tapped);
          // A generator has to give something if it has items left and a cell is free, and if no
          // warning comes first.
          if (isUsable && left && left->items > 0 && !free.empty() &&
              !tapped->has<ChestSpawnWarningComponent>())
            deed->isDone = hasChanged();
          touched = tapped;
          note(*deed);
          // Taken before the first press, after which the item may no longer be there to ask.
          const Vector2Int cell = cellOf(*tapped);
          // The first tap selects it, and does no more.
          if (!tapped->has<SelectedComponent>()) game->press(cell);
          return game->press(cell);
        }
        return;
      }
      case 9: {
        // Only what is selected shows its price.
        if (!item.has<SelectedComponent>()) {
          // The item may go while it is being selected, so it is watched weakly and given up if it
          // has.
          const Weak<GameEntity> wanted(&item);
          game->press(cellOf(item));
          if (!wanted || wanted->has<DeadComponent>()) return;
        }
        for (const ItemOffer& offer : ItemActions::GetOffers(item)) {
          const std::string name = item.definition()->id();
          if (offer.action == ItemAction::SellBubble) {
            const auto* coins = Session::board().bubbleSettings()->m_itemToSpawnOnSell.value();
            // Just the coin is noted, because what is in a bubble wasn't counted as the player's
            // and so isn't lost.
            note({"sells bubble with " + name, {Change{{coins->id(), 1}}}, hasChanged()});
          } else if (offer.action == ItemAction::Sell || offer.action == ItemAction::Delete) {
            // The quest counts a sale if it brings money. With a price of 0 both entries vanish in
            // the sum, and what remains is the item's -1.
            note({"sells " + name,
                  {Change{{name, -1}} +
                   Change{{Session::nameOf(CurrencyId::Coins), offer.price}, {selling, offer.price > 0}}},
                  isGone(item)});
          } else {
            continue;
          }
          return ItemActions::Execute(offer.action, item);
        }
        return;
      }
      case 16:
      case 17:
      case 18: {
        for (GameEntity* offered : items) {
          for (const ItemOffer& offer : ItemActions::GetOffers(*offered)) {
            const bool isForAd = offer.action == ItemAction::WatchAd;
            const bool isPaid =
                isForAd || offer.action == ItemAction::Speedup || offer.action == ItemAction::BurstBubble;
            // Passes over offers that can't be taken or are neither paid nor a chest. Half of the
            // others are skipped too, so that it isn't always the first offer that gets taken.
            if (!offer.isPossible || (!isPaid && offer.action != ItemAction::OpenChest)) continue;
            if (any(2)) continue;
            Change change = Change{} + Change{{Session::nameOf(offer.currency), -offer.price}};
            // Paying frees the item from its bubble, and as possessions() left it out until then,
            // it now counts as a gain.
            if (Session::isInBubble(*offered)) change = change + Change{{offered->definition()->id(), 1}};
            // Kept beyond the note, because the board may settle during the ad and forget the
            // deed; endAd() can then note it again.
            advertised = {(isForAd ? "watches an ad for " : "pays for ") + offered->definition()->id(),
                          {change}};
            note(advertised);
            if (isForAd && any(2)) putFingerOn(*items.back());
            return ItemActions::Execute(offer.action, *offered);
          }
        }
        return;
      }
      case 10: {
        const GridBuyback& buyback = *Session::handler()->buyback();
        const Ref<GameEntityDto> sold(buyback.Peek());
        if (!sold) return;
        auto* definition = GameEntityDtoUtil::FindGameEntityDefinition(sold.get());
        // The reverse of a sale: the item comes back, the coins go, and the quest loses the 1 it
        // gained if the sale had brought money.
        note({"buys back " + definition->id(),
              {Change{{definition->id(), 1}} +
               Change{{Session::nameOf(CurrencyId::Coins), -buyback.paid()->m_amount},
                      {selling, -(buyback.paid()->m_amount > 0)}}},
              hasChanged()});
        auto& attempt =
            moves.CreateAction<AttemptBuybackBoardItemAction>(nullptr).get<AttemptBuybackBoardItemAction>();
        // The move is filled in after it has been created, but before a frame passes in which it
        // could be carried out.
        attempt.entityDto = sold;
        attempt.entityDefinition = definition;
        return;
      }
      case 11: {
        if (!item.has<DraggableComponent>() || item.has<DeadComponent>()) return;
        // Without this the drag is still made, but the item may stay where it is, so its going
        // isn't promised.
        const bool isTaken = isFree(item) && storage.CanStoreGameEntity(item) == InvalidStorageReason::None;
        note({"stores " + item.definition()->id(), {}, isTaken ? isGone(item) : nullptr});
        game->stage->layOut();
        return move(Session::place(cellOf(item)),
                    Finger::middleOf(game->screen->inventoryButtonController()->object()));
      }
      case 12: {
        diary += "\n  looks into the storage";
        return press(game->screen->inventoryButtonController()->object());
      }
      case 13: {
        if (!Session::board().itemQueue()->GetNextItem()) return;
        // The count is taken before the action is created. There is no outcome to note, as waiting
        // items are already among the possessions.
        const auto isPlaced = [count = waiting()] { return waiting() < count; };
        moves.CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
        return note({"places what waits", {}, free.empty() ? nullptr : std::function<bool()>(isPlaced)});
      }
      case 14: {
        for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
          if (!order->isOrderReady() || order->isCompleted()) continue;
          // Remembered, since the game may ask before it serves, and the answer to that popup
          // notes the same order again.
          asked = order;
          noteServing();
          return game->serve(*order);
        }
        return;
      }
      case 15:
        return any(10) == 0 ? fill(free) : give();
      default:
        // Half the time the player leaves; otherwise it is killed, as often right after a save as
        // from an earlier state.
        return any(2) ? leave() : any(2) ? kill() : killBetweenSaves();
    }
  }

  void noteServing() {
    // The wished items go, the rewards come, and the serving quest goes up by one. An order for
    // two Teas takes 2 away.
    Change change{{serving, 1}};
    add(change, asked->GetPlayerRewardItems());
    std::string wanted;
    bool isAsked = false;
    for (const auto& wish : asked->GetOrderItems()) {
      change = change + Change{{wish->gameEntityDefinition->id(), -1}};
      wanted += " " + wish->gameEntityDefinition->id();
      isAsked |= wish->isInStorage;
    }
    const std::string name = "serves " + asked->orderId + wanted;
    // After the question about the storage the same serving is noted a second time. If the first
    // note is still pending it will do, and a second would explain the rewards twice.
    if (std::ranges::any_of(pending, [&](const Deed& deed) { return deed.name == name; })) return;
    const auto isServed = [order = asked] { return order->isCompleted(); };
    // Promised if the order is ready and nothing can come between: a wished item in the storage
    // brings up a question first, unless a popup is being answered right now.
    note({name,
          {change},
          (isAsked && !Session::popup()) || !asked->isOrderReady() ? nullptr
                                                                   : std::function<bool()>(isServed)});
  }

  // Says yes more often than no.
  void answer(PopupBase& popup) {
    // A popup that is still coming up or already going takes no answer, so a frame passes instead.
    if (popup.state() != UiShowHideState::Shown) return frame();
    // While this popup has yet to close, frame() regards the game as busy.
    answered = &popup;
    choose(popup);
    quiet = -60;  // what follows begins once it has closed
  }
  // Closes one popup in four whatever it asks. The others are answered by their type, and each
  // deed is noted before its button is pressed; a popup of no type listed here is closed.
  void choose(PopupBase& popup) {
    if (any(4) == 0) {
      diary += "\n  closes " + popup.object().name;
      return popup.Close();
    }
    if (auto* const question = dynamic_cast<InventoryOrderConfirmPopup*>(&popup)) {
      noteServing();
      return question->OnConfirm();
    }
    if (auto* const warning = dynamic_cast<ChestWarningPopup*>(&popup)) {
      if (touched) note(tap(*touched).value_or(Deed{"opens a chest", {}}));
      return warning->OnConfirmButton();
    }
    if (auto* const more = dynamic_cast<InventorySlotUnlockPopup*>(&popup)) {
      noteSlot();
      return more->OnBuyButton();
    }
    if (auto* const chest = dynamic_cast<ChoiceChestOpenedPopup*>(&popup)) return choosePresent(*chest);
    if (auto* const basket = dynamic_cast<InventoryPopup*>(&popup)) return useBasket(*basket);
    popup.Close();
  }
  void choosePresent(ChoiceChestOpenedPopup& popup) {
    const auto presents = popup.object().findAllBelow<ChoiceChestOptionCell>();
    const ChoiceChestOptionCell& chosen = *presents[size_t(any(presents.size()))];
    Change change;
    // Just the chosen present counts, and the chest it came from is used up.
    add(change, {Ref<RewardItem>(chosen.rewardEntity())});
    if (touched) change = change + Change{{touched->definition()->id(), -1}};
    press(chosen.m_toggle->object());
    frame();
    // The press may not have chosen the present. Nothing has happened to the possessions then, and
    // nothing is noted.
    if (!chosen.IsSelected()) return;
    note({"takes a present", {change}, hasChanged()});
    popup.m_confirmButton->click();
  }
  void noteSlot() {
    InventoryManager& storage = *Session::board().inventory();
    // Notes the first slot that is for sale and stops there. Its price is in gems, and some slots
    // bring a reward when they open.
    for (const InventorySlot* slot : storage.GetStandardSlots()) {
      if (!slot->m_canBePurchased) continue;
      Change change{{Session::nameOf(CurrencyId::Gems), -storage.GetNextSlotCost(CurrencyId::Gems)}};
      if (slot->m_unlockData) add(change, {InventoryManager::RewardOf(*slot->m_unlockData)});
      return note({"buys a slot", {change}});
    }
  }
  void useBasket(InventoryPopup& popup) {
    const auto cells = popup.m_slotsContainer->findAllBelow<InventoryPopupItemController>();
    const InventoryPopupItemController& cell = *cells[size_t(any(cells.size()))];
    if (cell.definition().m_canBePurchased) {
      noteSlot();
    } else if (cell.IsDraggable()) {
      // With a full board the item may stay in the storage, so nothing is promised. There are no
      // outcomes, as the item merely moves.
      const bool hasRoom = Session::handler()->gridGraph()->emptyNodes().count() > 0;
      const auto isOut = [count = stored()] { return stored() < count; };
      note({"takes out", {}, hasRoom ? std::function<bool()>(isOut) : nullptr});
    }
    press(cell.definition().m_canBePurchased ? cell.m_buySlotButton->object() : cell.object());
  }

  // It stays there while an ad comes up.
  void putFingerOn(GameEntity& item) {
    // The item is held weakly and may go while the finger rests; isHolding still tells that the
    // finger has to be lifted.
    held = &item;
    isHolding = true;
    game->stage->layOut();
    game->stage->pointerDown(0, Session::place(cellOf(item)));
    if (any(2)) frame();
    if (any(2)) game->stage->pointerMove(0, Session::place({any(7), any(9)}));
    if (any(2)) frame();
  }
  void liftFinger() {
    const Vector2Int to{any(7), any(9)};
    // Where the finger comes up decides between a tap and a drag. If the item has gone or is dead
    // there is no deed to expect, but the finger is lifted all the same.
    if (held && !held->has<DeadComponent>()) pending.push_back(release(*held, to));
    diary += "\n  lifts the finger";
    game->stage->pointerUp(0, Session::place(to));
    isHolding = false;
  }
  // The game goes on below the ad, and a resting finger may be lifted meanwhile. In each call the
  // ad has a chance of one in three to end, and two of three that end are rewarded.
  void endAd() {
    frame();
    if (isHolding && any(4) == 0) liftFinger();
    if (any(3)) return;
    // The board may have come to rest meanwhile.
    const bool isRewarded = any(3);
    const auto isAd = [this](const Deed& deed) { return deed.name == advertised.name; };
    // If settle() has dropped the deed during the ad, it is noted again before the reward arrives,
    // which would otherwise be unexplained.
    if (isRewarded && std::ranges::none_of(pending, isAd)) note(advertised);
    diary += isRewarded ? "\n  has seen the ad" : "\n  leaves the ad";
    game->ads->end(isRewarded ? RewardedAdEndState::RewardGiven : RewardedAdEndState::Dismissed);
  }

  // Cuts something up, makes another of it or wakes what sleeps, or thinks better of it.
  void chooseTarget() {
    // Finds the waiting booster and its possible targets among the current moves, chooses one and
    // confirms. If several moves hold a booster, the last one counts, together with its own
    // targets.
    auto& panel = *boosterPanel();
    const GameEntityList* targets = nullptr;
    const GameEntity* booster = nullptr;
    bool cuts = false;
    for (const PlayerMoveEntity* move : Session::contexts().playerMove().GetEntities()) {
      const auto* attempt = move->find<BoosterAttemptAction>();
      if (!attempt || !attempt->booster) continue;
      booster = attempt->booster.get();
      // One that was used a moment ago may still be at it.
      cuts = move->has<SplitBoosterQueryComponent>();
      targets = nullptr;
      if (cuts) targets = &move->get<SplitBoosterQueryComponent>().entities;
      if (const auto* clone = move->find<CloneBoosterQueryComponent>()) targets = &clone->entities;
    }
    // One time in five, or without a booster, a random cell is pressed instead. Nothing is noted
    // for that, so no booster may be used up by it.
    if (!booster || any(5) == 0) {
      diary += "\n  thinks better of it";
      return game->press({any(7), any(9)});
    }
    const Change used{{booster->definition()->id(), -1}};
    Deed deed{"uses " + booster->definition()->id(), {used}};
    if (targets) {
      const std::vector<GameEntity*> all = targets->entities();
      const GameEntity& target = *all[size_t(any(all.size()))];
      const std::string name = target.definition()->id();
      deed.name += " on " + name;
      if (cuts) {
        const auto& level = target.get<MergeLevelComponent>();
        const std::string half = level.path->GetDefinitionAtLevel(level.level - 1)->id();
        // Cutting an item of level 5 gives two of level 4: -1 and +2, and the generating quest
        // rises by 2. If one half finds no room, the quest rises by 1.
        const Change change{{name, -1}, {half, 2}, {generating, 2}};
        // A half that finds no room waits, and doesn't count.
        const Change crowded = change - Change{{generating, 1}};
        // The booster may be used up by the cut or remain, so both cases stand here with and
        // without its -1.
        deed.outcomes = {change, change + used, crowded, crowded + used};
      } else {
        deed.outcomes = {used + Change{{name, 1}}};
      }
      game->press(cellOf(target));
      // Gives the panel time to follow the choice of a target before its button is looked for.
      for (int frames = 0; frames < 20; ++frames) frame();
    }
    // Without a button to confirm, the booster isn't used, and the deed is dropped before it is
    // noted.
    if (!panel.isShown() || !panel.m_confirmationButtonWrapper->activeInHierarchy()) return;
    note(deed);
    panel.m_confirmationButtonWrapper->find<Button>()->click();
  }

  void leave() {
    diary += "\n  leaves and comes back";
    ++counts["leaves"];
    // The pending deeds are kept, since what was under way may be completed by leaving and must
    // still be explained.
    game->reopen();
    look("after coming back");
  }
  void kill() {
    diary += "\n  is killed";
    ++counts["killed"];
    const Save save = game->save();
    look("when saving");
    // Taken after the save, which may itself bring deeds to an end. From here on the loaded game
    // must own the same, and no pending deed can excuse a difference.
    const Change owned = game->possessions();
    const std::multiset<std::string> there = picture();
    start(&save);
    const Change change = game->possessions() - owned;
    EXPECT_TRUE(isSettled(change)) << print(change) << diary;
    // New customers may have come.
    const std::multiset<std::string> now = picture();
    std::vector<std::string> gone;
    // Needs both ranges sorted, which multisets are. Just what was there before and is missing now
    // counts; additions are allowed.
    std::ranges::set_difference(there, now, std::back_inserter(gone));
    // The first entry is read only if the check fails, and then there is one, because an empty
    // list passes.
    EXPECT_TRUE(gone.empty() || board == "island") << gone[0] << " has gone" << diary;
    begin(game->possessions());
  }
  // All that is left is what the game wrote last. Things were done then or not, but not by half.
  void killBetweenSaves() {
    // Nothing has been kept yet, so there is no earlier state to go back to.
    if (written.save.player.empty()) return;
    diary += "\n  is killed, and goes on from before";
    ++counts["killed"];
    start(&written.save);
    // Measured against the balance that was valid when the bytes were written, with the deeds
    // pending then. If a sale was under way, either the item or its coins must be there; an item
    // gone without its coins is explained by no outcome.
    const Change change = game->possessions() - written.before;
    EXPECT_TRUE(explains(written.pending, 0, change)) << "half a deed was saved:" << print(change) << diary;
    begin(game->possessions());
  }
  // What stands where, and who wants what.
  static std::multiset<std::string> picture() {
    // Describes things as text such as "3,4 Tea" or "order Tea Cake", so that they can be compared
    // across two sessions, whose entities are different objects. Equal orders are kept apart by
    // the multiset.
    std::multiset<std::string> parts;
    for (const GameEntity* item : Session::contexts().game().GetEntities()) {
      if (!item->definition() || item->has<DeadComponent>() || item->has<PlaceholderComponent>()) continue;
      // A bubble may burst at any moment, with what is in it.
      if (item->has<BonusItemComponent>() || Session::isInBubble(*item)) continue;
      // What follows something dead is left out, as it can't be expected to outlast it.
      const auto* follow = item->find<FollowComponent>();
      if (follow && follow->entity && follow->entity->has<DeadComponent>()) continue;
      const Vector2Int cell = cellOf(*item);
      parts.insert(std::to_string(cell.x) + "," + std::to_string(cell.y) + " " + item->definition()->id());
    }
    for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
      if (order->isCompleted()) continue;
      std::string wanted = "order";
      for (const auto& item : order->GetOrderItems()) wanted += " " + item->gameEntityDefinition->id();
      parts.insert(wanted);
    }
    return parts;
  }

  // Several things at once.
  void give() {
    const std::vector<GameEntityDefinition*> gifts = goods();
    const auto reward = make<RewardItemGameEntity>();
    reward->m_rewardAmount = 1;
    Change change;
    // Counts down to 0 inclusive, so there are one to four gifts. The same item may be drawn twice
    // and then adds up to 2.
    for (int i = any(4); i >= 0; --i) {
      GameEntityDefinition* item = gifts[size_t(any(gifts.size()))];
      reward->m_items.push_back(make<GameEntityLevelLayoutItem>());
      dynamic_cast<GameEntityLevelLayoutItem&>(*reward->m_items.back()).m_entity.setValue(item);
      change = change + Change{{item->id(), 1}};
    }
    // Noted before the reward is applied, so that it is pending whenever the items arrive.
    note({"gets" + print(change), {change}});
    game->rewards->ApplyReward(
        ApplyRewardData({reward}, RewardContext::Customer(), RewardReason("gift"), "gift"));
  }

  // Until nothing more fits on the board.
  void fill(const std::vector<GameGridNode*>& free) {
    // Puts a random item on each cell that was free when the step began. It is enough to note this
    // afterwards, because no frame passes in between.
    const std::vector<GameEntityDefinition*> all = goods();
    Change change;
    for (const GameGridNode* node : free) {
      const GameEntityDefinition& item = *all[size_t(any(all.size()))];
      SpawnSolver::SpawnGameEntityDefinition(node->position, item);
      change = change + Change{{item.id(), 1}};
    }
    note({"finds the board full", {change}});
  }

  // Whatever may lie on the board.
  std::vector<GameEntityDefinition*> goods() const {
    // On the default board an item must be one that can be sold or a booster, while the other
    // boards take whatever their definition accepts. Blockers are left out everywhere.
    std::vector<GameEntityDefinition*> all;
    for (GameEntityDefinition& item : *CMS::gameplay()->m_gameEntities) {
      const bool isGood =
          Session::board().definition()->AcceptsItem(item.id()) &&
          (item.HasComponentDefinition<SellableComponent::Definition>() ||
           item.HasComponentDefinition<BoosterComponent::Definition>() || board != "default") &&
          !item.HasComponentDefinition<BlockerComponent::Definition>();
      // There are few of them, and much can be done with each.
      const int weight = item.HasComponentDefinition<BoosterComponent::Definition>() ? 8 : 1;
      // The weight is made by repetition: a booster stands in the list eight times, so a uniform
      // draw takes it eight times as often as another item.
      if (isGood) all.insert(all.end(), size_t(weight), &item);
    }
    return all;
  }

  // Must be set before start(), which hands it to the Session; isSettled() and goods() go by it
  // too.
  std::string board = "default";
  std::unique_ptr<Session> game;
  // Deeds that may still have an effect. They are cleared by begin() and not one by one as their
  // effects show up.
  std::vector<Deed> pending;
  // What was owned at the last balance and at the last look. Changes are explained from the first;
  // the second just tells whether there is anything new.
  Change before, seen;
  int quiet = 0;        // frames
  double restless = 0;  // seconds
  // The player does one thing and waits for what comes of it.
  bool isCareful = false;
  // While this is set, step() starts nothing new and lets frames pass until settle() has checked
  // it.
  std::function<bool()> promised;
  // What the game wrote last, and what was under way then.
  struct {
    Save save;
    std::vector<Deed> pending;
    Change before;
  } written;
  Ref<GameplayOrder> asked;
  Weak<GameEntity> touched;
  Deed advertised;
  Weak<PopupBase> answered;
  bool isHolding = false;  // with a finger, even if the item below it has gone
  Weak<GameEntity> held;
  // Grows through the whole test and is printed with a failure, so it tells the way there from the
  // start.
  std::string diary;
  std::map<std::string, int> counts;
  // The player's choices are drawn from here, so the same SEED makes the same draws again.
  Random chance{uint64_t(wish("SEED", 1))};
};

TEST_F(BoardLedgerTest, WhatWasPaidForComesThoughThePlayerLeavesAtOnce) {
  start(nullptr);
  // Searches anew at each call, because after reopen() a pointer from before may no longer be
  // good.
  const auto bucket = [] {
    for (GameEntity* item : Session::contexts().game().GetEntities()) {
      if (item->definition() && item->definition()->id() == "bucket") return item;
    }
    return static_cast<GameEntity*>(nullptr);
  };
  game->setBalance(CurrencyId::Gems, 1000);
  // Takes away what the generator has left to give, so that a later inventory must come from the
  // paid speedup.
  bucket()->remove<GeneratorInventoryComponent>();
  game->frame(3);
  ItemActions::Execute(ItemAction::Speedup, *bucket());
  EXPECT_LT(game->balance(CurrencyId::Gems), 1000);
  // No frame passes between paying and leaving, so the items must come even if the speedup had no
  // time to finish.
  game->reopen();
  ASSERT_TRUE(bucket()->has<GeneratorInventoryComponent>());
  EXPECT_GT(bucket()->get<GeneratorInventoryComponent>().items, 0);
}

TEST_F(BoardLedgerTest, TheOnlyGeneratorIsNotForSale) {
  start(nullptr);
  game->press({3, 3});
  game->frame(10);
  const auto& panel = *game->screen->object().findBelow<CoreInfoPanel>();
  // Makes sure that the press at 3,3 has selected the generator; otherwise the hidden button would
  // prove nothing.
  ASSERT_EQ(panel.target()->definition()->id(), "bucket");
  const Button& sell = *panel.m_actions[size_t(ItemAction::Sell)];
  EXPECT_FALSE(sell.object().activeSelf());
  Injection::Need<BoardItemSolver>().ForceDeselect();  // as lessons may
  // Looks again well after the selection was taken away, in case the button comes back late.
  game->frame(90);
  EXPECT_FALSE(sell.object().activeSelf());
}

TEST_F(BoardLedgerTest, WhatIsPutIntoAFullStorageStaysOnTheBoard) {
  start(nullptr);
  InventoryManager& storage = *Session::board().inventory();
  // Stores the same seedling again and again until the storage refuses it. The item has to remain
  // on its cell, as the drag below starts there.
  while (storage.StoreGameEntity(*Session::at(Session::seedling)) == InvalidStorageReason::None) {
  }
  ASSERT_TRUE(storage.IsInventoryFull());
  const Change owned = game->possessions();
  game->putAway(Session::seedling);
  // Possessions count board and storage together, so an item lost or doubled by the refused drop
  // would show here.
  EXPECT_EQ(game->possessions(), owned);
}

TEST_F(BoardLedgerTest, WhatALessonNeedsCantBeStoredAway) {
  // Allows selecting and dragging by name and leaves the rest to the base class, so the drag can
  // begin and the refusal has to come at the storage.
  struct Lesson final : AbstractBoardRestriction {
    RestrictionResult CanBeSelected(GameEntity&) const override { return RestrictionResult::Allow; }
    RestrictionResult CanStartDrag(GameEntity&) const override { return RestrictionResult::Allow; }
  };
  start(nullptr);
  auto& restrictions = Injection::Need<IBoardRestrictions>();
  restrictions.AddBoardRestriction(make<Lesson>());
  game->putAway(Session::seedling);
  EXPECT_TRUE(Session::at(Session::seedling));
  restrictions.ClearBoardRestrictions();
  // The same gesture without the lesson must succeed, which shows that the lesson and not a missed
  // drag kept the item before.
  game->putAway(Session::seedling);
  EXPECT_FALSE(Session::at(Session::seedling));
}

class AnyBoardLedgerTest : public BoardLedgerTest, public testing::WithParamInterface<const char*> {};

TEST_P(AnyBoardLedgerTest, NothingIsLostOrDoubled) {
  board = GetParam();
  start(nullptr);
  for (int i = 0; i < 10; ++i) PlayableBoard::levelUp();
  for (const CurrencyId id :
       {CurrencyId::Energy, CurrencyId::ToyshopEnergy, CurrencyId::ArcadeEnergy, CurrencyId::Gems})
    game->setBalance(id, 100'000);  // there is no shop here
  // Levels and balances given so far are no deeds, so the ledger starts after them.
  begin(game->possessions());
  // Stops at the first failure, as what follows would just repeat it and lengthen the diary.
  for (int i = wish("STEPS", 60); i > 0 && !HasFailure(); --i) {
    BonusItemManager::forceBubbleSpawn = any(3) == 0;
    step();
    // Half the time 0 to 2 frames pass before the next deed, otherwise up to 29, so deeds both
    // overlap and come to rest. About one frame in ten takes 0.4 seconds, as on a slow device.
    for (int frames = any(any(2) ? 3 : 30); frames > 0 && !HasFailure(); --frames)
      frame(any(10) ? 1 / 60.0 : 0.4);
  }
  // The tally shows whether a long run has tried each kind of deed, and is printed just when STEPS
  // is set.
  if (std::getenv("STEPS"))
    for (const auto& [what, count] : counts) std::printf("%s %d  ", what.c_str(), count);
}
INSTANTIATE_TEST_SUITE_P(Boards,
                         AnyBoardLedgerTest,
                         testing::Values("default", "toyWorkshop", "toyFair", "island"));

}  // namespace
}  // namespace mirrowen
