/*
 * Declares plain data holders for order settings, a merge sequence, spawn chances and boosters,
 * along with two small class families for spawners and level properties. Each family has a union
 * through which its concrete classes are told apart, as some of them carry no values. The classes
 * have no logic of their own; their field numbers are set in the matching source file.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

// Records about merge boards that nothing holds or reads any more. Their format stays a promise.

namespace mirrowen {

// Forward declarations are enough for the references below; the source file includes the full
// definitions of both entity kinds.
class GameEntityDefinition;
class IVeskUnion;
class ViewEntityDefinition;

class GameplayOrderSettings : public VeskItem {
 public:
  int32_t m_defaultAmountOfOrders = 6;
  Color m_partialOrderHighlightColor;
  Color m_readyOrderHighlightColor;
  Color m_lockedItemHighlightColor;
  MIRROWEN_RECORD(GameplayOrderSettings, VeskItem)
};

class GameplaySequences : public VeskItem {
 public:
  VeskItemReference<ViewEntityDefinition> m_merge;
  MIRROWEN_RECORD(GameplaySequences, VeskItem)
};

class BonusItemSpawnChance : public VeskItem {
 public:
  int32_t m_startingLevel = 0;
  float m_spawnChance = 0;
  MIRROWEN_RECORD(BonusItemSpawnChance, VeskItem)
};

class BoosterDefinition : public VeskTableItem {
 public:
  CurrencyId m_currencyId = CurrencyId::None;
  VeskItemReference<GameEntityDefinition> m_boosterGameEntity;
  VeskItemReference<ViewEntityDefinition> m_boosterTimeline;
  VeskItemReference<GameEntityDefinition> m_entityToSpawn;
  MIRROWEN_RECORD(BoosterDefinition, VeskTableItem)
};

// Has no fields, yet holds number 0 in its union, next to the two classes derived from it.
class LevelSpawnerDefinition : public VeskItem {
  MIRROWEN_RECORD(LevelSpawnerDefinition, VeskItem)
};

class GrowthSequenceSpawnerDefinition : public LevelSpawnerDefinition {
 public:
  std::vector<int32_t> m_spawnWeights;
  MIRROWEN_RECORD(GrowthSequenceSpawnerDefinition, LevelSpawnerDefinition)
};

class DefinedSpawnerLevelDefinition : public LevelSpawnerDefinition {
  MIRROWEN_RECORD(DefinedSpawnerLevelDefinition, LevelSpawnerDefinition)
};

extern const IVeskUnion LevelSpawnerDefinitionInheritance;

class AbstractLevelProperty : public VeskItem {
  MIRROWEN_RECORD(AbstractLevelProperty, VeskItem)

 protected:
  // Protected, so that only a derived class can be built on it, although the base has its own
  // entry in the union.
  AbstractLevelProperty() = default;
};

class PlusOneDisplayProperty : public AbstractLevelProperty {
  MIRROWEN_RECORD(PlusOneDisplayProperty, AbstractLevelProperty)
};

extern const IVeskUnion AbstractLevelPropertyInheritance;

}  // namespace mirrowen
