#pragma once

#include "engine/Component.h"
#include "meta/characters/CharacterAnimator.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

class CustomerBehavior;

// The body of somebody who lives in town: stands on the root of their template, and is drawn among the things
// of the map. Who comes walks up to their place, who leaves walks away, and both only where the player may
// see it; otherwise they are simply there, or gone.
class MapCharacterController final : public Component, public MapFigure {
 public:
  static const ComponentType Type;

  // The first on its object when there is none; customers have a behaviour.
  Weak<CharacterAnimator> m_characterAnimator;
  Weak<CustomerBehavior> m_customerBehavior;
  // Where bubbles hang, in steps from the feet.
  Vector3 m_bubblePosition{0, 2, 0};

  void SetPose(const std::string& pose, bool oneShot, const PoseBlend* blend, bool force);
  void ClearPose(const PoseBlend* blend);
  void SetFacing(CharacterFacing facing);
  // Moves once, whatever the pose, and goes on as before.
  void play(const std::string& animation, float delay = 0);

  enum class Way { AtOnce, OnFoot };
  void moveTo(Vector3 place, Way way);
  void setVisible(bool visible, Way way);
  // Ends its object, as soon as it has gone.
  void dismiss();

  Vector3 place() const { return m_place; }

  Vector2 mapPlace() const override;
  float mapOrder() const override;
  void drawOnMap(Painter& painter) const override;
  void watch(Vector2 place, double seconds, bool cheers) override;

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
  void update() override;

 private:
  // Where they come from and go to: behind their back.
  Vector3 nearby() const;
  Vector3 shownPlace() const;
  void walk(float seconds);
  void fade(float seconds);

  Weak<MapPicture> m_picture;
  // Where the feet are, and where they are to be.
  Vector3 m_place, m_start, m_target;
  float m_alpha = 0, m_wait = 0;
  double m_walked = 0;
  // What they look at, on the map, and until when.
  Vector2 m_watched;
  double m_watchesUntil = 0;
  bool m_isVisible = false, m_isWalking = false, m_looksLeft = false, m_isDismissed = false;
  // On their way from a place that is too far to walk from.
  bool m_isElsewhere = false;
};

}  // namespace mirrowen
