#pragma once

#include <gtest/gtest.h>

#include "engine/Guid.h"
#include "foundation/MoravelSettings.h"
#include "services/IAuthenticationService.h"
#include "services/backend/ProviderBackend.h"
#include "state/environment/EnvironmentModel.h"
#include "support/Services.h"

namespace mirrowen {

// One installation of the game, from its start to its end. Its backend is that of the game, unless a
// configuration follows the file.
struct Install {
  template <class... Configuration>
  Install(const std::filesystem::path& folder,
          const std::filesystem::path& backendFile,
          const Configuration&... configuration)
      : services(folder), backend(services.add<ProviderBackend>(backendFile, configuration...)) {
    services.manager->Initialize({});
    services.manager->aggregates.authentication.SetEnvironment(EnvironmentModel(
        Json::parse(R"([{ "m_environmentId": "prod", "m_backendTitleId": "TITLE" }])"), MoravelSettings()));
  }

  template <class I>
  I& get() {
    return *services.manager->GetService<I>();
  }
  Request<User> login(bool canCreateNewAccount = true,
                      AuthenticationMethod method = AuthenticationMethod::Default) {
    return services.finish(get<IAuthenticationService>().Login({method, canCreateNewAccount}));
  }
  // With the next sign-in.
  void changeAccount() {
    services.manager->storage().GetStorage("Device").Set(StorageKeys::DeviceId, Guid::unique().toString());
  }
  // As whoever runs the backend would do it.
  void setTitleData(const std::string& key, const Json& value) {
    Json request = Json::object();
    request.set("Key", key);
    request.set("Value", value);
    (void)backend.client().Call("SetTitleData", request);
    services.runFrames();
  }

  Services services;
  ProviderBackend& backend;
};

// Installations that share a backend.
class BackendTest : public testing::Test {
 protected:
  Install start(const std::string& name = "first") {
    return {folder.path / name, folder.path / "backend.db", configuration};
  }

  TemporaryFolder folder;
  Json configuration = Json::object();
};

}  // namespace mirrowen
