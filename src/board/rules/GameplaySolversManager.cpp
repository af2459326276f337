/*
 * Creates the solvers for board rules and maps them, so that other code can ask the injection for
 * them. The Contexts must be mapped before Initialize runs, because the solvers made here take
 * them.
 */
#include "board/rules/GameplaySolversManager.h"

#include "board/entities/Contexts.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/SpawnSolver.h"
#include "board/moves/BoardStatic.h"
#include "board/moves/PlaceholderSolver.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/CollectionSolver.h"
#include "board/rules/EntityCleanupSolver.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/HitSolver.h"
#include "board/rules/SpeedupSolver.h"
#include "board/rules/StoryCustomerCollection.h"
#include "foundation/Injection.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

void GameplaySolversManager::Initialize() {
  Contexts& contexts = Injection::Need<Contexts>();
  Injection::Map<BoardItemSolver>(make<BoardItemSolver>(contexts));
  Injection::Map<BoardStaticHelper>(make<BoardStaticHelper>(contexts));
  Injection::Map<CollectionSolver>(make<CollectionSolver>(contexts));
  Injection::Map<RetireSolver>(make<RetireSolver>(contexts));
  Injection::Map<EntityCleanupSolver>(make<EntityCleanupSolver>(contexts));
  // Both solvers are chosen by the same feature, so the two kinds are never mixed. Callers ask for
  // the interface and needn't know which one they get. The feature is read only here: switching it
  // later changes nothing until Initialize runs again.
  if (FeatureModel::IsFeatureActive(GameFeature::Core2_Parent)) {
    Injection::Map<IGeneratorSolver, GeneratorSolver2>();
    Injection::Map<ISpeedupSolver, SpeedupSolver2>();
  } else {
    Injection::Map<IGeneratorSolver, GeneratorSolver>();
    Injection::Map<ISpeedupSolver, SpeedupSolver>();
  }
}

}  // namespace mirrowen
