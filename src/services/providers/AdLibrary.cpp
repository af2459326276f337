/*
 * Plays through the loading and showing of an ad with timers. Initialise, LoadRewardedAd and,
 * without a screen, ShowRewardedAd note when their step is due, and Update, which has to be called
 * regularly, raises the events once that time has come. One loaded ad serves one showing, after
 * which another must be loaded.
 */
#include "services/providers/AdLibrary.h"

#include "foundation/Log.h"
#include "services/providers/StandInAd.h"

namespace mirrowen {

static const AdLibrary::AdInfo ownAd{"StandIn", "harbour", 0.01};

static bool isDue(std::optional<TimeSpan>& time, TimeSpan now) {
  if (!time || now < *time) return false;
  // Cleared before the caller raises its event, so that a time set anew by a handler is not wiped
  // out.
  time.reset();
  return true;
}

void AdLibrary::log(const std::string& step) const {
  if (isVerbose) Log::MessageRelease("Ads: " + step);
}

void AdLibrary::Initialise() {
  log("initialise for player " + userId);
  m_initialisedAt = m_clock.steadyNow() + TimeSpan::fromSeconds(0.3);
}

void AdLibrary::LoadRewardedAd() {
  log("load");
  m_loadedAt = m_clock.steadyNow() + TimeSpan::fromSeconds(1);
}

void AdLibrary::ShowRewardedAd() {
  log(m_isReady ? "show" : "there is none to show");
  if (!std::exchange(m_isReady, false)) {
    onDisplayFailed.raise(ownAd);
  } else if (StandInAd* ad = StandInAd::open()) {
    ad->closed.add(*this, [this](bool wasWatched) { hide(wasWatched); });
  } else {
    // Nobody can look away without a screen.
    m_hiddenAt = m_clock.steadyNow() + TimeSpan::fromSeconds(5);
  }
}

void AdLibrary::hide(bool wasWatched) {
  log(wasWatched ? "watched" : "closed too early");
  // The reward comes before onHidden; an ad closed too early raises onHidden alone.
  if (wasWatched) onRewardReceived.raise(ownAd);
  onHidden.raise(ownAd);
}

void AdLibrary::Update() {
  const TimeSpan now = m_clock.steadyNow();
  if (isDue(m_initialisedAt, now)) {
    log("initialised");
    onInitialised.raise();
  }
  if (isDue(m_loadedAt, now)) {
    // What counts is the connection at the end of the load, not at its start.
    m_isReady = hasConnection;
    log(m_isReady ? "loaded" : "nothing loaded");
    if (hasConnection) {
      onLoaded.raise(ownAd);
    } else {
      onLoadFailed.raise(204);
    }
  }
  if (isDue(m_hiddenAt, now)) hide(true);
}

}  // namespace mirrowen
