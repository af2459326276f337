/*
 * Checks that a feature's setting is found by its key and given back only in its own type, with
 * the caller's fallback otherwise.
 */
#include <gtest/gtest.h>

#include "content/data/shared/FeatureDefinition.h"

namespace mirrowen {

TEST(FeatureDefinition, GivesSettingsByKeyAndType) {
  FeatureDefinition feature;
  auto number = make<KeyValuePropertyInteger>();
  number->m_key = "limit";
  number->m_value = 7;
  auto shadowed = make<KeyValuePropertyString>();
  shadowed->m_key = "limit";
  feature.m_keyValueProperties = {nullptr, number, shadowed};
  EXPECT_EQ(feature.GetKeyValue<int32_t>("limit", 5), 7);
  // The integer 7 isn't converted to a float, so the fallback comes back.
  EXPECT_EQ(feature.GetKeyValue<float>("limit", 0.5f), 0.5f);
  EXPECT_EQ(feature.GetKeyValue<int32_t>("other", 5), 5);
}

}  // namespace mirrowen
