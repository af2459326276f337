#pragma once

#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// Shows how far the start has come. The bar glides: it never jumps, and never says more than is done.
class StartLoadingScreen final : public LoadingScreen {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_bar;
  // In lengths of the bar a second, at most.
  float m_speed = 1.4f;

  // From 0 to 1.
  void SetProgress(float progress) { m_progress = progress; }
  bool isFull() const;

 protected:
  void update() override;

 private:
  float m_progress = 0;
};

// The letter that greets the player.
class WelcomePopup final : public PopupBase {
 public:
  static const ComponentType Type;

  void OnSelectLanguageButton();
};

}  // namespace mirrowen
