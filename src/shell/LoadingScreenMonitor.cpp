/*
 * Measures the waits for loading and moves the loading screen in and out. A start notes the steady
 * clock; the end that follows sends the time since then in milliseconds, with a word for the kind
 * of wait. The functions for the screen share nothing with the monitor: they look up the
 * controller anew on each call and do nothing without one.
 */
#include "shell/LoadingScreenMonitor.h"

#include "engine/Clock.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "shell/ShellEvents.h"
#include "shell/StartScreens.h"

namespace mirrowen {

void LoadingScreenMonitor::start() {
  // A start within a running wait changes nothing, so the time counts from the first.
  if (!m_began) m_began = Injection::Get<Clock>()->steadyNow();
}

void LoadingScreenMonitor::end(const std::string& context) {
  if (!m_began) return;
  const TimeSpan time = Injection::Get<Clock>()->steadyNow() - *m_began;
  m_began.reset();
  Injection::Get<EventDispatcher>()->Dispatch(
      GameEvents::LoadingTime{{}, int32_t(time.totalSeconds() * 1000), context});
}

void LoadingScreenMonitor::ModuleLoadingCompleted() {
  end(std::exchange(m_isFirstLoad, false) ? "start" : "meta");
}

static StartLoadingScreen* screen() {
  auto* loading = Injection::Get<MoravelLoadingScreenController>();
  return loading ? dynamic_cast<StartLoadingScreen*>(loading->currentLoadingScreen()) : nullptr;
}

void showLoadingProgress(float progress) {
  if (StartLoadingScreen* shown = screen()) shown->SetProgress(progress);
}

Async<> showLoadingScreen() {
  auto* loading = Injection::Get<MoravelLoadingScreenController>();
  if (!loading || loading->isShown()) co_return;
  if (StartLoadingScreen* shown = screen()) shown->Restart();
  loading->ShowLoadingScreen();
  while (!loading->isShown()) co_await Injection::Get<World>()->nextFrame;
}

Async<> hideLoadingScreen() {
  auto* loading = Injection::Get<MoravelLoadingScreenController>();
  if (!loading || !loading->isVisible()) co_return;
  // Moves the bar to the end; the loop below lets it get there before the screen goes.
  showLoadingProgress(1);
  World& world = *Injection::Get<World>();
  while (screen() && !screen()->isFull()) co_await world.nextFrame;
  loading->HideLoadingScreen();
  while (loading->isVisible()) co_await world.nextFrame;
  loading->SetCustomLoadingScreen(nullptr);
}

}  // namespace mirrowen
