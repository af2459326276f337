/*
 * Sends one type map with an energy placement through a buffer into a second database and checks
 * that the placement comes back with its own class and values.
 */
#include <gtest/gtest.h>

#include "content/data/ads/AdsDatabase.h"

namespace mirrowen {

// Both classes keep their base's table behind their own fields.
TEST(AdsDatabase, TypeMapsComeBackWithTheirPlacements) {
  AdsDatabase written;
  auto map = make<AdTypeMap>();
  map->m_Id = "default";
  auto energy = make<AdEnergyPlacementConfig>();
  energy->m_boardType = BoardType::Arcade;
  energy->m_rewardAmount = 25;
  map->m_adPlacementConfigs = {energy};
  written.m_adTypeMaps->Add(map);

  AdsDatabase read;
  read.FromBuffer(written.ToBuffer());
  const AdTypeMap* back = read.m_adTypeMaps->GetById("default");
  ASSERT_TRUE(back && back->m_adPlacementConfigs.size() == 1 && back->m_adPlacementConfigs[0]);
  // The list holds the base type, so this cast relies on the reader having made the same subclass
  // that was written.
  const auto& config = static_cast<const AdEnergyPlacementConfig&>(*back->m_adPlacementConfigs[0]);
  EXPECT_EQ(config.m_boardType, BoardType::Arcade);
  EXPECT_EQ(config.m_rewardAmount, 25);
}

}  // namespace mirrowen
