/*
 * Builds the game's saved models at startup, hands them to the manager and maps them for
 * injection. Save upgrades and the default version wrapper are set up first, before any model
 * exists.
 */
#include "save/SavedModels.h"

#include "foundation/Injection.h"
#include "save/CoreStateDiffTrackingModel.h"
#include "save/IdentityLinkageModel.h"
#include "save/ModelManager.h"
#include "save/OstrelDefaultVersionWrapper.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/registry/RegistryModel.h"
#include "save/upgrades/SaveUpgrade.h"

namespace mirrowen {

template <class Model>
static Ref<Model> makeModel() {
  Ref<Model> model = make<Model>();
  model->Initialize();
  return model;
}

// With a second one, for what comes from the cloud.
template <class Model>
static Ref<Model> makeCloudModel(ModelManager& manager) {
  Ref<Model> model = makeModel<Model>();
  // The second instance is initialized like the first but never mapped, so code that asks
  // Injection for the model gets the first.
  manager.Register(model, ModelPersistenceFrequencies::OnChange, makeModel<Model>());
  Injection::Map<Model>(model);
  return model;
}

template <class Model>
static void makeLocalModel(ModelManager& manager) {
  const Ref<Model> model = makeModel<Model>();
  manager.Register(model, ModelPersistenceFrequencies::OnChange);
  Injection::Map<Model>(model);
}

void MakeSavedModels(ModelManager& manager) {
  RegisterSaveUpgrades();
  VeskDataVersion::SetDefaultWrapperType(OstrelDefaultVersionWrapper::Record);
  // The same object is mapped under two types: as PlayerModel inside makeCloudModel, and here as
  // the interface.
  Injection::Map<IPlayerModel>(makeCloudModel<PlayerModel>(manager));
  makeCloudModel<GameplayModel>(manager);
  Injection::Map<IRegistryModel>(makeCloudModel<RegistryModel>(manager));
  makeLocalModel<CoreStateDiffTrackingModel>(manager);
  makeLocalModel<IdentityLinkageModel>(manager);
}

}  // namespace mirrowen
