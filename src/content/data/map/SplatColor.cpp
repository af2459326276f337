#include "content/data/map/SplatColor.h"

#include "content/framework/Fields.h"

namespace mirrowen {

}  // namespace mirrowen
