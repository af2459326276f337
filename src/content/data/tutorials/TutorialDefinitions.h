#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;

class TutorialDefinition;
class TutorialIdentifier;
class TutorialStep;

enum class TutorialLogicType : int32_t {
  And = 0,
  Or = 1,
  Sequence = 2,
};

// DRAFT
class TutorialIdentifier : public VeskTableItem {
  MIRROWEN_RECORD(TutorialIdentifier, VeskTableItem)
};

class AbstractTutorialDefinition : public VeskTableItem {
 public:
  std::vector<Ref<TutorialStep>> m_steps;
  MIRROWEN_RECORD(AbstractTutorialDefinition, VeskTableItem)
};

// DRAFT
class HintDefinition : public AbstractTutorialDefinition {
  MIRROWEN_RECORD(HintDefinition, AbstractTutorialDefinition)
};

class TutorialDefinition : public AbstractTutorialDefinition {
 public:
  VeskItemReference<TutorialIdentifier> m_identifier;
  int32_t m_triggers = 0;  // DRAFT array of union TutorialTriggerDefinitionInheritance
  bool m_requireNoPopups = true;
  bool m_canRunOverLiveOps = true;
  VeskItemReference<TutorialDefinition> m_nextTutorial;
  MIRROWEN_RECORD(TutorialDefinition, AbstractTutorialDefinition)
};

class TutorialStep : public VeskItem {
 public:
  int32_t m_objects = 0;  // DRAFT array of union TutorialObjectInheritance
  int32_t m_commands = 0;  // DRAFT array of union TutorialCommandInheritance
  std::vector<Ref<DataCondition>> m_condition;
  TutorialLogicType m_conditionLogic = {};
  MIRROWEN_RECORD(TutorialStep, VeskItem)
};

extern const IVeskUnion AbstractTutorialDefinitionInheritance;

}  // namespace mirrowen
