#pragma once

#include <optional>
#include <string>

#include "engine/Clock.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The client of the service that places ads. This one has a single ad of its own to show, takes its time to
// load it, and has none while there is no connection.
class AdLibrary final : public Object {
 public:
  struct AdInfo {
    std::string networkName, creativeId;
    double revenue = 0;
  };
  explicit AdLibrary(const Clock& clock) : m_clock(clock) {}

  Event<> onInitialised;
  Event<const AdInfo&> onLoaded, onRewardReceived, onHidden;
  Event<int32_t> onLoadFailed;  // with a code
  Event<const AdInfo&> onDisplayFailed;

  void Initialise();
  void LoadRewardedAd();
  bool IsRewardedAdReady() const { return m_isReady; }
  void ShowRewardedAd();
  void Update();

  bool hasConnection = true;
  // Where the law wants players to be asked.
  bool isConsentRequired = false;
  // Whom the ads are for: the backend's id of the player.
  std::string userId;
  // Whether it tells of each of its steps.
  bool isVerbose = false;

 private:
  void log(const std::string& step) const;
  void hide(bool wasWatched);

  const Clock& m_clock;
  std::optional<TimeSpan> m_initialisedAt, m_loadedAt, m_hiddenAt;
  bool m_isReady = false;
};

}  // namespace mirrowen
