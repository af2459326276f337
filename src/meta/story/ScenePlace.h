#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace mirrowen {

class IGoalChildNode;

// How far the player is in the scene of a task. Saves know whole tasks only; this device remembers the place
// as well, so that whoever leaves in the middle of a talk goes on there.
struct ScenePlace {
  int32_t step = 0;   // of the cutscene
  int32_t lines = 0;  // of the step's talk, begun so far
  // What was chosen for places in town, one after the other.
  std::vector<std::pair<std::string, int32_t>> upgrades;

  // Nothing when this player left no scene of the task.
  static std::optional<ScenePlace> Find(const IGoalChildNode& task);
  void Keep(const IGoalChildNode& task) const;
  static void Forget();
};

}  // namespace mirrowen
