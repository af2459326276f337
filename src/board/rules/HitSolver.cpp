/*
 * Decides which item takes a hit and counts the hits on it. A hit on cells finds a target through
 * findTarget, asks takesHit whether it is affected, and notes the action in HitByComponent before
 * it raises the count in HitComponent. A hit straight at items skips the search and the note.
 * Health, counters and powerups aren't touched here, only the count is left on the item.
 */
#include "board/rules/HitSolver.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameNodeFilter.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

const GameMatcher& hitReceivers() {
  static const GameMatcher matcher = GameMatcher()
                                         .AnyOf<CounterComponent, HealthComponent, PowerupComponent>()
                                         .NoneOf<DeadComponent, PlaceholderComponent>();
  return matcher;
}

bool isBeyondHits(const GameEntity& item) {
  auto* health = item.find<HealthComponent>();
  return item.has<DeadComponent>() || item.has<PreventHitComponent>() ||
         (health && health->currentHealth() < 1);
}

// Health, a counter or a blocker decides before the powerup is looked at. A powerup that also has
// a counter is thus hit when the definition has hitBlockers, whatever hitPowerups says.
bool takesHit(const GameEntity& item, const IHitDefinition& definition) {
  if (item.has<HealthComponent>() || item.has<CounterComponent>() || item.has<BlockerComponent>()) {
    return definition.hitBlockers;
  }
  const auto* powerup = item.find<PowerupComponent>();
  return definition.hitPowerups && powerup && powerup->triggerOnHit();
}

void addHit(GameEntity& item) {
  const auto* hit = item.find<HitComponent>();
  item.set<HitComponent>(hit ? hit->count + 1 : 1);
}

// The sources outlast the count, which may be used up in between. Action 7 reaching an item by two
// cells leaves sources {7} and count 1; action 8 then makes it {7, 8} and 2.
void addHitFrom(GameEntity& item, int64_t source) {
  if (!item.has<HitByComponent>()) item.add<HitByComponent>();
  std::vector<int64_t>& sources = item.get<HitByComponent>().sources;
  if (contains(sources, source)) return;
  sources.push_back(source);
  addHit(item);
}

// What has gone off together leaves each other alone.
std::vector<GameEntity*> ignoredBy(const IHittingAction& action) {
  GameEntityList ignored(action.GetIgnoredEntities());
  for (const GameEntity* item : ignored.entities()) {
    for (const AggregateEntity* together : Injection::Need<Contexts>().aggregate().FindAggregatesOfEntity(
             *item, AggregateMatcher().AllOf<PowerupAggregateComponent>())) {
      ignored.AddRange(together->get<AggregateListComponent>().entities.entities());
    }
  }
  return ignored.entities();
}

// What a hit on the cell meets first. Null for nothing.
GameEntity* findTarget(const GameGridNode& node, const std::vector<GameEntity*>& ignored) {
  static const GameBlockerNodeFilter candidates = [] {
    GameBlockerNodeFilter filter(hitReceivers());
    filter.Ignore(GameMatcher().AllOf<PlaceholderComponent>());
    return filter;
  }();
  for (GameEntity* item : candidates.All(node)) {
    if (!isBeyondHits(*item) && !contains(ignored, item)) return item;
  }
  return nullptr;
}

}  // namespace

void HitSolver::Hit(IHittingAction& action, const std::vector<GameGridNode*>& nodes) {
  const std::vector<GameEntity*> ignored = ignoredBy(action);
  for (GameGridNode* node : nodes) {
    if (action.HasExecuted(*node)) continue;
    // Recorded before the target is known, so the action is done with a cell even if nothing there
    // could be hit, and calling again with the same cells changes nothing.
    action.RecordExecutedNode(*node);
    GameEntity* target = findTarget(*node, ignored);
    // If the target doesn't take this kind of hit, the hit is spent all the same, and no other
    // item on the cell is tried.
    if (target && takesHit(*target, action.GetHitDefinition())) addHitFrom(*target, action.serial);
  }
}

bool HitSolver::EvaluateNode(const IHitDefinition& definition, const GameGridNode& node) {
  // Nothing is recorded, and no item is ignored, as there is no action to ask.
  const GameEntity* target = findTarget(node, {});
  return target && takesHit(*target, definition);
}

void HitSolver::Hit(const IHitDefinition& definition, const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    // No source is noted on this path, so an item that is listed twice is hit twice.
    if (hitReceivers().matches(*item) && !isBeyondHits(*item) && takesHit(*item, definition)) addHit(*item);
  }
}

}  // namespace mirrowen
