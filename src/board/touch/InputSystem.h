#pragma once

#include <utility>
#include <vector>

#include "board/entities/Contexts.h"
#include "engine/canvas/Stage.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

enum class InputHandlerInputType : int32_t;

// Turns what a finger does on the board into an entity: one for each gesture, from its press to its release.
// There is one gesture at a time; further fingers count for nothing until it is over. A gesture that has
// ended is seen by all systems once more, then it goes. When a slow frame brings several, each has a frame of
// its own.
class InputSystem final : public System {
 public:
  explicit InputSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override;
  void Cleanup() override;

 private:
  void OnInput(InputHandlerInputType type, const Pointer& pointer);
  InputEntity& begin(const Pointer& pointer);
  void follow(InputEntity& gesture, InputHandlerInputType type, const Pointer& pointer);
  void convertPositions(InputEntity& gesture);

  Contexts& m_contexts;
  InputContext& m_input;
  const EntityIndex<InputEntity, &InputIdComponent::id> m_gestures{m_input};
  const Group<InputEntity>& m_running;
  const Group<InputEntity>& m_complete;
  const Group<InputEntity>& m_moved;
  std::vector<std::pair<InputHandlerInputType, Pointer>> m_later;
};

// A press on an item that was selected before is a tap on it.
class GridTapDetection final : public System {
 public:
  explicit GridTapDetection(Contexts& contexts);

  void Activate() override { setActive(true); }
  void Deactivate() override { setActive(false); }
  void Execute() override;

 private:
  void setActive(bool active);

  Contexts& m_contexts;
  Collector<InputEntity> m_completedPresses;
  Collector<GameEntity> m_selected;
  std::vector<Weak<GameEntity>> m_newlySelected;  // since the gesture began
};

}  // namespace mirrowen
