#pragma once

#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// Parts of the game that are needed now have to be fetched. The player is asked first, sees how far it is,
// and may try again as often as it takes. What can wait can be left.
class ContentDownloadPopUp final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  // In rising order: a popup that is open stays what it is when a weaker one is asked for.
  enum class ExecutionMode : int32_t { OptionalUpdate, RequiredUpdate, BootUp };
  enum class DisplayState : int32_t { Prompt, Downloading, Failed, FailedNoDiskSpace, Done };
  // Once all is there; whether the meta game has to find it first.
  using OnComplete = std::function<void(bool reload)>;

  static void ShowPopup(ExecutionMode mode, OnComplete onComplete);
  // The story goes on in a package that isn't here.
  static void ShowPopUpForPackageIndexUpdate(int32_t packageIndex, ExecutionMode mode);
  // Something was just asked for with RequirePackages().
  static void ShowPopUpForFeaturePackageUpdate();
  static bool IsOpen() { return s_open != nullptr; }

  Weak<Label> m_progressText, m_requiredDiskSpaceText;
  Weak<ProgressBar> m_progressBar;
  Weak<Slider> m_way;
  Weak<SceneObject> m_quitButton;
  // What is shown in which state. Where the disk is full, the size stands beside it.
  Weak<SceneObject> m_prompt, m_start, m_downloading, m_failed, m_noDiskSpace, m_size, m_retry;

  void Configure(ExecutionMode mode, OnComplete onComplete);
  // Both buttons: to begin, and to try again.
  void OnClickPrompt();
  DisplayState displayState() const { return m_state; }

 protected:
  void update() override;

 private:
  void SetDisplayState(DisplayState state);
  void SetDownloadProgress(float progress);
  Async<> download();
  Async<> fetch();
  void onSuccess();

  static inline Weak<ContentDownloadPopUp> s_open;

  ExecutionMode m_executionMode = ExecutionMode::OptionalUpdate;
  DisplayState m_state = DisplayState::Prompt;
  double m_nextLook = 0;  // at the progress
  OnComplete m_onComplete;
};

}  // namespace mirrowen
