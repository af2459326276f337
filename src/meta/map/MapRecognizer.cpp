#include "meta/map/MapRecognizer.h"

#include <cmath>

namespace mirrowen {

static float lengthOf(Vector2 v) { return std::hypot(v.x, v.y); }

void MapRecognizer::TouchBegan(int id, Vector2 position) {
  if (m_touches.size() == 2) return Reset();
  m_touches.push_back({id, position});
  measureAnew();
  if (!m_isRecognized) m_totalMovement = m_totalSpread = 0;
}

void MapRecognizer::Reset() {
  m_touches.clear();
  m_isRecognized = m_isComplete = false;
}

void MapRecognizer::TouchMoved(int id, Vector2 position) {
  for (Touch& touch : m_touches) {
    if (touch.id == id) touch.position = position;
  }
}

void MapRecognizer::TouchEnded(int id) {
  if (std::erase_if(m_touches, [id](const Touch& touch) { return touch.id == id; }) == 0) return;
  measureAnew();
  if (!m_touches.empty()) return;
  m_isComplete = m_isRecognized;
  m_isRecognized = false;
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

bool MapRecognizer::Update() {
  if (m_touches.empty()) return false;
  const float distance = touchDistance();
  location = touchLocation();
  deltaTranslation = location - m_previousLocation;
  spread = m_previousDistance > 0 && distance > 0 ? distance / m_previousDistance : 1;
  m_totalMovement += lengthOf(deltaTranslation);
  m_totalSpread += distance - m_previousDistance;
  measureAnew();
  m_isRecognized |= m_totalMovement >= m_minDistance || std::abs(m_totalSpread) > m_minDistance;
  return m_isRecognized;
}

bool MapRecognizer::TakeCompletion() { return std::exchange(m_isComplete, false); }

}  // namespace mirrowen
