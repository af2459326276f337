/*
 * Builds the debug page on which testers move a player about: level, story, install date,
 * language, saves, test environment and time. testingPage runs the section writers one after the
 * other, and their order is the order on the page. The writers read the present values at once,
 * while the callbacks they hand over run later, when a tester uses an entry, and so look up the
 * managers they need afresh. Time skip and environment settings go through the player's data
 * service, and many of the actions end by asking for a reload of the meta game.
 */
#include "analytics/PlayerSegmentsManager.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/framework/VeskDataVersion.h"
#include "debug/ChatDebugSelectorDisplay.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "debug/SavedState.h"
#include "delivery/AbstractContentDeliveryService.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/popups/StoryReminders.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryProgressionNodes.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/IPlayerDataService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/PlayerTraitKeys.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "shell/IMetaReloader.h"
#include "state/environment/EnvironmentModel.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// ---- Where the player is

void setLevel(int64_t level) {
  // Levels count from 1 on the page but from 0 among the root's children, so 5 evaluates to the
  // node at index 4. The check comes before the cast to size_t, where 0 or a negative number would
  // turn into a huge index.
  auto& levels = *Injection::Need<ProgressionManager>().playerLevel();
  const std::vector<ProgressionNode*>& all = levels.nodeIndex.GetRoot().children;
  if (level < 1 || level > int64_t(all.size()))
    return Log::Error("Players have levels from 1 to " + std::to_string(all.size()));
  levels.EvaluateTo(*all[size_t(level - 1)]);
}

// Of the present level and of all before it, once more.
void giveLevelRewards() {
  // Stays alive until the function returns, so that the flag holds for each reward of the loop and
  // not only for the first.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const ProgressionNode* node = Injection::Need<ProgressionManager>().currentPlayerLevel();
  // Starts at the present level and goes back through the siblings, so rewards come with the
  // highest level first. With no present level the loop never runs. Nodes of another type and
  // levels without items are passed over, but the walk goes on behind them.
  for (; node; node = node->previousSibling) {
    const auto* level = dynamic_cast<const ExperienceProgressionNode*>(node);
    if (!level || level->rewardItems().empty()) continue;
    Injection::Need<RewardsManager>().ApplyReward(
        ApplyRewardData(level->rewardItems(), RewardContext::Debug(), RewardReasonDebug::Debug()));
  }
}

void remindOfTask() {
  const auto* task = dynamic_cast<const TaskProgressionNode*>(
      Injection::Need<ProgressionManager>().storyProgressionPath()->path().currentNode());
  // The story may stand at a node that is not a task, or at none. The cast gives null for both,
  // and no reminder is shown.
  if (!task) return;
  Injection::Need<MoravelUIPopupController>().ShowPopup<TaskReminderPopUp>(
      guidOfPath("templates/TaskReminderPopUp"),
      [task = Ref(task)](TaskReminderPopUp& popup) { popup.SetupContent(*task); });
}

void writeProgression(DebugPage& page) {
  auto* progression = Injection::Get<ProgressionManager>();
  if (!progression) return;
  page.heading("Progression");
  // The manager counts from 0 and the page from 1, so a stored 4 is shown as 5. A player without a
  // level shows as -2 + 1 = -1, which cannot be mistaken for the first level.
  page.number("PlayerLevel", progression->TryGetCurrentPlayerLevel().value_or(-2) + 1, setLevel, 1);
  page.text("ProgressionStory",
            Injection::Need<PlayerModel>().CurrentStoryAddress(),
            [](const std::string& address) {
              auto& story = Injection::Need<ProgressionManager>();
              // The address is looked up before anything is forced, so a mistyped one leaves the
              // story where it was.
              if (!story.GetStoryNodeFromAddress(address))
                return Log::Error("A place in the story is a day, 6, or a task of it, 6.2, not " + address);
              story.ForceProgressionToAddress(address);
              Log::MessageRelease("\"say reload\" builds the town of that day");
            });
  page.action("ShowTaskReminder", remindOfTask);
  page.action("AddLevelUpRewardsUpToCurrentLevel", giveLevelRewards);
  page.action("ShowChatSelector", [] {
    DebugPanel::Hide();
    ChatDebugSelectorDisplay::ShowDisplay();
  });
  page.text("PlayChat", "", [](const std::string& id) {
    const ChatDefinition* chat = CMS::content()->m_chats->GetById(id);
    if (!chat) return Log::Error("There is no chat \"" + id + "\" in content/content/chats.json");
    // The chat is not opened from here: the request goes out as an event, with only the definition
    // filled in.
    tellMeta(ChatRequestedEvent{{}, Ref(chat), {}, {}});
  });
}

// ---- The time that test environments live in

TimeSpan timeSkip() {
  // Without the service the skip stays zero. A missing value reads as empty text, which is how
  // saveTimeSkip leaves things after clearing.
  const auto* data = IServiceManager::Find<IPlayerDataService>();
  TimeSpan skip;
  if (data) parseClockText(data->GetData(PlayerDataKeys::QA_TimeSkip, ""), skip);
  return skip;
}

void saveTimeSkip(TimeSpan skip) {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  // No skip is kept as no value at all rather than as a zero written out, so a cleared skip looks
  // the same as one that was never set.
  if (skip == TimeSpan()) {
    data->ClearPlayerDataValue(PlayerDataKeys::QA_TimeSkip);
  } else {
    data->SavePlayerDataValue(
        PlayerDataKeys::QA_TimeSkip, toClockText(skip), UserDataValuePermission::Private);
  }
}

void writeTime(DebugPage& page) {
  page.heading("Time, in test environments");
  // Splits one stored span into the two numbers of the page. A skip of 2 days and 5 hours has 53
  // hours in total, and 53 - 2 * 24 leaves 5 for the second field.
  const int64_t days = timeSkip().days(), hours = int64_t(timeSkip().totalHours()) - days * 24;
  // Adds only the difference to the number on the page, so the hours and smaller parts of the
  // stored skip survive. Going from 2 days to 5 adds 3 days to whatever is stored. The hours below
  // work alike, and 30 entered there carries over into the days.
  page.number("TimeskipDays", days, [=](int64_t to) {
    saveTimeSkip(timeSkip() + TimeSpan::fromDays(double(to - days)));
  });
  page.number("TimeskipHours", hours, [=](int64_t to) {
    saveTimeSkip(timeSkip() + TimeSpan::fromHours(double(to - hours)));
  });
  page.action("ClearTimeSkip", [] {
    saveTimeSkip({});
    ReloadMeta();
  });
  // Hands the stored skip straight to the running time service, without a reload. The cast makes
  // this do nothing when another kind of time service is in use.
  page.action("ApplyTimeSkipImmediately", [] {
    auto* time = dynamic_cast<Backend_ServerTimeService*>(IServiceManager::Find<IServerTimeService>());
    if (time) time->SetQaTimeSkip(timeSkip());
  });
}

// ---- The game

void forgetVersions() {
  // The reload at the end happens even without the data service, in which case no version is
  // forgotten.
  if (auto* data = IServiceManager::Find<IPlayerDataService>()) {
    for (const PlayerDataKey* key : {&PlayerDataKeys::Client_LastSeenAppVersion,
                                     &PlayerDataKeys::Client_LastSeenAppVersionDeprecated,
                                     &PlayerDataKeys::Client_LastSeenCmsVersion,
                                     &PlayerDataKeys::Client_LastSeenCmsVersionDeprecated}) {
      data->ClearPlayerDataValue(*key);
    }
  }
  ReloadMeta();
}

// As for somebody who has no saves.
void resetSaves() {
  // Each model first takes in an empty DTO of its own type, wrapped with a data version as a
  // loaded save would be, and is then reset. Saving comes before the reload, since the reload
  // loads the saves again and would otherwise bring the old state back.
  ModelManager& models = Injection::Need<ModelManager>();
  for (const Ref<IPersistentModel>& model : models.GetAllModels()) {
    model->LoadFromDto(*VeskDataVersion::Wrap(model->GetDtoType().create()));
    model->Reset();
  }
  models.ForceSave(true);
  ReloadMeta();
}

void wipeEnvironment() {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  // Nothing is deleted here. The wish is only noted in the player's data, and the reload is asked
  // for after that, so that the note is already there when the meta game is built again.
  data->SavePlayerDataValue(PlayerDataKeys::QA_TestEnvironmentWipe, "true", UserDataValuePermission::Private);
  Injection::Need<IMetaReloader>().TryReload();
}

void setDataLossPrevention(bool isOff) {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  // The value is written only while a test environment is active, so the switch leaves the
  // players' world alone. Mind the sense of it: true means that the prevention is off, and "True"
  // is stored under the key for ignoring data loss.
  if (!data || !Injection::Need<EnvironmentModel>().IsTestConfigActive()) return;
  data->SavePlayerDataValue(PlayerDataKeys::QA_TestEnvironmentIgnoreDataLoss,
                            isOff ? "True" : "False",
                            UserDataValuePermission::Private);
  Injection::Need<IMetaReloader>().TryReload();
}

void writeEnvironment(DebugPage& page) {
  page.heading("Test Environment");
  page.action("ChangeEnvironment", [] {
    Injection::Need<EnvironmentModel>().RequestTestEnvironmentChange();
    ReloadMeta();
  });
  page.action("WipeEnvironmentSaveData", wipeEnvironment).isFinal = true;
  page.flag("DisableDataLossPrevention",
            Injection::Need<EnvironmentModel>().IgnoreDataLossPrevention(),
            setDataLossPrevention);
}

// ---- What the player has done

void writeBehaviour(DebugPage& page) {
  const PlayerModel& player = Injection::Need<PlayerModel>();
  const BehaviourPropertiesDto& done = player.behaviour.properties();
  page.heading("Player Behaviour");
  page.show("InstallDate", toIsoText(player.InstallTime()));
  page.number(
      "DaysSinceInstall",
      player.segmentation.traits.GetInt(PlayerTraitKeys::DaysSinceInstall),
      [](int64_t days) {
        // Counts back from the present moment, so 7 puts the install exactly 7 times 24 hours ago.
        // The number on the page is read from the segmentation's traits and not from the install
        // time, hence the update after the time has moved.
        const DateTime now = Injection::Need<Clock>().utcNow();
        Injection::Need<PlayerModel>().behaviour.DebugSetInstallTime(now - TimeSpan::fromDays(double(days)));
        PlayerSegmentsManager::UpdateSegmentation();
      });
  page.show("TotalAdsWatched", std::to_string(done.m_totalAdsWatched));
  page.show("LastAdWatchedTime", toIsoText(done.m_lastAdWatchedTime));
}

// ---- States to go back to

std::string snapshotFilter;

void saveSnapshot(const std::string& name) {
  // The name becomes a folder, so an empty one or one that cannot be a file name is refused before
  // anything is written.
  if (name.empty() || !isFileName(name)) return Log::Error("Not a name for a snapshot: " + name);
  SavedState::Save(SavedState::SnapshotFolder(name));
}

// Also from a report, by its folder.
void loadSnapshot(const std::string& name) {
  Log::MessageRelease("selectedSnapshotName: " + name);
  try {
    // A name with a leading slash is taken as a full path, which lets a report's folder be loaded.
    // Any other name is looked for among the snapshots.
    SavedState::Load(name.starts_with("/") ? std::filesystem::path(name) : SavedState::SnapshotFolder(name));
  } catch (const std::exception& error) {
    Log::Exception("This is no state to go back to", error);
  }
}

void writeSnapshots(DebugPage& page) {
  page.heading("Developer snapshots");
  page.text("SaveSnapshot", "", saveSnapshot);
  // The filter lives outside the page, so it is still there when the page is written again. It is
  // applied below, as a plain search for the text anywhere in a name, with upper and lower case
  // kept apart.
  page.text("FilterSnapshots", snapshotFilter, [](const std::string& text) { snapshotFilter = text; });
  page.text("LoadSnapshot", "", loadSnapshot).isFinal = true;
  for (const std::string& name : SavedState::Snapshots())
    if (name.find(snapshotFilter) != name.npos)
      page.choice(name, "", {"load"}, [name](auto&) { loadSnapshot(name); }).isFinal = true;
}

void writeGame(DebugPage& page) {
  page.heading("Game");
  page.action("ReloadMeta", ReloadMeta);
  page.action("ResetVersionDowngradePrevention", forgetVersions);
  page.action("ResetModel", resetSaves).isFinal = true;
  // The flag is static and can be set even without a tutorial manager. Turning tutorials off also
  // ends the one that is running, while turning them on again does not bring it back.
  page.flag("AreTutorialsDisabled", TutorialManager::areTutorialsDisabled, [](bool areOff) {
    TutorialManager::areTutorialsDisabled = areOff;
    if (auto* tutorials = Injection::Get<TutorialManager>(); tutorials && areOff)
      tutorials->ClearActiveTutorial();
  });
  page.flag("IsDebugLocalizationOn", Loc::isDebugOn(), Loc::setIsDebugOn);
  page.text("Language", Loc::selectedLanguage()->code, [](const std::string& code) {
    // Ignores an emptied field or a single letter, so neither is taken for a language.
    if (code.size() < 2) return;
    Log::MessageRelease("Change language " + code);
    Loc::UserSelectedLanguage(code);
  });
}

}  // namespace

void testingPage(DebugPage& page) {
  writeGame(page);
  writeProgression(page);
  writeBehaviour(page);
  writeSnapshots(page);
  writeEnvironment(page);
  writeTime(page);
}

}  // namespace mirrowen
