/*
 * Plays scripted scenes from the game's content in the town and checks what is on screen and what
 * stays behind. A test starts a CutsceneRunner, lets time pass with seconds(), and answers through
 * the chat and the upgrade sheet much as a player would. Since starting a scene only sets its
 * loading going, nearly each step has to be followed by some frames before its result can be
 * checked. The fixture drives a town lifecycle state of its own along with the world, so that
 * updates of the story can be counted. The last tests run the same content in English and in
 * Japanese.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/CharacterDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/SkeletonAnimation.h"
#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/cutscenes/CutsceneObjects.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/cutscenes/CutsceneScreens.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/ScenePlace.h"
#include "meta/story/StoryProgressionNodes.h"
#include "support/TemporaryFolder.h"
#include "support/TownGame.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {
namespace {

// Scenes of the first day, in the real town.
class CutsceneTest : public TownGame {
 protected:
  using TownGame::TownGame;
  // ProgressionManager already exists when MetaGame makes its own managers, and the two others are
  // made after those.
  void makeManagers() override {
    add<ProgressionManager>();
    MetaGame::makeManagers();
    add<MapUpgradeManager>();
    add<ItemShopManager>();
  }
  // The screen is asked for before the base sets the game up and opened afterwards. The town is
  // enabled last, when its update task is initialised and the story is among its tasks, so no
  // update can miss the counter.
  void SetUp() override {
    withScreen();
    TownGame::SetUp();
    openScreen();
    updates = make<MetaUpdateTask>();
    updates->Initialise();
    town->AddTask(*story);
    town->Init();
    town->Enable();
  }
  // The town stops while the managers it works with are still there; the base takes those down
  // next.
  void TearDown() override {
    town->Disable();
    TownGame::TearDown();
  }
  // Returns as soon as the scene is activated, while it may still be loading, so callers let time
  // pass before they look for anything. There is no task state behind such a runner, hence tests
  // about coming back to a scene build theirs by hand. A row that isn't a CutsceneDefinition makes
  // the cast throw.
  Ref<CutsceneRunner> play(const char* id) {
    auto& row = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById(id));
    const auto runner = make<CutsceneRunner>(row, nullptr);
    runner->SetupDefaultHides();
    runner->Activate();
    return runner;
  }
  // Runs 60 steps for a second, each an update of the town followed by one frame of the world.
  // Parts of a step are dropped: 0.25f gives 15 steps, and less than a sixtieth of a second gives
  // none.
  void seconds(float time) {
    for (int i = 0; i < int(time * 60); ++i) {
      town->Update();
      frames(1);
    }
  }
  // Reads every line of the chat that is on.
  void listen() {
    auto* const chat = world->root().findBelow<ChatDisplay>();
    // A failed assertion leaves only this function; the test that called it goes on.
    ASSERT_TRUE(chat);
    // Each tap has half a second to bring its line. The limit of 20 taps, ten seconds in all,
    // keeps a chat that never offers its button from hanging the test.
    for (int i = 0; i < 20 && !chat->m_finishChatButton->activeSelf(); ++i) {
      chat->pointerClick({});
      seconds(0.5f);
    }
    chat->OnChatCompleteButtonClick();
    seconds(1);
  }
  // Null while there is no sheet. One that is found may still be hidden, which is why some callers
  // ask isShown() as well.
  MapUpgradeDisplay* sheet() const { return world->root().findBelow<MapUpgradeDisplay>(); }

  // Counts the updates that reach the town's tasks, which shows whether the story runs or is held
  // up.
  struct Story final : IModuleTask, IMetaUpdateTask {
    void Update() override { ++frames; }
    int frames = 0;
  };
  const Ref<Story> story = make<Story>();
  Ref<MetaUpdateTask> updates;
  const Ref<MetaUpdateLifecycleState> town = make<MetaUpdateLifecycleState>();
};

TEST_F(CutsceneTest, LetsThePlayerDecideWhatIsBuilt) {
  // This scene has a talk, then a choice, then a second talk, so listen() is needed on both sides
  // of the sheet.
  const auto runner = play("flowerStall");
  seconds(2);
  listen();
  seconds(2);
  ASSERT_TRUE(sheet());
  // The open sheet holds the scene: without an answer it doesn't end, and both characters stay in
  // view.
  EXPECT_FALSE(runner->IsCompleted());
  EXPECT_EQ(runner->activeCharacters.size(), 2u);
  for (const auto& character : runner->activeCharacters) EXPECT_TRUE(character->isShown());
  sheet()->SelectByUIIndex(1);
  sheet()->OnClickConfirm();
  seconds(2);
  listen();
  EXPECT_TRUE(runner->IsCompleted());
  // The picture belongs to the option picked above, so this also proves that the choice reached
  // the map.
  EXPECT_TRUE(picture().isShown("quickParasol"));
}

// Or a lesson would begin meanwhile.
TEST_F(CutsceneTest, ASceneHasThePlayersAttentionWhileItLoads) {
  const auto& scenes = Injection::Need<MetaUpdateExecutor>();
  auto runner = play("flowerStall");
  // Makes sure that the test meets the scene while it loads; with a loaded one, the checks below
  // would prove nothing about that time.
  ASSERT_FALSE(runner->isLoaded());
  EXPECT_TRUE(scenes.hasExecutors());
  // The town is left.
  runner->Abort();
  EXPECT_FALSE(scenes.hasExecutors());
  // Whatever was still loading gets two seconds to arrive. It must neither claim the player's
  // attention again nor open its chat.
  seconds(2);
  EXPECT_FALSE(scenes.hasExecutors());
  EXPECT_FALSE(world->root().findBelow<ChatDisplay>());
}

// An event may have something to say first.
TEST_F(CutsceneTest, TheScreenIsClearWhereASceneLeadsToNoBoard) {
  auto& scene = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById("windAndBell"));
  const auto step = make<CutsceneQueueItem>(scene, nullptr, true);
  step->Start();
  // The overlay may take a while to appear, so it is looked for in each round and skipped whenever
  // it is there. The step has at most 30 seconds to end.
  for (int i = 0; i < 60 && step->isRunning(); ++i) {
    if (auto* overlay = world->root().findBelow<CutsceneOverlay>()) overlay->OnClickSkip();
    seconds(0.5f);
  }
  EXPECT_FALSE(step->isRunning());
  seconds(2);
  const auto* fade = world->root().findBelow<CutsceneFade>();
  // Both having no fade at all and having a hidden one count as a clear screen.
  EXPECT_FALSE(fade && fade->isShown());
}

TEST_F(CutsceneTest, WhoeverTalksIsThereAsTheTalkBegins) {
  Injection::Need<MapCustomerManager>().isTownWatched = true;
  const auto runner = play("flowerStall");
  // Looks every six frames, so that the checks follow close upon the start of the talk. With
  // longer waits, somebody who arrives late would go unnoticed.
  for (int i = 0; i < 30 && !world->root().findBelow<ChatDisplay>(); ++i) seconds(0.1f);
  ASSERT_EQ(runner->activeCharacters.size(), 2u);
  for (const auto& character : runner->activeCharacters) {
    ASSERT_TRUE(character->isLoadedAndVisible());
    // Being visible isn't enough: the character must stand at its place in the scene already, not
    // on the way there.
    EXPECT_EQ(character->characterController()->place(), character->position());
  }
  // A second later the animation must still be on, and not just for the moment of arrival.
  seconds(1);
  for (const auto& character : runner->activeCharacters) {
    const auto& animator = character->characterController()->m_characterAnimator;
    EXPECT_TRUE(animator->m_skeletonAnimation->enabled()) << "nobody talks like a statue";
  }
}

TEST_F(CutsceneTest, WhoeverLeavesInTheMiddleGoesOnThere) {
  const TemporaryFolder folder;
  // The test works with preferences in a folder of its own, so that nothing kept by another test
  // can decide where the scene begins.
  Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
  auto& node = dynamic_cast<IGoalChildNode&>(
      *Injection::Need<ProgressionManager>().storyProgressionPath()->path().currentNode());
  auto& row = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById("flowerStall"));
  // Unlike play(), this gives the runner a task state, which ties the scene to a node of the
  // story. The two seconds let it load and show its first step.
  const auto begin = [&](const Ref<ProgressionTaskState>& task) {
    const auto runner = make<CutsceneRunner>(row, task.get());
    runner->SetupDefaultHides();
    runner->Activate();
    seconds(2);
    return runner;
  };
  Ref<CutsceneRunner> runner = begin(make<ProgressionTaskState>(node));
  listen();
  seconds(2);
  sheet()->SelectByUIIndex(1);
  sheet()->OnClickConfirm();
  seconds(2);
  // The second talk opens with one line and this tap adds another. Those two lines are what the
  // return has to show again.
  world->root().findBelow<ChatDisplay>()->pointerClick({});
  seconds(1);
  runner->Abort();
  seconds(1);
  // The place is kept for one node; the next node on the path must not inherit it.
  EXPECT_FALSE(ScenePlace::Find(dynamic_cast<IGoalChildNode&>(*node.nextInPath))) << "that is another scene";
  // Takes the built option off the map, so that the picture checked below can only come from the
  // scene being taken up again.
  ShowUpgradeOption(*runner->upgradeRunner->upgrade(), -1, false);

  // A new task state and a new runner for the same node: neither carries anything over from the
  // first visit, so the place must come from what was kept outside them.
  const auto task = make<ProgressionTaskState>(node);
  runner = begin(task);
  EXPECT_FALSE(sheet() && sheet()->isShown());
  EXPECT_TRUE(picture().isShown("quickParasol"));
  EXPECT_EQ(world->root().findBelow<ChatDisplay>()->object().findAllBelow<ChatNodeInstance>().size(), 2u);
  listen();
  EXPECT_TRUE(runner->IsCompleted());
  // Nobody chose anything on this visit, yet the new task state knows the option confirmed on the
  // first one.
  EXPECT_EQ(task->chosenOption(*runner->upgradeRunner->upgrade()), 1);

  // Steps count from zero, so their number is one past the last: with 5 steps, 0 to 4 exist and
  // this sets 5. Taken at its word, such a place would end the scene before anything is shown.
  task->SetPlace(int32_t(row.m_template.value()->m_steps.size()));
  runner = begin(make<ProgressionTaskState>(node));
  EXPECT_FALSE(runner->IsCompleted()) << "newer content has fewer steps: it begins anew";
  runner->Abort();
}

TEST_F(CutsceneTest, WhoeverLeavesOnAnEveningFindsItAgain) {
  const TemporaryFolder folder;
  Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences.json"));
  auto& node = dynamic_cast<IGoalChildNode&>(
      *Injection::Need<ProgressionManager>().storyProgressionPath()->path().currentNode());
  // The decorations carry a component that closes them with the scene, so finding one such
  // component below the root is enough.
  const auto isDecorated = [this] {
    return world->root().findBelow<CutsceneObjectCloseAfterCutsceneFinishes>() != nullptr;
  };
  struct {
    const char *scene, *evening;
    bool isFeast;
  } const evenings[] = {{"cantSleep", "dusk", false}, {"motherArrives", "festiveEvening", true}};
  for (const auto& [scene, evening, isFeast] : evenings) {
    auto& row = dynamic_cast<CutsceneDefinition&>(*CMS::content()->m_cutscenes->GetById(scene));
    // The second round has a new runner and a new task state on the same node. It must reach the
    // talk with the same evening around it, wherever the first round was left.
    for (const char* when : {"as it begins", "again"}) {
      const auto runner = make<CutsceneRunner>(row, make<ProgressionTaskState>(node).get());
      runner->Activate();
      // Waits for the talk in whole seconds, for 20 at most, as an evening may take some time to
      // fall.
      for (int i = 0; i < 20 && !world->root().findBelow<ChatDisplay>(); ++i) seconds(1);
      EXPECT_TRUE(world->root().findBelow<ChatDisplay>()) << scene << " " << when;
      EXPECT_TRUE(picture().isShown(evening)) << scene << " " << when;
      EXPECT_EQ(isDecorated(), isFeast) << scene << " " << when;
      runner->Abort();
      seconds(1);
      EXPECT_FALSE(isDecorated()) << scene << " " << when;
      // Aborting removes the decorations, but the evening is hidden here by hand. Otherwise the
      // next round could pass with the picture left over from this one.
      picture().setShown(evening, false);
    }
    // Both scenes are played on the same node, so the place kept for the first would be found by
    // the second.
    ScenePlace::Forget();
  }
}

TEST_F(CutsceneTest, WhoSpeaksOfWhatWasBuiltFarAwayIsSeen) {
  for (const char* scene : {"millCap", "minaSail"}) {
    const auto runner = play(scene);
    seconds(3);
    listen();
    seconds(2);
    ASSERT_TRUE(sheet()) << scene;
    sheet()->SelectByUIIndex(1);
    sheet()->OnClickConfirm();
    // Leaves time for the camera to move and for the next talk to open before the view is
    // measured.
    seconds(4);
    // The lines cover the lower half.
    Rect seen = Injection::Need<MapCamera>().visibleArea();
    // The height is halved first and the new height is then added to y: from y 0 and height 100
    // come y 50 and height 50, the upper half.
    seen.y += seen.height /= 2;
    for (const auto& character : runner->activeCharacters)
      EXPECT_TRUE(seen.contains(MapProjection::ToCanvas(character->position()))) << scene;
    listen();
    // Stops here on a failure, since the next scene would otherwise start on top of an unfinished
    // one.
    ASSERT_TRUE(runner->IsCompleted()) << scene;
  }
}

TEST_F(CutsceneTest, ASkipStopsWhereThePlayerHasToDecide) {
  const auto runner = play("flowerStall");
  seconds(0.5f);
  runner->Skip();
  seconds(1);
  ASSERT_TRUE(sheet());
  // With the sheet open, a second skip does go past the decision and ends the scene in the same
  // call.
  runner->Skip();
  EXPECT_TRUE(runner->IsCompleted());

  const auto naming = play("catHouse");
  // Three skips, each with a second to take effect, must not get past the question for a name,
  // unlike the sheet above, where the second one did.
  for (int i = 0; i < 3; ++i) {
    seconds(1);
    naming->Skip();
  }
  EXPECT_FALSE(naming->IsCompleted()) << "somebody still has no name";
  naming->Abort();
}

TEST_F(CutsceneTest, WhatCantBeShownHoldsNobodyUp) {
  // Has to happen before the scene starts, so that it finds no chat to show.
  CMS::settings()->m_metaModule->m_chatDisplay = nullptr;
  const auto runner = play("closingTime");
  seconds(3);
  // The clock jumps by nine seconds at once; the frames after it let the scene notice and go on.
  clock->advance(TimeSpan::fromSeconds(9));
  seconds(5);
  EXPECT_TRUE(runner->IsCompleted());
}

TEST_F(CutsceneTest, WhoSwipesOverTheTownMissesNoLine) {
  const auto runner = play("closingTime");
  seconds(3);
  const auto* chat = world->root().findBelow<ChatDisplay>();
  ASSERT_TRUE(chat);
  const auto lines = [chat] { return chat->object().findAllBelow<ChatNodeInstance>().size(); };
  const Rect screen = UILayerUtil::CalculateScreenRect(chat->object());
  // Presses in the middle of the chat, at nine tenths of its height, and lets go at a distance
  // given in chat widths. With a width of 1000, 0.3 releases 300 to the side and 0 on the same
  // spot, which is a tap.
  const auto end = [&](float way) {
    const Vector2 from{screen.x + screen.width / 2, screen.y + screen.height * 0.9f};
    stage->pointerDown(0, from);
    stage->pointerUp(0, {from.x + way * screen.width, from.y});
    seconds(1);
    return lines();
  };
  const size_t before = lines();
  // The swipe goes first: as it adds nothing, the count taken before it also holds for the tap.
  EXPECT_EQ(end(0.3f), before);
  EXPECT_EQ(end(0), before + 1);
}

TEST_F(CutsceneTest, WhoHasGoneBackInATalkIsLedToItsNewestLineFirst) {
  const Ref<const ChatDefinition> chat(CMS::content()->m_chats->GetById("D002-windAndBell"));
  tellMeta(ChatRequestedEvent{{}, chat, {}, {}});
  seconds(1);
  auto* const display = world->root().findBelow<ChatDisplay>();
  ASSERT_TRUE(display);
  const auto linesAfterTap = [&] {
    display->pointerClick({});
    seconds(0.5f);
    return display->object().findAllBelow<ChatNodeInstance>().size();
  };
  // One line is there from the start and three taps add three, so four lines stand before the
  // player scrolls back.
  for (int i = 0; i < 3; ++i) linesAfterTap();
  display->m_scrollView->setNormalizedPosition({0, 1});
  // The first tap only leads back to the newest line, so the count stays at four; the second one
  // adds the fifth.
  EXPECT_EQ(linesAfterTap(), 4u);
  EXPECT_EQ(linesAfterTap(), 5u);
}

TEST_F(CutsceneTest, TheBackKeySkipsAlsoATalk) {
  const auto runner = play("closingTime");
  seconds(2);
  ASSERT_TRUE(world->root().findBelow<ChatDisplay>());
  stage->back.raise();
  EXPECT_FALSE(runner->IsCompleted()) << "the first only asks";
  stage->back.raise();
  seconds(1);
  EXPECT_TRUE(runner->IsCompleted());
}

TEST_F(CutsceneTest, OpensAnAreaAlsoWhenSkipped) {
  const auto runner = play("sweptQuay");
  seconds(0.2f);
  runner->Skip();
  // No frame passes after the skip, so the scene must end, open its area and release the player's
  // attention within that call.
  EXPECT_TRUE(runner->IsCompleted());
  EXPECT_FALSE(area("quay").isLocked());
  EXPECT_FALSE(Injection::Get<MetaUpdateExecutor>()->hasExecutors());
}

TEST_F(CutsceneTest, TheStoryWaitsWhileAChatPlaysByItself) {
  int loaded = 0, completed = 0;
  const Ref<const ChatDefinition> chat(CMS::content()->m_chats->GetById("D001-stallPlans"));
  Injection::Get<EventDispatcher>(InjectionContext::Meta)
      ->Dispatch(ChatRequestedEvent{{}, chat, [&] { ++loaded; }, [&] { ++completed; }});
  seconds(1);
  // Taken while the chat is open. About 60 updates of the town have run by now, but fewer than
  // three may have reached the story.
  const int before = story->frames;
  listen();
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(completed, 1);
  // Together with the second at the end of listen(), the story has had about 90 updates since the
  // chat closed; more than 20 must have arrived.
  seconds(0.5f);
  EXPECT_LT(before, 3);
  EXPECT_GT(story->frames, before + 20);
}

// A feeling that a face doesn't know would go unseen.
TEST_F(CutsceneTest, WhoSpeaksCanLookAsTheyFeel) {
  // Keeps the names of each speaker's animator states, so that a portrait is loaded once and not
  // for each line.
  std::map<const CharacterDefinition*, std::set<std::string>> looks;
  for (const auto& chat : CMS::content()->m_chats->rows()) {
    for (const Ref<ChatNode>& node : dynamic_cast<const ChatDefinition&>(*chat).m_nodes) {
      const auto* const line = dynamic_cast<const ChatNodeText*>(node.get());
      if (!line) continue;
      const CharacterDefinition* const speaker = line->m_character.value();
      if (!looks.contains(speaker)) {
        const Ref<Object> face =
            Injection::Need<Assets>().loadNow(assetGuid(speaker->m_portrait->m_template));
        // The feelings a face knows are the states of its animator, and those can be read once the
        // portrait is instantiated.
        SceneObject& shown = dynamic_cast<const Template&>(*face).instantiate(world->root());
        for (const AnimatorState& state : shown.find<Animator>()->m_states)
          looks[speaker].insert(state.m_name);
      }
      EXPECT_TRUE(looks[speaker].contains(line->m_emotionString))
          << chat->id() << ": " << line->m_text.GetKeyText() << " (" << line->m_emotionString << ")";
    }
  }
}

TEST_F(CutsceneTest, OnlyWhoSpeaksNowBlinksAndMovesTheMouth) {
  const Ref<const ChatDefinition> chat(CMS::content()->m_chats->GetById("D002-windAndBell"));
  tellMeta(ChatRequestedEvent{{}, chat, {}, {}});
  seconds(1);
  auto* const display = world->root().findBelow<ChatDisplay>();
  ASSERT_TRUE(display);
  for (int i = 0; i < 4; ++i) {
    display->pointerClick({});
    seconds(0.5f);
  }
  // Counts the animators on objects of one name that are in one state now; each match adds one to
  // the sum.
  const auto count = [display](const char* part, const char* state) {
    int found = 0;
    for (const Animator* animator : display->object().findAllBelow<Animator>())
      found += animator->object().name == part && animator->state()->m_name == state;
    return found;
  };
  const int faces = count("awake", "Blinking") + count("awake", "Still");
  // With a single face, the checks that the others keep still would pass without proving anything.
  EXPECT_GT(faces, 1);
  EXPECT_EQ(count("awake", "Blinking"), 1);
  EXPECT_EQ(count("speech", "Silent"), faces - 1);
  // The chat stays open, but once the line has been spoken the last mouth has to rest as well.
  seconds(4);
  EXPECT_EQ(count("speech", "Silent"), faces) << "all is said";
}

// Also for a player in a hurry.
TEST_F(CutsceneTest, AllOfThemEnd) {
  for (const auto& row : CMS::content()->m_cutscenes->rows()) {
    // The table also holds rows of other kinds, which can't be played by a runner.
    if (!dynamic_cast<const CutsceneDefinition*>(row.get())) continue;
    const auto runner = play(row->id().c_str());
    for (int i = 0; i < 60 && !runner->IsCompleted(); ++i) {
      seconds(0.2f);
      if (sheet() && sheet()->isShown()) {
        sheet()->SelectByUIIndex(1);
        sheet()->OnClickConfirm();
      } else if (i > 2) {
        // Skips from the fourth round on, 0.8 seconds after the start, and again in each round
        // without a sheet, because one skip may only lead to the next decision.
        runner->Skip();
      }
    }
    EXPECT_TRUE(runner->IsCompleted()) << row->id();
  }
}

class CutsceneInLanguageTest : public CutsceneTest, public testing::WithParamInterface<const char*> {
 protected:
  // English is handed to the base as an empty string, other languages by their name. The
  // comparison is with a std::string, so it compares letters and not pointers. The texts are
  // chosen here, before SetUp opens the screen.
  CutsceneInLanguageTest() : CutsceneTest(GetParam() == std::string("en") ? "" : GetParam()) {
    Loc::Initialise(LocalizationSettings::load(assetPath("languages.json")), GetParam());
  }
  // The chosen language is shared by the whole program, so it is given back before the next test
  // picks its own.
  ~CutsceneInLanguageTest() override { Loc::Dispose(); }

  // A step of somebody who reads everything, and writes what is asked for.
  void readOn() {
    auto* const chat = world->root().findBelow<ChatDisplay>();
    // Does one thing per call, and the sheet comes first, as a chat may still exist behind it.
    // Callers repeat this with time in between until the scene ends.
    if (sheet() && sheet()->isShown()) {
      sheet()->SelectByUIIndex(1);
      sheet()->OnClickConfirm();
    } else if (chat && chat->m_finishChatButton->activeSelf()) {
      chat->OnChatCompleteButtonClick();
    } else if (chat) {
      // An open question is answered before the tap, since the talk can't go on without a name.
      for (ChatNodeInputInstance* question : chat->object().findAllBelow<ChatNodeInputInstance>()) {
        question->m_inputField->setText("Minka");
        question->OnButtonClicked();
      }
      chat->pointerClick({});
    }
  }
};
INSTANTIATE_TEST_SUITE_P(, CutsceneInLanguageTest, testing::Values("en", "ja"));

TEST_P(CutsceneInLanguageTest, AllOfThemPlayThrough) {
  for (const auto& row : CMS::content()->m_cutscenes->rows()) {
    if (!dynamic_cast<const CutsceneDefinition*>(row.get())) continue;
    const auto runner = play(row->id().c_str());
    // 300 rounds of a quarter of a second give each scene 75 seconds, as here every line is read
    // and none skipped.
    for (int i = 0; i < 300 && !runner->IsCompleted(); ++i) {
      seconds(0.25f);
      readOn();
    }
    ASSERT_TRUE(runner->IsCompleted()) << row->id();
  }
  // The name typed into the chat has to arrive where texts replace their placeholders.
  EXPECT_EQ(player->ApplyStringReplacements("[CAT]"), "Minka");
}

// Longer texts get smaller letters, and leave room beside them.
TEST_P(CutsceneInLanguageTest, WhatLessonsSayFitsIntoItsBubble) {
  const Ref<Object> look = Injection::Need<Assets>().loadNow(guidOfPath("templates/TutorialSpeechBubble"));
  SceneObject& bubble =
      dynamic_cast<Template&>(*look).instantiate(Injection::Need<OstrelUIController>().object());
  const auto labels = bubble.findAllBelow<Label>(Inactive::Include);
  // The label for the words is told from others in the bubble by having a maximum width.
  const auto words = std::ranges::find_if(labels, [](const Label* label) { return label->m_maxWidth > 0; });
  ASSERT_NE(words, labels.end());
  int texts = 0;
  for (const auto& row : CMS::localisation()->m_locTexts->rows()) {
    if (!row->id().starts_with("tutorial-")) continue;
    (*words)->m_text = Loc::GetTranslationById(row->id());
    // The size of the bubble follows its text, so without a new layout the room measured would be
    // that of the former text.
    needRect(bubble).layOutNow();
    const Vector2 room = needRect((*words)->object()).size();
    // Compares the height the text needs at this width with the height it got, and allows 2 units
    // more: in a room of 100, 102 still fits.
    EXPECT_LE((*words)->heights(room.x).preferred, room.y + 2) << row->id();
    ++texts;
  }
  // Fails if no id has the prefix, as the loop would then pass without measuring a single text.
  EXPECT_GT(texts, 0);
}

}  // namespace
}  // namespace mirrowen
