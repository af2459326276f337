#pragma once

#include "content/framework/DefinedComponent.h"

namespace mirrowen {

class AbstractBoardEffect;
class BoardArea;
class BoosterTypeDefinition;

// When an item fires, and how often it may.

// Fires on what happens to it. Each event but a hit fires it once.
class PowerupComponent : public DefinedComponent<PowerupComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    bool m_triggerOnSpawn = false;
    bool m_triggerOnSelection = false;
    bool m_triggerOnMatch = false;  // read by nothing
    bool m_triggerOnHit = false;
    bool m_triggerOnCollection = false;
    bool m_triggerOnDeath = false;
    bool m_diesOnTrigger = false;
    Ref<BoardArea> m_area;  // its own cell when not set
    Ref<AbstractBoardEffect> m_effect;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_triggerOnSpawn> triggerOnSpawn{*this};
  Override<&Definition::m_triggerOnSelection> triggerOnSelection{*this};
  Override<&Definition::m_triggerOnMatch> triggerOnMatch{*this};
  Override<&Definition::m_triggerOnHit> triggerOnHit{*this};
  Override<&Definition::m_triggerOnCollection> triggerOnCollection{*this};
  Override<&Definition::m_triggerOnDeath> triggerOnDeath{*this};
  Override<&Definition::m_diesOnTrigger> diesOnTrigger{*this};
  Override<&Definition::m_area> area{*this};
  Override<&Definition::m_effect> effect{*this};
};

class ActivationMethodComponent : public DefinedComponent<ActivationMethodComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    bool m_triggerOnTap = false;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_triggerOnTap> triggerOnTap{*this};
};

// A powerup that carries it fires when it was hit often enough, and counts anew.
class CounterComponent : public DefinedComponent<CounterComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    int32_t m_triggerCount = 1;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  int32_t currentCount() const { return m_currentCount; }
  void setCurrentCount(int32_t count) { m_currentCount = count < 0 ? 0 : count; }
  // Below zero when the count was set above the trigger count.
  int32_t remainingCount() const { return triggerCount() - m_currentCount; }

  Override<&Definition::m_triggerCount> triggerCount{*this};

 private:
  int32_t m_currentCount = 0;
};

// The item goes away when it is activated.
class DestroyOnActivationComponent : public DefinedComponent<DestroyOnActivationComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// The item is a booster: the player taps it and then the item that it shall act on.
class BoosterComponent : public DefinedComponent<BoosterComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// What the booster does.
class BoosterTypeComponent : public DefinedComponent<BoosterTypeComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Ref<BoosterTypeDefinition> m_config;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_config> config{*this};
};

// Read by nothing.
class BoosterTargetActivate : public DefinedComponent<BoosterTargetActivate> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// The booster dies with its last activation.
class ActivationLimitComponent : public DefinedComponent<ActivationLimitComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    int32_t m_maxActivations = 0;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_maxActivations> maxActivations{*this};
};

}  // namespace mirrowen
