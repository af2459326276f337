#pragma once

#include "engine/Async.h"
#include "foundation/FiniteStateMachine.h"

namespace mirrowen {

// A step of the start or of a reload. It is done when its work is; where that breaks off, the player is told,
// and can have it tried again.
class ShellState : public AbstractState {
 public:
  // The program ends: whatever the work still waits for, it goes no further.
  void Abandon() { markDestroyed(); }

 protected:
  virtual Async<> Work() = 0;
  virtual void TryAgain() { (void)run(); }

  void OnEnable() override { (void)run(); }

 private:
  Async<> run();
  void offerRetry(const std::string& reason);
  Async<> tryAgainOnceClosed();
};

// A step that builds a part of the meta game. Where it breaks off, nobody can tell what stands: the next try
// begins with all of it taken down.
class BuildingState : public ShellState {
 public:
  bool isToStartOver() const { return m_isToStartOver; }

 protected:
  void OnEnable() override {
    m_isToStartOver = false;
    ShellState::OnEnable();
  }
  void TryAgain() override { m_isToStartOver = true; }

 private:
  bool m_isToStartOver = false;
};

}  // namespace mirrowen
