#pragma once

#include <vector>

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Makes one movement of what one or two fingers do: they drag and spread. It begins once they have moved far
// enough; a finger that joins or leaves does not make it jump. A third one ends it.
class MapRecognizer {
 public:
  // In pixels.
  explicit MapRecognizer(float minDistance) : m_minDistance(minDistance) {}

  void TouchBegan(int id, Vector2 position);
  void TouchMoved(int id, Vector2 position);
  // Also when the touch was taken away.
  void TouchEnded(int id);
  void AllTouchesEnded();
  // Lets go of all fingers; what they did comes to no completion.
  void Reset();

  // Once a frame. True while there is a gesture, and once more for what its last finger did before it went;
  // what it did since the last frame stands below.
  bool Update();
  // True once, after the last finger of a gesture has gone.
  bool TakeCompletion();

  // The middle between the fingers, and how far it has moved.
  Vector2 location, deltaTranslation;
  // How many times farther apart the fingers are.
  float spread = 1;

 private:
  struct Touch {
    int id;
    Vector2 position;
  };

  Vector2 touchLocation() const;
  float touchDistance() const;
  void measureAnew();
  // Adds up what the fingers have done, before one comes or goes and at the frame.
  void follow();

  const float m_minDistance;
  std::vector<Touch> m_touches;
  Vector2 m_previousLocation;
  float m_previousDistance = 0;
  float m_totalMovement = 0, m_totalSpread = 0;
  // Since the last frame.
  Vector2 m_translation;
  float m_spread = 1;
  bool m_isRecognized = false, m_isComplete = false;
};

}  // namespace mirrowen
