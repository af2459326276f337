#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Lets views run along their way. The board can't touch the item until it has arrived; in a burrow it is
// small.
class MovementTweenSystem final : public System {
 public:
  explicit MovementTweenSystem(Contexts& contexts);
  void Execute() override;

 private:
  void advance(ViewEntity& view, float seconds);
  float scaleAt(Vector2 place) const;

  const Group<ViewEntity>& m_moving;
  const Group<GameEntity>& m_portals;
};

// Moves what stands on a spring.
class ViewSpringSystem final : public System {
 public:
  explicit ViewSpringSystem(Contexts& contexts);
  void Execute() override;

 private:
  // False once it stands still in its place.
  bool swing(struct ViewSpringComponent& spring, float seconds);

  const Group<ViewEntity>& m_springs;
};

// Hidden items shrink away, and grow again.
class ViewHideSystem final : public System {
 public:
  explicit ViewHideSystem(Contexts& contexts);
  void Execute() override;

 private:
  const Group<GameEntity>& m_hidden;
  const Group<ViewEntity>& m_shrinking;
};

}  // namespace mirrowen
