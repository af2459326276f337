#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Graphic.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The clock on a generator that rests: a ring that fills clockwise.
class ChargeRing final : public Graphic {
 public:
  static const ComponentType Type;

  float m_fillAmount = 0;

  ChargeRing() { m_touchable = false; }
  void draw(Painter& painter, Vector2 size) override;
};

// Sparks and drops that fly off in all directions and shrink as they go.
class Burst final : public Graphic {
 public:
  static const ComponentType Type;

  int32_t m_count = 18;
  float m_from = 120, m_to = 300;  // how far from the middle
  float m_size = 22;
  std::vector<Color> m_colors;  // of the drops between the sparks
  // How far it has come, from 0 to 1; at both ends there is nothing to see.
  float m_at = 0;

  Burst() { m_touchable = false; }
  void draw(Painter& painter, Vector2 size) override;
};

class BurstClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipUpdated() override { show(progress()); }
  void clipEnded() override { show(0); }

 private:
  void show(float at) const;
};

// Says something over the board, as its animator's trigger "Show" lets it.
class FloatingTextUIController final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_title, m_text;

  void DisplayText(const std::string& title, const std::string& text) const;
};

// Tells there how many merges in a row it has been.
class MatchChainClip final : public TimelineClip {
 public:
  static const ComponentType Type;

 protected:
  void clipStarted() override;
};

// Makes the light of a merge as large as the moment is: a golden disc belongs to merges that drop a coin.
class MergeLightClip final : public TimelineClip {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_disc;

 protected:
  void clipStarted() override;
};

}  // namespace mirrowen
