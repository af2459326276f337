#include "shell/MetaReloader.h"

#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "shell/GameplayModule.h"
#include "shell/ShellEvents.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

void MetaReloader::TryReload() {
  auto* const priorities = Injection::Get<MetaPriorityManager>();
  if (!priorities) return;  // the town is being built
  // What was paid for, with money or with an ad, is given first.
  const MetaIdleFlags payments = MetaIdleFlags::IAP | MetaIdleFlags::Ads;
  if (!hasAny(priorities->GetMetaIdleFlags(), payments)) return reload();
  if (m_metaReloadPromise && !m_metaReloadPromise->IsDisposed()) return;
  Log::MessageRelease("Bank::CreateMetaIdlePromise");
  m_metaReloadPromise = priorities->CreatePromise(
      *this, INT32_MAX, MetaIdleFlags::All, payments | MetaIdleFlags::RewardUIQueue);
  m_metaReloadPromise->OnReady(*this, [this](MetaPriorityManager::Promise&) {
    Log::MessageRelease("Bank::Meta reloading OnPromiseReady");
    reload();
  });
}

// What came up now would give its rewards while nobody sees them, and what follows it would be noted as seen.
// It comes again in the next town.
static Async<> holdPopupsBack() {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  PopupBlocker blocker(popups, PopupIntentFlags::None);
  blocker.Enable();
  while (Injection::Get<MetaPriorityManager>()) co_await Injection::Need<World>().nextFrame;
  popups.ForceUnloadAllPopups();  // or it would come up in no town at all, and stay
}

void MetaReloader::reload() {
  if (m_metaReloadPromise) m_metaReloadPromise->Dispose();
  m_metaReloadPromise.reset();
  Log::MessageRelease("Bank::Meta reloading!");
  (void)holdPopupsBack();
  Injection::Need<MoravelUIPopupController>().ForceCloseAllPopups();
  Injection::Need<ModelManager>().cloud().ignoreNextModuleChangeForCloudSave = true;
  Injection::Need<EventDispatcher>().Dispatch(ChangeModuleEvent{{}, MakeFirstModule()});
  Injection::Need<SoundPlayer>().OnMetaReload();
}

}  // namespace mirrowen
