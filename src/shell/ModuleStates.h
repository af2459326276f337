#pragma once

#include "engine/Time.h"
#include "shell/ShellState.h"

namespace mirrowen {

// Takes the next module through the steps of its life, up to its first frame.
class ShellStateInitModule final : public BuildingState {
 protected:
  Async<> Work() override;
};

class ShellStateEnterModule final : public BuildingState {
 protected:
  Async<> Work() override;
};

// Until somebody wants another module.
class ShellStateRunModule final : public AbstractState {
 public:
  ShellStateRunModule();

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  TimeSpan m_leftAt;  // the last town, for a new one; at first, when the game began
};

class ShellStateExitModule final : public ShellState {
 protected:
  Async<> Work() override;
};

// Open when a module is to follow the one that runs.
class ChangeModuleTransition final : public AbstractTransition {
 public:
  bool Validate() override { return m_isAsked; }
  void OnEnable() override;
  void OnDisable() override { stopListening(); }

 private:
  bool m_isAsked = false;
};

// Open when the meta game that has just been built must be built once more.
class EarlyExitTransition final : public AbstractTransition {
 public:
  bool Validate() override;
};

// Leaves a BuildingState that broke off, when the player wants another try.
class StartOverTransition final : public AbstractTransition {
 public:
  bool Validate() override { return static_cast<const BuildingState&>(from()).isToStartOver(); }
};

}  // namespace mirrowen
