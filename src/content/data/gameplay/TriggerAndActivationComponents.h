#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT nested in PowerupComponent
class PowerupComponent {
 public:
  class Definition : public VeskItem {
   public:
    bool m_triggerOnSpawn = false;
    bool m_triggerOnSelection = false;
    bool m_triggerOnMatch = false;
    bool m_triggerOnHit = false;
    bool m_triggerOnCollection = false;
    bool m_triggerOnDeath = false;
    bool m_diesOnTrigger = false;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ActivationMethodComponent
class ActivationMethodComponent {
 public:
  class Definition : public VeskItem {
   public:
    bool m_triggerOnTap = false;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ActivationLimitComponent
class ActivationLimitComponent {
 public:
  class Definition : public VeskItem {
   public:
    int32_t m_maxActivations = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
