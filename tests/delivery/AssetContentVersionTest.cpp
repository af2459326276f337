/*
 * Reads versions from complete and incomplete texts, and compares them.
 */
#include <gtest/gtest.h>

#include "delivery/AssetContentVersion.h"

namespace mirrowen {
namespace {

TEST(AssetContentVersionTest, VersionsAreReadAndCompared) {
  const std::pair<const char*, const char*> cases[] = {{"1.2.3", "1.2.3.0"},
                                                       {"1.2.3.4-beta", "1.2.3.4-beta"},
                                                       {"12.34.56-rc1", "12.34.56.0-rc1"},
                                                       {"1.2", "1.0.0.0"},
                                                       {"1.23", "1.2.0.0"},
                                                       {"1", "0.0.0.0"},
                                                       {"", "0.0.0.0"},
                                                       {"99999999999.1.2", "0.1.2.0"},
                                                       {"1.2.3.4.5", "1.2.3.4-.5"}};
  for (const auto& [text, read] : cases) EXPECT_EQ(AssetContentVersion(text).ToString(), read) << text;
  const AssetContentVersion version("1.2.3.4");
  EXPECT_LT(version, AssetContentVersion("1.2.4.0"));
  EXPECT_GT(version, AssetContentVersion("1.1.9.9"));
  // The suffix has no part in the comparison.
  EXPECT_EQ(version, AssetContentVersion("1.2.3.4-b"));
}

}  // namespace
}  // namespace mirrowen
