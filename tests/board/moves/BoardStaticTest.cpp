/*
 * Checks when a reactive system does its work, using a diary of its calls: after activation and
 * after relevant changes on the board, but not in frames without one.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/moves/BoardStatic.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// Writes down what it is told. Fingers are nothing to it.
class Diarist final : public BoardStaticReactiveSystem {
 public:
  std::string diary;

 private:
  void OnExecute() override { diary += "works "; }
  bool EvaluateActiveChange(BoardStaticFlags flags) const override {
    return flags != BoardStaticFlags::Input;
  }
  void OnBoardActive() override { diary += "moves "; }
};

TEST(BoardStaticTest, WorkFollowsOnlyWhatCounts) {
  Contexts contexts;
  Injection::Map<BoardStaticHelper>(make<BoardStaticHelper>(contexts));
  const auto system = make<Diarist>();
  system->Activate();
  system->Execute();
  InputEntity& finger = contexts.input().CreateEntity();
  finger.add<InputIdComponent>(0);
  finger.Destroy();
  system->Execute();
  // The finger came and went between the two executions without adding an entry, so "works" stands
  // there once, from the first.
  EXPECT_EQ(system->diary, "works ");

  // The qualified name reaches the base class method, which makes a bare entity without a
  // definition.
  GameEntity* items[] = {&contexts.game().EntityContext::CreateEntity(),
                         &contexts.game().EntityContext::CreateEntity()};
  for (GameEntity* item : items) item->add<DeadComponent>();
  system->Execute();
  for (GameEntity* item : items) item->Destroy();
  system->Execute();
  system->Execute();
  // The dead items bring "moves", their removal brings "works" once for both, and the last
  // execution adds nothing.
  EXPECT_EQ(system->diary, "works moves works ");
  // The mapped helper was made from the local contexts and must not outlast them.
  Injection::DestroyProvider(InjectionContext::Gameplay);
}

}  // namespace
}  // namespace mirrowen
