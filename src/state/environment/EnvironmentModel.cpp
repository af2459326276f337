/*
 * Picks one backend from the list that comes with the program and builds the addresses of its
 * files. The constructor settles the choice for the whole run; a test environment set later is
 * asked first for data addresses while it is active, and the chosen config stays untouched beneath
 * it.
 */
#include "state/environment/EnvironmentModel.h"

#include "engine/Unicode.h"
#include "foundation/BuildSettings.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"

namespace mirrowen {

EnvironmentModel::EnvironmentModel(const Json& environments, const MoravelSettings& settings) {
  const std::string wanted =
      lowerCase(settings.GetText("serverEnvironment", BuildSettings::serverEnvironment));
  for (const Json& environment : environments.elements()) {
    const std::string id = lowerCase(environment["m_environmentId"].text());
    auto& known = m_allAvailableEnvironments;
    // The first entry with an id wins; a later one with the same id is skipped whole, its config
    // included. Ids are compared in lower case.
    if (contains(known, id)) continue;
    known.push_back(id);
    if (id != wanted) continue;
    m_config = environment;
    m_environmentId = id;
  }
  // The key is built from the id found above, so this must follow the loop: "live" reads
  // "crashLogToken.live".
  m_crashLogToken = settings.GetText("crashLogToken." + m_environmentId);
  m_storageHost = settings.GetText("remoteDataStorageHost", ".storage.invalid/");
  Log::MessageRelease(m_environmentId.empty()
                          ? "Environment Model wasn't initialised properly. No Environment config loaded."
                          : "Environment: " + m_environmentId);
}

void EnvironmentModel::SetTestEnvironment(ITestEnvironmentConfig* testEnvironment) {
  // Any call settles the pending request, also one with null.
  m_pendingTestEnvironmentChange = false;
  m_testConfig = testEnvironment;
}

std::string EnvironmentModel::GetEnvironmentDataUrl(const std::string& path) const {
  return IsTestConfigActive() ? m_testConfig->GetEnvironmentDataUrl(path)
                              : Skerrin_RemoteDataUrl("Default/" + path);
}

std::string EnvironmentModel::Skerrin_RemoteDataUrl(const std::string& path) const {
  const std::string host = skerrin_remoteDataCdn();
  // A CDN of nothing but blanks counts as none. The bucket then becomes the front of the host
  // name, so m_storageHost must bring its own leading dot and closing slash, as the default does.
  if (host.find_first_not_of(" \t") != host.npos) return "https://" + host + "/" + path;
  return "https://" + skerrin_remoteDataBucket() + m_storageHost + path;
}

}  // namespace mirrowen
