#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


enum class SplatColor : int32_t {};  // DRAFT

}  // namespace mirrowen
