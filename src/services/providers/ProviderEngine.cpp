#include "services/providers/ProviderEngine.h"

#include "services/providers/Engine_LocalStorageService.h"

namespace mirrowen {

ProviderEngine::ProviderEngine(ServiceManager& manager) : AbstractProvider(manager, "Engine") {}

void ProviderEngine::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<ILocalStorageService>(make<Engine_LocalStorageService>(*this), true);
}

}  // namespace mirrowen
