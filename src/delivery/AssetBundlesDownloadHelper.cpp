#include "delivery/AssetBundlesDownloadHelper.h"

#include <optional>

#include "delivery/ContentDownloadPopUp.h"
#include "delivery/PackageDownloadManager.h"
#include "foundation/Injection.h"
#include "services/Analytics.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

// They outlive the meta game, but not the service: who went with the game that ended never comes to an end.
static std::optional<Async<>> s_backgroundDownload;
static Weak<AssetBundleContentDeliveryService> s_service;
static Ref<ContentDownloadQueue> s_queue;

static Async<> downloadInBackground(Ref<AssetBundleContentDeliveryService> service) {
  co_await service->FetchManifest();
  auto* packages = Injection::Get<PackageDownloadManager>();
  // The player is asked to wait for another one, or the meta game has gone.
  if (!packages || ContentDownloadPopUp::IsOpen()) co_return;
  packages->EvaluateShouldDownloadAnyFeaturePackage();
  if (!service->DoesRequireContentDownload(RequirementType::Background)) co_return;
  s_queue = service->DownloadContent(RequirementType::Background);
  const int64_t size = s_queue->size();
  track(DataDownloadEvent{"strt", int32_t(size), true});
  const bool isThere = co_await s_queue->WhenEnded();
  if (s_queue->result() == ExecutionQueueResult::Aborted) co_return;
  if (auto* manager = Injection::Get<PackageDownloadManager>()) manager->RefreshPendingDownloadPackageList();
  track(DataDownloadEvent{"cmpt", int32_t(size), isThere});
}

void AssetBundlesDownloadHelper::StartBackgroundDownload() {
  auto& service = Injection::Need<AssetBundleContentDeliveryService>();
  if (s_service == &service && !s_backgroundDownload->done()) return;
  s_service = &service;
  s_backgroundDownload = downloadInBackground(Ref(&service));
}

void AssetBundlesDownloadHelper::AbortBackgroundDownload() {
  if (s_queue) s_queue->Abort();
}

}  // namespace mirrowen
