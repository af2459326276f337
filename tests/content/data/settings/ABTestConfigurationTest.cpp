/*
 * Checks that a server overwrite changes the weights, revision and re-roll settings of an A/B
 * test, and that it survives the way from JSON and back.
 */
#include <gtest/gtest.h>

#include "content/data/experiments/ABTestConfiguration.h"

namespace mirrowen {
namespace {

TEST(ABTestConfigurationTest, AServerMayOverwriteWeights) {
  ABTestConfiguration test;
  test.m_revision = 3;
  for (const char* name : {"blue", "red"}) {
    const auto variant = make<experiments::ABTestVariantConfiguration>();
    variant->m_variantId = name;
    variant->m_weight = 2;
    test.m_variantList.push_back(variant);
  }
  EXPECT_EQ(ABTestServerOverwrite::FromTestConfiguration(test).toJson().write(),
            R"({"r":3,"v":[{"w":2},{"w":2}],"rr":null})");

  // Weights go by position: the single entry sets blue to 0, and red, which has none, keeps its 2.
  // The re-roll entry's id 1 is a position too, that of red.
  const char* const changes = R"({"r":4,"v":[{"w":0}],"rr":[{"id":1,"v":[{"w":5}]}]})";
  test.SetServerOverwrite(ABTestServerOverwrite::read(Json::parse(changes)));
  EXPECT_EQ(test.overwrite->toJson().write(), changes);
  EXPECT_EQ(test.GetVariantById("blue")->GetWeight(), 0);
  EXPECT_EQ(test.GetVariantById("red")->GetWeight(), 2);
  EXPECT_EQ(test.GetRevision(), 4);
  EXPECT_EQ(test.GetReRollConfig("blue"), nullptr);
  ASSERT_TRUE(test.GetReRollConfig("red"));
  EXPECT_EQ(test.GetReRollConfig("red")->variants[0].weight, 5);
  EXPECT_EQ(test.GetVariantById("green"), nullptr);
}

}  // namespace
}  // namespace mirrowen
