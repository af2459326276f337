/*
 * Compares the best move found on small boards with the one expected, written as the number of its
 * type followed by the ids of its targets. The last test runs the hint system itself on a stuck
 * board, with hints switched off in the preferences, and counts the hints it sends while it clears
 * one cell.
 */
#include "board/hints/HintSystem.h"
#include "engine/Preferences.h"
#include "support/BoardGame.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

class HintTest : public BoardGame {
 protected:
  // The kind of move, and where its items lie.
  std::string hint() {
    // Gives the entities just put down a few frames to settle before the board is judged.
    frame(5);
    const PotentialMove move = MoveSelectorHelper(*contexts).GetBestPotentialMove();
    std::string text = std::to_string(int(move.type));
    for (const GameEntity* target : move.targets) text += " " + target->definitionId();
    return text;
  }
  static std::string kind(PotentialMoveType type) { return std::to_string(int(type)); }
  // With what merges with nothing.
  void fill(const char* id) {
    // Goes through a copy of the node list, so that nothing put does to the grid can upset the
    // loop.
    for (const GameGridNode* node : std::vector(handler->grid()->GetNodes())) {
      if (node->entitiesCount() == 0) put(id, node->position);
    }
  }
};

TEST_F(HintTest, ShowsWhatIsWorthMost) {
  EXPECT_EQ(hint(), kind(PotentialMoveType::Empty));
  generators->FillInventoryAndBuffer(put("bucket", {0, 0}));
  EXPECT_EQ(hint(), kind(PotentialMoveType::TapGenerator) + " bucket");
  levelUp(4);
  EXPECT_EQ(hint(), kind(PotentialMoveType::Empty));  // by now the player knows
  put("herb", {1, 0});
  put("herb", {2, 0});
  EXPECT_EQ(hint(), kind(PotentialMoveType::GenericMerge) + " herb herb");
  // Nothing is taken away between the steps, so each new pair must outrank those already there:
  // the locked tulips beat the herbs, and later the buckets beat both.
  put("tulip", {3, 0});
  put("tulip", {4, 0});
  put("sand", {4, 0});
  EXPECT_EQ(hint(), kind(PotentialMoveType::LockedMerge) + " tulip tulip");
  put("bucket", {5, 0});
  EXPECT_EQ(hint(), kind(PotentialMoveType::GeneratorMerge) + " bucket bucket");
}

TEST_F(HintTest, StoresTheBestItemOfAFullBoardWithoutMoves) {
  put("rose", {3, 3});
  fill("bouquet");
  // The rose lies on the board as well, so this also shows which of the two is chosen.
  EXPECT_EQ(hint(), kind(PotentialMoveType::Storage) + " bouquet");
}

// Sand lies on everything, and nothing merges: what lies over the lowest item goes, whether
// the player wants hints or not.
TEST_F(HintTest, FreesAnItemOfABoardThatIsStuck) {
  const TemporaryFolder folder;
  const auto preferences = make<Preferences>(folder.path / "preferences.json");
  preferences->setInt("HintOn", 0);
  Injection::Map<Preferences>(preferences);
  for (const GameGridNode* node : std::vector(handler->grid()->GetNodes())) {
    const bool isGift = node->position == Vector2Int{4, 4};  // buried, it is no help
    put(isGift ? "bank" : node->position == Vector2Int{2, 5} ? "seedling" : "bouquet", node->position);
    put("sand", node->position);
  }
  frame(5);
  HintSystem hints(*contexts);
  hints.Activate();
  int told = 0;
  metaBus->Add<HintEvent>(*clock, [&](const HintEvent&) { ++told; });
  // Twenty rounds of half a second make ten seconds, in which just one hint may be sent.
  for (int i = 0; i < 20; ++i) {
    pass(TimeSpan::fromSeconds(0.5));
    hints.Execute();
    frame();
  }
  EXPECT_EQ(told, 1);
  EXPECT_EQ(at({2, 5}), "seedling");
  // The rest of the sand is counted, so that a second cell cleared by mistake would show.
  EXPECT_EQ(census()["sand"], 62);
}

}  // namespace
}  // namespace mirrowen
