/*
 * Fills the debug page about services: actions on features and notifications, a switch for event
 * tracking, and the state of content delivery. The delivery rows are plain text, read once while
 * the page is built, whereas the actions look up their services when they are pressed. Scheduling
 * and clearing test notifications work through one shared source object, which ties the two
 * actions together. Delivery services and the tracking backend may be absent, and their rows then
 * shrink or vanish.
 */
#include "content/CMSService.h"
#include "content/data/liveops/INotificationSource.h"
#include "content/data/liveops/LiveOpNotifications.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "debug/DebugLogReport.h"
#include "debug/DebugOptions.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/CMSContentDeliveryService.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "services/ServiceManager.h"
#include "services/backend/Backend_EventTrackingService.h"
#include "services/backend/ProviderBackend.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {
namespace {

// ---- What comes over the net

std::string versionOf(const ContentDeliveryManifest* manifest) {
  // Takes a pointer because a pending manifest may not exist, while the active one is passed by
  // address.
  return manifest ? manifest->contentVersion : "NULL";
}

void writeContentDelivery(DebugPage& page) {
  page.heading("Content Delivery: Asset Bundle");
  const auto* assets = Injection::Get<AssetBundleContentDeliveryService>();
  page.show("AssetBundleDownloadActive", assets ? "True" : "False");
  // Without the service just the "False" above is shown, since there are no versions to ask for.
  if (assets) {
    page.show("ActiveAssetBundleVersion", versionOf(&assets->activeManifest()));
    page.show("AssetBundlePendingManifestVersion", versionOf(assets->pendingManifest()));
    page.show("AssetBundleActivePackageIndex", std::to_string(assets->activePackageIndex()));
  }
  page.heading("Content Delivery: CMS");
  const auto* content = Injection::Get<CMSContentDeliveryService>();
  page.show("CmsDownloadActive", content ? "True" : "False");
  if (content) {
    const CMSManifest* pending = content->pendingManifest();
    page.show("ActiveCmsVersion", versionOf(&content->activeManifest()));
    page.show("CmsPendingManifestVersion", versionOf(pending));
    // The order of the tests matters: an update that is ready wins over one that is downloading,
    // and a pending manifest counts as "Ready to download" only when neither is true.
    page.show("CmsPendingState",
              content->isReadyUpdate()         ? "Ready to apply"
              : content->isUpdateDownloading() ? "Downloading..."
              : pending                        ? "Ready to download"
                                               : "None");
  }
}

// ---- Notifications

struct DebugNotificationSource final : INotificationSource {
  std::string NotificationSourceId() const override { return "debug"; }
};
// Scheduling and clearing both pass this object, so that clearing is asked for the same source
// that scheduled. It lives as long as the program, and a page that is built anew can still clear
// what an older one scheduled.
DebugNotificationSource source;

// All that content has, the first in two minutes and the others every ten seconds after it.
void ScheduleAllNotifications() {
  // Owns the copies, while the list beside it holds plain pointers to them. Both have to last
  // until ScheduleNotifications has been called at the end.
  std::vector<Ref<NotificationDefinition>> copies;
  std::vector<AbstractNotificationDefinition*> all;
  std::string list = "Building dummy notification list:\n";
  TimeSpan offset = TimeSpan::fromMinutes(2);
  for (const AbstractNotificationDefinition& row : *CMS::liveOps()->m_notifications) {
    const auto* words = dynamic_cast<const NotificationDefinition*>(&row);
    // Rows of another kind have no title and body to copy. They are skipped before the offset
    // grows, so they leave no gap in the schedule.
    if (!words) continue;
    // A trigger of its own for each copy: the first three fire after 2:00, 2:10 and 2:20 minutes.
    const auto trigger = make<TimeOffsetNotificationTrigger>();
    trigger->m_TimeOffset = offset;
    const auto& copy = copies.emplace_back(make<NotificationDefinition>());
    // The prefix and the fresh guid keep a copy apart from the row that it was made from. Pressing
    // the action twice gives the same ids again, but new guids.
    copy->setId("debug-" + row.id());
    copy->setGuid(Guid::unique());
    copy->m_NotificationTitle = words->m_NotificationTitle;
    copy->m_NotificationBody = words->m_NotificationBody;
    // The conditions under which content would send the row are not copied; this trigger is the
    // sole one.
    copy->m_triggers = {trigger};
    all.push_back(copy.get());
    list += copy->id() + " : " + toClockText(offset) + "\n";
    offset = offset + TimeSpan::fromSeconds(10);
  }
  Log::MessageRelease(list);
  Injection::Need<LocalNotificationManager>().ScheduleNotifications(source, all);
}

// ---- Everything else

void writeEventTracking(DebugPage& page) {
  const auto* backend = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>();
  auto* service = backend ? backend->GetService<IEventTrackingService>() : nullptr;
  // A cast of null gives null, so the test below covers a missing backend, a missing service and
  // one of another class.
  auto* tracking = dynamic_cast<Backend_EventTrackingService*>(service);
  if (!tracking) return;
  // The switch writes straight into the service through this reference, so the service must still
  // exist when it is used.
  bool& isForced = tracking->forceAllEventsToEventStream;
  page.flag("forceEventsToEventStream", isForced, [&isForced](bool isOn) { isForced = isOn; });
}

void forgetPopupTime(const char* feature) {
  // Removes the stored key instead of writing a zero, so the preferences are as if nothing had
  // been noted for the feature.
  Injection::Need<Preferences>().remove(FeatureModel::GetFeature(feature)->GetPlayerPrefKey());
}

}  // namespace

void servicesPage(DebugPage& page) {
  page.action("LogAllFeatures", [] { Log::MessageRelease(DebugLogReport::CreateSection("Features")); });
  page.action("CleanStoreNewSessionSalePopupsTime",
              [] { forgetPopupTime(GameFeature::Store_NewSessionSalePopups); });
  page.action("CleanStoreNewSessionDailyBundlesPopupsTime",
              [] { forgetPopupTime(GameFeature::Store_BundleDealsPopup); });
  page.action("ScheduleAllNotifications", ScheduleAllNotifications);
  page.action("ClearAllDebugNotifications",
              [] { Injection::Need<LocalNotificationManager>().ClearNotifications(source); });
  writeEventTracking(page);
  writeContentDelivery(page);
}

}  // namespace mirrowen
