/*
 * Puts a tester's game into a separate world, with its own saves, title data and time. The
 * constructor hooks into local and cloud storage, so that models with progress are kept apart
 * while a world is active. Choose does the rest in a fixed order: it settles on an id, removes
 * saves that are due, loads the title data, lets the services evaluate their data anew, and then
 * sets the time, notes the choice and shows the labels. The empty id stands for the players'
 * world, and loadTitleData falls back to it when a world has no usable data.
 */
#include "debug/TestEnvironmentManager.h"

#include <algorithm>
#include <filesystem>

#include "debug/DebugStatusLabels.h"
#include "debug/TestEnvironmentSelectorWindow.h"
#include "delivery/ContentNetwork.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ICloudModelStorageService.h"
#include "services/ILocalStorageService.h"
#include "services/IPlayerDataService.h"
#include "services/ITitleDataService.h"
#include "services/PlayerDataKeys.h"
#include "services/ServiceManager.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "state/environment/EnvironmentModel.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

namespace fs = std::filesystem;

// What this device remembers of the last time.
static constexpr const char* lastIdKey = "QATestEnvironmentLastId";
static constexpr const char* isActiveKey = "QATestEnvironmentActive";
static constexpr const char* lastUseKey = "QATestEnvironmentLastUseDate";

static EnvironmentModel& environments() { return Injection::Need<EnvironmentModel>(); }
static IPlayerDataService& playerData() { return *IServiceManager::Find<IPlayerDataService>(); }
static ITitleDataProvider& titleData() { return Injection::Need<ITitleDataProvider>(); }
// Null when the time service is missing or of another class, so callers have to test it.
static Backend_ServerTimeService* serverTime() {
  return dynamic_cast<Backend_ServerTimeService*>(IServiceManager::Find<IServerTimeService>());
}
static fs::path savesFolder() { return Injection::Need<Device>().dataFolder / "Models"; }
// "True" and "TRUE" count as well; a missing value counts as false.
static bool isTrue(const PlayerDataKey& key) { return lowerCase(playerData().GetData(key, "")) == "true"; }

// ---- The saves

TestEnvironmentManager::TestEnvironmentManager() {
  // The prefix marks the files of test worlds, and clearSavesIfDue finds them by it. A change to
  // this name has to keep the prefix at the front.
  const auto nameOf = [](const IPersistentModel& model) {
    return environments().TestFilePrefix() + std::string(model.name());
  };
  // The hooks keep a pointer to this manager, so it has to live as long as the storage services
  // use them.
  LocalStorageServiceHooks& here = IServiceManager::Find<ILocalStorageService>()->Hooks();
  here.SaveFileName = [this, nameOf](const IPersistentModel& model) {
    return hasOwnSave(model) ? std::optional(nameOf(model)) : std::nullopt;
  };
  // A new world begins with what the player has.
  here.LoadFileName = [this, nameOf](const IPersistentModel& model) {
    // The prefixed file is loaded only once it exists. The first load in a new world therefore
    // reads the player's own file, the next save goes to the prefixed one, and from then on that
    // one is loaded.
    const bool hasBegun = hasOwnSave(model) && fs::exists(savesFolder() / (nameOf(model) + ".dat"));
    return hasBegun ? std::optional(nameOf(model)) : std::nullopt;
  };
  // Saves of a test world get no backup; other models keep their own setting.
  here.CreateBackupOverride = [this](const IPersistentModel& model) {
    return !hasOwnSave(model) && model.UseBackupFiles();
  };
  // One function serves saving and loading: it answers false for a model with its own save, so
  // that test progress and the player's cloud save don't overwrite each other.
  CloudModelStorageHooks& cloud = IServiceManager::Find<ICloudModelStorageService>()->Hooks();
  cloud.ShouldSaveOverwrite =
      cloud.ShouldLoadOverwrite = [this](const IPersistentModel& model) { return !hasOwnSave(model); };
}

// Progress is what the cloud keeps, too.
bool TestEnvironmentManager::hasOwnSave(const IPersistentModel& model) const {
  // Models that aren't kept in the cloud, such as local settings, stay shared between the worlds.
  return IsActive() && dynamic_cast<const ICloudPersistentModel*>(&model);
}

// Those of another world, and old ones.
Async<> TestEnvironmentManager::clearSavesIfDue() {
  const Preferences& preferences = Injection::Need<Preferences>();
  DateTime lastUse;
  // A world last used 25 hours ago is old, one used 23 hours ago isn't. A date that is missing or
  // can't be read doesn't count as old, and neither does a forced world, which nobody chose for
  // the day.
  const bool isOld = !m_isForced && parseIsoText(preferences.getText(lastUseKey), lastUse) &&
                     Injection::Need<Clock>().utcNow() - lastUse > TimeSpan::fromDays(1);
  const bool isAsked = isTrue(PlayerDataKeys::QA_TestEnvironmentWipe);
  // Cleared at once, so that one request wipes once and not at each start.
  if (isAsked) playerData().ClearPlayerDataValue(PlayerDataKeys::QA_TestEnvironmentWipe);
  // The id noted last time must match too. On a device that has noted none, the texts differ and
  // the saves are cleared.
  if (!isAsked && !isOld && preferences.getText(lastIdKey) == m_environmentId) co_return;
  // Behind what is still being written there.
  co_await Injection::Need<ServiceManager>().worker().run(
      [folder = savesFolder(), prefix = environments().TestFilePrefix()] {
        // Runs on the worker, hence the copies of folder and prefix. The files are gathered first
        // and removed afterwards, because removing them during the walk would change the tree
        // under the iterator.
        std::vector<fs::path> saves;
        std::error_code ignored;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, ignored)) {
          const fs::path& file = entry.path();
          if (file.extension() == ".dat" && file.filename().string().starts_with(prefix))
            saves.push_back(file);
        }
        for (const fs::path& save : saves) fs::remove(save);
      });
}

// ---- The choice

std::string TestEnvironmentManager::GetEnvironmentDataUrl(const std::string& path) const {
  return environments().Skerrin_RemoteDataUrl(m_environmentId + "/" + path);
}

// The url is taken by value, since the coroutine still needs it after waiting, when the caller's
// text may be gone.
static Async<std::string> download(std::string url) {
  const WebFile file = co_await Injection::Need<ContentNetwork>().Get(url);
  // A failure is logged and not thrown; callers recognise it by the empty text.
  if (!file.isReceived()) Log::MessageRelease("Could not GET remote data: " + url + ". " + file.error);
  co_return file.bytes;
}

static Json parse(const std::string& text) {
  // An empty text is a failed download, which has been logged already, so it gives an empty value
  // without a second message.
  if (text.empty()) return {};
  try {
    return Json::parse(text);
  } catch (const std::exception& error) {
    Log::Exception("The test environments can't be read", error);
    return {};
  }
}

static std::vector<std::string> readIds(const std::string& manifest) {
  const Json environments = parse(manifest);
  std::vector<std::string> ids;
  for (const Json& environment : environments.elements()) ids.push_back(environment["m_id"].text());
  // An entry without an id would otherwise be offered as a nameless world.
  std::erase(ids, "");
  std::ranges::sort(ids);
  return ids;
}

// Empty for the players' world.
Async<std::string> TestEnvironmentManager::decide(bool isChangeAsked) {
  std::string wanted = playerData().GetData(PlayerDataKeys::QA_TestEnvironment, "");
  const std::string* forced = titleData().GetTitleData(TitleDataVariable::ForcedEnvironment);
  m_isForced = forced != nullptr;
  // The title data overrule the player's own setting, even if that is empty.
  if (forced) {
    Log::MessageRelease("Forcing environment to " + *forced);
    wanted = *forced;
  }
  // A setting of nothing but blanks and tabs counts as none, and the manifest isn't even
  // downloaded. A request for a change goes on regardless, as the popup has to be shown.
  if (!isChangeAsked && wanted.find_first_not_of(" \t") == wanted.npos) co_return "";

  const std::string manifest = co_await download(environments().Skerrin_RemoteDataUrl("envmanifest.json"));
  const std::string* spare = titleData().GetTitleData(TitleDataVariable::Environment_List);
  // The list from the title data steps in only when the download gave nothing, not when it can't
  // be parsed.
  const std::vector<std::string> ids = readIds(manifest.empty() && spare ? *spare : manifest);
  if (ids.empty()) {
    Log::Warning("There is no world for testers: docs/testers.md tells how to make one");
    co_return "";
  }
  // Compared without regard to case, but the id is returned as the list spells it: "alpha" finds
  // "Alpha". That spelling goes into the addresses of the world's files.
  const auto found =
      std::ranges::find_if(ids, [&](const std::string& id) { return lowerCase(id) == lowerCase(wanted); });
  if (!isChangeAsked && found != ids.end()) co_return *found;
  const TestEnvironmentSelectorWindow::Choice chosen = co_await TestEnvironmentSelectorWindow::Choose(ids);
  // Whoever only closes the popup stays where he is, and is asked again next time.
  if (isChangeAsked && !chosen) environments().RequestTestEnvironmentChange();
  // Choose assigns the result only after this returns, so m_environmentId still holds the previous
  // world here, or is empty if there was none.
  co_return chosen.value_or(m_environmentId);
}

void TestEnvironmentManager::leave() {
  m_environmentId.clear();
  m_titleData.clear();
}

// A world without title data can't be played.
Async<> TestEnvironmentManager::loadTitleData() {
  const std::string text = co_await download(GetEnvironmentDataUrl("title-data.json"));
  // Emptied before the new values are read, so that nothing from the previous world remains.
  m_titleData.clear();
  const Json values = parse(text);
  // Covers a failed download, a text that can't be parsed, and JSON of another shape.
  if (!values.isObject()) co_return leave();
  for (const Json::Member& value : values.members()) m_titleData[value.name] = value.value.text();
}

Async<> TestEnvironmentManager::Choose() {
  const bool isChangeAsked = environments().IsPendingTestEnvironmentChange();
  environments().SetTestEnvironment(this);
  m_environmentId = co_await decide(isChangeAsked);
  m_ignoreDataLossPrevention = isTrue(PlayerDataKeys::QA_TestEnvironmentIgnoreDataLoss);
  if (IsActive()) {
    // Has to come before remember, which overwrites the id and the date that decide whether the
    // saves are due.
    co_await clearSavesIfDue();
    co_await loadTitleData();
  }
  // Asked again because loadTitleData may have left the world. The service gets a pointer to the
  // member, and null takes the overwrite away when no world is active.
  titleData().SetTitleDataOverwrite(IsActive() ? &m_titleData : nullptr);
  titleData().EvaluateTitleData();
  playerData().ReEvaluate();
  setTimeSkip();
  remember();
  showStatus();
}

void TestEnvironmentManager::setTimeSkip() {
  Backend_ServerTimeService* time = serverTime();
  if (!time) return;
  // Reset first, so that a skip from an earlier choice doesn't survive when none is wanted now or
  // the new one can't be parsed.
  time->SetQaTimeSkip({});
  const UserDataValue* wanted = IsActive() ? playerData().TryGetData(PlayerDataKeys::QA_TimeSkip) : nullptr;
  if (!wanted) return;
  TimeSpan skip;
  if (!parseClockText(wanted->Value, skip))
    return Log::Error("Unable to parse the provided time skip value: " + wanted->Value);
  time->SetQaTimeSkip(skip);
}

void TestEnvironmentManager::remember() {
  Preferences& preferences = Injection::Need<Preferences>();
  preferences.setInt(isActiveKey, IsActive());
  if (!IsActive()) {
    // Cleared only if there is a value, which spares a request for players who never had one. The
    // id and date on the device are left alone.
    if (playerData().TryGetData(PlayerDataKeys::QA_TestEnvironment))
      playerData().ClearPlayerDataValue(PlayerDataKeys::QA_TestEnvironment);
    return;
  }
  preferences.setText(lastIdKey, m_environmentId);
  preferences.setText(lastUseKey, toIsoText(Injection::Need<Clock>().utcNow()));
  preferences.save();
  // Stored with the player, so that the next decide finds the id and goes there without asking.
  playerData().SavePlayerDataValue(
      PlayerDataKeys::QA_TestEnvironment, m_environmentId, UserDataValuePermission::Private);
}

// Nobody is to take this for the players' world.
void TestEnvironmentManager::showStatus() const {
  // Hidden first, so that labels of the previous choice vanish when the world is left or the skip
  // is gone.
  DebugStatusLabels::Hide("environment");
  DebugStatusLabels::Hide("timeSkip");
  if (!IsActive()) return;
  constexpr Color magenta{1, 0, 1, 1}, yellow{1, 0.92f, 0.016f, 1};
  // The label holds its own copy of the id and doesn't reach back into the manager when it is
  // drawn.
  DebugStatusLabels::Show(
      "environment", [id = m_environmentId] { return "TEST ENVIRONMENT: <b>" + id + "</b>"; }, magenta);
  const Backend_ServerTimeService* time = serverTime();
  if (!time || !time->HasQaTimeSkip()) return;
  DebugStatusLabels::Show(
      "timeSkip", [skip = time->QaTimeSkip()] { return "TIME SKIP: " + toClockText(skip); }, yellow);
}

}  // namespace mirrowen
