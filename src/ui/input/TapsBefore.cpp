/*
 * Judges whether a tap continues a series that began before a button came up, from the pause
 * before it and the time since Begin().
 */
#include "ui/input/TapsBefore.h"

#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

static constexpr double rest = 0.5, look = 1.5;

static double now() { return Injection::Need<World>().time.unscaledNow; }

void TapsBefore::Begin() {
  m_begin = m_last = now();
  m_goesOn.reset();
  Injection::Need<Stage>().touched.set(*this, [this](const Pointer&) {
    // After Begin() at 10.0, taps at 10.4, 10.8 and 11.2 go on; one at 11.6 doesn't, though its
    // pause is as short, because 1.6 s have passed.
    m_goesOn = now() - m_last < rest && now() - m_begin < look;
    m_last = now();
  });
}

void TapsBefore::End() {
  stopListening();
  m_goesOn = false;
}

// Without a touch since Begin(), the time since then stands in for the pause.
bool TapsBefore::GoOn() const { return m_goesOn.value_or(now() - m_begin < rest); }

}  // namespace mirrowen
