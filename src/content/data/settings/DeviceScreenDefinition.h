#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class DataCondition;


class DeviceScreenDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  float m_priority = 0;
  RectInt m_uiSafeArea;  // DRAFT absent: all 0
  RectInt m_uiSafeAreaOffset;  // DRAFT absent: all 0
  int32_t m_referenceResolution = 0;
  bool m_overwriteSafeArea = false;
  MIRROWEN_RECORD(DeviceScreenDefinition, VeskTableItem)
};

}  // namespace mirrowen
