#include "board/frame/SystemGroups.h"

namespace mirrowen {

void addLoopLogic(SystemGroup& /*systems*/, Contexts& /*contexts*/) {}

}  // namespace mirrowen
