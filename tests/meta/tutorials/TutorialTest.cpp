#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialState.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class TutorialTest : public OpenBoard {
 protected:
  void makeManagers() override {
    OpenBoard::makeManagers();
    tutorials = add<TutorialManager>();
    Injection::Map<ITutorialManager>(Ref(tutorials));
  }
  void play(int frames) {
    for (int i = 0; i < frames; ++i) {
      frame();
      tutorials->Update(1 / 60.f);
    }
  }
  std::string active() const { return tutorials->activeTutorial() ? tutorials->activeTutorial()->id() : ""; }
  static std::string nameAt(Vector2Int cell) {
    const GameEntity* item = at(cell);
    return item ? item->definition()->id() : "";
  }

  // There is no screen for what tutorials show, and they say so.
  ConsoleRecorder console;
  TutorialManager* tutorials = nullptr;
};

TEST_F(TutorialTest, TheFirstMorningTeachesOneMoveAfterTheOther) {
  play(30);
  EXPECT_EQ(active(), "firstMerge");
  // Only the one move is possible, and only in the direction that is shown.
  drag(Vector2Int{4, 4}, Vector2Int{2, 4});
  drag(Vector2Int{2, 4}, Vector2Int{3, 4});
  play(60);
  EXPECT_EQ(nameAt({2, 4}), "seedling");
  EXPECT_EQ(nameAt({4, 4}), "seedling");
  drag(Vector2Int{2, 4}, Vector2Int{4, 4});
  play(60);
  EXPECT_EQ(nameAt({4, 4}), "herb");
  drag(Vector2Int{4, 4}, Vector2Int{5, 4});
  play(60);
  EXPECT_EQ(nameAt({5, 4}), "potted-plant");
  for (int i = 0; i < 5; ++i) {
    press({3, 3});
    play(40);
  }
  EXPECT_EQ(active(), "firstMerge");
  play(200);
  // What the player has been through doesn't come again.
  EXPECT_NE(active(), "firstMerge");
  drag(Vector2Int{5, 4}, Vector2Int{2, 4});
  play(30);
  EXPECT_EQ(nameAt({2, 4}), "potted-plant");
}

}  // namespace
}  // namespace mirrowen
