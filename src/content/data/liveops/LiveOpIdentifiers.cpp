#include "content/data/liveops/LiveOpIdentifiers.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpThemeId)

MIRROWEN_FIELDS(LiveOpEventId)

}  // namespace mirrowen
