#pragma once

#include <unordered_map>
#include <vector>

#include "board/items/MergePath.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class SpawnDefinition;

// Knows all merge paths: which one an item is on, and which of them a generator leads to. An item that two
// paths list belongs to the first.
class GameMergeModel final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;
  using MergePaths = std::vector<MergePath*>;

  void Initialize() override;
  void Destroy() override;

  // Null for what is on no path.
  MergePath* GetPath(const GameEntity& item) const;
  MergePath* GetPath(const GameEntityDefinition& item) const;
  MergePath* GetPath(const GameplayMergePathDefinition& path) const;
  MergePath* GetMergePathById(const std::string& id) const;
  // In the order of the content.
  const std::vector<Ref<MergePath>>& GetAllPaths() const { return m_paths; }
  // The number of levels of the longest path; -1 without any.
  int32_t maxMergeLevels() const { return m_maxMergeLevels; }

  bool IsGeneratorPath(const MergePath& path) const;
  bool IsEntityOnGeneratorMergePath(const GameEntity& item) const;
  // Whether orders may count on the generator for items of the path.
  bool IsMergePathOnGeneratorSpawnList(const GameEntityDefinition& generator, const MergePath& path) const;
  // All that can come out of a generator; nothing for those that are used up one day.
  MergePaths GetMergePathsFromGameEntityDefinition(const GameEntityDefinition& generator) const;
  // Along with the paths that their items generate, and so on.
  MergePaths ExpandMergePaths(const MergePaths& paths) const;

 private:
  void add(GameplayMergePathDefinition& definition);
  MergePaths findGeneratedPaths(const MergePath& path) const;

  std::vector<Ref<MergePath>> m_paths;
  std::unordered_map<const GameEntityDefinition*, MergePath*> m_mapItems;
  std::vector<const MergePath*> m_generatorMergePaths;
  int32_t m_maxMergeLevels = -1;
};

// What an item of that kind draws from when it generates: its own list, or else a shared one. Null for none.
SpawnDefinition* GetSpawnDefinition(const GameEntityDefinition& item);

// Which levels of its merge path the player has seen. Empty, with an error in the log, for an item without
// one.
std::vector<bool> GetSeenValuesForPathOfItem(const GameEntityDefinition& item);

}  // namespace mirrowen
