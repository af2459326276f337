#pragma once

#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskIdentifiedVariable.h"

namespace mirrowen {

enum class ABTestConditionLogic : int32_t {
  NeverBeenAssignedTo = 0,
  BeenAssignedTo = 1,
};

enum class IdentifiedVariableConditionLogic : int32_t {
  IsModified = 0,
  IsNotModified = 1,
};

class ABTestCondition : public DataCondition {
 public:
  std::string m_abTestId;
  std::string m_abTestVariantId;  // any variant when blank
  ABTestConditionLogic m_logic = ABTestConditionLogic::NeverBeenAssignedTo;
  MIRROWEN_RECORD(ABTestCondition, DataCondition)
};

// Asks one or more questions about the end of the story as far as it is written; one yes will do.
class EndOfContentCondition : public DataCondition {
 public:
  bool m_currentlyAtEndOfContent = false;
  bool m_currentlyAtEndOfContentDay = false;
  bool m_hasSeenEndOfContent = false;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(EndOfContentCondition, DataCondition)
};

// Whether running features modify all of these content values, or none of them.
class IdentifiedVariableCondition : public DataCondition {
 public:
  std::vector<VeskItemReference<VeskVariableIdentifier>> m_variableIdentifier;
  IdentifiedVariableConditionLogic m_logic = IdentifiedVariableConditionLogic::IsModified;
  MIRROWEN_RECORD(IdentifiedVariableCondition, DataCondition)
};

}  // namespace mirrowen
