#pragma once

#include <map>

#include "engine/Async.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "state/environment/ITestEnvironmentConfig.h"

namespace mirrowen {

class IPersistentModel;

// Lets testers play in a world of their own: with other title data, at another time, and with saves that
// leave those of the player, here and in the cloud, as they are. Players hear nothing of it.
//
// The backend says who is where: "qa:environment" for one player, "forcedEnvironment" for all. The worlds
// stand in envmanifest.json on the net, and each has a folder there for its title-data.json.
class TestEnvironmentManager final : public Object, public ITestEnvironmentConfig {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  TestEnvironmentManager();

  // Each time that the meta game is built, before its saves are loaded.
  Async<> Choose();

  bool IsActive() const override { return !m_environmentId.empty(); }
  std::string environmentId() const override { return m_environmentId; }
  std::string GetEnvironmentDataUrl(const std::string& path) const override;
  bool IgnoreDataLossPrevention() const override { return IsActive() && m_ignoreDataLossPrevention; }

 private:
  bool hasOwnSave(const IPersistentModel& model) const;
  Async<std::string> decide(bool isChangeAsked);
  Async<> clearSavesIfDue();
  Async<> loadTitleData();
  void leave();
  void setTimeSkip();
  void remember();
  void showStatus() const;

  std::string m_environmentId;  // empty for the players' world
  bool m_isForced = false;
  bool m_ignoreDataLossPrevention = false;
  std::map<std::string, std::string> m_titleData;
};

}  // namespace mirrowen
