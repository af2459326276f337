/*
 * Checks how a FeatureModel decides whether a feature is on, from the definitions in content, the
 * parents they name and the switches in the backend's title data. Tests add definitions to a
 * SettingsDatabase, hand them to LoadFeatures and then ask through static methods, which rely on
 * the model that the fixture maps into Injection. Title data goes in through the provider and
 * takes effect with UpdateTitleData, which tells listeners and condition updaters of a change.
 */
#include <gtest/gtest.h>

#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "foundation/Injection.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class FeatureModelTest : public testing::Test {
 protected:
  FeatureModelTest() {
    Injection::Map<FeatureModel>(model);
    Injection::Map<ITitleDataProvider>(titleData);
  }
  // The mapped model and provider would otherwise still be there for the next test.
  ~FeatureModelTest() override { Injection::DestroyProvider(InjectionContext::Shell); }

  // The list has to keep the definition alive, since the local reference ends here while tests go
  // on using what is returned.
  FeatureDefinition& add(const char* id, FeatureDefinition* parent = nullptr) {
    const auto definition = make<FeatureDefinition>();
    definition->m_Id = id;
    definition->m_Guid = Guid::unique();
    definition->m_enabled = true;
    definition->m_parentFeature.setValue(parent);
    content.m_features->Add(definition);
    return *definition;
  }
  // Puts this one pair in place of the remote title data, so a key set by an earlier call no
  // longer counts.
  void setTitleData(const char* key, const char* value) {
    titleData->LoadRemoteTitleData({{key, value}}, {});
    model->UpdateTitleData();
  }

  SettingsDatabase content;
  Ref<FeatureModel> model = make<FeatureModel>();
  Ref<Backend_TitleDataWrapper> titleData = make<Backend_TitleDataWrapper>();
};

TEST_F(FeatureModelTest, TheBackendSwitchesWhatContentHas) {
  FeatureDefinition& store = add("Store-Feature");
  FeatureDefinition& tipJar = add("Store-TipJar", &store);
  model->LoadFeatures(*content.m_features);
  EXPECT_TRUE(FeatureModel::IsFeatureActive(&tipJar));
  int heard = 0;
  FeatureModel::GetFeature("Store-TipJar")->onActiveChanged.add(*model, [&](GameFeature&) {
    ++heard;
    model->EvaluateConditions();
  });

  // " False " is read as false despite its capital and blanks. The parent takes its child along,
  // and the listener's own call of EvaluateConditions raises no second event.
  setTitleData("feature_Store-Feature", " False ");
  EXPECT_FALSE(FeatureModel::IsFeatureActive(GameFeature::Store_Feature));
  EXPECT_FALSE(FeatureModel::IsFeatureActive(&tipJar));
  EXPECT_EQ(heard, 1);
  // Store-Feature is no longer named, so it follows content again and its child comes back. A
  // switch for an id without a definition turns nothing on.
  setTitleData("feature_Unheard-Of", "true");
  EXPECT_TRUE(FeatureModel::IsFeatureActive(&tipJar));
  EXPECT_FALSE(FeatureModel::IsFeatureActive("Unheard-Of"));
  EXPECT_EQ(heard, 2);
}

TEST_F(FeatureModelTest, GoesOnAfterAnErrorOfSomebodyWhoHearsOfIt) {
  add("Store-Feature");
  model->LoadFeatures(*content.m_features);
  FeatureModel::GetFeature("Store-Feature")->onActiveChanged.add(*model, [](GameFeature&) {
    throw std::runtime_error("no");
  });
  const ConsoleRecorder console;
  setTitleData("feature_Store-Feature", "false");
  setTitleData("feature_Store-Feature", "true");
  EXPECT_TRUE(FeatureModel::IsFeatureActive(GameFeature::Store_Feature));
  EXPECT_EQ(console.errors.size(), 2u);
}

TEST_F(FeatureModelTest, TellsWhoeverDependsOnThem) {
  add("Store-Feature");
  model->LoadFeatures(*content.m_features);
  const auto conditions = make<ConditionUpdater>();
  Injection::Map<ConditionUpdater>(conditions);
  std::string seen;
  conditions->AddConditionUpdater(*model, ConditionUpdater::FeatureFlag, [&] {
    seen += FeatureModel::IsFeatureActive(GameFeature::Store_Feature) ? "+" : "-";
  });
  // The updater already ran once when it was added, which gives the first "+".
  setTitleData("feature_Store-Feature", "false");
  setTitleData("feature_Store-Feature", "true");
  EXPECT_EQ(seen, "+-+");
  // The fixture ends just the Shell context, so the Meta one is ended here.
  Injection::DestroyProvider(InjectionContext::Meta);
}

TEST_F(FeatureModelTest, ReportsListWhatBelongsTogether) {
  FeatureModel::GetFeature("unknown");
  FeatureModel::GetFeature("c");
  FeatureDefinition& store = add("store");
  add("b", &store);
  add("a", &store);
  add("inbox");
  add("c", &add("ads"));
  model->LoadFeatures(*content.m_features);
  std::string order;
  for (const GameFeature* feature : model->GetAllFeatures()) order += feature->id() + " ";
  // Those without a parent come first, then children in the order of their parents: c of ads, then
  // b and a of store as they were added. An id without a definition comes last.
  EXPECT_EQ(order, "ads inbox store c b a unknown ");
}

TEST_F(FeatureModelTest, NoFeatureIsItsOwnParent) {
  FeatureDefinition& one = add("one");
  FeatureDefinition& two = add("two", &one);
  one.m_parentFeature.setValue(&two);
  ConsoleRecorder console;
  model->LoadFeatures(*content.m_features);
  // Each names the other as its parent. One error is logged, and asking still comes to an end with
  // an answer.
  EXPECT_EQ(console.errors.size(), 1u);
  EXPECT_TRUE(FeatureModel::IsFeatureActive("one"));
  one.m_parentFeature.setValue(nullptr);
}

}  // namespace
}  // namespace mirrowen
