#include "board/frame/SystemGroups.h"

namespace mirrowen {

void addView(SystemGroup& /*systems*/, Contexts& /*contexts*/) {}

}  // namespace mirrowen
