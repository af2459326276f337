/*
 * Makes the groups that items act in and finds them again by item or by owner. No index from item
 * to aggregate is kept here: each search takes all aggregates of the wanted kind and drops those
 * that don't fit, so its cost grows with their number.
 */
#include "board/entities/AggregateEntity.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/ViewComponents.h"
#include "engine/World.h"
#include "foundation/Injection.h"

namespace mirrowen {

AggregateEntity& AggregateContext::CreateAggregate(GameEntity* owner, const std::vector<GameEntity*>& items) {
  AggregateEntity& aggregate = CreateEntity();
  aggregate.add<IdComponent>(aggregate.creationIndex(), float(Injection::Need<World>().time.now));
  // Without an owner the component stays off, and FindAggregatesOwnedBy passes the aggregate by.
  if (owner) aggregate.add<OwnerComponent>(owner);
  // The list takes each item once and dereferences every pointer, so `items` may hold duplicates
  // but no null.
  aggregate.add<AggregateListComponent>(items);
  return aggregate;
}

AggregateContext::Aggregates AggregateContext::FindAggregatesOfEntity(const GameEntity& item,
                                                                      const AggregateMatcher& kind) {
  // Extends a copy of `kind`; the added condition is what lets the filter call get without asking
  // first.
  Aggregates found = GetGroup(AggregateMatcher(kind).AllOf<AggregateListComponent>()).GetEntities();
  std::erase_if(found, [&](const AggregateEntity* aggregate) {
    return !aggregate->get<AggregateListComponent>().entities.Contains(item);
  });
  return found;
}

AggregateContext::Aggregates AggregateContext::FindAggregatesOwnedBy(const GameEntity& item,
                                                                     const AggregateMatcher& kind) {
  Aggregates found = GetGroup(AggregateMatcher(kind).AllOf<OwnerComponent>()).GetEntities();
  std::erase_if(found, [&](const AggregateEntity* aggregate) {
    return aggregate->get<OwnerComponent>().entity != &item;
  });
  return found;
}

}  // namespace mirrowen
