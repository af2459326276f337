#pragma once

#include "state/progression/RuntimeTypeIndex.h"

namespace mirrowen {

// Which nodes and responders play the content of a timeline. The node behind the end of a timeline is listed
// under the class of the timeline.
class ProgressionFrameworkItemIndex : public RuntimeTypeIndex {};

}  // namespace mirrowen
