#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CustomerOrderSlotDefinition;
class GameplayMergePathDefinition;


enum class MergePathItemOnBoardConditionLogic : int32_t {};  // DRAFT

enum class CustomerOrderCompletedConditionLogic : int32_t {};  // DRAFT

class MergePathItemOnBoardCondition : public VeskTableItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_path;
  int32_t m_level = 0;
  MergePathItemOnBoardConditionLogic m_logic = {};
  bool m_checkStorage = false;
  MIRROWEN_RECORD(MergePathItemOnBoardCondition, VeskTableItem)
};

class SelectedItemIsHighestLevelCondition : public VeskTableItem {
 public:
  bool m_isNotHighestLevel = false;
  bool m_isUnique = false;
  bool m_checkStorage = false;
  MIRROWEN_RECORD(SelectedItemIsHighestLevelCondition, VeskTableItem)
};

class CustomerOrderStartedCondition : public VeskTableItem {
 public:
  int32_t m_orders = 0;  // DRAFT repeated union of the customer-order definition family (subsystem 16): slot 1 the element tables, slot 2 their type ids
  CustomerOrderCompletedConditionLogic m_logic = {};
  MIRROWEN_RECORD(CustomerOrderStartedCondition, VeskTableItem)
};

class CustomerOrderSlotPopulatedCondition : public VeskTableItem {
 public:
  VeskItemReference<CustomerOrderSlotDefinition> m_slotDefinition;
  MIRROWEN_RECORD(CustomerOrderSlotPopulatedCondition, VeskTableItem)
};

}  // namespace mirrowen
