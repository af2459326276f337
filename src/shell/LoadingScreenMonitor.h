#pragma once

#include <optional>
#include <string>

#include "engine/Async.h"
#include "engine/Time.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Measures how long players wait, and tells analytics: for the first start, a reload, a board.
class LoadingScreenMonitor final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  void ModuleLoadingStarted() { start(); }
  void ModuleLoadingCompleted();
  void GameplayLoadingStarted() { start(); }
  void GameplayLoadingCompleted() { end("core"); }

 private:
  void start();
  void end(const std::string& context);

  std::optional<TimeSpan> m_began;
  bool m_isFirstLoad = true;
};

// Puts the bar of the loading screen to its place, from 0 to 1.
void showLoadingProgress(float progress);
// Brings the loading screen up, with an empty bar, or takes it away.
Async<> showLoadingScreen();
Async<> hideLoadingScreen();

}  // namespace mirrowen
