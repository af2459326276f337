#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "board/entities/GameEntity.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class BoardManager;
class GameMergeModel;
class MergePath;

// How much work an item is: the energy that it takes, and the waiting for generators.
struct ItemEffortRecord {
  Weak<GameEntityDefinition> definition;
  float energyEffort = 0, cooldownEffort = 0;

  float effort() const { return energyEffort + cooldownEffort; }
  float GetEffortFromSetting(OrderEffortType type) const;
};

// Estimates the effort of all items that the player's generators can bring, on the main board and in its
// storage. It looks again whenever these generators change.
class ItemEffortModel final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  void Initialize() override;
  void Destroy() override { m_effortRecords.clear(); }

  // Null for an item that no generator of the player's leads to.
  const ItemEffortRecord* TryGetEffortRecord(const GameEntityDefinition& item) const;
  // By the item's id.
  const std::map<std::string, ItemEffortRecord>& EffortRecords() const { return m_effortRecords; }

 private:
  // What one generator brings to one merge path.
  struct Output {
    float expectedValue;
    int32_t inventoryCapacity, energyCost;
    float rechargeMinutes;
  };
  // A generator that is itself an item of a path: having it takes effort, too.
  struct Parent {
    const MergePath* path;
    float cooldownEffort, energyEffort;
    int32_t capacity;  // of one that is used up; 0 for the others
    const Parent* parent;

    static bool isAmong(const Parent* parents, const MergePath& path);
  };
  // In the order in which the paths were met: what is rated last counts most.
  template <class T>
  using ByPath = std::vector<std::pair<MergePath*, std::vector<T>>>;
  using Levels = ByPath<int32_t>;

  void collectFromSave(BoardManager& board);
  void collectFromBoard();
  void addGenerator(Levels& levels, const GameEntityDefinition* item) const;
  void calculate(Levels levels);
  static std::vector<std::pair<MergePath*, Output>> outputsOf(const GameEntityDefinition* generator,
                                                              const GameMergeModel& model);
  void rate(MergePath& path, const Output& output, int32_t count, const Parent* parent);

  Weak<const Group<GameEntity>> m_generatorGroup;
  std::map<std::string, ItemEffortRecord> m_effortRecords;
  float m_maxEnergy = 0;
};

}  // namespace mirrowen
