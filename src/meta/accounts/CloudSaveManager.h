#pragma once

#include <string>

#include "engine/Async.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "services/IAuthenticationService.h"

namespace mirrowen {

class IdentityLinkageModel;
class ModelManager;

// Ties the player's account to an outside sign-in, so that the progress is found again from another device.
//
// Signing in may lead to the account that the player has on another device. This device belongs to that
// account from then on, whose progress is loaded aside and compared. While any of this goes on, nothing is
// saved to the cloud by itself.
class CloudSaveManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  void ShowIdentityLinkUI();
  void ShowIdentityUnlinkUI();
  Async<> SocialSignIn(bool isTrackingAllowed);
  // With the account of the phone, where the backend knows such.
  Async<> PhonePlatformSignIn();
  Async<> UnlinkIdentity();

  // The account is gone: signs out everywhere.
  static void ForgetSignIn();
  static void ShowErrorPopup(const ServiceError& error, const char* description);

 private:
  class Busy;

  bool isBusy() const;
  void setIsBusy(bool isBusy);
  void fail(const ServiceError& error,
            const char* description,
            const char* what = "Signing in failed: ");  // for the log
  void finishIdentityChange();
  void confirmLink();
  void followAccount();
  void recordUserId();
  void tellLinkageChange(IdentityProviderType type, bool isSigningIn) const;

  Async<bool> overwriteSocialLink();
  Async<> signIntoOwningSocialAccount();
  Async<> signIntoOwningAccount(AuthenticationMethod method);
  Async<> finishLink(IdentityProviderType type);

  Weak<ModelManager> m_modelManager;
  Weak<IdentityLinkageModel> m_identity;
  std::string m_currentUserId, m_previousUserId;
};

}  // namespace mirrowen
