/*
 * Teaches lessons put together by hand in the running game, and checks what the player would see
 * of them: camera, HUD, darkening, pointers and scrolled lists. The tests share one course: go
 * back from the board, build objects, commands and conditions into steps, request the lesson from
 * the TutorialManager and let frames pass. Commands find their objects by key, so the key in a
 * command has to match that of an object in its step. How long a step lasts is set by a delay
 * condition, and the frame counts are chosen to fall before or after its end.
 */
#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialObjects.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "engine/Hash.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Drawing.h"
#include "engine/canvas/ScrollView.h"
#include "meta/hud/MetaHudController.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/map/MapCamera.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialState.h"
#include "store/IBank.h"
#include "store/screens/MainBankPopup.h"
#include "support/ConsoleRecorder.h"
#include "support/RunningGame.h"
#include "ui/highlight/MoravelUIHighlightController.h"

namespace mirrowen {
namespace {

using TownLessonTest = GameWithoutLessons;

// No lesson of ours does so yet.
TEST_F(TownLessonTest, ALessonLeadsToAPlaceInTown) {
  back();
  const auto place = make<TutorialObjectMapUpgrade>();
  place->m_key = "place";
  for (MapUpgradeDefinition& upgrade : *CMS::map()->m_mapUpgrades) {
    // Takes the first upgrade that has colliders: once a value is set, the first check fails for
    // the rest.
    if (!place->m_upgrade.value() && !upgrade.m_colliderList.empty()) place->m_upgrade.setValue(&upgrade);
  }
  const auto look = make<TutorialCommandLookAtObject>();
  look->m_objectKey = place->m_key;
  look->m_distance = 8;
  const auto wait = make<TutorialConditionDelayTime>();
  // Has to outlast the first 90 frames, in which the camera moves and the HUD goes, and to end
  // within the 90 after them.
  wait->m_delayTime = 1.5f;
  const auto step = make<TutorialStep>();
  step->m_objects = {place};
  step->m_commands = {look, make<TutorialCommandSetHudShown>()};
  step->m_condition = {wait};
  const auto lesson = make<TutorialDefinition>();
  // A made-up lesson has no identifier of its own, so it borrows that of one from the content.
  lesson->m_identifier =
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")).m_identifier;
  lesson->m_steps = {step};

  auto& tutorials = Injection::Need<TutorialManager>();
  const auto& camera = Injection::Need<MapCamera>();
  const auto& hud = Injection::Need<MetaHudController>();
  ASSERT_TRUE(hud.isShown());
  // Makes sure that the camera is not already near the distance of 8 which the lesson asks for.
  // Otherwise the check below would prove nothing.
  EXPECT_GT(camera.distance(), 9);
  tutorials.RequestTutorial(*lesson);
  frames(90);
  EXPECT_TRUE(tutorials.isTeaching());
  EXPECT_FALSE(hud.isShown());
  EXPECT_NEAR(camera.distance(), 8, 0.1);
  const ITutorialObjectHandler* shown = tutorials.activeTutorial()->FindTutorialObject("place");
  // Fingers and light point there.
  const Rect area = shown->GetScreenArea();
  // The centre of the place must lie in the middle half of the screen. On a stage of 1000 by 600
  // that is from 250 to 750 across and from 150 to 450 down.
  const Vector2 screen = app.stage().size(), middle{area.x + area.width / 2, area.y + area.height / 2};
  EXPECT_TRUE((Rect{screen.x / 4, screen.y / 4, screen.x / 2, screen.y / 2}.contains(middle)));
  frames(90);
  EXPECT_FALSE(tutorials.isTeaching());
  // No command shows the HUD again, so the end of the lesson has to undo what the step did.
  EXPECT_TRUE(hud.isShown());
}

TEST_F(TownLessonTest, WhatIsDarkenedBeyondItsStepIsSeenAgainAfterTheLesson) {
  back();
  const auto button = make<TutorialObjectUI>();
  button->m_key = "button";
  button->m_uiLayer = TutorialUILayer::DefaultHUD;
  button->m_elementPath = "toBoard";
  const auto mask = make<TutorialCommandMask>();
  mask->m_objectKey = button->m_key;
  // Keeps the darkening when the first step ends. The second step has no mask of its own, so what
  // is seen there comes from the first, and the end of the lesson has to remove it.
  mask->m_persistBeyondStep = true;
  const auto lesson = make<TutorialDefinition>();
  lesson->m_identifier =
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")).m_identifier;
  // The first step is over within the 90 frames that follow the request, while the second still
  // runs then and ends in the 120 after that.
  for (const float seconds : {0.1f, 1.5f}) {
    const auto wait = make<TutorialConditionDelayTime>();
    wait->m_delayTime = seconds;
    lesson->m_steps.push_back(make<TutorialStep>());
    lesson->m_steps.back()->m_condition = {wait};
  }
  lesson->m_steps[0]->m_objects = {button};
  lesson->m_steps[0]->m_commands = {mask};
  auto& tutorials = Injection::Need<TutorialManager>();
  const BaseHighlight& shade = MoravelUIHighlightController::Current()->highlightInstance();
  tutorials.RequestTutorial(*lesson);
  frames(90);
  // Asserted first, because a shade that is shown during the first step would say nothing about
  // persisting.
  ASSERT_EQ(tutorials.activeTutorial()->step(), lesson->m_steps[1].get());
  EXPECT_TRUE(shade.isShown());
  frames(120);
  EXPECT_FALSE(tutorials.isTeaching());
  EXPECT_FALSE(shade.isShown());
}

TEST_F(TownLessonTest, AHandIsSeenOnAPopupAboveAnother) {
  back();
  // Two popups are opened, with time for each to appear. The hand has to show on the upper one,
  // the inbox.
  Injection::Need<MoravelUIPopupController>().ShowPopup(guidOfPath("templates/MetaSettingsPopup"));
  frames(60);
  InboxPopup::ShowPopup();
  frames(60);
  const auto cross = make<TutorialObjectUI>();
  cross->m_key = "cross";
  cross->m_uiLayer = TutorialUILayer::Popups;
  cross->m_rootName = "InboxPopup";
  cross->m_elementPath = "close";
  // A real lesson lends the template of its hand, so that the test needs no asset of its own. If
  // its first step had several arrows, the last would be taken.
  const auto& known = dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("swapTable"));
  const auto hand = make<TutorialCommandShowArrow>();
  for (const Ref<TutorialCommand>& command : known.m_steps[0]->m_commands) {
    if (const auto* arrow = dynamic_cast<TutorialCommandShowArrow*>(command.get()))
      hand->m_template = arrow->m_template;
  }
  hand->m_objectKey = cross->m_key;
  const auto wait = make<TutorialConditionDelayTime>();
  wait->m_delayTime = 10;
  const auto step = make<TutorialStep>();
  step->m_objects = {cross};
  step->m_commands = {hand};
  step->m_condition = {wait};
  const auto lesson = make<TutorialDefinition>();
  lesson->m_identifier = known.m_identifier;
  // Both popups stay open during the lesson, so it must not insist on there being none.
  lesson->m_requireNoPopups = false;
  lesson->m_steps = {step};
  auto& tutorials = Injection::Need<TutorialManager>();
  tutorials.RequestTutorial(*lesson);
  frames(90);
  ASSERT_TRUE(tutorials.isTeaching());
  // The hand's parent has to be wholly opaque. With an alpha of 0 the hand would be there, but
  // nobody would see it.
  const SceneObject* shown = tutorials.activeTutorial()->MakePointer(hand->m_template, false);
  EXPECT_EQ(shown->parent()->find<CanvasGroup>()->m_alpha, 1);
}

TEST_F(TownLessonTest, AGestureToNothingIsToldOnceItCouldHaveCome) {
  back();
  // Replaces the look of the tutorial display in the settings. It has to be set before the lesson
  // is requested; the check on the Drawing below relies on it.
  const auto look = make<VeskAssetReferenceWrapper>();
  look->m_AssetGUID = guidOfPath("templates/frames/Rays").toString();
  CMS::settings()->m_metaModule->m_tutorialDisplay = look;
  const auto button = [](const char* key, const char* path) {
    const auto made = make<TutorialObjectUI>();
    made->m_key = key;
    made->m_uiLayer = TutorialUILayer::DefaultHUD;
    made->m_elementPath = path;
    return made;
  };
  const auto gesture = make<TutorialCommandAnimateAcrossGridTiles>();
  gesture->m_startObjectKey = "button";
  gesture->m_endObjectKey = "nothing";
  const auto wait = make<TutorialConditionDelayTime>();
  wait->m_delayTime = 10;
  const auto step = make<TutorialStep>();
  // Nothing can be found at the path "nowhere", so the gesture has a start but no end.
  step->m_objects = {button("button", "toBoard"), button("nothing", "nowhere")};
  step->m_commands = {gesture};
  step->m_condition = {wait};
  const auto lesson = make<TutorialDefinition>();
  lesson->m_identifier =
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")).m_identifier;
  lesson->m_steps = {step};
  ConsoleRecorder console;
  Injection::Need<TutorialManager>().RequestTutorial(*lesson);
  // After 230 frames nothing is reported, since the missing object might still appear. After 240
  // more there is exactly one error: the wait runs out somewhere between, and the report isn't
  // repeated with the frames. The step's delay has to outlast both runs.
  frames(230);
  EXPECT_EQ(console.errors.size(), 0u);
  TutorialState& running = *Injection::Need<TutorialManager>().activeTutorial();
  EXPECT_TRUE(running.MakePointer(look, false)->parent()->find<Drawing>())
      << "it stands on what content says";
  frames(240);
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_NE(console.errors[0].find("path to nothing object"), std::string::npos);
}

TEST_F(TownLessonTest, AListGoesAsFarAsALessonSays) {
  back();
  Injection::Need<IBank>().ShowBank();
  frames(60);
  const auto ui = [](const char* key, const char* path) {
    const auto made = make<TutorialObjectUI>();
    made->m_key = key;
    made->m_uiLayer = TutorialUILayer::Popups;
    made->m_rootName = "MainBankPopup";
    made->m_elementPath = path;
    return made;
  };
  auto& list = *app.world().root().findBelow<MainBankPopup>()->object().findBelow<ScrollView>();
  // An entry 3000 high makes the content longer than the part that is seen. Without it there would
  // be nothing to scroll, and no position to compare.
  needRect(list.m_content->object().createChild("entry")).m_sizeDelta = {500, 3000};
  const auto scroll = make<TutorialCommandSetScrollPosition>();
  scroll->m_objectKey = "popup";
  scroll->m_normalizedPosition = 0.3f;
  const auto wait = make<TutorialConditionDelayTime>();
  wait->m_delayTime = 0.5f;
  const auto step = make<TutorialStep>();
  step->m_objects = {ui("popup", ""), ui("entry", "page/view/content/entry")};
  step->m_commands = {scroll};
  step->m_condition = {wait};
  const auto lesson = make<TutorialDefinition>();
  lesson->m_identifier =
      dynamic_cast<TutorialDefinition&>(*CMS::content()->m_tutorials->GetById("bubbles")).m_identifier;
  lesson->m_requireNoPopups = false;
  lesson->m_steps = {step};
  // Requests the same lesson again and returns where the list has come to rest. The lesson refers
  // to the scroll command, so changes made to it between two calls take effect in the next one.
  const auto teach = [&] {
    Injection::Need<TutorialManager>().RequestTutorial(*lesson);
    frames(90);
    return list.normalizedPosition().y;
  };
  EXPECT_NEAR(teach(), 0.3f, 0.01f);
  // From here on the list goes to an entry instead of a share of its length. The first call gives
  // the position without an offset, against which the offset of 300 is measured.
  scroll->m_scrollToThisTargetKey = "entry";
  const float middle = teach();
  scroll->m_scrollToThisTargetOffset = 300;
  EXPECT_LT(teach(), middle - 0.05f);

  // With the target cleared, the share of 0.3 counts again. The list now scrolls sideways, so the
  // same number has to arrive in x, and the content is made wide enough to move.
  scroll->m_scrollToThisTargetKey.clear();
  list.m_vertical = false;
  list.m_horizontal = true;
  list.m_content->m_sizeDelta.x = 1000;
  teach();
  EXPECT_NEAR(list.normalizedPosition().x, 0.3f, 0.01f) << "a row goes to the side";
}

}  // namespace
}  // namespace mirrowen
