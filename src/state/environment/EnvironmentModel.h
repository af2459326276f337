#pragma once

#include "engine/Json.h"
#include "state/environment/IEnvironmentConfig.h"
#include "state/environment/ITestEnvironmentConfig.h"
#include "state/models/AbstractModel.h"

namespace mirrowen {

class MoravelSettings;

// Which of the game's backends this run talks to. The list of them comes with the program
// (assets/environments.json); what nobody else may know, such as tokens, comes from the settings. Testers can
// put a test environment on top.
class EnvironmentModel final : public AbstractModel, public IEnvironmentConfig {
 public:
  // Takes the one that the settings name as "serverEnvironment", or else the players' own.
  EnvironmentModel(const Json& environments, const MoravelSettings& settings);

  std::string_view name() const override { return "Environment Model"; }

  // In lower case. All is empty when there is no such environment.
  std::string environmentId() const override { return m_environmentId; }
  std::string backendTitleId() const override { return m_config["m_backendTitleId"].text(); }
  std::string engineProjectId() const override { return m_config["m_engineProjectId"].text(); }
  std::string assetBucketId() const override { return m_config["m_assetBucketId"].text(); }
  std::string cmsBucketId() const override { return m_config["m_cmsBucketId"].text(); }
  std::string crashLogToken() const override { return m_crashLogToken; }
  std::string skerrin_remoteDataBucket() const override {
    return m_config["m_skerrin_remoteDataBucket"].text();
  }
  std::string skerrin_remoteDataCdn() const override { return m_config["m_skerrin_remoteDataCdn"].text(); }
  const std::vector<std::string>& GetAllAvailableConfigs() const { return m_allAvailableEnvironments; }

  // Null ends it. It is observed, not owned.
  void SetTestEnvironment(ITestEnvironmentConfig* testEnvironment);
  ITestEnvironmentConfig* TestEnvironmentConfig() const { return m_testConfig.get(); }
  bool IsTestConfigActive() const { return m_testConfig && m_testConfig->IsActive(); }
  bool IgnoreDataLossPrevention() const { return m_testConfig && m_testConfig->IgnoreDataLossPrevention(); }
  // Whoever looks after the test environments acts on it.
  void RequestTestEnvironmentChange() { m_pendingTestEnvironmentChange = true; }
  bool IsPendingTestEnvironmentChange() const { return m_pendingTestEnvironmentChange; }

  // Where the files of the environment that is tested, or of the players', can be downloaded.
  std::string GetEnvironmentDataUrl(const std::string& path) const;
  std::string Skerrin_RemoteDataUrl(const std::string& path) const;
  // What the names of save files begin with.
  std::string TestFilePrefix() const { return "qa_"; }
  std::string CurrentFilePrefix() const { return IsTestConfigActive() ? TestFilePrefix() : std::string(); }

 private:
  Json m_config;
  std::string m_environmentId;
  std::string m_crashLogToken;
  std::string m_storageHost;
  std::vector<std::string> m_allAvailableEnvironments;
  Weak<ITestEnvironmentConfig> m_testConfig;
  bool m_pendingTestEnvironmentChange = false;
};

}  // namespace mirrowen
