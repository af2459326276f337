#include <gtest/gtest.h>

#include <fstream>

#include "cms/ContentCompiler.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "foundation/Injection.h"
#include "save/IPlayerModel.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

class Player : public Object, public IPlayerModel {
 public:
  int32_t CurrentPlayerLevel() const override { return 1; }
  std::string CurrentStoryAddress() const override { return {}; }
  bool IsNewPlayer() const override { return isNew; }
  std::string InstallVersion() const override { return {}; }
  DateTime InstallTime() const override { return {}; }
  bool HasSeenEndOfContent() const override { return false; }
  const TestStateDto* GetTestState(const std::string&) const override { return nullptr; }
  const TestStateDto* GetPastTestState(const std::string&) const override { return nullptr; }
  int32_t DailyQuestStreakStartDay() const override { return 0; }
  int32_t DailyQuestsCompletedToday() const override { return 0; }

  bool isNew = true;
};

// Open while the conditions hold that content gives it.
class Market : public Object, public IAllScheduleConditionUpdater {
 public:
  explicit Market(const FeatureDefinition& feature) : m_feature(feature) {}
  void EvaluateConditions() override {
    isOpen = DataConditionalResolver::Instance().Resolve(m_feature.m_startConditions, ResolveLogic::All);
  }
  TimeSpan ConditionUpdateInterval() const override { return {}; }

  bool isOpen = false;

 private:
  const FeatureDefinition& m_feature;
};

// Content alone, as its authors write it, switches a part of the running game.
class ContentSwitchesTest : public testing::Test {
 protected:
  ContentSwitchesTest() { Injection::Map<IPlayerModel>(InjectionContext::Shell, player); }
  ~ContentSwitchesTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  Ref<Market> marketWith(const char* conditions) {
    std::filesystem::create_directory(m_folder.path / "settings");
    std::ofstream(m_folder.path / "settings/features.json")
        << R"({ "market": { "startConditions": )" << conditions << "} }";
    m_content = compileContent(m_folder.path);
    const auto& settings = dynamic_cast<const SettingsDatabase&>(*m_content.databases.at("settings"));
    Ref<Market> market = make<Market>(*settings.m_features->GetById("market"));
    updater->AddConditionUpdater(market.get());
    return market;
  }

  Ref<Player> player = make<Player>();
  Ref<ConditionUpdater> updater = make<ConditionUpdater>();

 private:
  TemporaryFolder m_folder;
  CompiledContent m_content;
};

TEST_F(ContentSwitchesTest, WhenANestedGroupTurns) {
  const Ref<Market> market = marketWith(R"([
    { "GroupCondition": { "logic": "AnyOf", "conditions": [
      { "GroupCondition": { "logic": "AllOf", "conditions": [{ "NewPlayerCondition": {} }, { "GroupCondition": {} }] } },
      { "GroupCondition": { "logic": "NoneOf", "conditions": [{ "NewPlayerCondition": {} }] } }
    ] } }
  ])");
  EXPECT_FALSE(market->isOpen);
  player->isNew = false;
  updater->EvaluateProgressionChange();
  EXPECT_TRUE(market->isOpen);
}

}  // namespace
}  // namespace mirrowen
