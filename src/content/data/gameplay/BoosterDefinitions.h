#pragma once

#include "content/framework/LocString.h"

namespace mirrowen {

class IVeskUnion;

// What a booster does to the item that the player picks for it, and how it asks before it does.
class BoosterTypeDefinition : public VeskItem {
 public:
  LocString m_activationConfirmationDescription;
  LocString m_confirmationButtonDescription;
  MIRROWEN_RECORD(BoosterTypeDefinition, VeskItem)

 protected:
  BoosterTypeDefinition() = default;
};

class BoosterSplitDefinition : public BoosterTypeDefinition {
  MIRROWEN_RECORD(BoosterSplitDefinition, BoosterTypeDefinition)
};

class BoosterCloneDefinition : public BoosterTypeDefinition {
 public:
  int32_t m_maxLevel = 0;  // takes no items above it
  MIRROWEN_RECORD(BoosterCloneDefinition, BoosterTypeDefinition)
};

// Moves the timers of generators forward.
class BoosterInstantTimeSkipDefinition : public BoosterTypeDefinition {
 public:
  int32_t m_minutesToSkip = 0;
  MIRROWEN_RECORD(BoosterInstantTimeSkipDefinition, BoosterTypeDefinition)
};

extern const IVeskUnion BoosterTypeDefinitionInheritance;

}  // namespace mirrowen
