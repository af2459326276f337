#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// A group of buttons on the map's HUD.
enum class EntrypointLocation : int32_t {
  TopRightVertical = 0,
  TopLeftVertical = 1,
  BottomLeftVertical = 2,
  BottomLeftHorizontal = 3,
};

// A button on the map's HUD that opens a feature.
class EntrypointDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_entrypointTemplate;
  EntrypointLocation m_location = EntrypointLocation::TopRightVertical;
  MIRROWEN_RECORD(EntrypointDefinition, VeskTableItem)
};

enum class DeeplinkLocation : int32_t {
  OrderBar = 0,
  EndOfOrderBar = 2,
  StaticLeft = 1,
};

// A shortcut beside the customers of a board.
class DeeplinkDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_deeplinkTemplate;
  float m_sortOrder = 0;  // among those of one location
  DeeplinkLocation m_location = DeeplinkLocation::OrderBar;
  MIRROWEN_RECORD(DeeplinkDefinition, VeskTableItem)
};

}  // namespace mirrowen
