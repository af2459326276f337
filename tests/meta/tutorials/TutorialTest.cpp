/*
 * Runs the TutorialManager on an open board without a screen, first with lessons from the content
 * and then with made-up ones. A lesson is requested, play moves board and manager on together, and
 * the tests look at the active lesson, the items on the board and the balances. Moves are made by
 * drag, press or raw pointer events, so the restrictions of a lesson are met the way a player
 * meets them. What was taught is remembered by identifier, and several tests depend on whether a
 * lesson is merely cleared or completed.
 */
#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/GameComponents.h"
#include "board/hud/ItemActions.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/GeneratorSolver.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialBoardCommands.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialGameCommands.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "economy/AdEvents.h"
#include "foundation/MetaBus.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialState.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"
#include "support/QuietTown.h"

namespace mirrowen {
namespace {

class TutorialTest : public OpenBoard {
 protected:
  // The manager is also mapped as ITutorialManager, so that code which asks for the interface gets
  // the same object.
  void makeManagers() override {
    OpenBoard::makeManagers();
    tutorials = add<TutorialManager>();
    Injection::Map<ITutorialManager>(Ref(tutorials));
  }
  // The board goes first in each round, then the manager with a sixtieth of a second. So play(60)
  // is one second for a lesson, and a move made on the board is seen by the manager in the same
  // round.
  void play(int frames) {
    for (int i = 0; i < frames; ++i) {
      frame();
      tutorials->Update(1 / 60.f);
    }
  }
  // An empty text stands for no lesson, so tests can compare without checking for null.
  std::string active() const { return tutorials->activeTutorial() ? tutorials->activeTutorial()->id() : ""; }
  static std::string nameAt(Vector2Int cell) {
    const GameEntity* item = at(cell);
    return item ? item->definition()->id() : "";
  }

  // There is no screen for what tutorials show, and they say so.
  ConsoleRecorder console;
  TutorialManager* tutorials = nullptr;
};

TEST_F(TutorialTest, TheFirstMorningTeachesOneMoveAfterTheOther) {
  // Requested by its identifier, while active() tells the id of the definition, which is
  // "firstMerge" for this one.
  tutorials->RequestTutorial("Game-Intro");
  play(60);
  EXPECT_EQ(active(), "firstMerge");
  // Only the one move is possible, also in the other direction than is shown.
  drag(Vector2Int{4, 4}, Vector2Int{3, 4});
  drag(Vector2Int{2, 4}, Vector2Int{3, 4});
  play(60);
  // Both seedlings are still where they were: neither drag to the cell between them was let
  // through.
  EXPECT_EQ(nameAt({2, 4}), "seedling");
  EXPECT_EQ(nameAt({4, 4}), "seedling");
  // The allowed merge, done from the other side. Two seedlings become a herb on the cell where the
  // drag ends.
  drag(Vector2Int{4, 4}, Vector2Int{2, 4});
  play(60);
  EXPECT_EQ(nameAt({2, 4}), "herb");
  // Any of the three in the sand will do, not just the one that is shown.
  drag(Vector2Int{2, 4}, Vector2Int{3, 5});
  play(60);
  EXPECT_EQ(nameAt({3, 5}), "potted-plant");
  // What the player has been through doesn't come again.
  EXPECT_NE(active(), "firstMerge");
  // Clearing and requesting again doesn't bring it back, because it was completed by playing it.
  tutorials->ClearActiveTutorial();
  tutorials->RequestTutorial("Game-Intro");
  play(60);
  EXPECT_NE(active(), "firstMerge");
}

TEST_F(TutorialTest, TheFirstLessonWaitsForTheSceneThatHidesItsButton) {
  const auto town = make<QuietTown>();
  const auto priorities = make<MetaPriorityManager>();
  Injection::Map<MetaPriorityManager>(priorities);
  priorities->Activate(*town);
  // The town reports a cutscene, which holds the requested lesson back without losing it. As soon
  // as the flags say Idle, it begins without a second request.
  town->flags = MetaIdleFlags::Cutscenes;
  tutorials->RequestTutorial("Game-Intro");
  play(60);
  EXPECT_EQ(active(), "");
  town->flags = MetaIdleFlags::Idle;
  play(60);
  EXPECT_EQ(active(), "firstMerge");
}

TEST_F(TutorialTest, NobodyThrowsAwayWhatALessonIsAbout) {
  tutorials->RequestTutorial("Game-Intro");
  play(60);
  // Three touches beside the target make the lesson let go of its restrictions. The item is
  // protected all the same.
  for (int taps = 0; taps < 3; ++taps) tutorials->activeTutorial()->TouchBeside();
  play(10);
  ASSERT_TRUE(tutorials->activeTutorial()->hasLetGo());
  EXPECT_TRUE(ItemActions::GetOffers(*at({4, 4})).empty());
  tutorials->ClearActiveTutorial();
  // Clearing is not completing: the lesson will come again and needs its item, so there are still
  // no offers for it.
  EXPECT_TRUE(ItemActions::GetOffers(*at({4, 4})).empty()) << "it is taught again";
  // Just this gives the item free, and offers such as getting rid of it appear.
  tutorials->SetTutorialCompleted(CmsId::parse("Game-Intro"));
  EXPECT_FALSE(ItemActions::GetOffers(*at({4, 4})).empty());
}

TEST_F(TutorialTest, ALessonComesBeforeWhatIsDueAtTheSameMoment) {
  struct Town final : Object, IMetaUsageFlagsProvider {
    MetaIdleFlags GetMetaIdleFlags() const override {
      // Core is reported just while no lesson is active. The offer below asks for Idle and Core
      // together, so a running lesson keeps it waiting.
      const bool isTeaching = Injection::Need<TutorialManager>().hasActiveTutorial();
      return MetaIdleFlags::Idle | (isTeaching ? MetaIdleFlags::ActiveTutorial : MetaIdleFlags::Core);
    }
  };
  const auto town = make<Town>();
  const auto offer = make<Object>();
  const auto priorities = make<MetaPriorityManager>();
  Injection::Map<MetaPriorityManager>(priorities);
  priorities->Activate(*town);
  bool isOffered = false;
  // The priorities are updated before the lesson in each round, which gives the offer the first
  // chance. That the lesson still wins is the point of the test.
  const auto run = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      priorities->Update();
      play(1);
    }
  };
  tutorials->RequestTutorial("Game-Intro");
  priorities->WhenQuiet(*offer, 0, MetaIdleFlags::Idle | MetaIdleFlags::Core, [&] { isOffered = true; });
  run(60);
  EXPECT_EQ(active(), "firstMerge");
  EXPECT_FALSE(isOffered);
  // Without this, another lesson could begin after the clearing and keep the offer back. The flag
  // is static, so it has to be reset, or later tests would have no lessons either.
  TutorialManager::areTutorialsDisabled = true;
  tutorials->ClearActiveTutorial();
  run(2);
  TutorialManager::areTutorialsDisabled = false;
  EXPECT_TRUE(isOffered);
}

TEST_F(TutorialTest, AdsTeachThemselves) {
  tutorials->RequestTutorial("Game-Intro");
  play(60);
  ASSERT_EQ(active(), "firstMerge");
  const CmsId lesson = CmsId::parse("Game-AdsIntroduction");
  // An ad that gave nothing ends the running lesson but teaches nothing. The lesson about ads
  // counts as completed once an ad was watched, without being shown.
  tellMeta(GameEvents::AdGaveNothing());
  EXPECT_EQ(active(), "");
  EXPECT_FALSE(tutorials->IsTutorialCompleted(lesson));
  tellMeta(GameEvents::AdWatched());
  EXPECT_TRUE(tutorials->IsTutorialCompleted(lesson));
}

TEST_F(TutorialTest, TheFirstBubbleCostsNothing) {
  auto& items = contexts().game();
  // Both go to the same cell, and the bubble then follows the sunflower. This is how an item
  // inside a bubble is put together.
  const auto put = [&](const char* id) -> GameEntity& {
    GameEntity& item = items.CreateEntity(CMS::gameplay()->m_gameEntities->GetById(id));
    item.set<GridPositionComponent>(Vector2Int{3, 4});
    return item;
  };
  GameEntity& sunflower = put("sunflower");
  GameEntity& bubble = put("bubbles");
  bubble.set<FollowComponent>(&sunflower);
  bubble.set<ChargeTimerComponent>(boardNow(), TimeSpan());
  // Asks anew at every call, since the price depends on the lesson that is running. With no offer
  // at all, at() throws and the test fails.
  const auto price = [&] { return ItemActions::GetOffers(sunflower).at(0).price; };
  frame(10);
  const int32_t usual = price();
  EXPECT_GT(usual, 0);
  tutorials->RequestTutorial(
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")));
  // Other lessons may come up first. Up to five of them are cleared away until the one about
  // bubbles has its turn.
  for (int others = 0; others < 5 && active() != "bubbles"; ++others) {
    tutorials->ClearActiveTutorial();
    play(10);
  }
  ASSERT_EQ(active(), "bubbles");
  play(10);
  // While the lesson runs, bursting the bubble is free and the item is already selected. When it
  // is cleared, the usual price is back at once.
  EXPECT_EQ(price(), 0);
  EXPECT_TRUE(sunflower.has<SelectedComponent>());
  tutorials->ClearActiveTutorial();
  EXPECT_EQ(price(), usual);

  // Nobody waits for a lesson that can't be taught: there is no button here to burst the bubble.
  auto& lesson = dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles"));
  tutorials->RequestTutorial(lesson);
  play(20);
  ASSERT_EQ(active(), "bubbles");
  // 400 rounds are about 6.7 seconds. By then the lesson has given up on the button it can't find,
  // and a new request doesn't start it again.
  play(400);
  ASSERT_NE(active(), "bubbles");
  tutorials->ClearActiveTutorial();
  tutorials->RequestTutorial(lesson);
  EXPECT_FALSE(tutorials->isTeaching());
}

TEST_F(TutorialTest, NobodyHasToAcceptAGift) {
  const auto gift = make<TutorialObjectFreePurchase>();
  gift->m_key = "free";
  gift->m_purchaseId = TutorialFreePurchaseId::TimerSkip;
  const auto refill = make<TutorialObjectFreePurchase>();
  refill->m_key = "refill";
  refill->m_purchaseId = TutorialFreePurchaseId::Energy;
  const auto step = make<TutorialStep>();
  step->m_objects = {gift, refill};
  step->m_condition = {make<TutorialConditionActivate>()};
  // With Or, losing the listener can end the step as well as the activation can.
  step->m_conditionLogic = TutorialLogicType::Or;
  const auto& real = dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles"));
  const auto lesson = make<TutorialDefinition>();
  // The identifier of the real lesson is the one under which completion is recorded, so the check
  // for Game-BubbleItems further down applies to this one.
  lesson->m_identifier = real.m_identifier;
  lesson->m_steps = {step, real.m_steps.back()};
  tutorials->RequestTutorial(*lesson);
  play(60);
  ASSERT_TRUE(tutorials->IsFreePurchase(TutorialFreePurchaseId::TimerSkip));
  // The first loss comes soon after the step has begun and is ignored, even after 700 rounds. The
  // second one, made when the step has long been seen, ends the lesson.
  tutorials->activeTutorial()->LoseListener();
  play(700);
  ASSERT_TRUE(tutorials->isTeaching()) << "who taps on from before hasn't seen it yet";
  tutorials->activeTutorial()->LoseListener();
  play(60);
  EXPECT_FALSE(tutorials->isTeaching());
  EXPECT_TRUE(tutorials->IsTutorialCompleted(CmsId::parse("Game-BubbleItems"))) << "he isn't asked again";
  // The two gifts end differently: skipping the timer is free just during the lesson, while the
  // energy stays free until it is taken.
  EXPECT_FALSE(tutorials->IsFreePurchase(TutorialFreePurchaseId::TimerSkip));
  EXPECT_TRUE(tutorials->IsFreePurchase(TutorialFreePurchaseId::Energy)) << "it was promised";
}

// Builds lessons from small parts, for what the content may not contain. Each helper returns new
// objects, so a test can change a lesson or step without touching the definitions in the content.
class MadeUpLessonTest : public TutorialTest {
 protected:
  void makeManagers() override {
    TutorialTest::makeManagers();
    addBoardRewards(*rewards);
  }
  static Ref<TutorialDefinition> lesson(const Ref<TutorialStep>& step) {
    const auto made = make<TutorialDefinition>();
    // Borrowed from a real lesson, since a made-up one has no identifier of its own. Lessons made
    // here therefore share one.
    made->m_identifier =
        dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")).m_identifier;
    made->m_steps = {step};
    return made;
  }
  static Ref<LevelLayoutItem> item(const char* id) {
    const auto made = make<GameEntityLevelLayoutItem>();
    made->m_entity.setValue(CMS::gameplay()->m_gameEntities->GetById(id));
    return made;
  }
  // On any of the cells, where there are some.
  static Ref<TutorialStep> toTap(const char* id, const std::vector<Vector2Int>& cells = {}) {
    const auto object = make<TutorialObjectGameEntity>();
    object->m_key = "it";
    object->m_targetEntity = item(id);
    // Without cells the restriction is off, and the item may lie anywhere. With it on, an empty
    // list would leave no cell to choose.
    object->m_restrictTiles = !cells.empty();
    object->m_restrictedTiles = cells;
    const auto tapIt = make<TutorialCommandRestrictActivation>();
    tapIt->m_objectKey = "it";
    const auto step = make<TutorialStep>();
    step->m_objects = {object};
    step->m_commands = {tapIt};
    step->m_condition = {make<TutorialConditionActivate>()};
    return step;
  }
  // Lists the waiting items in the order of the queue, with a space after each, so the expected
  // text ends in a space too. The cast to a reference throws if anything else than items waits
  // there.
  static std::string queue() {
    std::string all;
    for (const auto& waiting : board().itemQueue()->GetAllItems()) {
      for (const auto& saved : dynamic_cast<GameEntityGameplayItemQueueItem&>(*waiting).gameEntityDto())
        all += GameEntityDtoUtil::FindGameEntityDefinition(saved.get())->id() + " ";
    }
    return all;
  }
};

// What lessons can do, whether one of ours does it or not.
TEST_F(MadeUpLessonTest, GivesWhatItNeeds) {
  setBalance(CurrencyId::Coins, 40);
  setBalance(CurrencyId::Gems, 40);
  const auto step = make<TutorialStep>();
  const auto coins = make<TutorialCommandEnsureCurrencyBalance>();
  coins->m_currency = CurrencyId::Coins;
  // The balance is raised to this amount, not by it: 40 coins become 100. The 40 gems are already
  // above their 30 and stay, and the gift of 5 makes them 45.
  coins->m_balance = 100;
  const auto gems = make<TutorialCommandEnsureCurrencyBalance>();
  gems->m_currency = CurrencyId::Gems;
  gems->m_balance = 30;
  const auto items = make<TutorialCommandAddToRewardQueue>();
  items->m_items = {item("herb"), item("tulip"), item("seedling")};
  const auto gift = make<TutorialCommandApplyReward>();
  gift->m_rewardToApply = make<RewardDefinition>();
  const auto reward = make<RewardItemGem>();
  reward->m_rewardAmount = 5;
  gift->m_rewardToApply->m_rewardItems = {reward};
  gift->m_showRewardUIFlow = false;
  const auto next = make<TutorialCommandTutorial>();
  next->m_nextTutorial.setValue(
      dynamic_cast<TutorialDefinition*>(CMS::content()->m_tutorials->GetById("firstMerge")));
  step->m_commands = {coins, gems, items, gift, next};
  const auto made = lesson(step);
  tutorials->RequestTutorial(*made);
  play(60);
  EXPECT_EQ(balance(CurrencyId::Coins), 100);
  EXPECT_EQ(balance(CurrencyId::Gems), 45);
  // The items come out in reverse: herb, tulip, seedling were added, and the seedling is now
  // first.
  EXPECT_EQ(queue(), "seedling tulip herb ");
  EXPECT_EQ(active(), "firstMerge");
}

TEST_F(MadeUpLessonTest, LeadsToNoLessonThatWasLearnt) {
  auto& learnt = dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("firstMerge"));
  tutorials->RequestTutorial(learnt);
  // Marked as completed while it is active. The next lesson then names it as its successor, which
  // has to be passed over, so nothing is active at the end.
  tutorials->SetTutorialCompleted(CmsId(*learnt.m_identifier.value()));
  const auto next = make<TutorialCommandTutorial>();
  next->m_nextTutorial.setValue(&learnt);
  const auto step = make<TutorialStep>();
  step->m_commands = {next};
  const auto made = lesson(step);
  tutorials->RequestTutorial(*made);
  play(60);
  EXPECT_EQ(active(), "");
}

// The first lets the player merge what he likes: a thing without a name is no part of it.
TEST_F(MadeUpLessonTest, EachStepRestrictsWhatItSays) {
  // Step one leaves merging open and waits for a merge. Step two, added below, lets just a herb be
  // tapped.
  const auto merge = make<TutorialStep>();
  merge->m_objects = {make<TutorialObjectFreePurchase>()};
  merge->m_commands = {make<TutorialCommandRestrictMerge>()};
  merge->m_condition = {make<TutorialConditionMerge>()};
  const auto made = lesson(merge);
  made->m_steps.push_back(toTap("herb"));
  tutorials->RequestTutorial(*made);
  play(60);
  drag(seedling, otherSeedling);
  play(120);
  ASSERT_EQ(nameAt(otherSeedling), "herb");
  // A tulip on the cell that the merge left empty. The second step is about a herb, so a press on
  // the tulip does nothing until the lesson is cleared.
  GameEntity& other = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("tulip"));
  other.set<GridPositionComponent>(seedling);
  play(10);
  press(seedling);
  play(10);
  EXPECT_FALSE(other.has<SelectedComponent>());
  tutorials->ClearActiveTutorial();
  press(seedling);
  play(10);
  EXPECT_TRUE(other.has<SelectedComponent>());
}

TEST_F(MadeUpLessonTest, WhoHasLostPatienceMayDoAsHeLikes) {
  const auto words = make<TutorialStep>();
  const auto longTime = make<TutorialConditionDelayTime>();
  // Far longer than the test plays, so the step can end just by losing the listener.
  longTime->m_delayTime = 1000;
  words->m_condition = {longTime};
  words->m_conditionLogic = TutorialLogicType::Or;
  const auto tap = toTap("seedling", {seedling});
  const auto made = lesson(words);
  made->m_steps.push_back(tap);
  tutorials->RequestTutorial(*made);
  play(60);
  tutorials->activeTutorial()->LoseListener();
  play(60);
  ASSERT_EQ(tutorials->activeTutorial()->step(), tap.get());
  // The second step names one seedling, but the other one is pressed and gets selected. Patience
  // lost in the first step also lifts the restrictions of the next.
  press(otherSeedling);
  play(10);
  EXPECT_TRUE(at(otherSeedling)->has<SelectedComponent>());
  tutorials->ClearActiveTutorial();
}

TEST_F(MadeUpLessonTest, WhatIsToBeTappedCanBeMergedAsWell) {
  const auto made = lesson(toTap("seedling", {seedling}));
  tutorials->RequestTutorial(*made);
  play(60);
  // Done with raw pointer events, because a press on a seedling can still turn out to be a tap or
  // a drag. The moves go 30, 60 and 100 percent of the way, with frames between them for the board
  // to notice.
  stage->pointerDown(0, place(seedling));
  play(2);
  for (const float way : {0.3f, 0.6f, 1.f}) {
    stage->pointerMove(0, place(seedling) + (place(otherSeedling) - place(seedling)) * way);
    play(2);
  }
  stage->pointerUp(0, place(otherSeedling));
  play(60);
  EXPECT_EQ(nameAt(otherSeedling), "herb");
  tutorials->ClearActiveTutorial();
}

TEST_F(MadeUpLessonTest, PointsAtWhatLiesFreeWhereItCan) {
  const std::vector<GameGridNode*> empty = handler()->gridGraph()->emptyNodes().nodes();
  // Three empty cells: one herb will lie open, one under a crate and one in a bubble.
  const Vector2Int open = empty[0]->position, inACrate = empty[1]->position, inABubble = empty[2]->position;
  const auto put = [](const char* id, Vector2Int cell) {
    GameEntity& item = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(id));
    item.set<GridPositionComponent>(cell);
    return &item;
  };
  put("herb", inACrate);
  put("crate", inACrate);
  put("herb", inABubble);
  put("bubbles", inABubble);
  const GameEntity* const free = put("herb", open);
  // Teaches a step on the given cells and tells whether it chose the open herb. The lesson is
  // cleared before the answer, so the next call starts afresh.
  const auto isFree = [&](const std::vector<Vector2Int>& cells) {
    const auto made = lesson(toTap("herb", cells));
    tutorials->RequestTutorial(*made);
    play(60);
    const GameEntity* const shown = tutorials->activeTutorial()->FindTutorialObject("it")->GetGameEntity();
    tutorials->ClearActiveTutorial();
    return shown == free;
  };
  // With no better cell to choose from, the herb under the crate is taken rather than none.
  EXPECT_FALSE(isFree({inACrate}));
  // Repeated in case the choice has some chance in it. If one of the three were picked blindly,
  // six hits in a row would come about once in 729 runs.
  for (int i = 0; i < 6; ++i) EXPECT_TRUE(isFree({inACrate, inABubble, open}));
}

TEST_F(MadeUpLessonTest, PutsAwayWhatNobodyWants) {
  const auto any = make<TutorialObjectAnyGameEntity>();
  any->m_key = "it";
  any->m_noGenerators = any->m_noConsumables = true;
  const auto step = make<TutorialStep>();
  step->m_objects = {any};
  step->m_condition = {make<TutorialConditionMerge>()};
  const auto made = lesson(step);
  // Clears what runs, teaches the lesson from its beginning and returns the item it picked, so two
  // calls can be compared.
  const auto shown = [&] {
    tutorials->ClearActiveTutorial();
    tutorials->RequestTutorial(*made);
    play(60);
    return tutorials->activeTutorial()->FindTutorialObject("it")->GetGameEntity();
  };
  GameEntity* const usual = shown();
  // Marks the item as the target of a goal. The lesson would have it merged away, so it must now
  // pick another.
  usual->set<GoalTargetComponent>();
  EXPECT_NE(shown(), usual);
  tutorials->ClearActiveTutorial();
}

TEST_F(MadeUpLessonTest, TellsAuthorsWhatItCannotDo) {
  const auto tiles = make<TutorialObjectGridTiles>();
  tiles->m_key = "sand";
  const auto items = make<TutorialCommandAddToRewardQueue>();
  // The herb can be given, the yarn can't be resolved here and has to be reported.
  items->m_items = {item("herb"), item("yarn")};
  const auto step = make<TutorialStep>();
  step->m_objects = {tiles};
  step->m_commands = {items};
  step->m_condition = {make<TutorialConditionSelect>()};
  // Messages from the time before this lesson would spoil the counts. Both errors are expected
  // exactly once, although 60 rounds are played.
  console.errors.clear();
  const auto made = lesson(step);
  tutorials->RequestTutorial(*made);
  play(60);
  const auto count = [this](const char* words) {
    return std::ranges::count_if(console.errors,
                                 [&](const std::string& error) { return error.find(words) != error.npos; });
  };
  EXPECT_EQ(count("there is no sand"), 1);
  EXPECT_EQ(count("could not resolve the liveop"), 1);
  tutorials->ClearActiveTutorial();
}

TEST_F(MadeUpLessonTest, GoesOnAlsoWhereNothingEverRests) {
  // One second for the first step, and for the second a time that isn't reached, so the lesson is
  // sure to stand there at the end.
  const auto glance = make<TutorialConditionDelayTime>(), rest = make<TutorialConditionDelayTime>();
  glance->m_delayTime = 1;
  rest->m_delayTime = 1000;
  const auto first = make<TutorialStep>(), second = make<TutorialStep>();
  first->m_condition = {glance};
  second->m_condition = {rest};
  const auto made = lesson(first);
  made->m_steps.push_back(second);
  tutorials->RequestTutorial(*made);
  play(60);
  (void)contexts().input().CreateEntity();
  // The input entity made above stays, so the board doesn't come to rest. The lesson must not wait
  // for that without end: within these seven seconds it has to reach the second step.
  play(420);
  ASSERT_TRUE(tutorials->activeTutorial());
  EXPECT_EQ(tutorials->activeTutorial()->step(), second.get());
  tutorials->ClearActiveTutorial();
}

TEST_F(MadeUpLessonTest, WaitsForWhatItIsAbout) {
  const auto twice = make<TutorialConditionRewardReceived>();
  // One herb is not enough: the condition is met by the second reward, which is why giveHerb is
  // called twice below.
  twice->m_activationCount = 2;
  const auto giveHerb = [this] {
    const auto reward = make<RewardItemGameEntity>();
    reward->m_items = {item("herb")};
    rewards->ApplyReward(ApplyRewardData({reward}));
  };
  // Pairs each condition with something that fulfils it: a press on a seedling, two rewards, or a
  // herb on every empty cell.
  const struct {
    Ref<TutorialCondition> condition;
    std::function<void()> happen;
  } moments[] = {
      {make<TutorialConditionSelect>(), [this] { press(seedling); }},
      {twice,
       [&] {
         giveHerb();
         giveHerb();
       }},
      {make<TutorialConditionBoardIsFull>(),
       [] {
         for (const GameGridNode* node : handler()->gridGraph()->emptyNodes().nodes()) {
           GameEntity& herb =
               contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("herb"));
           herb.set<GridPositionComponent>(node->position);
         }
       }},
  };
  for (const auto& [condition, happen] : moments) {
    // Names the condition in the message of a failed check, since the same lines run for all of
    // them.
    SCOPED_TRACE(condition->recordType().name);
    const auto step = make<TutorialStep>();
    step->m_condition = {condition};
    const auto made = lesson(step);
    tutorials->RequestTutorial(*made);
    play(60);
    // The condition must not be met by itself before the event, or the end of the lesson would
    // prove nothing.
    EXPECT_TRUE(tutorials->isTeaching());
    happen();
    play(20);
    // Another lesson may have begun by now, so it isn't enough to ask whether one is active. The
    // address of the definition tells whether it is still this one.
    EXPECT_FALSE(tutorials->activeTutorial() && &tutorials->activeTutorial()->definition() == made.get());
    tutorials->ClearActiveTutorial();
  }
}

}  // namespace
}  // namespace mirrowen
