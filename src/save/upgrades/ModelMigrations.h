#pragma once

#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class IPersistentModel;

// Moves progress between models where an older version kept it elsewhere: since 0.44.0 the results of events
// and the history of the store are no longer the player's but the registry's. True when anything moved. It
// looks at what was loaded, so it does nothing a second time.
bool MigrateLoadedModels(const std::vector<Ref<IPersistentModel>>& models);

}  // namespace mirrowen
