/*
 * Moves a figure along the corners of a way and draws it on the map. Once enabled it joins the
 * picture and picks its start; each update then walks towards the corner m_next or waits while
 * m_rest lasts. Strollers turn round at the ends, while a guest walks from first to last corner
 * and stops.
 */
#include "meta/characters/Stroller.h"

#include <cmath>
#include <limits>
#include <numbers>

#include "content/CMSService.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/RecolorConfig.h"
#include "engine/ComponentType.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/characters/GenericCustomer.h"
#include "meta/characters/SkeletonAnimation.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

COMPONENT_TYPE(Stroller, Component, (m_way, m_height, m_when, m_isGuest))

void Stroller::onEnabled() {
  m_picture = object().findAbove<MapPicture>();
  m_figure = object().find<SkeletonAnimation>();
  if (!m_picture || !m_figure || m_way.size() < 2) return;
  m_picture->add(*this);
  m_rest = 0;
  if (m_isGuest) {
    m_place = m_way.front();
    m_next = 1;
    return;
  }
  const ContentDatabase* const content = CMS::content();
  const auto looks = content ? content->m_colorConfigs->rows() : std::vector<Ref<VeskTableItem>>();
  GenericCustomer::dress(object(),
                         looks.empty() ? nullptr : dynamic_cast<RecolorConfig*>(looks.front().get()));
  // Anywhere on the way, and to either end of it.
  m_next = size_t(m_random.between(1, int32_t(m_way.size())));
  // m_next is the far end of the chosen stretch. Whoever goes back heads for its near end instead,
  // hence the step down below.
  m_place = m_way[m_next - 1] + (m_way[m_next] - m_way[m_next - 1]) * m_random.unit();
  m_isGoingBack = m_random.unit() < 0.5f;
  if (m_isGoingBack) --m_next;
}

void Stroller::onDisabled() {
  if (m_picture) m_picture->remove(*this);
}

// The way counts y downwards, so its sign is turned for the projection.
static Vector3 onGround(Vector2 place, float height) {
  return MapProjection::ToPlace({place.x, -place.y}, height);
}

void Stroller::update() {
  if (!m_picture || !m_figure) return;
  const auto seconds = float(world().time.delta);
  if (m_rest > 0) {
    m_rest -= seconds;
    return;
  }
  constexpr float pace = 1.1f;
  const Vector2 way = m_way[m_next] - m_place;
  // Pace counts in steps on the ground, but the place is kept in map units. The share carries
  // over: 0.11 of 2.2 steps left moves the place by 5% of the remaining way.
  const Vector3 steps = onGround(m_way[m_next], m_height) - onGround(m_place, m_height);
  const float left = std::hypot(steps.x, steps.z), step = pace * seconds;
  m_looksLeft = way.x < 0;
  m_walked += double(seconds);
  // Being greater than step also means that left is not zero in the division. Otherwise the corner
  // is reached exactly, without overshooting.
  if (left > step) {
    m_place = m_place + way * (step / left);
    return;
  }
  m_place = m_way[m_next];
  if (m_isGuest && m_next == m_way.size() - 1) {
    // Infinity stays infinite however much is subtracted, so the guest stands there until enabled
    // again.
    m_rest = std::numeric_limits<float>::infinity();
    return;
  }
  // Turning comes before the step to the next corner: with four corners, arriving at 3 flips the
  // direction and makes 2 the next.
  if (m_next == (m_isGoingBack ? 0 : m_way.size() - 1)) {
    m_isGoingBack = !m_isGoingBack;
    m_rest = m_random.between(2.f, 6.f);
    m_walked = 0;
    if (const auto* look = m_figure->data().FindAnimation("looksRound"))
      m_figure->SetAnimation(1, *look, false);
  }
  m_isGoingBack ? --m_next : ++m_next;
}

float Stroller::mapOrder() const { return MapProjection::Depth(onGround(m_place, m_height)); }

void Stroller::drawOnMap(Painter& painter) const {
  const auto* const scenes = Injection::Get<MetaUpdateExecutor>();
  if (!m_figure || (!m_when.empty() && !m_picture->isShown(m_when))) return;
  // While scenes run only guests are drawn, and at other times only strollers.
  if (scenes && scenes->hasExecutors() != m_isGuest) return;
  constexpr double hop = 0.28;
  // The absolute sine makes one hop every 0.28 seconds, 5 high at 0.14. Resting resets m_walked,
  // so the next walk starts from the ground.
  const auto rise = float(5 * std::abs(std::sin(std::numbers::pi * m_walked / hop)));
  // All bodies are drawn looking to the right.
  m_figure->draw(painter, m_looksLeft, m_rest > 0 ? 0 : rise, m_rest > 0 ? "" : "walks");
}

}  // namespace mirrowen
