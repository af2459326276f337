#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Time.h"
#include "foundation/Engine.h"
#include "save/gameplay/BoardModel.h"

namespace mirrowen {

class DefaultOrderSettings;
class GameplayMergePathDefinition;
class OrderGenerationSettings;

// One kind of order that can be made up, and when that happened last.
struct OrderGenerationItem {
  Weak<OrderGenerationSettings> settings;
  bool isSessionExtender = false;  // for players who would have to stop
  std::string activeSlot;          // where an order of that kind is open; empty for nowhere
  std::string lastOrderId;         // of the order of that kind that came last
  DateTime lastCompletionTime;     // the beginning of time for never
  Weak<GameplayMergePathDefinition> lastUsedMergePath;
  int32_t timesCompleted = 0;

  bool IsAvailable(DateTime now, int32_t playerLevel) const;
  // For analytics: the effort that its orders take, as "10_25.5".
  std::string rangeStr() const;
};

// The kinds of orders of a board, in the order in which they are tried, and which merge paths were asked for
// lately.
class OrdersQueueManager {
 public:
  using MergePaths = std::vector<GameplayMergePathDefinition*>;

  void SetSettings(const DefaultOrderSettings& settings);

  const std::vector<OrderGenerationItem>& GenerationItems() const { return m_generationItems; }
  // Null while nothing can come. A session extender that is due keeps all behind it from slots that are too
  // easy for it.
  OrderGenerationSettings* GetNextAvailableSetting(const std::set<OrderSlotDifficulty>& ignoredDifficulties,
                                                   const std::set<std::string>& ignoredIds) const;
  const OrderGenerationItem* GetGenerationItemForSlotId(const std::string& slotId) const;
  const OrderGenerationItem* GetGenerationItemForOrderId(const std::string& orderId) const;
  void MarkSettingAsActive(const std::string& id, const std::string& slotId, const std::string& orderId);
  // `path` is that of the order's hardest item, or null.
  void SetSettingCompleted(const std::string& slotId, GameplayMergePathDefinition* path);
  // Lets customers come to an empty board at once.
  void EmergencyResetDefaultOrderCooldowns();

  // The latest first.
  MergePaths GetLastUsedMergePathsForDifficulty(OrderSlotDifficulty difficulty) const;

  // Of the slots, only those with an open order can be in use: their orders, by slot.
  void Load(const GameplayOrderGenerationDto& dto, const std::map<std::string, std::string>& openOrders);
  Ref<GameplayOrderGenerationDto> Save() const;

 private:
  std::vector<OrderGenerationItem> m_generationItems;
  std::map<OrderSlotDifficulty, std::vector<Weak<GameplayMergePathDefinition>>> m_difficultyData;
};

}  // namespace mirrowen
