#pragma once

#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CustomerOrderReferenceDefinition;
class CustomerOrderSlotDefinition;
class GameplayMergePathDefinition;

enum class MergePathItemOnBoardConditionLogic : int32_t {
  Exact = 0,
  AtLeast = 1,
};

enum class CustomerOrderCompletedConditionLogic : int32_t {
  All = 0,
  Any = 1,
};

class MergePathItemOnBoardCondition : public DataCondition {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_path;
  int32_t m_level = 0;  // position in the path; the first item is 0
  MergePathItemOnBoardConditionLogic m_logic = MergePathItemOnBoardConditionLogic::Exact;
  bool m_checkStorage = false;  // an item in the storage will do too
  MIRROWEN_RECORD(MergePathItemOnBoardCondition, DataCondition)
};

class SelectedItemIsHighestLevelCondition : public DataCondition {
 public:
  bool m_isNotHighestLevel = false;  // turns the answer around
  bool m_isUnique = false;           // no other item of that level either
  bool m_checkStorage = false;       // nor a better one in the storage
  MIRROWEN_RECORD(SelectedItemIsHighestLevelCondition, DataCondition)
};

// Orders that the story knows by name. One that is completed has started too.
class CustomerOrderStartedCondition : public DataCondition {
 public:
  std::vector<Ref<CustomerOrderReferenceDefinition>> m_orders;
  CustomerOrderCompletedConditionLogic m_logic = CustomerOrderCompletedConditionLogic::All;
  MIRROWEN_RECORD(CustomerOrderStartedCondition, DataCondition)
};

class CustomerOrderCompletedCondition : public DataCondition {
 public:
  std::vector<Ref<CustomerOrderReferenceDefinition>> m_orders;
  CustomerOrderCompletedConditionLogic m_logic = CustomerOrderCompletedConditionLogic::All;
  MIRROWEN_RECORD(CustomerOrderCompletedCondition, DataCondition)
};

class CustomerOrderSlotPopulatedCondition : public DataCondition {
 public:
  VeskItemReference<CustomerOrderSlotDefinition> m_slotDefinition;
  MIRROWEN_RECORD(CustomerOrderSlotPopulatedCondition, DataCondition)
};

class CustomerOrderSlotEnteredCooldownCondition : public DataCondition {
 public:
  VeskItemReference<CustomerOrderSlotDefinition> m_slotDefinition;
  MIRROWEN_RECORD(CustomerOrderSlotEnteredCooldownCondition, DataCondition)
};

}  // namespace mirrowen
