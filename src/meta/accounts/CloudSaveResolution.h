#pragma once

#include <optional>

#include "engine/Async.h"
#include "foundation/Engine.h"
#include "services/ICloudModelStorageService.h"

namespace mirrowen {

// Goes on with the progress here or with what the last cloud load has brought. True for the cloud's: the meta
// game is built anew with it. Where the rules of CloudSaveComparison leave it open, the player is asked;
// nothing for a question that went without an answer. An order of customer support to take the cloud's leaves
// no choice.
Async<std::optional<bool>> ResolveCloudCopies(CloudModels copies, bool mustUseCloud);

}  // namespace mirrowen
