/*
 * Builds a text report about the running game from a table of titled sections, each filled by a
 * plain function that adds lines to a LogLines. CreateSection looks a title up in that table, runs
 * its writer on an empty LogLines and returns the text. CreateFullLog walks the table from top to
 * bottom, calls CreateSection for every title and puts the indented result under a heading. The
 * writers here pass no state to each other: they ask Injection, the service manager or static
 * settings for what they tell. A writer that throws a std::exception costs the report only its own
 * section.
 */
#include "debug/DebugLogReport.h"

#include <stdexcept>

#include "content/CMSService.h"
#include "debug/ConsoleHistory.h"
#include "debug/LogLines.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "delivery/CMSContentDeliveryService.h"
#include "delivery/PackageDownloadManager.h"
#include "economy/AdsManager.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "foundation/BuildSettings.h"
#include "foundation/MoravelSettings.h"
#include "liveops/LiveOpUtil.h"
#include "services/IServerTimeService.h"
#include "services/ITitleDataService.h"
#include "services/ServiceManager.h"
#include "services/backend/ProviderBackend.h"
#include "services/providers/ProviderCrashLog.h"
#include "state/environment/EnvironmentModel.h"
#include "state/features/FeatureModel.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {
namespace {

void writeBuild(LogLines& out) {
  out.add("Platform: ", Injection::Need<Device>().system);
  out.add("buildTimestamp: ", BuildSettings::buildTimestamp);
  // The two literals are joined by the compiler, so MIRROWEN_VERSION has to be a string literal; a
  // number would not compile here.
  out.add("bundleVersion: " MIRROWEN_VERSION);
  out.add("buildNumber: ", BuildSettings::buildNumber);
  out.add("isReleaseCandidate: ", BuildSettings::isReleaseCandidate);
  out.add("allowDebugging: ", BuildSettings::allowDebugging);
  out.add("serverEnvironment: ", Injection::Need<EnvironmentModel>().environmentId());
  out.add("isReleaseStaging: ", BuildSettings::isReleaseStaging);
  out.add();
}

void writeEdges(LogLines& out, const char* name, const Insets& edges) {
  out.add(
      name, ": left ", edges.left, ", right ", edges.right, ", top ", edges.top, ", bottom ", edges.bottom);
}

void writeScreen(LogLines& out) {
  const Surface& picture = Injection::Need<App>().picture();
  out.add("Screen");
  out.add("Resolution ", picture.width(), "x", picture.height(), " @60");
  // Before there is a UI controller the section holds just the resolution, so a report can be made
  // that early.
  if (const auto* screen = Injection::Get<OstrelUIController>()) {
    const UIScreenSettings settings = screen->GetUISettings();
    out.add("Settings ID: ", screen->screenSettingsId());
    writeEdges(out, "Settings Safe Area", settings.safeArea);
    writeEdges(out, "Settings Safe Area Offset", settings.saveAreaOffset);
    out.add("Settings Reference Resolution: ",
            settings.referenceResolution.x,
            "x",
            settings.referenceResolution.y);
  }
  out.add();
}

void writeTime(LogLines& out) {
  out.add("Server Time:");
  // Without this service its lines are left out, but the time of LiveOpUtil below is told all the
  // same.
  if (const auto* server = IServiceManager::Find<IServerTimeService>()) {
    const std::optional<DateTime> time = server->GetServerTime();
    out.add("-- sync this session: ", server->HasTimeSyncedThisSession());
    out.add("-- has server time: ", time.has_value());
    // The optional is read only when it holds a time; the line above has then already said that
    // there is one.
    if (time) out.add("-- server time: ", *time);
    out.add("-- time since refresh: ", server->GetTimeSinceRefresh());
  }
  DateTime now;
  // The call fills in now by reference, and its result tells whether that time is verified. It has
  // to come before both lines are written.
  const bool isVerified = LiveOpUtil::GetCurrentTime(now);
  out.add("LiveOpUtil time:");
  out.add("-- verified: ", isVerified);
  out.add("-- currentTime: ", now);
  out.add();
}

void writeConfig(LogLines& out) {
  out.add("/////");
  out.add("Configs:");
  out.add("Ads:");
}

void writeTitleData(LogLines& out) {
  const auto& data = Injection::Need<ITitleDataProvider>().GetDebugData();
  out.add("Accepted Keys:");
  for (const TitleDataKey& key : data.acceptedKeys) out.add("  ", key.rawKey);
  out.add();
  out.add("Rejected Keys:");
  for (const auto& [key, reason] : data.rejectedKeys) out.add("  ", key, " - ", reason);
}

void writeFeatures(LogLines& out) {
  out.add("Feature Model - Features:");
  // The heading stands even where there is no model, so an empty list here can mean no features or
  // no FeatureModel.
  if (const auto* features = Injection::Get<FeatureModel>())
    for (const GameFeature* feature : features->GetAllFeatures()) out.add(" - ", feature->ToString());
  out.add();
}

void writeBackend(LogLines& out) {
  const auto* services = Injection::Get<ServiceManager>();
  // Either the manager or the provider in it may be absent, and both cases end in the same
  // "Provider not found".
  const auto* backend = services ? services->GetProvider<ProviderBackend>() : nullptr;
  if (!backend) return out.add("Provider not found");
  out.add("Authentication:");
  out.add("-- attempted login: ",
          backend->hasAttemptedLoginThisSession,
          ", logged in: ",
          backend->hasLoggedInThisSession());
  const BackendUser* user = backend->loggedInUser();
  // Without a logged in user the section ends after the line on the login; all below reads from
  // that user.
  if (!user) return;
  const std::string title = Injection::Need<EnvironmentModel>().backendTitleId();
  out.add("-- ", user->displayName, " ", user->providerId);
  out.add("-- master account id: ", user->masterAccountId, ", title acount id: ", user->titlePlayerAccountId);
  out.add("-- url: ",
          Injection::Need<MoravelSettings>().GetText("backend.console"),
          "/en-us/r/t/",
          title.empty() ? "XXXXX" : title,
          "/players/",
          user->masterAccountId,
          "/overview");
}

void writeContext(LogLines& out) {
  const auto* crashes = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
  out.add("Bootstap Context");
  if (crashes) {
    for (const auto& [key, value] : crashes->GetBreadcrumbs())
      if (key == "ShellState") out.add("\tFSM State: ", value);
  }
  // The board has no title in the table of sections, so its lines come only as the end of
  // "Context" and can't be had alone.
  writeBoardLog(out);
}

// In which language the content was read, and with which patches.
void writeVariants(LogLines& out) {
  const CMSService* content = CMSService::SharedInstance();
  // Adds nothing without a shared CMSService, and writeContentDelivery goes on after it.
  if (!content) return;
  for (const Ref<VeskDatabase>& database : content->instance().GetDatabaseList()) {
    const std::string& id = database->id();
    const auto* variant = content->loader().GetVariantLookup(id);
    // A database that has neither a named variant nor a patch gets no line. One that has both gets
    // two, the variant first.
    if (variant && !variant->variant.empty()) out.add("Variant of ", id, ": ", variant->variant);
    if (const auto* patch = content->loader().GetPatchLookup(id))
      out.add("Patch of ", id, ": ", patch->context, " ", patch->variant);
  }
}

void writeContentDelivery(LogLines& out) {
  if (const auto* content = Injection::Get<CMSContentDeliveryService>()) {
    // Null while no new manifest waits; it is told as "NULL" below.
    const CMSManifest* pending = content->pendingManifest();
    out.add("CMSEngineContentDeliveryService:");
    out.add("Active version: ", content->activeManifest().contentVersion);
    out.add("Active Manifest: ", content->activeManifest().bytes);
    out.add("Pending Manifest: ", pending ? pending->bytes : "NULL");
    writeVariants(out);
    out.add();
  }
  if (const auto* assets = Injection::Get<AssetBundleContentDeliveryService>()) {
    out.add("AssetBundleEngineContentDeliveryService:");
    out.add("Active version: ", assets->activeManifest().contentVersion);
    out.add();
  }
}

void writePackages(LogLines& out) {
  // There are three cases. With a manager its own status is the whole section. With only the asset
  // bundle service the section stays empty. With neither, the text says that content downloads are
  // not used.
  if (const auto* packages = Injection::Get<PackageDownloadManager>())
    return out.add(packages->DebugGetDownloadStatusOfAllPackages());
  if (Injection::Get<AssetBundleContentDeliveryService>()) return;  // the town is still to come
  out.add("/////");
  out.add("Package Downloads:");
  out.add();
  out.add("Not using content downloads.");
}

void writeConsole(LogLines& out) {
  // The number of an entry is not told. Entries are appended to the text directly and nothing is
  // put between them here, so a line break has to come from ToString.
  for (const auto& [number, entry] : Injection::Need<ConsoleHistory>().entries())
    out.text += entry.ToString();
}

// In this order. A new section takes a line here.
constexpr struct {
  // CreateSection compares it exactly, capitals included, and takes the first match. Two sections
  // with one title would make the full log write the first of them twice.
  const char* title;
  void (*write)(LogLines& out);
} sections[] = {{"Build", writeBuild},
                {"Screen", writeScreen},
                {"Time", writeTime},
                {"Config", writeConfig},
                {"Player", writePlayerLog},
                {"Scheduler", writeSchedulerLog},
                {"Segments", writeSegmentsLog},
                {"Monetisation", writeMonetisationLog},
                {"LiveOps", writeLiveOpsLog},
                {"Priority Manager", writePriorityLog},
                {"End Of Content", writeEndOfContentLog},
                {"Title Data", writeTitleData},
                {"ABTests", writeABTestsLog},
                {"Features", writeFeatures},
                {"Backend", writeBackend},
                {"Context", writeContext},
                {"Content Delivery", writeContentDelivery},
                {"Packages", writePackages},
                {"Loaded Atlasses", writeAtlasesLog},
                {"Console Log", writeConsole}};

// Puts two spaces before every line and ends each with a line break: "a\nb" becomes "  a\n  b\n".
// A break at the very end adds no further line, an empty line in the middle is kept as two spaces,
// and empty text stays empty.
std::string indented(const std::string& text) {
  std::string lines;
  for (size_t begin = 0; begin < text.size();) {
    // The last line may have no break after it. find then gives npos, which min turns into the
    // size of the text, and begin ends up past it, which ends the loop.
    const size_t end = std::min(text.find('\n', begin), text.size());
    lines += "  " + text.substr(begin, end - begin) + "\n";
    begin = end + 1;
  }
  return lines;
}

}  // namespace

std::string DebugLogReport::CreateSection(const std::string& title) {
  for (const auto& section : sections) {
    if (title != section.title) continue;
    // New for each call, so nothing of another section gets into this one.
    LogLines out;
    try {
      section.write(out);
    } catch (const std::exception& error) {
      // What was written before the exception is dropped, and the message takes the place of the
      // section. Other types than std::exception pass through to the caller.
      return std::string("Encountered an exception, unable to generate log.\n") + error.what() + "\n";
    }
    return out.text;
  }
  return {};
}

std::string DebugLogReport::CreateFullLog() {
  std::string log;
  for (const auto& section : sections)
    log += "\n::::: " + std::string(section.title) + " :::::\n" + indented(CreateSection(section.title));
  return log;
}

}  // namespace mirrowen
