#pragma once

// What the timelines of moves do with their items. A clip names the selector that finds them; without one it
// does nothing.

#include <vector>

#include "board/view/SequenceSelectors.h"
#include "engine/AnimationCurve.h"
#include "engine/Easing.h"
#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"

namespace mirrowen {

class AbstractViewEffectObject;

// Of a curve; empty where none is wanted.
using Keys = std::vector<AnimationCurve::Key>;

class AbstractSelectorClip : public TimelineClip {
 public:
  static const ComponentType Type;

  Weak<AbstractSequenceSelector> m_selector;

 protected:
  std::vector<EntityItemData> items() const;
  // The move that is being shown.
  PlayerMoveEntity* ownerEntity() const;
};

// Something about the items that goes from a start to an end: eased, or as a curve says.
class AbstractMotionClip : public AbstractSelectorClip {
 public:
  static const ComponentType Type;
  explicit AbstractMotionClip(Ease ease) : m_ease(ease) {}

  Ease m_ease;
  Keys m_curve;

 protected:
  // How far it has come.
  float along(float at) const;
};

// ---- Where they are

// Where a motion starts or ends.
struct TransformClipPositionData {
  enum class Target : int32_t { Entity, TargetEntity, TargetPosition, TargetTransform };
  // Its cell; where its view is; where that is seen, which a blow may have pushed aside.
  enum class Position : int32_t { GridPosition, ViewPosition, SceneObject };
  Target m_target = Target::Entity;
  Position m_position = Position::GridPosition;
  Vector3 m_offset;

  Vector3 Evaluate(const EntityItemData& item) const;
};

// An item on its way, straight or on a bow.
class TransformMoveClip final : public AbstractMotionClip {
 public:
  static const ComponentType Type;
  TransformMoveClip() : AbstractMotionClip(Ease::InOutSine) {}

  TransformClipPositionData m_start, m_end;
  // How high the bow rises: in cells, or in parts of the way if it is scaled. A curve gives it another shape.
  float m_arcSize = 0;
  bool m_arcScaled = false;
  Keys m_arc;
  // It bends to the left of the way, so that who goes straight up has one, too.
  bool m_arcSideways = false;
  // Follows an end that moves.
  bool m_forceEndPositionUpdates = false;

 protected:
  void clipStarted() override;
  void clipUpdated() override;

 private:
  struct MoveData {
    EntityItemData item;
    Vector3 start, end;
  };
  std::vector<MoveData> m_items;
};

// Items take places on an ellipse, each the one that is nearest to it.
class TransformArrangeClip final : public AbstractMotionClip {
 public:
  static const ComponentType Type;
  TransformArrangeClip() : AbstractMotionClip(Ease::InOutSine) {}

  TransformClipPositionData m_start, m_origin;
  Vector2 m_radius{1, 1};
  float m_angleOffset = 0;  // in degrees; 0 is on the left, and they grow over the top
  // Turned as the items lie that come from afar, and by up to half of this either way.
  bool m_calculateAngle = true;
  float m_randomiseAngle = 0;

 protected:
  void clipStarted() override;
  void clipUpdated() override;

 private:
  struct ArrangementData {
    EntityItemData item;
    Vector3 start, end;
  };
  float firstAngle(Vector3 centre);
  std::vector<ArrangementData> m_items;
};

// Items wind themselves into a point.
class TransformSpiralClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  TransformClipPositionData m_start, m_origin;
  float m_spinDegrees = 0;  // below 0, clockwise
  Ease m_spinEase = Ease::InOutSine, m_distanceEase = Ease::InOutSine;

 protected:
  void clipStarted() override;
  void clipUpdated() override;

 private:
  struct SpiralData {
    EntityItemData item;
    Vector3 start, origin;
  };
  std::vector<SpiralData> m_items;
};

// ---- How they look

class ScaleClip final : public AbstractMotionClip {
 public:
  static const ComponentType Type;
  ScaleClip() : AbstractMotionClip(Ease::Linear) {}

  Vector3 m_startScale{1, 1, 1}, m_endScale{1, 1, 1};

 protected:
  void clipUpdated() override { show(progress()); }
  void clipEnded() override { show(1); }

 private:
  void show(float at) const;
};

// Turned, in degrees.
class TurnClip final : public AbstractMotionClip {
 public:
  static const ComponentType Type;
  TurnClip() : AbstractMotionClip(Ease::Linear) {}

  float m_startAngle = 0, m_endAngle = 0;

 protected:
  void clipUpdated() override { show(progress()); }
  void clipEnded() override { show(1); }

 private:
  void show(float at) const;
};

// Tells the animators of the items something.
class AnimatorParameterClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  std::string m_parameterName;
  float m_value = 1;

 protected:
  void clipStarted() override;
};

class ActivationClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  bool m_active = true;

 protected:
  void clipStarted() override { apply(); }

 private:
  void apply() const;
};

// Pushes items away from where the hit comes from, or from their middle, and lets them come home.
class ImpulseClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  float m_strength = 0;            // in cells
  float m_impulseTreshold = 0.1f;  // the part of its time that the push takes; the rest is for the way home

 protected:
  void clipStarted() override;
};

// What an item sounds like: the higher its level, the higher. Nothing is heard without one.
class ItemSoundClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  std::string m_sound;

 protected:
  void clipStarted() override;
};

// Above all other items for as long as it lasts.
class DepthClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override { apply(true); }
  void clipEnded() override { apply(false); }

 private:
  void apply(bool above) const;
};

// Above the shade of the screen's highlight.
class HighlightObjectClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
  void clipEnded() override;
};

// Plays an effect on each item, one after the other.
class EffectClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  TemplateOf<AbstractViewEffectObject> m_effectTemplate;
  float m_delay = 0;  // from one to the next
  Keys m_delays;      // when each begins, by its number

 protected:
  void clipStarted() override;
};

// Plays another sequence for each group of the selector, or once without one.
class NestedClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

  TemplateOf<SimpleSequenceDirector> m_sequenceTemplate;
  // Where they stand; beside the one that plays them without it.
  Weak<SceneObject> m_container;
  // The other's selectors only find what belongs to its group.
  bool m_applySelectionFilter = false;
  float m_delay = 0;  // from one to the next
  // The same, and how fast each plays, by its number: that of the first is 0.
  Keys m_delays, m_speeds;
  // By its priority instead.
  bool m_useGroupPriorityForDelay = false;
  // Only for priorities: false where all delays count from the beginning.
  bool m_accumulateDelay = true;

 protected:
  void clipStarted() override;

 private:
  void play(SimpleSequenceDirector& parent, const SequenceGroupData* group, float delay, float speed);
};

// ---- What they bring about

// Lets go of items before the sequence is over: the player may take them.
class ReleaseClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

// Gives back the cells that were kept free for them.
class ReleasePlaceholderClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

// Applies the hits of the move, each cell once.
class HitClip final : public AbstractSelectorClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen
