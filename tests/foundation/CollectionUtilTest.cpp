/*
 * Checks helpers for lists, plane geometry and folders against results worked out by hand. The
 * tests share no state. The one for folders works on real files in a temporary folder, and its
 * steps build on each other, as each copy meets what the step before left on disk.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/Files.h"
#include "foundation/CollectionUtil.h"
#include "foundation/DirectoryUtils.h"
#include "foundation/Geometry.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

using Lists = std::vector<std::vector<int>>;

TEST(CollectionUtil, CombinesWhatItIsGiven) {
  std::vector<std::string> words{"a", "b", "a", "c", "b"};
  MakeUnique(words);
  EXPECT_EQ(words, (std::vector<std::string>{"a", "b", "c"}));
  // The second argument is the smallest size wanted: with 2, the empty set and the single items
  // are left out. Order counts in this comparison.
  EXPECT_EQ(GetAllCombinations<int>({0, 1, 2}, 2), (Lists{{0, 1}, {0, 2}, {1, 2}, {0, 1, 2}}));
  EXPECT_EQ(GetAllCombinations<int>({7}), (Lists{{}, {7}}));
  EXPECT_EQ(CartesianProduct<int>({{1, 2}, {3, 4}}), (Lists{{1, 3}, {1, 4}, {2, 3}, {2, 4}}));
  // No lists give one empty choice, but an empty list among others leaves nothing to choose from.
  EXPECT_EQ(CartesianProduct<int>({}), (Lists{{}}));
  EXPECT_TRUE(CartesianProduct<int>({{1}, {}}).empty());
}

TEST(Geometry, MeasuresDistances) {
  // The point lies past the end at x = 10, where the end itself is about 15.3 away. The 3 shows
  // that the line is taken as endless.
  EXPECT_FLOAT_EQ(Distance::PointToLine({0, 0}, {10, 0}, {25, -3}), 3);
  const Rect rect{0, 0, 10, 5};
  EXPECT_FLOAT_EQ(Distance::PointToRectangle(rect, {10, 2}), 0);
  EXPECT_FLOAT_EQ(Distance::PointToRectangle(rect, {-2, 3}), 2);
  // The nearest point is the corner (10, 5), 3 away in x and 4 in y, hence 5.
  EXPECT_FLOAT_EQ(Distance::PointToRectangle(rect, {13, 9}), 5);
  EXPECT_EQ(Distance::RectangleToRectangle({0, 0, 1, 1}, {2, 0, 1, 1}), 1);
  // The gaps are 3 in x and 5 in y, and the smaller one is expected, not the distance between
  // corners.
  EXPECT_EQ(Distance::RectangleToRectangle({0, 0, 1, 1}, {4, 6, 1, 1}), 3);
  // A height of -2 from y = 3 covers 1 to 3, so the two meet between 1 and 2. Below, sharing only
  // the edge x = 2 is no overlap.
  EXPECT_TRUE(Overlaps({0, 0, 2, 2}, {1, 3, 2, -2}));
  EXPECT_FALSE(Overlaps({0, 0, 2, 2}, {2, 0, 2, 2}));
}

TEST(DirectoryUtils, CopiesFoldersAndFiles) {
  const TemporaryFolder folder;
  const auto in = folder.path / "in", out = folder.path / "out";
  ASSERT_TRUE(DirectoryUtils::EnsurePathExists(in / "deep"));
  replaceFile(in / "deep/sand.txt", "sand");
  replaceFile(in / "sea.txt", "sea");
  DirectoryUtils::DirectoryCopy(in, out, false);
  EXPECT_TRUE(std::filesystem::exists(out / "sea.txt"));
  EXPECT_FALSE(std::filesystem::exists(out / "deep/sand.txt"));
  // sea.txt is already there from the first copy, and an existing file makes the copy throw. That
  // is why out is recreated before the next one.
  EXPECT_THROW(DirectoryUtils::DirectoryCopy(in, out, true), std::filesystem::filesystem_error);
  DirectoryUtils::RecreateDirectory(out);
  DirectoryUtils::DirectoryCopy(in, out, true);
  EXPECT_EQ(readFile(out / "deep/sand.txt"), "sand");
  DirectoryUtils::CopyFileToDirectory(in / "deep/sand.txt", out);
  EXPECT_EQ(readFile(out / "sand.txt"), "sand");
  // sand.txt is a file, so no folder can be made below it. This is answered with false, not with
  // an exception.
  EXPECT_FALSE(DirectoryUtils::EnsurePathExists(out / "sand.txt/no"));
  EXPECT_THROW(DirectoryUtils::RecreateDirectory("/proc/none"), std::filesystem::filesystem_error);
}

}  // namespace mirrowen
