/*
 * Searches the things stacked on a cell for those a matcher accepts, stopping at the first that
 * covers the rest. First, Last, All and FirstOrBlock share one scan and differ in what their
 * callback keeps and whether it goes on. The blocker filter overrides the test for covering, so
 * that a living blocker ends the search only if it withholds a component the search asks for.
 * Matches and Blocks skip the scan and look at the whole cell, whatever lies on top.
 */
#include "board/grid/GameNodeFilter.h"

#include <algorithm>

#include "board/entities/DefinedComponents.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/ComponentDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/framework/VeskUnion.h"
#include "engine/TypeName.h"
#include "foundation/Log.h"

namespace mirrowen {

// An entity is offered to the callback before it is tested for covering, so a blocker that matches
// is found and then ends the search. With A, B, a covering C and D from the top, D is never seen.
// A callback that stops the search makes the answer false even if that entity covers, and so does
// a ruled-out cell.
template <class F>
bool GameNodeFilter::scan(const GameGridNode& node, F found) const {
  if (isRuledOut(node)) return false;
  for (GameEntity* entity : node.sorted()) {
    if (m_searchMatcher.matches(*entity) && !found(*entity)) return false;
    if (covers(*entity)) return true;
  }
  return false;
}

bool GameNodeFilter::isRuledOut(const GameGridNode& node) const {
  return m_noneMatcher &&
         std::ranges::any_of(node.listed(), [this](auto* entity) { return m_noneMatcher->matches(*entity); });
}

bool GameNodeFilter::Matches(const GameGridNode& node) const {
  if (isRuledOut(node)) return false;
  // A default matcher accepts a cell that isn't ruled out even if it is empty, where any_of alone
  // would give false.
  return m_searchMatcher == GameMatcher() || std::ranges::any_of(node.listed(), [this](auto* entity) {
           return m_searchMatcher.matches(*entity);
         });
}

bool GameNodeFilter::covers(const GameEntity& entity) const {
  // Ignored entities never get as far as breaks(), so an override can't make them cover either.
  return !(m_ignoreMatcher && m_ignoreMatcher->matches(entity)) && breaks(entity);
}

bool GameNodeFilter::breaks(const GameEntity& entity) const {
  return m_breakMatcher && m_breakMatcher->matches(entity);
}

GameEntity* GameNodeFilter::First(const GameGridNode& node) const {
  GameEntity* first = nullptr;
  scan(node, [&](GameEntity& entity) {
    first = &entity;
    return false;
  });
  return first;
}

GameEntity* GameNodeFilter::Last(const GameGridNode& node) const {
  GameEntity* last = nullptr;
  scan(node, [&](GameEntity& entity) {
    last = &entity;
    return true;
  });
  return last;
}

std::vector<GameEntity*> GameNodeFilter::All(const GameGridNode& node) const {
  std::vector<GameEntity*> all;
  scan(node, [&](GameEntity& entity) {
    all.push_back(&entity);
    return true;
  });
  return all;
}

std::vector<GameEntity*> GameNodeFilter::Filter(const GameGridNode& node, NodeFilterSearch search) const {
  if (search == NodeFilterSearch::All) return All(node);
  GameEntity* const one = search == NodeFilterSearch::First ? First(node) : Last(node);
  return one ? std::vector{one} : std::vector<GameEntity*>();
}

bool GameNodeFilter::Finds(const GameEntity& item) const {
  const GameGridNode* node = NodeOf(item);
  return node && First(*node) == &item;
}

// The components that a matcher asks for.
static std::string namesOf(const GameMatcher& matcher) {
  std::string names;
  GameEntity::eachComponent([&]<class C>(size_t index) {
    // Only what the matcher demands is named; what it rules out is left aside.
    if (!(matcher.all | matcher.any)[index]) return;
    // Not all of them are known here, but pointers to them are: their names end with "*".
    names += " " + typeName(typeid(C*));
    names.pop_back();
  });
  return names;
}

GameBlockerNodeFilter::GameBlockerNodeFilter(const GameMatcher& search) : GameNodeFilter(search) {
  Until(GameMatcher().AllOf<BlockerComponent>());
}

// blocked is true only if a blocker ended the scan before any match. A blocker that matches the
// search itself comes back as first, with blocked false.
GameBlockerNodeFilter::Found GameBlockerNodeFilter::FirstOrBlock(const GameGridNode& node) const {
  Found found{};
  found.blocked = scan(node, [&](GameEntity& entity) {
    found.first = &entity;
    return false;
  });
  return found;
}

bool GameBlockerNodeFilter::Blocks(const GameGridNode& node) const {
  return std::ranges::any_of(node.listed(), [this](const GameEntity* entity) { return covers(*entity); });
}

bool GameBlockerNodeFilter::breaks(const GameEntity& entity) const {
  // Passing the base test also means that m_breakMatcher holds a value, which the warning below
  // dereferences.
  if (!GameNodeFilter::breaks(entity)) return false;
  const BlockerComponent* blocker = entity.find<BlockerComponent>();
  if (!blocker) {
    Log::Warning(
        "There is a blocker filter which has the Search Break matcher set to a non blocker. The search is "
        "interrupted but no blocker verification has been performed. Search:" +
        namesOf(m_searchMatcher) + " Break:" + namesOf(*m_breakMatcher));
    return true;
  }
  // What a customer or an event waits for still lies there until it is collected.
  if (entity.has<DeadComponent>()) {
    // For a dead blocker the list of withheld components plays no part: an awaited one covers
    // everything until it is collected, any other covers nothing.
    const bool isAwaited = entity.has<GoalTargetComponent>() || entity.has<LiveOpTargetComponent>();
    return isAwaited && !entity.has<CollectedComponent>();
  }
  // The qualified name reaches the free function, which the member of the same name would
  // otherwise hide.
  return mirrowen::Blocks(*blocker, m_searchMatcher);
}

ComponentSet BlockedComponents(const BlockerComponent& blocker) {
  ComponentSet blocked;
  const auto* definition = static_cast<const BlockerComponent::Definition*>(blocker.definition());
  // Without a definition nothing is withheld, so a living blocker of that kind covers nothing.
  if (!definition) return blocked;
  for (const int32_t id : definition->m_blockedComponents) {
    const RecordType* type = EcsComponentDefinitionInheritance.GetTypeFromIdentifier(id);
    const int32_t index = type ? GameComponentIndexOf(*type) : -1;
    // Identifiers that lead to no game component give -1 and must be left out before the cast to
    // an unsigned index.
    if (index >= 0) blocked.set(size_t(index));
  }
  return blocked;
}

// One shared component is enough: a search for matchable things with a merge level is blocked by
// withholding the merge level alone. What the matcher rules out doesn't count.
bool Blocks(const BlockerComponent& blocker, const GameMatcher& matcher) {
  return (BlockedComponents(blocker) & (matcher.all | matcher.any)).any();
}

}  // namespace mirrowen
