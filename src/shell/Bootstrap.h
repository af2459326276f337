#pragma once

#include <string>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class ShellFiniteStateMachine2;

// Drives the whole run: gives the game's states their turn in each frame, and saves when the player leaves
// the game, for a while or for good.
//
// In a run that nobody plays, a touch script can be away for some minutes, have the town built anew, and play
// a chat by itself. The log answers each line:
//
//   60 say away 90
//   300 say reload
//   600 say chat D001-sweptQuay
//   # That of the platform; or open.
//   900 say store closed
//   # As a tester, choose another world: see TestEnvironmentManager.
//   950 say environments
class Bootstrap final : public Component {
 public:
  explicit Bootstrap(App& app);
  ~Bootstrap() override;

  void OnApplicationPause(bool isPaused);

 protected:
  void onStarted() override;
  void update() override;

 private:
  void obey(const std::string& command);
  void beAway(const std::string& minutes);

  const Ref<ShellFiniteStateMachine2> m_fsm;
};

}  // namespace mirrowen
