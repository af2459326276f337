#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;
class ViewEntityDefinition;


class BoosterTypeDefinition : public VeskItem {
 public:
  LocString m_activationConfirmationDescription;
  LocString m_confirmationButtonDescription;
  MIRROWEN_RECORD(BoosterTypeDefinition, VeskItem)
};

class BoosterCloneDefinition : public VeskTableItem {
 public:
  int32_t m_maxLevel = 0;
  MIRROWEN_RECORD(BoosterCloneDefinition, VeskTableItem)
};

class BoosterInstantTimeSkipDefinition : public VeskTableItem {
 public:
  int32_t m_minutesToSkip = 0;
  MIRROWEN_RECORD(BoosterInstantTimeSkipDefinition, VeskTableItem)
};

class BoosterDefinition : public VeskTableItem {
 public:
  CurrencyId m_currencyId = {};
  VeskItemReference<GameEntityDefinition> m_boosterGameEntity;
  VeskItemReference<ViewEntityDefinition> m_boosterTimeline;
  VeskItemReference<GameEntityDefinition> m_entityToSpawn;
  MIRROWEN_RECORD(BoosterDefinition, VeskTableItem)
};

extern const IVeskUnion BoosterTypeDefinitionInheritance;

}  // namespace mirrowen
