/*
 * Compiles a small settings file, loads it as content, and lets its start conditions switch an
 * object in a scene. marketWith builds this whole chain; a test then changes a level, the clock or
 * the player and looks whether the object is active. Evaluation comes from a direct call to the
 * updater, or from the component that asks for the timed conditions in each frame.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "cms/ContentCompiler.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "engine/Clock.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/models/StatValue.h"
#include "support/FakePlayer.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// Stands in the scene while the conditions hold that content gives it.
class Market : public Component {
 public:
  explicit Market(const FeatureDefinition& feature) : m_feature(feature) {}
  void EvaluateConditions() {
    object().setActive(
        DataConditionalResolver::Instance().Resolve(m_feature.m_startConditions, ResolveLogic::All));
  }

 private:
  // Refers into the settings database, which must therefore outlive this component.
  const FeatureDefinition& m_feature;
};

class Timers : public Component {
 public:
  explicit Timers(ConditionUpdater& updater) : m_updater(updater) {}
  void update() override { m_updater.EvaluateTimedUpdaters(); }

 private:
  ConditionUpdater& m_updater;
};

// Content alone, as its authors write it, switches a part of the running game.
class ContentSwitchesTest : public testing::Test {
 protected:
  ContentSwitchesTest() {
    Injection::Map<IPlayerModel>(player);
    Injection::Map<Clock>(clock);
    m_world.root().add<Timers>(*updater);
  }
  ~ContentSwitchesTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  const SceneObject& marketWith(const char* conditions) {
    std::filesystem::create_directory(m_folder.path / "settings");
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before the compiler reads it.
    std::ofstream(m_folder.path / "settings/features.json")
        << R"({ "market": { "startConditions": )" << conditions << "} }";
    const CompiledContent content = compileContent(m_folder.path);
    EXPECT_EQ(content.mistakes, std::vector<std::string>());
    m_settings.FromBuffer(content.databases.at("settings")->ToBuffer());
    SceneObject& market = m_world.root().createChild("market");
    auto& shown = market.add<Market>(*m_settings.m_features->GetById("market"));
    // Adding evaluates at once, so the market is already switched on or off when it is returned.
    updater->AddConditionUpdater(shown, ConditionUpdater::All, [&shown] { shown.EvaluateConditions(); });
    return market;
  }

  void play(TimeSpan time) {
    // The clock goes first, so that the frame evaluates the conditions at the new time.
    clock->advance(time);
    m_world.runFrame(time);
  }

  Ref<FakePlayer> player = make<FakePlayer>();
  Ref<SettableClock> clock = make<SettableClock>();
  Ref<ConditionUpdater> updater = make<ConditionUpdater>();

 private:
  TemporaryFolder m_folder;
  SettingsDatabase m_settings;
  // Declared after the settings, so the world and its components are destroyed before the
  // definitions they refer to.
  World m_world;
};

TEST_F(ContentSwitchesTest, WhenAStatPassesALimit) {
  const SceneObject& market =
      marketWith(R"([{ "PlayerLevelCondition": { "compare": "HigherOrEqual", "playerLevel": 4 } }])");
  const StatConfig config;
  // Without the written return type the lambda would return a copy of the config instead of a
  // reference to it.
  StatValue level([&]() -> const StatConfig& { return config; });
  level.changeCallback.add(*updater, [this](StatValue&, float, float value) {
    player->level = int32_t(value);
    updater->EvaluateProgressionChange();
  });
  // Level 4 is 3 in content, which is below the limit of 4. One more makes it 4 there, and the
  // condition holds.
  level.SetValue(4, false);
  EXPECT_FALSE(market.activeSelf());
  level.AddToValue(1, false);  // the first level is 0 in content
  EXPECT_TRUE(market.activeSelf());
}

TEST_F(ContentSwitchesTest, WhenADateComes) {
  clock->utc = DateTime(2026, 5, 1, 9, 29);
  const SceneObject& market = marketWith(R"([{ "CurrentDateCondition": { "date": "2026-05-01T09:30" } }])");
  // This reaches 09:29:59, still a second short. The next second is exactly 09:30, which already
  // counts as reached.
  play(TimeSpan::fromSeconds(59));
  EXPECT_FALSE(market.activeSelf());
  play(TimeSpan::fromSeconds(1));
  EXPECT_TRUE(market.activeSelf());
}

TEST_F(ContentSwitchesTest, WhenANestedGroupTurns) {
  const SceneObject& market = marketWith(R"([
    { "GroupCondition": { "logic": "AnyOf", "conditions": [
      { "GroupCondition": { "logic": "AllOf", "conditions": [{ "NewPlayerCondition": {} }, { "GroupCondition": {} }] } },
      { "GroupCondition": { "logic": "NoneOf", "conditions": [{ "NewPlayerCondition": {} }] } }
    ] } }
  ])");
  // For a new player the NoneOf group fails, and AllOf fails as well because an empty group does
  // not hold. Once the player is no longer new, NoneOf alone turns the outer AnyOf.
  EXPECT_FALSE(market.activeSelf());
  player->isNew = false;
  updater->EvaluateProgressionChange();
  EXPECT_TRUE(market.activeSelf());
}

}  // namespace
}  // namespace mirrowen
