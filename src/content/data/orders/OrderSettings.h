#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CallACustomerSettings;
class OrderGenerationSettings;
class OrderGenerationSlot;
class ProceduralSlotMappingItem;
class TimedProceduralOrderScheduleMappingItem;


class AbstractOrderSettings : public VeskTableItem {
 public:
  bool m_enableProceduralOrders = true;
  bool m_enableNarrativeOrders = true;
  bool m_enableCleanupOrders = true;
  MIRROWEN_RECORD(AbstractOrderSettings, VeskTableItem)
};

class LegacyOrderSettings : public AbstractOrderSettings {
 public:
  std::vector<Ref<ProceduralSlotMappingItem>> m_slotDefinitions;
  std::vector<Ref<TimedProceduralOrderScheduleMappingItem>> m_timedSlotSchedules;
  VeskItemReference<CallACustomerSettings> m_callACustomer;
  bool m_additionalPredefinedSlot = true;
  MIRROWEN_RECORD(LegacyOrderSettings, AbstractOrderSettings)
};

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
