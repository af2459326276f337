/*
 * Drafts three condition records as plain data, with some members still held as bare 32-bit
 * numbers. They derive from VeskTableItem and not from DataCondition, so a list of DataCondition
 * references cannot hold them. ContentConditions.h declares the same class names in this
 * namespace, so one source file cannot include both.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


enum class IdentifiedVariableConditionLogic : int32_t {};  // DRAFT

class ABTestCondition : public VeskTableItem {
 public:
  std::string m_abTestId;
  int32_t m_logic = 0;  // DRAFT ABTestConditionLogic, 32-bit
  std::string m_abTestVariantId;
  MIRROWEN_RECORD(ABTestCondition, VeskTableItem)
};

class EndOfContentCondition : public VeskTableItem {
 public:
  bool m_currentlyAtEndOfContent = false;
  bool m_currentlyAtEndOfContentDay = false;
  bool m_hasSeenEndOfContent = false;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(EndOfContentCondition, VeskTableItem)
};

class IdentifiedVariableCondition : public VeskTableItem {
 public:
  int32_t m_variableIdentifier = 0;  // DRAFT vector of references to VeskVariableIdentifier
  IdentifiedVariableConditionLogic m_logic = {};
  MIRROWEN_RECORD(IdentifiedVariableCondition, VeskTableItem)
};

}  // namespace mirrowen
