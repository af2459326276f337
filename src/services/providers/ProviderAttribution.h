#pragma once

#include <map>

#include "services/AbstractProvider.h"
#include "services/providers/ReportFile.h"

namespace mirrowen {

class Attribution_DeepLinkService;

// A link that opened the game.
struct DeepLinkEvent {
  enum class Status { Found, NotFound, Error };
  Status status = Status::Found;
  std::string value;
  bool isDeferred = false;  // the player first had to install the game
  std::map<std::string, std::string> parameters;
};

// An outside service that tells where an install came from, opens the game through links, and hears of a few
// milestones by which advertising is measured. Its services are there once the provider is enabled.
class ProviderAttribution final : public AbstractProvider {
 public:
  explicit ProviderAttribution(ServiceManager& manager);
  void Enable() override;

  // From the device, or from whoever tries out a link.
  void OnDeepLinkReceived(const DeepLinkEvent& event);
  // Where the install came from; the backend is told.
  void OnConversionDataSuccess(const std::string& conversionData);
  void OnConversionDataFail(const std::string& error);

  ReportFile& report() { return *m_report; }

 private:
  const Ref<ReportFile> m_report;
  Ref<Attribution_DeepLinkService> m_deepLinkService;
};

}  // namespace mirrowen
