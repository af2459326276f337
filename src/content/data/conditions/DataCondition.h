#pragma once

#include "content/data/conditions/ConditionLogic.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

// A rule in content that holds or does not, given the state of the game: the player has reached a level, an
// event runs, a date has passed. Lists of them open areas, offer bundles and start events.
//
// The records say only what is asked. The answers come from the DataConditionalResolver, whose header also
// tells how a new kind is added.
class DataCondition : public VeskItem {
  MIRROWEN_RECORD(DataCondition, VeskItem)

 protected:
  DataCondition() = default;
};

// A list within a list, with a logic of its own.
class GroupCondition : public DataCondition {
 public:
  ConditionLogic m_logic = ConditionLogic::AnyOf;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(GroupCondition, DataCondition)
};

// Every kind that a list can hold, with the id it is stored under.
extern const IVeskUnion DataConditionInheritance;

}  // namespace mirrowen
