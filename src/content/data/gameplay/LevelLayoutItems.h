#pragma once

#include <string_view>

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/Math.h"

namespace mirrowen {

class GameplayMergePathId;
class IVeskUnion;

// One board item to be placed or given, named in one of several ways. Board layouts, generators, rewards,
// recipes and tutorials all name their items so.
class LevelLayoutItem : public VeskItem {
 public:
  // The item itself, or null when it is missing.
  virtual GameEntityDefinition* GetGameEntityDefinition() const = 0;
  // The depth of an item that is named directly or by its merge path, else 0.
  int32_t GetDepth() const;

  // For the tools that content is written with: brings the values to what the named item allows, and tells
  // which of the fields say something about it.
  virtual void Validate() {}
  virtual bool ShouldDisplayField(std::string_view) const { return true; }

  Vector2Int m_position;  // the cell, in a board layout
  MIRROWEN_RECORD(LevelLayoutItem, VeskItem)

 protected:
  LevelLayoutItem() = default;
};

// A layout item that stands for a level of a merge path.
class IMergePathLevelLayoutItem {
 public:
  virtual GameplayMergePathDefinition* mergePath() const = 0;  // null when it is missing
  virtual int32_t level() const = 0;

 protected:
  ~IMergePathLevelLayoutItem() = default;
};

class MergePathLevelLayoutItem : public LevelLayoutItem, public IMergePathLevelLayoutItem {
 public:
  GameplayMergePathDefinition* mergePath() const override { return m_mergePath.value(); }
  int32_t level() const override { return m_level; }
  GameEntityDefinition* GetGameEntityDefinition() const override;
  void Validate() override;

  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  int32_t m_level = 0;
  MIRROWEN_RECORD(MergePathLevelLayoutItem, LevelLayoutItem)
};

// The same for a merge path that differs from one live event to the next.
class SkinnedMergePathLevelLayoutItem : public LevelLayoutItem, public IMergePathLevelLayoutItem {
 public:
  GameplayMergePathDefinition* mergePath() const override { return m_mergePath.get(); }
  int32_t level() const override { return m_level; }
  GameEntityDefinition* GetGameEntityDefinition() const override;
  void Validate() override;

  VeskItemReference<GameplayMergePathId> m_mergePathId;
  int32_t m_level = 0;
  Weak<GameplayMergePathDefinition> m_mergePath;  // what the id means in the running event, not stored
  MIRROWEN_RECORD(SkinnedMergePathLevelLayoutItem, LevelLayoutItem)
};

class GameEntityLevelLayoutItem : public LevelLayoutItem {
 public:
  GameEntityDefinition* GetGameEntityDefinition() const override { return m_entity.value(); }
  void Validate() override;
  bool ShouldDisplayField(std::string_view name) const override;

  VeskItemReference<GameEntityDefinition> m_entity;
  int32_t m_health = 0;  // for an item with a counter, the hits that are left
  MIRROWEN_RECORD(GameEntityLevelLayoutItem, LevelLayoutItem)
};

class SpriteChooserLevelLayoutItem : public LevelLayoutItem {
 public:
  GameEntityDefinition* GetGameEntityDefinition() const override { return m_entity.value(); }
  void Validate() override;
  bool ShouldDisplayField(std::string_view name) const override;

  VeskItemReference<GameEntityDefinition> m_entity;
  int32_t m_spriteIndex = 0;
  MIRROWEN_RECORD(SpriteChooserLevelLayoutItem, LevelLayoutItem)
};

extern const IVeskUnion LevelLayoutItemInheritance;

// Every item that a record names somewhere below it, in order, as often as it is named.
std::vector<GameEntityDefinition*> FindAllNestedGameEntities(VeskItem& parent);

}  // namespace mirrowen
