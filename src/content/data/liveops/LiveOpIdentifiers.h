#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class LiveOpThemeId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpThemeId, VeskTableItem)
};

// DRAFT
class LiveOpEventId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpEventId, VeskTableItem)
};

}  // namespace mirrowen
