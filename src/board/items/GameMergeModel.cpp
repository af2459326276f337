/*
 * Builds an index of the merge paths in the content and answers which path an item is on and which
 * paths generators feed. Initialize first adds all paths and then links each generator path to
 * those it spawns. The model owns the paths; the item map, the generator list and the results of
 * queries hold plain pointers to them, which end with Destroy.
 */
#include "board/items/GameMergeModel.h"

#include <algorithm>

#include "board/entities/GameEntity.h"
#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/gameplay/GameplayModel.h"

namespace mirrowen {

// Drops null, so that results of GetPath can be passed in unchecked, and keeps the order in which
// paths were first met.
static void addOnce(GameMergeModel::MergePaths& paths, MergePath* path) {
  if (path && !contains(paths, path)) paths.push_back(path);
}

// An own list without a spawn definition counts as none, and the shared one is tried.
SpawnDefinition* GetSpawnDefinition(const GameEntityDefinition& item) {
  const auto* own = item.GetComponentDefinition<GeneratorSpawnList::Definition>();
  if (own && own->m_generatorSpawn) return own->m_generatorSpawn.get();
  const auto* global = item.GetComponentDefinition<GeneratorGlobalSpawnList::Definition>();
  const SpawnListDefinition* shared = global ? global->m_spawnListReference.value() : nullptr;
  return shared ? shared->m_generatorSpawn.get() : nullptr;
}

std::vector<bool> GetSeenValuesForPathOfItem(const GameEntityDefinition& item) {
  const MergePath* path = Injection::Need<GameMergeModel>().GetPath(item);
  if (!path || !path->definition) {
    Log::Error("Path not found for entity " + item.id());
    return {};
  }
  return Injection::Need<GameplayModel>().itemDiscovery().GetSeenValuesForPath(*path->definition);
}

// Goes through all groups of the spawn definition. An item listed in several groups is visited
// several times, which is why callers collect with addOnce.
template <class F>
static void forEachSpawnedItem(const GameEntityDefinition& generator, F function) {
  const SpawnDefinition* spawn = GetSpawnDefinition(generator);
  if (!spawn) return;
  for (const Ref<SpawnDefinitionItem>& group : spawn->m_items) {
    if (!group) continue;
    for (const Ref<LevelLayoutItem>& item : group->m_items) {
      if (item) function(*item);
    }
  }
}

void GameMergeModel::Initialize() {
  const GameplayDatabase* content = CMS::gameplay();
  if (!content) return;
  for (GameplayMergePathDefinition& definition : *content->m_entityMergePaths) add(definition);
  // Needs a pass of its own: a path may generate one that comes later in the content, and GetPath
  // finds only those already added.
  for (const Ref<MergePath>& path : m_paths) path->generatedPaths = findGeneratedPaths(*path);
}

void GameMergeModel::add(GameplayMergePathDefinition& definition) {
  const Ref<MergePath>& path = m_paths.emplace_back(make<MergePath>(definition));
  m_maxMergeLevels = std::max(m_maxMergeLevels, path->LevelCount());
  bool isGeneratorPath = false;
  for (const auto& reference : definition.m_items) {
    const GameEntityDefinition* item = reference.value();
    if (!item) {
      Log::Error("Merge Path (" + path->id() + ") has a null item.");
      continue;
    }
    // emplace leaves an existing entry alone, so the first path keeps the item. The skip below
    // also means that a generator claimed by an earlier path does not make this one a generator
    // path.
    const auto [known, isNew] = m_mapItems.emplace(item, path.get());
    if (!isNew) {
      Log::Error("MergePath (" + path->id() + ") item (" + item->id() +
                 ") already mapped to different MergePath (" + known->second->id() + ")");
      continue;
    }
    isGeneratorPath = isGeneratorPath || item->HasComponentDefinition<GeneratorComponent::Definition>();
  }
  if (isGeneratorPath) m_generatorMergePaths.push_back(path.get());
}

// Counts only spawned entries that name a merge path. Entries for a single item are left out here,
// unlike in GetMergePathsFromGameEntityDefinition.
GameMergeModel::MergePaths GameMergeModel::findGeneratedPaths(const MergePath& path) const {
  MergePaths generated;
  if (!IsGeneratorPath(path)) return generated;
  for (int32_t level = 0; level < path.LevelCount(); ++level) {
    const GameEntityDefinition* item = path.GetDefinitionAtLevel(level);
    if (!item) continue;
    forEachSpawnedItem(*item, [&](const LevelLayoutItem& spawned) {
      const auto* onPath = dynamic_cast<const MergePathLevelLayoutItem*>(&spawned);
      if (onPath && onPath->mergePath()) addOnce(generated, GetPath(*onPath->mergePath()));
    });
  }
  return generated;
}

// The plain pointers go before the paths that they point to.
void GameMergeModel::Destroy() {
  m_mapItems.clear();
  m_generatorMergePaths.clear();
  m_paths.clear();
}

MergePath* GameMergeModel::GetPath(const GameEntity& item) const {
  const GameEntityDefinition* definition = item.definition();
  return definition ? GetPath(*definition) : nullptr;
}

// Looks up by the address of the definition, not by its id: a copy of a definition would not be
// found.
MergePath* GameMergeModel::GetPath(const GameEntityDefinition& item) const {
  const auto found = m_mapItems.find(&item);
  return found == m_mapItems.end() ? nullptr : found->second;
}

MergePath* GameMergeModel::GetPath(const GameplayMergePathDefinition& definition) const {
  for (const Ref<MergePath>& path : m_paths) {
    if (path->definition == &definition) return path.get();
  }
  return nullptr;
}

MergePath* GameMergeModel::GetMergePathById(const std::string& id) const {
  for (const Ref<MergePath>& path : m_paths) {
    if (path->id() == id) return path.get();
  }
  return nullptr;
}

bool GameMergeModel::IsGeneratorPath(const MergePath& path) const {
  return contains(m_generatorMergePaths, &path);
}

bool GameMergeModel::IsEntityOnGeneratorMergePath(const GameEntity& item) const {
  const MergePath* path = GetPath(item);
  return path && IsGeneratorPath(*path);
}

// Reads the generator's Lvl1Output and not its spawn list, and compares paths by id. Without such
// a component the answer is no.
bool GameMergeModel::IsMergePathOnGeneratorSpawnList(const GameEntityDefinition& generator,
                                                     const MergePath& path) const {
  const auto* output = generator.GetComponentDefinition<Lvl1Output::Definition>();
  return output && std::ranges::any_of(output->m_output, [&](const Ref<Lvl1OutputObjectData>& entry) {
           const GameplayMergePathDefinition* definition = entry ? entry->m_mergePath.value() : nullptr;
           return definition && definition->id() == path.id();
         });
}

GameMergeModel::MergePaths GameMergeModel::GetMergePathsFromGameEntityDefinition(
    const GameEntityDefinition& generator) const {
  MergePaths paths;
  if (!generator.HasComponentDefinition<GeneratorComponent::Definition>() ||
      generator.HasComponentDefinition<GeneratorTemporary::Definition>()) {
    return paths;
  }
  // Goes by the item that each entry yields, so entries that do not name a path count too. Items
  // on no path give null, which addOnce drops.
  forEachSpawnedItem(generator, [&](const LevelLayoutItem& spawned) {
    const GameEntityDefinition* item = spawned.GetGameEntityDefinition();
    if (item) addOnce(paths, GetPath(*item));
  });
  return paths;
}

GameMergeModel::MergePaths GameMergeModel::ExpandMergePaths(const MergePaths& paths) const {
  MergePaths expanded;
  for (MergePath* path : paths) addOnce(expanded, path);
  // The list grows while it is walked, hence the index and the size read anew each time. With A
  // generating B, and B generating A and C, a start from A adds B, then C, and ends: A is already
  // there, so circles do not run forever.
  for (size_t i = 0; i < expanded.size(); ++i) {
    for (MergePath* generated : std::vector(expanded[i]->generatedPaths)) addOnce(expanded, generated);
  }
  return expanded;
}

}  // namespace mirrowen
