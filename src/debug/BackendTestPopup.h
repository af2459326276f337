/*
 * Declares a popup of account test tools in which many buttons share a few private helpers. The
 * inline handlers only choose an enum value and pass it to signIn, link or unlink. Messages gather
 * in one status text that stays until ClearStatus.
 */
#pragma once

#include "services/IAuthenticationService.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// For whoever tests accounts: signs in and out, ties identities to the account, saves to the cloud and loads
// from it, and tells how each went. Not in the game that players get.
class BackendTestPopup final : public PopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_backendId, m_socialNetworkId, m_statusTextbox;
  Weak<InputField> m_levelTextbox, m_gemsTextbox, m_dayTextbox, m_taskTextbox;
  Weak<ScrollView> m_statusScrollView;

  // Besides its own button it runs on placing, after a sign-in has ended and after a sign-out.
  void Refresh();
  void ClearStatus();
  void BackendSignInWithDeviceId() { signIn(AuthenticationMethod::DeviceId); }
  void BackendSignInWithSocialNetwork() { signIn(AuthenticationMethod::SocialNetworkClassic); }
  void BackendSignInWithPhonePlatform() { signIn(AuthenticationMethod::PhonePlatformSignIn); }
  void SocialNetworkSignIn();
  void SocialNetworkSignOut();
  void PhonePlatformSignIn();
  void PhonePlatformSignOut();
  void CloudSave();
  void CloudLoad();
  void CommitCloudLoad();
  void LinkSocialNetwork() { link(IdentityProviderType::SocialNetwork); }
  void LinkDeviceId() { link(IdentityProviderType::DeviceId); }
  void LinkPhonePlatform() { link(IdentityProviderType::SignInWithPhonePlatform); }
  void UnlinkSocialNetwork() { unlink(IdentityProviderType::SocialNetwork); }
  void UnlinkDeviceId() { unlink(IdentityProviderType::DeviceId); }
  void UnlinkPhonePlatform() { unlink(IdentityProviderType::SignInWithPhonePlatform); }
  void SetValues();
  void CopyBackendId();
  void CopySocialNetworkId();

 protected:
  void DoPlace() override;

 private:
  void signIn(AuthenticationMethod method);
  // isSigningIn is written again in the callback, after this call has returned, so pass a member
  // of the popup and not a local.
  void signInTo(IAuthenticationService* service, const std::string& name, bool& isSigningIn);
  void signOutOf(IAuthenticationService* service);
  void link(IdentityProviderType type);
  void unlink(IdentityProviderType type);
  void AddStatus(const std::string& line);

  std::string m_status;
  // One flag for each sign-in target, true from the request until its callback.
  bool m_isSigningIn = false;
  bool m_isSigningInToSocialNetwork = false;
  bool m_isSigningInToPhonePlatform = false;
};

}  // namespace mirrowen
