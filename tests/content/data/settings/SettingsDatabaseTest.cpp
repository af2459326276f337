/*
 * Checks that the settings database lists its required fields while they are empty, and drops each
 * from the list once it is set.
 */
#include <gtest/gtest.h>

#include "content/data/settings/BootstrapAssetsDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"

namespace mirrowen {

TEST(SettingsDatabase, NamesWhatItCannotDoWithout) {
  SettingsDatabase database;
  // Counting first keeps the test independent of how many fields are required.
  const size_t all = database.GetMissingFields().size();
  EXPECT_EQ(database.GetMissingFields()[0], "m_uiSettings");
  const auto assets = make<BootstrapAssetsDefinition>();
  assets->m_Guid.bytes[0] = 1;
  database.m_bootstrapAssets.setValue(assets.get());
  database.m_uiSettings = make<UISettings>();
  EXPECT_EQ(database.GetMissingFields().size(), all - 2);
}

}  // namespace mirrowen
