#pragma once

#include <string_view>

namespace mirrowen {

class VeskIdentifiedItem;

// Changes a loaded row by a difference of its JSON form: see JsonDelta.h. Throws for one that doesn't fit, or
// that would make another row of it; the row is then as it was. Whoever is done with all patches propagates
// the registry.
void patchContent(VeskIdentifiedItem& row, std::string_view delta);

}  // namespace mirrowen
