#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

// Everything that templates of this game may name: each folder's own list.
void addTemplateClasses(TemplateTypes& types);

}  // namespace mirrowen
