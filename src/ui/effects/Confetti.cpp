/*
 * Draws a burst of paper scraps as a pure function of the time since it was enabled. No scrap is
 * stored: each frame works out every one again from the same random sequence, so only the starting
 * time is kept.
 */
#include "ui/effects/Confetti.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

#include "engine/ComponentType.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"

namespace mirrowen {

COMPONENT_TYPE(Confetti, Graphic, (m_count, m_seconds))

void Confetti::onEnabled() { m_began = world().time.unscaledNow; }

void Confetti::draw(Painter& painter, Vector2 size) {
  const auto now = float(world().time.unscaledNow - m_began);
  if (now >= m_seconds) return;
  static constexpr const char* colours[] = {"#FFD257", "#FF8671", "#3CC4B8", "#5CB8EA", "#F48FB8", "#FFF8EC"};
  // The air holds them, so that they soon only sink.
  constexpr float air = 2.2f, sinking = 430;
  // The way covered under drag by something that starts at speed 1. It nears 1 / 2.2, about 0.45,
  // so a scrap with speed 700 gets at most some 318 units far.
  const float slowed = (1 - std::exp(-air * now)) / air;
  const Affine middle = painter.placement() * Affine::move(size.x / 2, size.y / 2);
  // Full until the last 0.6 seconds, then fading evenly: with 0.3 seconds left it is half.
  const float alpha = painter.alpha() * std::min((m_seconds - now) / 0.6f, 1.f);
  // The same scraps in every frame.
  Random random(1);
  for (int32_t i = 0; i < m_count; ++i) {
    // The number and order of these draws must be the same in each frame, or scraps would jump.
    // The angle is measured from straight up, at most about 76 degrees to either side.
    const float way = random.between(-1.f, 1.f) * std::numbers::pi_v<float> * 0.42f,
                speed = random.between(700.f, 3200.f), heavy = random.between(0.75f, 1.25f),
                turns = random.between(-0.9f, 0.9f), phase = random.between(0.f, 6.f),
                wide = random.between(26.f, 44.f);
    // Upwards is negative y. The second part of y starts at rest and nears a steady fall of 430
    // units a second times heavy.
    const float x = std::sin(way) * speed * slowed + 26 * std::sin(2.3f * now * heavy + phase),
                y = -std::cos(way) * speed * slowed + sinking * heavy * (now - slowed);
    // Turning over, it is seen from the side now and then.
    const float side = std::cos(6 * now * heavy + phase);
    // Squeezing the height by the cosine looks like turning over. At least 0.15 is kept so that a
    // scrap never vanishes edge-on, and copysign keeps the side it shows.
    painter.setPlacement(middle * Affine::move(x, y) * Affine::turn(phase + turns * 3 * now) *
                             Affine::scale(1, std::copysign(std::max(std::abs(side), 0.15f), side)),
                         alpha);
    painter.fill({-wide / 2, -wide / 4, wide, wide / 2},
                 Theme::current().color(colours[size_t(i) % std::size(colours)]),
                 4);
  }
  painter.setPlacement(middle * Affine::move(-size.x / 2, -size.y / 2), painter.alpha());
}

}  // namespace mirrowen
