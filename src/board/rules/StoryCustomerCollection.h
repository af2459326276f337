#pragma once

#include <string>
#include <vector>

#include "board/entities/Contexts.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Takes items away that matter only until a story order is done. Another item may come in their place.
class RetireSolver final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;
  struct Result {
    std::vector<GameEntity*> retired, created;
  };

  explicit RetireSolver(Contexts& contexts);

  void RetireEntity(GameEntity& item, Result& result);
  Result RetireItemsOnBoardForOrder(const std::string& orderId);
  // On the main board.
  void RetireItemsInStorageForOrder(const std::string& orderId);

 private:
  Contexts& m_contexts;
  const Group<GameEntity>& m_retireEntities;
};

// Retires what comes to the board too late.
Ref<System> RetireBoardItemsSystem(Contexts& contexts);

// A story customer who was served clears the board of what only mattered to them, and leaves their coins and
// gems there as items.
Ref<System> StoryCustomerCollectionSystem(Contexts& contexts);

}  // namespace mirrowen
