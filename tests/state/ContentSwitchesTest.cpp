#include <gtest/gtest.h>

#include <fstream>

#include "cms/ContentCompiler.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/FakePlayer.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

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

  Ref<FakePlayer> player = make<FakePlayer>();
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
