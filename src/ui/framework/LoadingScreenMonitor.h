#pragma once

#include <optional>
#include <string>

#include "engine/Time.h"
#include "foundation/InjectionContext.h"
#include "services/MomentScope.h"

namespace mirrowen {

// Measures how long players wait, and tells analytics: for the first start, a reload, a board. Sees to it
// that the game loads rather than draws meanwhile.
class LoadingScreenMonitor final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  // Draws only now and then, until somebody has to look or to touch.
  void LoadingScreenDisplayed();
  void LoadingScreenHidden();
  // A popup on the loading screen, whose closing may take longer than the rest of the start.
  void PopupShown();
  void PopupClosed();

  void ModuleLoadingStarted() { start(); }
  void ModuleLoadingCompleted();
  void GameplayLoadingStarted();
  void GameplayLoadingCompleted();

 private:
  void start();
  // Of "start", "meta" or "core".
  void end(const std::string& context);

  std::optional<TimeSpan> m_began;
  std::optional<MomentScope> m_boardMoment;
  bool m_isFirstLoad = true, m_isDisplayed = false;
};

}  // namespace mirrowen
