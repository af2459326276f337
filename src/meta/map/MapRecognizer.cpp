/*
 * Gathers the moves of up to two touches into one translation and one spread per frame. A move
 * only stores its position; follow() later compares the middle and the distance with those last
 * measured and adds up the difference. Update() hands these sums over and starts them anew. It has
 * to come before TakeCompletion(), which would otherwise swallow the last movement.
 */
#include "meta/map/MapRecognizer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace mirrowen {

static float lengthOf(Vector2 v) { return std::hypot(v.x, v.y); }

void MapRecognizer::TouchBegan(int id, Vector2 position) {
  // The two fingers still down are forgotten as well, so their later moves find no touch and do
  // nothing.
  if (m_touches.size() == 2) return Reset();
  follow();
  m_touches.push_back({id, position});
  // A new finger shifts the middle; measured from here, that shift counts as no movement.
  measureAnew();
  if (!m_isRecognized) m_totalMovement = m_totalSpread = 0;
}

void MapRecognizer::Reset() {
  m_touches.clear();
  m_isRecognized = m_isComplete = false;
  m_translation = {};
  m_spread = 1;
}

void MapRecognizer::TouchMoved(int id, Vector2 position) {
  for (Touch& touch : m_touches) {
    if (touch.id == id) touch.position = position;
  }
}

void MapRecognizer::TouchEnded(int id) {
  const auto touch = std::ranges::find(m_touches, id, &Touch::id);
  if (touch == m_touches.end()) return;
  follow();
  m_touches.erase(touch);
  measureAnew();
  if (!m_touches.empty()) return;
  m_isComplete = m_isRecognized;
  m_isRecognized = false;
}

void MapRecognizer::AllTouchesEnded() {
  while (!m_touches.empty()) TouchEnded(m_touches.front().id);
}

Vector2 MapRecognizer::touchLocation() const {
  Vector2 sum;
  for (const Touch& touch : m_touches) sum = sum + touch.position;
  return m_touches.empty() ? sum : sum * (1 / float(m_touches.size()));
}

float MapRecognizer::touchDistance() const {
  return m_touches.size() < 2 ? 0 : lengthOf(m_touches[1].position - m_touches[0].position);
}

void MapRecognizer::measureAnew() {
  m_previousLocation = touchLocation();
  m_previousDistance = touchDistance();
}

void MapRecognizer::follow() {
  if (m_touches.empty()) return;
  const float distance = touchDistance();
  location = touchLocation();
  const Vector2 way = location - m_previousLocation;
  m_translation = m_translation + way;
  // From 100 to 150 apart makes 1.5. The check keeps a distance of 0, as with one finger, out of
  // the division.
  if (m_previousDistance > 0 && distance > 0) m_spread *= distance / m_previousDistance;
  // Lengths add up in any direction: 6 there and 6 back reach a minimum of 10, while spreading by
  // 6 and closing by 6 cancels out.
  m_totalMovement += lengthOf(way);
  m_totalSpread += distance - m_previousDistance;
  measureAnew();
  m_isRecognized |= m_totalMovement >= m_minDistance || std::abs(m_totalSpread) > m_minDistance;
}

bool MapRecognizer::Update() {
  follow();
  deltaTranslation = std::exchange(m_translation, {});
  spread = std::exchange(m_spread, 1.f);
  const bool hasMoved = deltaTranslation != Vector2() || spread != 1;
  return m_isRecognized || (m_isComplete && hasMoved);
}

bool MapRecognizer::TakeCompletion() { return std::exchange(m_isComplete, false); }

}  // namespace mirrowen
