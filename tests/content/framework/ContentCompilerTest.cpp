/*
 * Tests the content compiler and two searches that go beyond it. Each fixture test writes small
 * JSON files into a temporary folder of its own; compiling them gives databases, mistakes in the
 * content, and gaps such as absent templates. findOversights takes the compiled content and the
 * assets folder and tells what is well formed but would silently go wrong in the game, while
 * findSlipsInTemplates looks at templates and sounds alone. Both searches also run over the game's
 * own content or assets, so a change there can make a test fail.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "cms/Animators.h"
#include "cms/ContentCompiler.h"
#include "cms/Oversights.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TimerDefinitions.h"
#include "engine/Files.h"
#include "engine/Hash.h"

namespace mirrowen {

class ContentCompilerTest : public testing::Test {
 protected:
  // m_folder has its value before this body runs, and the temporary folder above it exists
  // already, so a plain create_directory is enough.
  ContentCompilerTest() { std::filesystem::create_directory(m_folder); }
  ~ContentCompilerTest() override { std::filesystem::remove_all(m_folder); }

  // The folders on the way are made too, so a test names a database just by writing into its
  // folder. A second write to the same file replaces the first.
  void write(const std::string& file, const char* text) {
    std::filesystem::create_directories((m_folder / file).parent_path());
    std::ofstream(m_folder / file) << text;
  }

  // The guid keeps tests that run at the same time out of each other's folder, which the
  // destructor removes whole.
  const std::filesystem::path m_folder =
      std::filesystem::temp_directory_path() / ("content" + Guid::unique().toString());
};

TEST_F(ContentCompilerTest, TurnsTextIntoRows) {
  write("settings/variableIdentifiers.json", R"({ "pass": {} })");
  // Content may hold comments, short forms of time spans, and ids such as "pass" in place of
  // guids. The minus sign counts for the whole span: -(86400 + 120) = -86520 seconds.
  write("settings/timerDefinitions.json", R"({
    // Comments are welcome.
    "energy": { "type": "EnergyRechargeTimerDefinition", "time": { "value": "-1d 2m", "identifier": "pass" },
                "rechargeValue": 1.5, "startTrigger": "DroppedFromMax" }
  })");
  write("settings/settings.json",
        R"({ "timers": { "defaultRechargeTimers": ["timerDefinitions/energy"] } })");
  write("localisation/locTexts.json", R"({ "hello": "Hello" })");
  write("localisation.de/locTexts.json", R"({ "hello": "Hallo" })");

  CompiledContent content = compileContent(m_folder);
  // So little content lacks settings that the game needs.
  std::erase_if(content.mistakes,
                [](const std::string& mistake) { return mistake.ends_with(" is missing"); });
  EXPECT_EQ(content.mistakes, std::vector<std::string>());
  SettingsDatabase settings("settings");
  // Reading the buffer back into a fresh database checks the stored form, not just the objects
  // that the compiler holds.
  settings.FromBuffer(content.databases.at("settings")->ToBuffer());
  const auto* energy = dynamic_cast<RechargeTimerDefinition*>(settings.m_timerDefinitions->GetById("energy"));
  ASSERT_TRUE(energy);
  EXPECT_EQ(energy->m_Guid, guidOfPath("settings/timerDefinitions/energy"));
  EXPECT_EQ(energy->m_time.m_value, TimeSpan::fromSeconds(-86520));
  EXPECT_EQ(energy->m_time.m_identifier.guid(), guidOfPath("settings/variableIdentifiers/pass"));
  EXPECT_EQ(energy->m_rechargeValue, 1.5f);
  EXPECT_EQ(energy->m_startTrigger, StatTimerTriggerType::DroppedFromMax);
  EXPECT_EQ(settings.m_timers->m_defaultRechargeTimers[0].guid(), energy->m_Guid);

  // The same text has the same guid in every language.
  const auto text = [&](const char* file) {
    const auto& texts = dynamic_cast<LocalisationDatabase&>(*content.databases.at(file)).m_locTexts;
    return texts->GetById("hello")->m_Guid.toString() + texts->GetById("hello")->m_keyText;
  };
  // The language in the folder's name leaves no trace in the guid: both texts take it from the
  // path under plain localisation, so one guid finds the text in either database.
  const std::string guid = guidOfPath("localisation/locTexts/hello").toString();
  EXPECT_EQ(text("localisation"), guid + "Hello");
  EXPECT_EQ(text("localisation.de"), guid + "Hallo");
  EXPECT_TRUE(content.databases.contains("gameplay"));  // the empty ones too
}

TEST_F(ContentCompilerTest, TellsEveryMistakeWithItsPlace) {
  // One file holds many slips, to show that the compiler goes on after each. An unknown type, a
  // type left out, a doubled field and a doubled row each have their own message.
  write("settings/timerDefinitions.json", R"({
    "a": { "type": "EnergyRechargeTimerDefinition", "time": "2 moons", "rechargeValue": "x", "speed": 1 },
    "b": { "type": "Clock" },
    "c": {},
    "d": { "type": "SaleTimerDefinition", "time": "1d", "time": "2d" },
    "d": { "type": "SaleTimerDefinition" }
  })");
  write("settings/bubbleDefinitions.json", R"({ "a": )");
  // List entries are counted from 0 in the messages: "gone" is an id without a row, and 5 is no
  // reference at all.
  write("settings/settings.json", R"({ "timers": { "defaultRechargeTimers": ["gone", 5] } })");
  write("settings/clocks.json", "{}");
  write("ads/adTypeMaps.json", R"({ "all": { "adPlacementConfigs": [null] } })");
  write("gameplay/boardLayoutDefinitions.json",
        R"({ "a": { "map": ["r", ".", ".", ".", ".", ".", ".", ".", "."], "legend": { "r": {} } } })");
  write("moon/rocks.json", "{}");

  std::string mistakes;
  for (const std::string& mistake : compileContent(m_folder).mistakes) {
    // Mistakes begin with the full path of the folder, which differs in every run; this cuts it
    // off with the slash after it.
    mistakes += mistake.substr(m_folder.string().size() + 1) + '\n';
  }
  // Only parts of the messages are looked for, in whatever order they come and with others between
  // them.
  for (const char* expected :
       {"settings/timerDefinitions.json: a.time: a time span is written as",
        "settings/timerDefinitions.json: a.rechargeValue: this is a number",
        "settings/timerDefinitions.json: a: EnergyRechargeTimerDefinition has no \"speed\"",
        "settings/timerDefinitions.json: b: \"Clock\" is none of EnergyRecharge",
        "settings/timerDefinitions.json: c: this needs a \"type\"",
        "settings/timerDefinitions.json: d is there twice",
        "settings/timerDefinitions.json: d.time is there twice",
        "settings/bubbleDefinitions.json: parse error at line 1",
        "settings/settings.json: settings.timers.defaultRechargeTimers[0]: there is no "
        "RechargeTimerDefinition \"gone\"",
        "settings/settings.json: settings.timers.defaultRechargeTimers[1]: here stands the id or path of a "
        "row",
        "ads/adTypeMaps.json: all.adPlacementConfigs[0]: there is nothing here",
        "settings/clocks.json: this is no table of settings",
        "the legend doesn't explain \"r\"",
        "moon: there is no database \"moon\""}) {
    EXPECT_NE(mistakes.find(expected), mistakes.npos) << expected << " is not in\n" << mistakes;
  }
}

TEST_F(ContentCompilerTest, MissesNothingThatStandsInAFileWithASlip) {
  // The comma between the two rows is left out. The shoe must still be read, or the merge path
  // below would add a second mistake about an id that doesn't exist.
  write("gameplay/gameEntities.json", R"({ "sock": {} "shoe": {} })");
  write("gameplay/entityMergePaths.json", R"({ "clothes": { "items": ["sock", "shoe"] } })");
  EXPECT_EQ(compileContent(m_folder).mistakes.size(), 1u);
}

TEST_F(ContentCompilerTest, NamesTemplatesThatNobodyHasDrawn) {
  write("content/deeplinks.json", R"({ "a": { "deeplinkTemplate": "templates/board/Nowhere" } })");
  const CompiledContent content = compileContent(m_folder);
  EXPECT_TRUE(content.mistakes.empty());
  // A template that isn't there is a gap and not a mistake, so the list of mistakes stays empty.
  ASSERT_EQ(content.gaps.size(), 1u);
  EXPECT_TRUE(content.gaps[0].ends_with("there is no assets/templates/board/Nowhere.json"));
}

TEST_F(ContentCompilerTest, NamesWhatWouldGoWrongWithoutAWord) {
  // These rows feed many lines of the expected text at the end. The mirror brings a shoe, level 1
  // of clothes, together with a hat. A level 1 item counts as two of level 0, so its output of
  // clothes is 2.0 and not the 1.2 given, and that of hats is 1.0 with none given. The rabbit is
  // reached only through the hat's effect, so the search has to follow that as well.
  write("gameplay/gameEntities.json", R"({
    "sock": {}, "shoe": { "components": ["ViewTemplateComponent", "GridOccupierComponent", { "CustomerTargetComponent": 2 }, { "HealthComponent": { "maxHealth": 2 } }] },
    "mirror": { "components": ["ViewTemplateComponent", "GridOccupierComponent", { "GeneratorComponent": { "inventoryCapacity": 9 } }, { "GeneratorSpawnList": [
      { "items": [{ "MergePathLevelLayoutItem": { "mergePath": "clothes", "level": 1 } }, "hat"], "weight": 3 } ] },
      { "Lvl1Output": [{ "mergePath": "clothes", "lvl1ExpectedValue": 1.2 }] }] },
    "wardrobe": { "components": ["ViewTemplateComponent", "GridOccupierComponent", "GeneratorComponent", "GeneratorSpawnList"] },
    "hat": { "components": ["ViewTemplateComponent", "GridOccupierComponent", "SelectableComponent", { "PowerupComponent": { "effect": { "SpawnOnBoardEffect": [
      { "SpawnOnBoardEffectEntityItem": { "entity": "rabbit" } } ] } } }] },
    "rabbit": { "components": ["ViewTemplateComponent", { "LiveOpItemComponent": "magic" }] } })");
  // Levels count from 0, so clothes has the sock at 0 and the shoe at 1, and no level 2.
  write("gameplay/entityMergePaths.json",
        R"({ "clothes": { "items": ["sock", "shoe"] }, "boutique": { "items": ["wardrobe", "mirror"] },
             "hats": { "items": ["hat", "hat"] } })");
  // Right and wrong values stand side by side: level 1 and the shoe's health of 2, its maximum,
  // must pass, while level 2, health 3 and health -1 are told.
  write("gameplay/boardLayoutDefinitions.json", R"({ "a": { "items": [
    { "MergePathLevelLayoutItem": { "mergePath": "clothes", "level": 1 } },
    { "MergePathLevelLayoutItem": { "mergePath": "clothes", "level": 2 } },
    { "GameEntityLevelLayoutItem": { "entity": "shoe", "health": 2 } },
    { "GameEntityLevelLayoutItem": { "entity": "shoe", "health": 3 } },
    { "GameEntityLevelLayoutItem": { "entity": "shoe", "health": -1 } },
    { "SpriteChooserLevelLayoutItem": { "entity": "sock", "spriteIndex": 1 } } ] },
    "b": { "items": [{ "GameEntityLevelLayoutItem": { "entity": "hat" } }] } })");
  // The stage is the gala's second board further down, so unlike the other two it isn't called
  // unreachable. The stall's filter lets in the shoe alone.
  write("gameplay/boardDefinitions.json",
        R"({ "stall": { "orderSettings": "stall", "gameEntityFilter": "^shoe$" }, "tent": {},
             "stage": { "layout": "b", "gameEntityFilter": "^hat$" } })");
  write("progression/orderSettings.json",
        R"({ "stall": { "type": "LegacyOrderSettings", "callACustomer": "bell" } })");
  write("progression/orderSlotDefinitions.json", R"({ "seat": {
    "type": "CustomerProceduralOrderSlotDefinition", "energyCostMin": 5, "energyCostMax": 4 } })");
  write("progression/orderGenerationSettings.json", R"({ "feast": { "lowerEffortValue": 5 } })");
  // The chain runs from the stall through its order settings to the bell and on to the pair, which
  // wants a sock that the stall's filter keeps out.
  write("progression/callACustomerSettings.json", R"({ "bell": { "fallbackOrder": "pair" } })");
  write("progression/orders.json", R"({ "pair": { "items": [
    { "EntityCustomerOrderItemDefinition": "shoe" }, { "EntityCustomerOrderItemDefinition": "sock" } ] },
    "visit": { "type": "StoryCustomerOrderDefinition" } })");
  write("content/tutorialIdentifiers.json", R"({ "doors": {} })");
  // Completing the lesson marks doors as learnt, and the next lesson has the same identifier, so
  // players would never see it. "dor" matches no key of the step, and the post stands in the scene
  // without a command that shows it to the player.
  write("content/tutorials.json", R"({
    "lesson": { "type": "TutorialDefinition", "identifier": "doors", "nextTutorial": "next", "steps": [
      { "objects": [{ "TutorialObjectBubble": { "key": "door" } },
                    { "TutorialObjectScene": { "key": "post", "sceneObject": "lamp" } }],
        "commands": [{ "TutorialCommandFocusCustomer": "door" }, { "TutorialCommandFocusCustomer": "dor" },
                     { "TutorialCommandSetTutorialCompleted": "doors" }] } ] },
    "next": { "type": "TutorialDefinition", "identifier": "doors" } })");
  write("content/cutsceneTemplates.json", R"({ "hello": { "steps": [
    { "commands": [{ "CutsceneTemplateCommandCharacterPosition": { "commandId": 1 } },
                   { "CutsceneTemplateCommandChat": { "commandId": 2 } }] } ] } })");
  // The template has the commands 1 and 2, so the configuration for 3 belongs to nothing. The
  // first character gets a place but no pose, and the second speaks in the chat without a place.
  write("content/cutscenes.json",
        R"({ "hall": { "type": "CutsceneDefinition", "template": "hello", "configs": [
    { "CutsceneCommandConfigPositionList": { "templateCommandId": 1, "positionList": [{ "character": "ann", "position": "corner" }] } },
    { "CutsceneCommandConfigChat": { "templateCommandId": 2, "chat": "quarrel" } },
    { "CutsceneCommandConfigChat": { "templateCommandId": 3 } } ] } })");
  write("content/mapCharacters.json", R"({ "ann": {}, "bob": {} })");
  write("content/settings.json", R"({ "config": { "storyProgression": "story" } })");
  // The story has one day with one task. That makes "1.Intro" reachable, and "1.2" and "3" not;
  // "2.Intro", just behind the last day, is let through.
  write("content/storyProgression.json", R"({
    "story": { "type": "StoryProgressionTimelineDefinition", "progressionList": ["first"] },
    "first": { "type": "StoryProgressionDayDefinition", "tasks": ["DayTaskDataDefinition"] } })");
  write("settings/abTestDefinitions.json",
        R"({ "hats": { "variantList": ["ABTestControlConfiguration"] } })");
  write("quests/questLists.json", R"({ "all": { "questList": ["pick", "wait"] } })");
  // The empty quest shows what a quest needs; wait has all that, so only its conditions are told.
  // Of those on experiments "control" passes, "red" is no variant of hats, and "hat" is no
  // experiment.
  write(
      "quests/dailyQuestDefinintions.json",
      R"({ "pick": {}, "wait": { "targetAmount": 1, "trackers": ["EnergyTrackerDefinition"], "defaultCurrencyReward": 5,
    "startConditions": [{ "ABTestCondition": { "abTestId": "hats", "abTestVariantId": "control" } },
                        { "ABTestCondition": { "abTestId": "hats", "abTestVariantId": "red" } },
                        { "ABTestCondition": { "abTestId": "hat" } },
                        { "StoryProgressionCondition": { "storyProgression": "1.Intro" } },
                        { "StoryProgressionCondition": { "storyProgression": "1.2" } },
                        { "StoryProgressionCondition": { "storyProgression": "2.Intro" } },
                        { "StoryProgressionCondition": { "storyProgression": "3" } }] } })");
  // A bubble placement without a board type counts as Main, so it clashes with the second one. The
  // generator placements are for two different boards and may stand together. The store item
  // placements clash although their boards differ, since only one of them counts.
  write("ads/adTypeMaps.json", R"({ "all": { "adPlacementConfigs": [
    "AdBubblePlacementConfig", "AdGeneratorPlacementConfig", "AdStoreItemPlacementConfig",
    { "AdBubblePlacementConfig": { "boardType": "Main" } },
    { "AdGeneratorPlacementConfig": { "boardType": "Arcade" } },
    { "AdStoreItemPlacementConfig": { "boardType": "Arcade" } } ] } })");
  write("content/chats.json", R"({ "quarrel": { "nodes": [
    { "ChatNodeText": { "character": "ann" } }, { "ChatNodeText": { "character": "bob", "emotionString": "happy" } } ] } })");
  // Places count from 0, so [0, 0] is the only task of the only day, and [0, 1] is already behind
  // the end.
  write("content/storyRespondersData.json", R"({ "bob": { "type": "CharacterPoseResponderDefinition",
    "startLocation": { "index": [0, 0] }, "endLocation": { "index": [0, 1] },
    "configList": [{ "poseList": ["sits", "flies"] }] } })");
  // The Japanese text of hi lacks {0}, bye isn't translated, and yes has no English text: three
  // different messages.
  write("localisation/locTexts.json", R"({ "hi": "Hi {0}", "bye": "Bye" })");
  write("localisation.ja/locTexts.json", R"({ "hi": "やあ", "yes": "はい" })");
  write("monetisation/products.json", R"({ "cake": { "type": "StoreProductDefinition" } })");
  write("monetisation/presentationRules.json",
        R"({ "party": { "type": "StorePresentationRuleDefinition", "products": ["cake"] } })");
  write("skins/skinItemIds.json", R"({ "news": {} })");
  write("liveOps/eventIds.json", R"({ "magic": {} })");
  // The gala takes over what its base has unless it brings the same itself. It brings a
  // RunningPhaseDefinition without a popup, so that phase is told, while the completed phase keeps
  // the base's. The base is not told for having no dates, but picnic is, since no schedule names
  // it and no event builds on it.
  write("liveOps/eventDefinitions.json", R"({
    "event": { "phases": [{ "RunningPhaseDefinition": { "skinPhasePopup": "news" } },
                          { "CompletedPhaseDefinition": { "skinPhasePopup": "news" } }] },
    "gala": { "baseDefinition": "event", "phases": ["RunningPhaseDefinition"],
              "featureComponents": ["CollectionGoalListLiveOpFeatureDefinition", {
                "TrackerLiveOpFeatureDefinition": { "trackers": [{ "CurrencyTrackerDefinition": {
                  "currencies": [{ "id": "Hearts" }] } }] } }],
              "dataComponents": [{ "SecondBoardLiveOpComponent": "stage" }] },
    "picnic": { "baseDefinition": "event" } })");
  // Both occurrences have the id 2, so their events share one liveOpId, and whoever has had one
  // never gets the other. The second also ends a day before it begins. The ranks aren't told as
  // undelivered, since the backend lists them as held back.
  write("liveOps/scheduleOverwrites.json", R"({
    "ball": { "template": { "LiveOpScheduleTemplateDefinition": {
      "eventSegmentation": [{ "eventDefinition": "gala" }] } } },
    "fair": { "template": { "LiveOpScheduleTemplateDefinition": {
      "eventSegmentation": [{ "eventDefinition": "gala" }] } },
      "occurrences": [
        { "LiveOpScheduleOccurrenceDefinition": { "id": "2", "startTime": "2027-01-04", "endTime": "2027-01-09" } },
        { "LiveOpScheduleOccurrenceDefinition": { "id": "2", "startTime": "2026-01-09", "endTime": "2026-01-08" } }] },
    "ranks": {} })");
  write("map/mapScenes.json", R"({ "quay": {}, "markers": { "isEmpty": true } })");
  write("map/mapObjects.json", R"({ "lamp": { "type": "MapSceneObjectDefinition", "scene": "quay" },
    "bench": { "type": "MapSceneObjectDefinition", "scene": "quay" },
    "corner": { "type": "MapSceneObjectDefinition", "scene": "markers" } })");
  write("map/mapUpgrades.json", R"({ "rest": { "colliderList": ["corner", "bench"], "options": [
    { "toggleList": { "showObjectList": ["bench"] } }, { "toggleList": { "showObjectList": ["lamp"] } } ] } })");
  // The misspelt "bal" gives two messages: one for a name that leads nowhere, one for the ball
  // that isn't listed. In the price tables the header names the field and each line a row, so
  // "free" fails as a number, shoo as a row and m_price as a field. The first letter shows a
  // doubled field, and the others show wrong names and types in gifts and texts.
  const char* const backend = R"({
    "schedules": ["fair", "bal"], "schedulesHeldBack": ["ranks"], "schedulesRepeatAfterDays": 364,
    "titleData": {
      "quickFix:price": { "m_csvData": "Container:gameplay.gameEntities,,\nObject ID,m_components.[CustomerTargetComponent+Definition].m_cost,\nshoe,free,\nshoo,3," },
      "quickFix:prices": { "m_csvData": "Container:gameplay.gameEntities\nObject ID,m_price\nshoe,3" } },
    "lettersToNewcomers": {
      "good": { "afterDays": 2, "afterDays": 3,
                "m_titleText": { "m_baseText": "[locstring:hi]" }, "m_bodyText": { "m_baseText": "Hello" },
                "m_gifts": [{ "$type": "RewardItemSupportGameEntity", "m_entityIds": ["sock"] }] },
      "bad": { "m_titleText": { "m_baseText": "[locstring:hy]" },
               "m_gifts": [{ "$type": "RewardItemSupportGameEntity", "m_entityIds": ["socks"], "m_amount": 2 }] },
      "unread": { "m_gifts": [{ "$type": "RewardItemGems" }] } } })";

  // Compiled before the assets are written, because they lie in the same folder and the compiler
  // would take "assets" for a database that doesn't exist.
  const CompiledContent content = compileContent(m_folder);
  write("assets/backend.json", backend);
  // A face has to match in its spelling: Happy isn't happy. The child called happy doesn't help,
  // since only the animator's states count.
  write("assets/templates/portraits/Person.json",
        R"({ "Animator": { "states": [{ "name": "Happy" }] }, "children": [{ "name": "happy" }] })");
  write("assets/map/people.json", R"({ "animations": { "sits": {} } })");
  // The place names the bench, which keeps that object from being told, but no thing called seat
  // is defined. The post is defined, but with a shape that isn't known.
  write("assets/map/quay.json", R"({ "places": [["seat", 0, 0, 0, "bench"]],
    "things": { "post": [["stick", [0, 0, 0, 9], 2, "#000000"]] } })");
  std::string found, mistakes;
  for (const std::string& oversight : findOversights(content, m_folder / "assets")) found += oversight + '\n';
  for (const std::string& mistake : content.mistakes) {
    // Absent settings are expected in so little content. All else must compile, so that what is
    // found below comes from the search and not from broken rows.
    if (!mistake.ends_with(" is missing")) mistakes += mistake + '\n';
  }
  EXPECT_EQ(mistakes, "");
  // The whole text is compared, so wording and order count. A new check in findOversights that
  // applies to this content needs its line at the very place where the search tells it.
  EXPECT_EQ(found,
            R"(assets/backend.json: lettersToNewcomers.good.afterDays is there twice
content/storyRespondersData/bob: the story has no place [0, 1]: days and their parts count from 0
content/storyRespondersData/bob: nobody can take the pose "flies": assets/map/people.json has no such animation
content/cutscenes/hall: hello has no command for Chat (3)
content/cutscenes/hall: nobody stands at corner: that needs "useRawPosition": false
content/cutscenes/hall: ann can't be seen: no CutsceneCommandConfigPoseList names them
content/cutscenes/hall: bob speaks, but isn't there: no CutsceneCommandConfigPositionList names them
content/chats/quarrel: no face shows "happy": assets/templates/portraits/Person.json has no such state
content/chats/quarrel: both stand on the same side: characterConfigurations should name one for the other
content/tutorials/lesson: one of its steps is over before anybody sees it: it has no condition
content/tutorials/lesson: step 1 knows no object "dor"
content/tutorials/lesson: players may look elsewhere: no TutorialCommandLookAtObject shows them "post"
content/tutorials/next: who has learnt content/tutorials/lesson never sees it: both have the identifier doors
content/tutorials/next: who leaves it in the middle never sees the rest: no TutorialCommandSetTutorialCompleted names doors
quests/dailyQuestDefinintions/wait: it waits for "1.2", and the last task of that day is 1
quests/dailyQuestDefinintions/wait: it waits for "3", and the last day is 1
gameplay/boardLayoutDefinitions/a: clothes has levels 0 to 1, no 2
gameplay/boardLayoutDefinitions/a: shoe can't have the health 3: it has at most 2
gameplay/boardLayoutDefinitions/a: shoe can't have the health -1: it has at least 1
gameplay/boardLayoutDefinitions/a: sock can't have the spriteIndex 1: it has none
content/cutscenes/hall: nothing plays it, such as a task in content/storyProgression
content/tutorials/lesson: it never begins: neither defaultTutorials in content/settings.json nor another lesson names it
gameplay/boardDefinitions/stall: nobody gets there: no event has it as its SecondBoardLiveOpComponent
gameplay/boardDefinitions/tent: nobody gets there: no event has it as its SecondBoardLiveOpComponent
liveOps/eventDefinitions/picnic: it never runs: liveOps/scheduleOverwrites has no dates for it
map/mapUpgrades/rest: nobody can choose it: no scene names it
quests/questLists/all: nobody is given its quests: quests/dailyQuestChains doesn't name it
gameplay/entityMergePaths/boutique: nobody can get any of it: nothing brings its items
quests/dailyQuestDefinintions/pick: nobody can finish it: it has no trackers, which count what is done
quests/dailyQuestDefinintions/pick: it is done before anybody begins: it has no targetAmount
quests/dailyQuestDefinintions/pick: nobody gets anything for it: it has no rewards
ads/adTypeMaps/all: has two AdBubblePlacementConfig for the board type Main: only the last counts
ads/adTypeMaps/all: has two AdStoreItemPlacementConfig: only the last counts
progression/orderSlotDefinitions/seat: nobody comes there: its energyCostMax is too small
progression/orders/visit: nobody comes with it: it has no items
progression/orderGenerationSettings/feast: nobody comes with it: its upperEffortValue is too small
quests/dailyQuestDefinintions/wait: the experiment hats has no variant "red"
quests/dailyQuestDefinintions/wait: settings/abTestDefinitions has no "hat"
gameplay/gameEntities/wardrobe: it never makes anything: its GeneratorComponent has no inventoryCapacity
gameplay/gameEntities/wardrobe: no customer wants what it makes: it has no Lvl1Output
gameplay/gameEntities/mirror: customers want too much or too little of clothes: by its GeneratorSpawnList its Lvl1Output is 2.0
gameplay/gameEntities/mirror: customers want too much or too little of hats: by its GeneratorSpawnList its Lvl1Output is 1.0
gameplay/entityMergePaths/boutique: no customer wants what it makes: itemEffortSettings.generatorLimits in gameplay/settings.json doesn't list it
gameplay/gameEntities/sock: no customer wants it: it lacks a CustomerTargetComponent with what they pay
gameplay/gameEntities/sock: others land on it: it has no GridOccupierComponent, nor a baseDefinition with one
gameplay/gameEntities/hat: stands twice on the merge path hats
gameplay/gameEntities/sock: nobody sees it: it has no ViewTemplateComponent
gameplay/gameEntities/hat: who taps it reads "MISSING TITLE": it has no name
monetisation/products/cake: who buys it gets nothing: it has no rewards
monetisation/products/cake: nobody can buy it: it has no cost
progression/callACustomerSettings/bell: who is called wants sock, which the board stall doesn't have
gameplay/boardDefinitions/tent: things for the market can land there, and are lost with the event: it has no gameEntityFilter
assets/map/quay.json: post: no shape ["stick",[0,0,0,9],2,"#000000"]
assets/map/quay.json: things has no "seat"
map/mapObjects/lamp: nobody sees it: no place in assets/map/ names it
map/mapUpgrades/rest: who chooses lamp can't change it any more: colliderList lacks it
localisation.ja/locTexts/hi: it fills in something else than the English text
localisation.ja/locTexts: there is no "bye"
localisation.ja/locTexts/yes: nobody reads it: there is no English text of that name
liveOps/eventDefinitions/gala: it never begins: it has no liveOpId, and takes none from its base
liveOps/eventDefinitions/gala: nobody sees its goals: it has no RewardBehaviourLiveOpFeatureDefinition
liveOps/eventDefinitions/gala: nobody speaks in its popup: it has no UICharacterTextLiveOpComponent
liveOps/eventDefinitions/gala: rabbit vanishes from its board: its LiveOpItemComponent names another liveOpId
liveOps/eventDefinitions/gala: its skin has no "news"
liveOps/eventDefinitions/gala: its RunningPhaseDefinition has no skinPhasePopup, as that of event has
assets/backend.json: schedules: liveOps/scheduleOverwrites has no "bal"
liveOps/scheduleOverwrites/ball: nobody delivers it: "schedules" in assets/backend.json doesn't list it
liveOps/scheduleOverwrites/fair: it never begins: its template needs an id of its own, not ""
liveOps/scheduleOverwrites/fair: "2" ends before it begins
liveOps/scheduleOverwrites/fair: who has had another "2" never gets this one: their events have the same liveOpId
liveOps/scheduleOverwrites/fair: it can't begin before fair has ended: their events have the same liveOpId
liveOps/scheduleOverwrites/fair: it begins before fair has ended, and what players earn counts for both: Hearts
assets/backend.json: bad: the game knows no field "m_amount"
assets/backend.json: bad: m_bodyText is missing
assets/backend.json: bad: localisation/locTexts has no "hy"
assets/backend.json: bad: gameplay/gameEntities has no "socks"
assets/backend.json: unread: m_gifts: a "RewardItemGems" can't stand here
assets/backend.json: quickFix:price: gameplay.gameEntities has no "shoo"
assets/backend.json: quickFix:price: "free" is not a number
assets/backend.json: quickFix:prices: No row of gameplay.gameEntities has m_price
)");
}

TEST(Content, HasNothingThatWouldGoWrongWithoutAWord) {
  // The content folder lies beside the assets. canonical throws if the assets folder doesn't
  // exist, so a wrong path can't pass as content without oversights.
  const auto assets = std::filesystem::canonical(assetPath(""));
  const CompiledContent content = compileContent(assets / "../content");
  EXPECT_EQ(content.gaps, std::vector<std::string>());
  EXPECT_EQ(findOversights(content, assets), std::vector<std::string>());
}

// Such triggers stay set, and play what they lead to for ever; a misspelt sound is silence.
TEST_F(ContentCompilerTest, NamesParametersAndSoundsThatTemplatesGetWrong) {
  // Conditions may name a parameter as plain text or as an object. The lid declares Open and Lift,
  // so Hop and Drop are the ones told.
  write("board/Item.json", R"({ "children": [ { "name": "lid", "Animator": {
    "parameters": [ "Open", { "name": "Lift", "type": "Trigger" } ],
    "states": [ { "name": "Shut", "ways": [ { "to": "Shut", "when": ["Open", { "parameter": "Hop" }] } ] } ],
    "fromAnywhere": [ { "to": "Shut", "when": ["Lift", "Drop"] } ]
  } } ] })");
  // A clip may set a parameter of an animator in another template: Open is declared by the lid in
  // Item.json, so only "Opne" is told.
  write("board/Open.json", R"({ "children": [
    { "name": "tell", "AnimatorParameterClip": { "parameterName": "Open" } },
    { "name": "mumble", "AnimatorParameterClip": { "parameterName": "Opne" } },
    { "name": "creak", "SoundClip": { "sound": "creak" } }, { "name": "crack", "SoundClip": { "sound": "crack" } } ] })");
  write("sounds/creak.ogg", "");
  const char* const lid =
      "assets/templates/board/Item.json: lid: the animator doesn't declare its parameter ";
  const std::string open = "assets/templates/board/Open.json: ";
  // The slips come in alphabetical order and not by their place in the file: Drop before Hop, and
  // crack before mumble.
  EXPECT_EQ(findSlipsInTemplates(m_folder, std::filesystem::path(m_folder) / "sounds"),
            std::vector<std::string>({lid + std::string("\"Drop\""),
                                      lid + std::string("\"Hop\""),
                                      open + "crack: there is no sound \"crack\"",
                                      open + "mumble: no animator declares the parameter \"Opne\""}));
  EXPECT_EQ(findSlipsInTemplates(assetPath("templates"), assetPath("sounds")), std::vector<std::string>());
}

}  // namespace mirrowen
