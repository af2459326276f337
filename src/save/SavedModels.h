#pragma once

namespace mirrowen {

class ModelManager;

// Makes all that is saved of the game (PlayerModel, GameplayModel, RegistryModel, CoreStateDiffTrackingModel
// and IdentityLinkageModel), each once for the run, registers it with the manager and maps it in the shell's
// context.
void MakeSavedModels(ModelManager& manager);

}  // namespace mirrowen
