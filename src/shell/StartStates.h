#pragma once

#include "shell/ShellState.h"

namespace mirrowen {

// The steps from the first frame to the sign-in, once in a run. What they make lives as long as the program.
// All are initialised before the first is entered, in their order.

// What everything else needs.
class ShellStateInitialise2 final : public AbstractState {
 protected:
  void OnInit() override;
  void OnEnable() override { EndState(); }
};

class ShellStateSetupLocalization final : public AbstractState {
 protected:
  void OnEnable() override;
};

class ShellStateTermsAcceptance final : public ShellState {
 protected:
  Async<> Work() override;
};

// The services: see GameServices.
class ShellStateServices final : public AbstractState {
 public:
  explicit ShellStateServices(App& app) : m_app(&app) {}

 protected:
  void OnInit() override;
  void OnEnable() override { EndState(); }

 private:
  const Weak<App> m_app;
};

// All that is saved, still empty, and what reminds the player of the game.
class ShellStateModels final : public AbstractState {
 protected:
  void OnInit() override;
  void OnEnable() override { EndState(); }
};

class ShellStateStartSessionTracking final : public AbstractState {
 protected:
  void OnInit() override;
  void OnEnable() override;
};

class ShellStateAuthenticate final : public ShellState {
 protected:
  Async<> Work() override;
};

class ShellStateResolveForceCloudLoad final : public ShellState {
 protected:
  void OnInit() override;
  Async<> Work() override;
};

// Which version of the content the game begins with.
class ShellStateContentInitialisation final : public ShellState {
 protected:
  void OnInit() override;
  Async<> Work() override;
};

class ShellStateDecideInitialModule final : public AbstractState {
 protected:
  void OnEnable() override;
};

}  // namespace mirrowen
