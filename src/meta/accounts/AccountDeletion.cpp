/*
 * Carries the deletion of an account from the player's question to the start after it.
 * ConfirmAccountDeletion opens the popup, deleteAccount sends the request, and onAccountDeleted
 * clears the local progress and ends the run. What the next run must know goes through
 * Preferences: the flag and the account's id are set here and reset by
 * ReportAccountDeletionAtStart.
 */
#include "meta/accounts/AccountDeletion.h"

#include "engine/Preferences.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/accounts/AccountEvents.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveManager.h"
#include "meta/accounts/ShowAccountPopup.h"
#include "save/ModelManager.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"

namespace mirrowen {

static constexpr const char* c_accountDeletionCountKey = "AccountDeletionCount";
static constexpr const char* c_accountIsDeletedKey = "AccountIsDeleted";
static constexpr const char* c_deletedAccountIdKey = "DeletedAccountId";

static void tellAnalytics(const char* context, const std::string& userId = {}) {
  Injection::Need<EventDispatcher>().Dispatch(GameEvents::AccountDeletion{{}, context, userId});
}

static Preferences& preferences() { return Injection::Need<Preferences>(); }

static void onAccountDeleted() {
  preferences().setInt(c_accountDeletionCountKey, preferences().getInt(c_accountDeletionCountKey) + 1);
  preferences().setInt(c_accountIsDeletedKey, 1);
  // Saved before the models are deleted, so that a run cut short after this still leaves the flag
  // for the next start.
  preferences().save();
  tellAnalytics("cmpd");
  CloudSaveManager::ForgetSignIn();
  Injection::Need<ModelManager>().DeleteAllModels();
  if (auto* session = Injection::Get<SessionTracker>()) session->RequestBrickedGame();
  // What is played from here on is lost, so the game is left with the popup.
  showAccountPopup<AccountDeletedPopup>(&UISettings::m_accountDeletedPopup, [](AccountDeletedPopup& popup) {
    popup.onClosed.add(popup, [](BaseLayerElement&) { Injection::Need<Stage>().isClosing = true; });
  });
}

// The popup's button is locked meanwhile, so this runs once.
static Async<> deleteAccount(Weak<DeleteAccountPopup> popup) {
  tellAnalytics("strd");
  const auto* authentication = IServiceManager::Find<IAuthenticationService>();
  const User* user = authentication ? authentication->GetLoggedInUser() : nullptr;
  // Noted before the request, while the signed-in user can still be asked for; a failure empties
  // it again below.
  preferences().setText(c_deletedAccountIdKey, user ? user->providerId : "");
  auto* service = IServiceManager::Find<IAccountDeletionService>();
  // Without a service a failed request takes its place, so the popup closes and the error is shown
  // on the same path.
  const Request<bool> deleted = co_await answerOf(
      service ? service->DeleteAccount() : failedRequest<bool>(FrameworkError::NotSupported));
  if (popup) popup->Close();
  if (deleted->isSuccess()) co_return onAccountDeleted();
  preferences().setText(c_deletedAccountIdKey, "");
  CloudSaveManager::ShowErrorPopup(deleted->error(), "");
}

void ConfirmAccountDeletion() {
  tellAnalytics("ocp");
  showAccountPopup<DeleteAccountPopup>(&UISettings::m_deleteAccountPopup, [](DeleteAccountPopup& popup) {
    popup.SetIsWaiting(false);
    // Drops the handler of an earlier showing: if the popup object is used again, one click would
    // otherwise start two deletions.
    popup.onConfirmed.clear();
    popup.onConfirmed.add(popup, [&popup] { (void)deleteAccount(&popup); });
  });
}

void ReportAccountDeletionAtStart() {
  if (preferences().getInt(c_accountIsDeletedKey) != 1) return;
  tellAnalytics("stov", preferences().getText(c_deletedAccountIdKey));
  // The flag is reset only after this, so a start that is interrupted here deletes the saves again
  // next time.
  DeleteSaves(Injection::Need<ServiceManager>().dataFolder() / "Models");
  preferences().setInt(c_accountIsDeletedKey, 0);
  preferences().setText(c_deletedAccountIdKey, "");
  preferences().save();
}

}  // namespace mirrowen
