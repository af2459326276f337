#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/shared/ContentDatabase.h"
#include "debug/BugReporter.h"
#include "debug/ChatDebugSelectorDisplay.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateFSM.h"
#include "meta/story/ProgressionManager.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/IPlayerDataService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "shell/IMetaReloader.h"
#include "state/environment/EnvironmentModel.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {
namespace {

void reload() {
  Injection::Need<SessionTracker>().RequestGameRefresh();
  Injection::Need<IMetaReloader>().TryReload();
}

// ---- Where the player is

void setLevel(int64_t level) {
  auto& levels = *Injection::Need<ProgressionManager>().playerLevel();
  ProgressionNode* node = levels.path().currentNode();
  while (node && node->index > level - 1) node = node->previousSibling;
  while (node && node->index < level - 1) node = node->nextSibling;
  if (node && node->index == level - 1) levels.EvaluateTo(*node);
}

// Of the present level and of all before it, once more.
void giveLevelRewards() {
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const ProgressionNode* node = Injection::Need<ProgressionManager>().currentPlayerLevel();
  for (; node; node = node->previousSibling) {
    const auto* level = dynamic_cast<const ExperienceProgressionNode*>(node);
    if (!level || level->rewardItems().empty()) continue;
    Injection::Need<RewardsManager>().ApplyReward(
        ApplyRewardData(level->rewardItems(), RewardContext::Debug(), RewardReasonDebug::Debug()));
  }
}

void writeProgression(DebugPage& page) {
  auto* progression = Injection::Get<ProgressionManager>();
  if (!progression) return;
  page.heading("Progression");
  page.number("PlayerLevel", progression->TryGetCurrentPlayerLevel().value_or(-2) + 1, setLevel);
  page.text("ProgressionStory",
            Injection::Need<PlayerModel>().CurrentStoryAddress(),
            [](const std::string& address) {
              Injection::Need<ProgressionManager>().ForceProgressionToAddress(address);
            });
  page.action("AddLevelUpRewardsUpToCurrentLevel", giveLevelRewards);
  page.action("ShowChatSelector", [] {
    DebugPanel::Hide();
    ChatDebugSelectorDisplay::ShowDisplay();
  });
  page.text("PlayChat", "", [](const std::string& id) {
    if (const ChatDefinition* chat = CMS::content()->m_chats->GetById(id))
      tellMeta(ChatRequestedEvent{{}, Ref(chat), {}, {}});
  });
}

// ---- The time that test environments live in

TimeSpan timeSkip() {
  const auto* data = IServiceManager::Find<IPlayerDataService>();
  TimeSpan skip;
  if (data) parseClockText(data->GetData(PlayerDataKeys::QA_TimeSkip, ""), skip);
  return skip;
}

void saveTimeSkip(TimeSpan skip) {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  if (skip == TimeSpan()) {
    data->ClearPlayerDataValue(PlayerDataKeys::QA_TimeSkip);
  } else {
    data->SavePlayerDataValue(
        PlayerDataKeys::QA_TimeSkip, toClockText(skip), UserDataValuePermission::Private);
  }
}

void writeTime(DebugPage& page) {
  page.heading("Time, in test environments");
  const int64_t days = timeSkip().days(), hours = int64_t(timeSkip().totalHours()) - days * 24;
  page.number("TimeskipDays", days, [=](int64_t to) {
    saveTimeSkip(timeSkip() + TimeSpan::fromDays(double(to - days)));
  });
  page.number("TimeskipHours", hours, [=](int64_t to) {
    saveTimeSkip(timeSkip() + TimeSpan::fromHours(double(to - hours)));
  });
  page.action("ClearTimeSkip", [] {
    saveTimeSkip({});
    reload();
  });
  page.action("ApplyTimeSkipImmediately", [] {
    auto* time = dynamic_cast<Backend_ServerTimeService*>(IServiceManager::Find<IServerTimeService>());
    if (time) time->SetQaTimeSkip(timeSkip());
  });
}

// ---- The game

void forgetVersions() {
  if (auto* data = IServiceManager::Find<IPlayerDataService>()) {
    for (const PlayerDataKey* key : {&PlayerDataKeys::Client_LastSeenAppVersion,
                                     &PlayerDataKeys::Client_LastSeenAppVersionDeprecated,
                                     &PlayerDataKeys::Client_LastSeenCmsVersion,
                                     &PlayerDataKeys::Client_LastSeenCmsVersionDeprecated}) {
      data->ClearPlayerDataValue(*key);
    }
  }
  reload();
}

void resetSaves() {
  ModelManager& models = Injection::Need<ModelManager>();
  for (const Ref<IPersistentModel>& model : models.GetAllModels()) model->Reset();
  models.ForceSave(true);
  reload();
}

void writeGame(DebugPage& page) {
  page.heading("Game");
  page.action("ReloadMeta", reload);
  page.action("ChangeEnvironment", [] {
    Injection::Need<EnvironmentModel>().RequestTestEnvironmentChange();
    reload();
  });
  page.action("ResetVersionDowngradePrevention", forgetVersions);
  page.action("ResetModel", resetSaves).isFinal = true;
  page.action("SendLogReport", [] {
    DebugPanel::Hide();
    (void)BugReporter::SendBugReport();
  });
  page.flag("IsDebugLocalizationOn", Loc::isDebugOn(), Loc::setIsDebugOn);
  page.text("Language", Loc::selectedLanguage()->code, [](const std::string& code) {
    if (code.size() < 2) return;
    Log::MessageRelease("Change language " + code);
    Loc::UserSelectedLanguage(code);
  });
}

}  // namespace

void testingPage(DebugPage& page) {
  writeGame(page);
  writeProgression(page);
  writeTime(page);
}

}  // namespace mirrowen
