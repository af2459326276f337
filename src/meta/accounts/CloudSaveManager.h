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
// Signing in may lead to the account that the player has on another device. Its progress is then loaded aside
// and compared, and this device belongs to that account from then on. While any of this goes on, nothing is
// saved to the cloud by itself.
class CloudSaveManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  void ShowIdentityLinkUI();
  void ShowIdentityUnlinkUI();
  void SocialSignIn(bool isTrackingAllowed);
  // With the account of the phone, where the backend knows such.
  void PhonePlatformSignIn();
  void UnlinkIdentity();
  // When this device could not be tied to the account the last time.
  void RetryDeviceIdLink();

  // The account is gone: signs out everywhere.
  void ForgetSignIn();
  static void ShowErrorPopup(const ServiceError& error, const char* description);

 private:
  void setIsBusy(bool isBusy);
  void fail(const ServiceError& error, const char* description);
  void finishIdentityChange();
  void setLoggedOut();
  void recordUserId();
  void tellLinkageChange(IdentityProviderType type, bool isSigningIn) const;

  void linkToSocialNetwork();
  void onSocialNetworkRefused(const ServiceError& error);
  void askToOverwriteSocialLink();
  void overwriteSocialLink();
  void onSocialNetworkLinked();
  void signIntoOwningAccount();
  void refreshLimitedTokenAndSignIn();
  void onPhonePlatformRefused(const ServiceError& error);
  bool isLinkedToPhone() const;
  void logIntoOwningAccount(AuthenticationMethod method);
  void revertToPreviousAccount();
  void linkDeviceId();
  Async<> loadCloudCopies(bool isOtherAccount);

  Weak<ModelManager> m_modelManager;
  Weak<IdentityLinkageModel> m_identity;
  std::string m_currentUserId, m_previousUserId;
  std::string m_previousDeviceId;  // secret, as it leads into the account
  bool m_isSocialLimitedTokenFresh = false;
};

}  // namespace mirrowen
