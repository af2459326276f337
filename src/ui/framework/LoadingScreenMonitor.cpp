#include "ui/framework/LoadingScreenMonitor.h"

#include "engine/Clock.h"
#include "engine/LargePages.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "services/AnalyticsEvents.h"
#include "state/QualitySettings.h"

namespace mirrowen {

// Who draws less than once a second doesn't look, and it stays so.
static void drawEvery(int frames) {
  int& interval = Injection::Need<Stage>().drawInterval;
  if (interval <= 60) interval = frames;
}

void LoadingScreenMonitor::LoadingScreenDisplayed() {
  m_isDisplayed = true;
  drawEvery(6);
  // Nobody sees the few milliseconds that this takes. At the start, what is free is needed soon.
  if (!m_isFirstLoad) returnFreeMemory();
}

void LoadingScreenMonitor::LoadingScreenHidden() {
  m_isDisplayed = false;
  PopupShown();
}

void LoadingScreenMonitor::PopupShown() {
  drawEvery(60 / Injection::Need<QualitySettings>().frameRate.value());
}

void LoadingScreenMonitor::PopupClosed() {
  if (m_isDisplayed) LoadingScreenDisplayed();
}

void LoadingScreenMonitor::start() {
  if (!m_began) m_began = Injection::Need<Clock>().steadyNow();
}

void LoadingScreenMonitor::end(const std::string& context) {
  if (!m_began) return;
  const TimeSpan time = Injection::Need<Clock>().steadyNow() - *m_began;
  m_began.reset();
  track(LoadingTimeEvent{context, int32_t(time.totalSeconds() * 1000)});
}

void LoadingScreenMonitor::GameplayLoadingStarted() {
  if (!m_boardMoment) m_boardMoment.emplace("LoadingCore");
  start();
}

void LoadingScreenMonitor::GameplayLoadingCompleted() {
  m_boardMoment.reset();
  end("core");
}

void LoadingScreenMonitor::ModuleLoadingCompleted() {
  end(std::exchange(m_isFirstLoad, false) ? "start" : "meta");
}

}  // namespace mirrowen
