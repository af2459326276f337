#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CallACustomerSettings;
class IVeskUnion;
class OrderGenerationSettings;
class OrderGenerationSlot;
class ProceduralSlotMappingItem;
class TimedProceduralOrderScheduleMappingItem;

// How a board comes by its customer orders. The class decides which orders manager the board gets.
class AbstractOrderSettings : public VeskTableItem {
 public:
  bool m_enableProceduralOrders = true;
  bool m_enableNarrativeOrders = true;
  bool m_enableCleanupOrders = true;  // read by nothing
  MIRROWEN_RECORD(AbstractOrderSettings, VeskTableItem)

 protected:
  AbstractOrderSettings() = default;
};

// Every slot makes up its own orders, from the energy budget of its definition.
class LegacyOrderSettings : public AbstractOrderSettings {
 public:
  std::vector<Ref<ProceduralSlotMappingItem>> m_slotDefinitions;
  std::vector<Ref<TimedProceduralOrderScheduleMappingItem>> m_timedSlotSchedules;
  VeskItemReference<CallACustomerSettings> m_callACustomer;
  bool m_additionalPredefinedSlot = true;
  MIRROWEN_RECORD(LegacyOrderSettings, AbstractOrderSettings)
};

// All slots take their orders from one queue of order kinds: first the default ones, then the session
// extenders.
class DefaultOrderSettings : public AbstractOrderSettings {
 public:
  std::vector<Ref<OrderGenerationSlot>> m_slots;
  std::vector<VeskItemReference<OrderGenerationSettings>> m_defaultOrders;
  std::vector<VeskItemReference<OrderGenerationSettings>> m_sessionExtenderOrders;
  std::vector<Ref<TimedProceduralOrderScheduleMappingItem>> m_timedSlotSchedules;
  MIRROWEN_RECORD(DefaultOrderSettings, AbstractOrderSettings)
};

extern const IVeskUnion AbstractOrderSettingsInheritance;

}  // namespace mirrowen
