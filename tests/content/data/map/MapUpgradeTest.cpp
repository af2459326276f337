#include <gtest/gtest.h>

#include "content/data/map/MapUpgradeDefinitions.h"

namespace mirrowen {

// Saves keep an option's place; content may have fewer options by now.
TEST(MapUpgradeDefinition, FindsTheNearestOption) {
  MapUpgradeDefinition upgrade;
  EXPECT_EQ(upgrade.GetOptionAtIndex(0), nullptr);
  upgrade.m_options = {make<MapUpgradeOption>(), make<MapUpgradeOption>(), make<MapUpgradeOption>()};
  for (const auto& [saved, found] : {std::pair(-1, 0), {0, 0}, {1, 1}, {2, 2}, {7, 2}}) {
    EXPECT_EQ(upgrade.GetOptionAtIndex(saved), upgrade.m_options[size_t(found)].get()) << saved;
  }
}

}  // namespace mirrowen
