#pragma once

#include "foundation/ModuleTask.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// Shows how far the start has come. The bar glides: it never jumps, and never says more than is done.
class StartLoadingScreen final : public LoadingScreen {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_bar;
  // In lengths of the bar a second, at most.
  float m_speed = 15;

  void SetProgress(float progress) override { m_progress = progress; }
  bool isFull() const override;
  void Restart() override;

 protected:
  void update() override;

 private:
  float m_progress = 0;
};

// Says that the game could not be loaded, and lets the player have it tried again.
class StartErrorPopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_reason;

  void Initialise(const std::string& reason, std::function<void()> retry);
  // The button.
  void OnTryAgain() { Close(); }
};

// The letter that greets the player.
class WelcomePopup final : public PopupBase {
 public:
  static const ComponentType Type;

  void OnSelectLanguageButton();
};

// Greets players until they have seen a board.
class WelcomeTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;
};

}  // namespace mirrowen
