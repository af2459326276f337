/*
 * Opens a board from a save in which one of three items belongs to a merge path that content does
 * not have. The records are put into the grid model while the managers are made, and the test then
 * looks at the cells of the opened board.
 */
#include <gtest/gtest.h>

#include "save/records/board/BoardItemSaveRecords.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

// A save from before content was cleaned up.
class OldSaveTest : public OpenBoard {
 protected:
  void makeManagers() override {
    OpenBoard::makeManagers();
    GridModel& grid = gameplay->boards().defaultBoard().grid();
    grid.setInitialBoardGenerated(true);
    // The unknown item stands between two known ones, so a load that gave up at the first failure
    // would lose the third as well.
    grid.SetEntityDtos({item("garden", {1, 1}), item("pathThatIsGone", {2, 1}), item("garden", {3, 1})});
  }
  static Ref<GameEntityDto> item(const std::string& path, Vector2Int cell) {
    const auto made = make<GameEntityDto>();
    const auto identifier = make<GameEntityMergePathIdentifierDto>();
    identifier->m_pathId = path;
    made->m_identifier = identifier;
    const auto position = make<GridPositionComponentDto>();
    position->m_position = {cell.x, cell.y};
    made->m_components.push_back(position);
    return made;
  }
};

TEST_F(OldSaveTest, OnlyWhatContentNoLongerHasIsMissing) {
  EXPECT_TRUE(at({1, 1}));
  EXPECT_FALSE(at({2, 1}));
  EXPECT_TRUE(at({3, 1}));
  // The cell must be truly free and not just look empty: an item can be dragged there.
  drag({1, 1}, Vector2Int{2, 1});
  EXPECT_TRUE(at({2, 1}));
}

}  // namespace
}  // namespace mirrowen
