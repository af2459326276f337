/*
 * Keeps each cell's set of entities in step with their grid positions. The grid makes its nodes
 * once, then listens to entity groups: an entity that joins a group is placed on its cell, one
 * that leaves is taken away, and each change is announced through onNodeChanged. Queries read the
 * cells, whose lists are rebuilt lazily after a change.
 */
#include "board/grid/GameGrid.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/ItemBasicComponents.h"

namespace mirrowen {

void GameGridNode::AddEntity(GameEntity& entity) {
  m_entities.insert(&entity);
  // Both flags must fall with every change of the set, or readers would get the old list with
  // entities that are gone.
  m_isListed = m_isSorted = false;
}

void GameGridNode::RemoveEntity(GameEntity& entity) {
  m_entities.erase(&entity);
  m_isListed = m_isSorted = false;
}

const std::vector<GameEntity*>& GameGridNode::listed() const {
  if (!m_isListed) m_listed = m_entities.members();
  m_isListed = true;
  return m_listed;
}

// What has no layer lies below all else.
static bool isAbove(const GameEntity* a, const GameEntity* b) {
  const DepthComponent* depthA = a->find<DepthComponent>();
  const DepthComponent* depthB = b->find<DepthComponent>();
  const EntityLayer* layerA = depthA ? depthA->layer() : nullptr;
  const EntityLayer* layerB = depthB ? depthB->layer() : nullptr;
  // With both layers missing neither is above the other, which the sort needs for a consistent
  // order.
  if (!layerA || !layerB) return layerA && !layerB;
  if (layerA->m_order != layerB->m_order) return layerA->m_order > layerB->m_order;
  // The offset only counts within the same order: order 5 with offset 0 lies above order 3 with
  // offset 9.
  return depthA->offset() > depthB->offset();
}

const std::vector<GameEntity*>& GameGridNode::sorted() const {
  listed();
  // Sorts the very list that listed() hands out, so GetEntities also gives this order until the
  // cell changes. Stable, so equals keep their places.
  if (!m_isSorted) std::ranges::stable_sort(m_listed, isAbove);
  m_isSorted = true;
  return m_listed;
}

std::vector<Vector2Int> ToPositionArray(const std::vector<GameGridNode*>& nodes) {
  std::vector<Vector2Int> positions;
  for (const GameGridNode* node : nodes) positions.push_back(node->position);
  return positions;
}

GameGrid::GameGrid(Vector2Int size, GameContext& game)
    : GameGrid(size, std::vector{&game.GetGroup(GameMatcher().AllOf<GridPositionComponent>())}) {}

GameGrid::GameGrid(Vector2Int size, const std::vector<Group<GameEntity>*>& groups) : size(size) {
  for (int32_t y = 0; y < size.y; ++y) {
    for (int32_t x = 0; x < size.x; ++x) {
      // Row by row, to match indexOf: on a board 7 wide, (2, 3) is node 2 + 3 * 7 = 23.
      m_ownedNodes.push_back(std::make_unique<GameGridNode>(Vector2Int{x, y}));
      m_nodes.push_back(m_ownedNodes.back().get());
    }
  }
  // It may also come to a group or leave it by something else than its place, such as its death.
  const auto placeOf = [](const GameEntity& entity, const GridPositionComponent* changed) {
    // The changed component wins when the place itself changed; otherwise the entity is asked for
    // the place it has.
    return changed ? changed : entity.find<GridPositionComponent>();
  };
  for (const Group<GameEntity>* group : groups) {
    group->onEntityAdded.add(*this, [this, placeOf](GameEntity& entity, const ComponentChange& change) {
      const auto* now = placeOf(entity, change.current<GridPositionComponent>());
      if (now) place(entity, now->position);
    });
    group->onEntityRemoved.add(*this, [this, placeOf](GameEntity& entity, const ComponentChange& change) {
      // The place before the change is needed, as the entity has to leave its old cell and not the
      // new one.
      const auto* before = placeOf(entity, change.previous<GridPositionComponent>());
      if (before) takeAway(entity, before->position);
    });
  }
}

void GameGrid::place(GameEntity& entity, Vector2Int position) {
  GameGridNode* const node = GetNode(position);
  if (!node) return;
  node->AddEntity(entity);
  // Raised after the set is updated, so listeners count the cell's new contents.
  onNodeChanged.raise(*node);
}

void GameGrid::takeAway(GameEntity& entity, Vector2Int position) {
  GameGridNode* const node = GetNode(position);
  // An entity that never stood here, or a place outside the grid, raises no event.
  if (!node || !node->HasEntity(entity)) return;
  node->RemoveEntity(entity);
  onNodeChanged.raise(*node);
}

std::vector<GameEntity*> GameGrid::GetEntities(Vector2Int position, const GameMatcher& matcher) const {
  const GameGridNode* node = GetNode(position);
  if (!node) return {};
  // Works on a copy, so filtering leaves the cell's own list alone.
  std::vector<GameEntity*> found = node->GetEntities();
  std::erase_if(found, [&](const GameEntity* entity) { return !matcher.matches(*entity); });
  return found;
}

GameEntity* GameGrid::GetEntity(Vector2Int position, const GameMatcher& matcher) const {
  const std::vector<GameEntity*> found = GetEntities(position, matcher);
  return found.empty() ? nullptr : found.front();
}

}  // namespace mirrowen
