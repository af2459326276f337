#pragma once

#include <optional>

#include "engine/Async.h"
#include "foundation/Engine.h"
#include "services/ICloudModelStorageService.h"

namespace mirrowen {

enum class CloudSaveOccasion : uint8_t {
  SignIn,  // the player has just come to the account that has the copies
  Found,   // they were found at a start, or before a save
  GoneOn,  // and another device has gone on there with the game of this one, where nothing was done since
  Order,   // customer support wants them to be taken
};

// Goes on with the progress here or with what the last cloud load has brought. True for the cloud's: the meta
// game is built anew with it. Where the rules of CloudSaveComparison leave it open, the player is asked;
// nothing for a question that went without an answer. An order leaves no choice.
Async<std::optional<bool>> ResolveCloudCopies(CloudModels copies, CloudSaveOccasion occasion);

}  // namespace mirrowen
