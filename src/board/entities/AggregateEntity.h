#pragma once

#include <vector>

#include "board/entities/EntityList.h"
#include "engine/entities/EntityContext.h"

namespace mirrowen {

class GameEntity;

// Items that act together, such as jars that touch and burst as one. One of them may own the others. It lasts
// until somebody destroys it; an item that ends drops out by itself.
class AggregateEntity : public EntityWith<struct AggregateListComponent,
                                          struct MatchAggregateComponent,
                                          struct PowerupAggregateComponent,
                                          struct IdComponent,
                                          struct OwnerComponent> {};

using AggregateMatcher = Matcher<AggregateEntity>;

struct AggregateListComponent {
  EntityList<GameEntity> entities;
};
struct MatchAggregateComponent {};
struct PowerupAggregateComponent {};

class AggregateContext : public EntityContext<AggregateEntity> {
 public:
  using Aggregates = std::vector<AggregateEntity*>;

  AggregateEntity& CreateAggregate(GameEntity* owner, const std::vector<GameEntity*>& items);

  // Those that an item belongs to, and those that it owns, the oldest first. Who wants only one kind of them
  // says which.
  Aggregates FindAggregatesOfEntity(const GameEntity& item, const AggregateMatcher& kind = {});
  Aggregates FindAggregatesOwnedBy(const GameEntity& item, const AggregateMatcher& kind = {});
};

}  // namespace mirrowen
