#pragma once

#include <optional>

#include "foundation/Engine.h"

namespace mirrowen {

// For a button that comes up where the player may be tapping already: what goes on from before isn't meant
// for it, and mustn't cost anything. He means it once his finger has rested, or after he has had time to
// look.
class TapsBefore final : public Object {
 public:
  // The button comes up.
  void Begin();
  // Something else is there now, which the player has chosen himself.
  void End();
  // Whether the tap on it is one of them.
  bool GoOn() const;

 private:
  double m_begin = 0, m_last = 0;  // in seconds
  std::optional<bool> m_goesOn;    // of the last touch
};

}  // namespace mirrowen
