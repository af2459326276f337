#pragma once

#include "content/framework/VeskTableItem.h"
#include "engine/Math.h"

namespace mirrowen {

class DataCondition;

// Corrects the safe area of certain devices: their notches and rounded corners are not where they say. Of the
// rules whose conditions hold, the one with the highest priority counts.
class DeviceScreenDefinition : public VeskTableItem {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  float m_priority = 0;
  bool m_overwriteSafeArea = false;
  // Pixels from the edges: x is left, y right, width top and height bottom.
  RectInt m_uiSafeArea;
  RectInt m_uiSafeAreaOffset;        // comes on top, drawn for the reference resolution
  Vector2Int m_referenceResolution;  // 0 leaves the offset as it is
  MIRROWEN_RECORD(DeviceScreenDefinition, VeskTableItem)
};

}  // namespace mirrowen
