#pragma once

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// While something outside the game is in front of it, such as an ad or a sign-in, the player has not left:
// whoever opens it says so here, and that the game is paused and taken up again means nothing.
class FocusManager final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  bool isIgnoringFocusChanges() const { return m_isIgnoringFocusChanges; }
  void IgnoreFocusChanges() { m_isIgnoringFocusChanges = true; }
  void StopIgnoringFocusChanges() { m_isIgnoringFocusChanges = false; }

 private:
  bool m_isIgnoringFocusChanges = false;
};

}  // namespace mirrowen
