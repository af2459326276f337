#pragma once

#include <functional>

#include "services/ICloudModelStorageService.h"

namespace mirrowen {

// Goes on with the progress here or with what the last cloud load has brought, and tells `done` whether it is
// the cloud's: the meta game is built anew with it. Where the rules of CloudSaveComparison leave it open, the
// player is asked. An order of customer support to take the cloud's leaves no choice.
void ResolveCloudCopies(const CloudModels& copies,
                        bool mustUseCloud,
                        std::function<void(bool useCloud)> done);

}  // namespace mirrowen
