#pragma once

#include "engine/Async.h"
#include "foundation/ModuleTask.h"
#include "meta/map/MapPicture.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// Shows how far the start has come. The bar glides: it never jumps, and never says more than is done.
class StartLoadingScreen final : public LoadingScreen {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_bar;
  // What is seen of it. Nothing goes on while the player is asked something.
  Weak<SceneObject> m_progressShown;
  // Whoever comes back sees the town as they left it, in place of the title.
  Weak<Image> m_town;
  Weak<SceneObject> m_title;
  // In lengths of the bar a second, at most.
  float m_speed = 15;

  void SetProgress(float progress) override { m_progress = progress; }
  bool isFull() const override;
  void Restart() override;

 protected:
  void onCreated() override;
  void update() override;
  // Later ones don't lead to the town as it was left.
  void DoCompleteHide() override { Restart(); }

 private:
  float m_progress = 0;
  std::vector<MapPicture::Memory> m_memories;
};

// Takes a picture for the next start.
void RememberTown();
void ForgetTown();
// Another one, of what is seen first, where the camera goes on from there by itself. Waits until the town is
// drawn.
Async<> rememberOpening();

// Says that the game could not be loaded, and lets the player have it tried again.
class StartErrorPopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_reason;

  void Initialise(const std::string& reason, std::function<void()> retry);
  // The button.
  void OnTryAgain() { Close(); }
};

// The film that the game begins with.
class WelcomePopup final : public PopupBase {
 public:
  static const ComponentType Type;

 protected:
  void DoCompleteHide() override;
};

// Greets new players, once.
class WelcomeTask final : public IModuleTask, public IEnterTask, public IUpdateTask {
 public:
  void Enter() override;
  void Update() override;

 private:
  bool m_isFilmRunning = false;
};

}  // namespace mirrowen
