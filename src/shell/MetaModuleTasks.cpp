/*
 * Small tasks that tie the town to the services around it: the session and server time, the icons
 * of currencies, the account and the reward modifiers. Some act once when they are initialised or
 * entered, others leave a listener behind and act when a session starts or a login succeeds. Where
 * a service can't be found they do nothing, and the town goes on without it.
 */
#include "shell/MetaModuleTasks.h"

#include "content/CMSService.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/RewardTypeSettings.h"
#include "economy/RewardModifierManager.h"
#include "foundation/Injection.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "save/player/PlayerModel.h"
#include "services/IServerTimeService.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "services/backend/ProviderBackend.h"
#include "shell/IMetaReloader.h"

namespace mirrowen {

void ServerReconnectionRequiredTask::Enter() {
  auto& sessions = Injection::Need<SessionTracker>();
  sessions.onSessionStarted.add(*this, [this](const SessionStartedDelegateArgs& session) {
    // A session without a pending refresh only needs the server time again. Otherwise the question
    // of the cloud save is opened first and the reload asked for second, since the reload may
    // begin at once and the new start must find the question open.
    if (!session.pendingGameRefresh) return reconnect();
    Injection::Need<CloudSaveAtStart>().ResolveAgain();
    Injection::Need<IMetaReloader>().TryReload();
  });
}

void ServerReconnectionRequiredTask::reconnect() {
  auto* time = IServiceManager::Find<IServerTimeService>();
  if (!time) return;
  time->RefreshServerTime()->OnComplete(*this, [](const auto& request) {
    // An answer without data counts as a failure too, so the popup also comes up after a request
    // that succeeded but brought no time.
    if (request.isSuccess() && request.GetResponseData()) return;
    BootstrapPopupBase::QueuePopupInMeta<ServerConnectionRequiredPopup>(
        &BootstrapAssetsDefinition::m_serverConnectionRequiredPopup,
        [](ServerConnectionRequiredPopup& popup) { popup.Init({}, {}); });
  });
}

void GenericResourcesLoadTask::Initialise() {
  const auto icons = make<LoadQueue>();
  icons->concurrentItems = 10;
  // One icon that can't be loaded must not hold up or break the start of the town.
  icons->ignoreFailedItems = true;
  for (const CurrencyMapping* mapping : ExtractValues(CMS::currency()->m_currencyMappings)) {
    // A currency may have no mapping or no reward settings; it is passed over and adds no icon.
    const RewardTypeSettings* look = mapping ? mapping->m_rewardSettings.value() : nullptr;
    if (look) icons->AddAsset(assetGuid(look->m_icon));
  }
  // The icons go in as one queue inside the module's queue, so their limit of ten at a time
  // doesn't bind what other tasks load.
  m_loadQueue->Add(icons);
}

void SaveIdModuleTask::Enter() {
  if (updateSaveId()) return;
  if (auto* signIn = IServiceManager::Find<IAuthenticationServiceCallbacks>()) {
    signIn->onLoginSuccess.add(*this, [this](const auto&) {
      // One login is enough: the listener goes before the id is written, so a later login doesn't
      // write it again from here.
      stopListening();
      updateSaveId();
    });
  }
}

// Tells whether a user was logged in, not whether the id changed; Enter waits for a login only on
// false.
bool SaveIdModuleTask::updateSaveId() {
  const auto* backend = Injection::Need<ServiceManager>().GetProvider<ProviderBackend>();
  const BackendUser* user = backend ? backend->loggedInUser() : nullptr;
  if (user) Injection::Need<PlayerModel>().behaviour.UpdateSaveId(user->titlePlayerAccountId);
  return user != nullptr;
}

void MetaRewardModifierTask::Initialise() { Injection::Need<RewardModifierManager>().Activate(); }

void MetaRewardModifierTask::Dispose() { Injection::Need<RewardModifierManager>().Deactivate(); }

}  // namespace mirrowen
