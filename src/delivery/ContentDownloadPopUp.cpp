/*
 * Leads the player from the prompt through the download to the end, or to a failure that can be
 * tried again. ShowPopup stops the background download, then opens a popup or configures the one
 * that is open; s_open tells the rest of the game that there is one. A click starts download(),
 * which runs fetch() until nothing more is needed at once, while update() reads the progress from
 * the service's last queue. SetDisplayState alone decides what is visible, and onSuccess calls
 * back and closes.
 */
#include "delivery/ContentDownloadPopUp.h"

#include <algorithm>
#include <cmath>

#include "delivery/AssetBundlesDownloadHelper.h"
#include "delivery/PackageDownloadManager.h"
#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/Hash.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/Slider.h"
#include "foundation/Log.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

SCREEN_TYPE(ContentDownloadPopUp,
            BootstrapPopupBase,
            (m_progressText,
             m_requiredDiskSpaceText,
             m_progressBar,
             m_way,
             m_quitButton,
             m_prompt,
             m_start,
             m_downloading,
             m_failed,
             m_noDiskSpace,
             m_size,
             m_retry),
            (OnClickPrompt))

static AssetBundleContentDeliveryService& bundles() {
  return Injection::Need<AssetBundleContentDeliveryService>();
}

void ContentDownloadPopUp::ShowPopup(ExecutionMode mode, OnComplete onComplete) {
  Log::MessageRelease("FontMaterialBug::ContentDownloadPopup:ShowPopup");
  AssetBundlesDownloadHelper::AbortBackgroundDownload();
  const auto setup = [mode, onComplete = std::move(onComplete)](ContentDownloadPopUp& popup) {
    s_open = &popup;
    // Covers a popup that is closed without success as well, which would otherwise leave IsOpen()
    // true.
    popup.onClosed.set(popup, [](BaseLayerElement&) {
      s_open = nullptr;
      Device::keepAwake(false);  // the town may be built anew in the middle of a download
    });
    popup.Configure(mode, onComplete);
  };
  if (mode == ExecutionMode::BootUp) {
    ShowPopupOnLoadingScreen<ContentDownloadPopUp>(guidOfPath("templates/ContentDownloadPopup"), setup);
  } else if (IsOpen()) {
    setup(*s_open);
  } else {
    QueuePopupInMeta<ContentDownloadPopUp>(&BootstrapAssetsDefinition::m_contentDownloadPopup, setup);
  }
}

// At boot-up reload is false, and just the list is refreshed.
static void reloadMeta(bool reload) {
  auto& packages = Injection::Need<PackageDownloadManager>();
  packages.RefreshPendingDownloadPackageList();
  if (reload) packages.MetaReload();
}

void ContentDownloadPopUp::ShowPopUpForPackageIndexUpdate(int32_t packageIndex, ExecutionMode mode) {
  Injection::Need<PackageDownloadManager>().SetRequiredPackageIndex(packageIndex);
  bundles().PromotePendingManifest();
  ShowPopup(mode, reloadMeta);
}

void ContentDownloadPopUp::ShowPopUpForFeaturePackageUpdate() {
  Log::Message("ShowPopUpForFeaturePackageUpdate");
  bundles().PromotePendingManifest();
  ShowPopup(ExecutionMode::RequiredUpdate, reloadMeta);
}

void ContentDownloadPopUp::Configure(ExecutionMode mode, OnComplete onComplete) {
  // Mode and callback change together. A RequiredUpdate (1) takes over an OptionalUpdate (0),
  // whose callback is then dropped uncalled; asked for the other way round, the new callback is
  // the one dropped. An equal mode replaces too.
  if (!m_onComplete || mode >= m_executionMode) {
    m_executionMode = mode;
    m_onComplete = std::move(onComplete);
  }
  // A running download goes on, and onSuccess will use the mode and callback that hold by then.
  if (m_state != DisplayState::Downloading) SetDisplayState(DisplayState::Prompt);
}

void ContentDownloadPopUp::OnClickPrompt() {
  if (m_state == DisplayState::Downloading || m_state == DisplayState::Done) return;
  // Set before the download starts: a second click is then turned away, and the state that
  // download() ends in isn't overwritten.
  SetDisplayState(DisplayState::Downloading);
  (void)download();
}

void ContentDownloadPopUp::SetDisplayState(DisplayState state) {
  m_state = state;
  Device::keepAwake(state == DisplayState::Downloading);
  const bool isBusy = state == DisplayState::Downloading || state == DisplayState::Done;
  const bool isFull = state == DisplayState::FailedNoDiskSpace;
  const bool hasFailed = state == DisplayState::Failed || isFull;
  m_prompt->setActive(state == DisplayState::Prompt);
  m_start->setActive(state == DisplayState::Prompt);
  m_downloading->setActive(isBusy);
  m_failed->setActive(hasFailed && !isFull);
  m_noDiskSpace->setActive(isFull);
  m_size->setActive(isFull);
  m_retry->setActive(hasFailed);
  // Just an optional update can be left, and not while it is downloading or done.
  m_quitButton->setActive(!isBusy && m_executionMode == ExecutionMode::OptionalUpdate);
  if (state == DisplayState::Downloading) SetDownloadProgress(0);
}

void ContentDownloadPopUp::SetDownloadProgress(float progress) {
  progress = std::clamp(progress, 0.f, 1.f);
  // Cut off, not rounded: 0.999 shows 99%, so 100% appears only when all is there.
  m_progressText->m_text = std::to_string(int32_t(progress * 100)) + "%";
  m_progressBar->m_value = progress;
  m_way->setSilently(progress);
}

void ContentDownloadPopUp::update() {
  const double now = world().time.unscaledNow;
  if (m_state != DisplayState::Downloading || now < m_nextLook) return;
  m_nextLook = now + 0.1;
  if (const ContentDownloadQueue* files = bundles().lastDownload()) SetDownloadProgress(files->progress());
}

Async<> ContentDownloadPopUp::download() {
  // OnClickPrompt drops the Async, so an exception has to be turned into a visible state here. It
  // may also come from onSuccess, when the files are already there; trying again then skips the
  // loop in fetch().
  try {
    co_await fetch();
  } catch (const std::exception& error) {
    Log::Exception("What was downloaded can't be used", error);
    SetDisplayState(DisplayState::Failed);
  }
}

Async<> ContentDownloadPopUp::fetch() {
  auto& packages = Injection::Need<PackageDownloadManager>();
  if (m_executionMode != ExecutionMode::BootUp) packages.EvaluateShouldDownloadAnyFeaturePackage();
  while (bundles().DoesRequireContentDownload(RequirementType::Immediate)) {
    const bool isThere = co_await bundles().DownloadNow();
    if (!isThere) {
      const ContentDownloadQueue& files = *bundles().lastDownload();
      const bool isFull = files.hasNoDiskSpace();
      SetDisplayState(isFull ? DisplayState::FailedNoDiskSpace : DisplayState::Failed);
      constexpr int64_t megabyte = 1048576;
      // Rounded up, so that the player isn't told too little: 5242880 bytes are 5, one byte more
      // makes 6. The text is set for either failure, but SetDisplayState shows it only for a full
      // disk.
      const int64_t megabytes = (files.missingSize() + megabyte - 1) / megabyte;
      m_requiredDiskSpaceText->m_text =
          Loc::TranslateWithReplacement("ui-content-download-size", "SIZE", std::to_string(megabytes));
      co_return;
    }
    Log::Message("[ContentDownloadPopup] OnDownloadSuccess :: Refresh Pending Download Package List");
    // With what has arrived, more may be needed.
    auto& manager = Injection::Need<PackageDownloadManager>();
    manager.RefreshPendingDownloadPackageList();
    manager.EvaluateShouldDownloadAnyFeaturePackage();
  }
  onSuccess();
}

void ContentDownloadPopUp::onSuccess() {
  SetDownloadProgress(1);
  // Before the callback, which may reload the meta game and needs the catalog to know the new
  // files.
  bundles().InitializeAssetCatalog();
  SetDisplayState(DisplayState::Done);
  if (m_onComplete) m_onComplete(m_executionMode != ExecutionMode::BootUp);
  // The background download gives up while IsOpen() is true, so this can't wait for Close().
  s_open = nullptr;
  AssetBundlesDownloadHelper::StartBackgroundDownload();
  Close();
}

}  // namespace mirrowen
