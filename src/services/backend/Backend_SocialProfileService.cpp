/*
 * Holds the player's name and avatar in memory and mirrors them in the device's storage. The
 * stored copy is read at registration, replaced at each sign-in by what came with it, and replaced
 * again when the backend has accepted a change. Both replacements go through keep, so memory and
 * storage stay alike. Loading makes no call of its own but answers from memory.
 */
#include "services/backend/Backend_SocialProfileService.h"

#include "foundation/MoravelStringUtil.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static constexpr const char* displayNameKey = "SocialProfileService_DisplayName";
static constexpr const char* avatarKey = "SocialProfileService_AvatarUrl";

// The backend takes no empty text for a name: this one stands for it there.
static std::string withoutReset(const std::string& text) {
  // Only the exact text is turned into an empty one: "__RESET__" gives "", while "__RESET__1"
  // stays a name.
  return text == "__RESET__" ? std::string() : text;
}

void Backend_SocialProfileService::OnRegistered() {
  const ProviderStorage& storage = m_provider.storage();
  m_socialProfile = {withoutReset(storage.GetString(displayNameKey)),
                     withoutReset(storage.GetString(avatarKey))};
}

void Backend_SocialProfileService::keep(SocialProfile profile) {
  m_socialProfile = {withoutReset(profile.DisplayName), withoutReset(profile.AvatarUrl)};
  m_provider.storage().Set(displayNameKey, m_socialProfile.DisplayName);
  m_provider.storage().Set(avatarKey, m_socialProfile.AvatarUrl);
  m_provider.storage().Save();
}

// The provider replaces its login data before it calls this, so the profile read here belongs to
// the player who has just signed in and overwrites the one before.
void Backend_SocialProfileService::OnIdentityChanged() {
  const Json& profile = m_provider.loginCombinedInfo()["Profile"];
  keep({profile["DisplayName"].text(), profile["AvatarUrl"].text()});
}

// Looks at the login data alone: a copy read from the device doesn't count as fetched.
bool Backend_SocialProfileService::HasFetchedSocialProfile() const {
  return m_provider.loginCombinedInfo().has("Profile");
}

// Needs a sign-in in this run and both texts; a player with a name but no avatar has no profile
// yet.
bool Backend_SocialProfileService::HasSocialProfile() const {
  return m_provider.loggedInUser() && !MoravelStringUtil::IsBlank(m_socialProfile.DisplayName) &&
         !MoravelStringUtil::IsBlank(m_socialProfile.AvatarUrl);
}

Request<SocialProfile> Backend_SocialProfileService::LoadSocialProfile() {
  const Request<SocialProfile> request = CreateServiceRequest<SocialProfile>();
  if (!m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
  } else if (!HasFetchedSocialProfile()) {
    // Being online isn't enough, as the last sign-in may have come without a profile.
    request->RaiseError(FrameworkError::Unknown);
  } else {
    request->RaiseSuccess(m_socialProfile);
  }
  return request;
}

Request<SocialProfile> Backend_SocialProfileService::UpdateSocialProfile(const std::string& displayName,
                                                                         const std::string& avatarUrl) {
  const Request<SocialProfile> request = CreateServiceRequest<SocialProfile>();
  if (!m_provider.isOnline()) {
    request->RaiseError(FrameworkError::NotConnected);
    return request;
  }
  const SocialProfile profile{displayName, avatarUrl};
  (void)update(profile, request);
  onSocialProfileUpdated.raise(profile);
  return request;
}

Async<> Backend_SocialProfileService::update(SocialProfile profile, Request<SocialProfile> request) {
  Json name = Json::object();
  name.set("DisplayName", profile.DisplayName);
  BackendResult result = co_await client().Call("SetDisplayName", std::move(name));
  // The avatar is sent only once the name has been accepted. The second answer takes the place of
  // the first, so the one check below covers both calls.
  if (!result.error) {
    Json avatar = Json::object();
    avatar.set("AvatarUrl", profile.AvatarUrl);
    result = co_await client().Call("SetAvatar", std::move(avatar));
  }
  if (result.error) {
    request->RaiseError();
    co_return;
  }
  // Kept before success is raised, because the caller gets the kept profile: whoever sent
  // "__RESET__" as the name gets an empty one back.
  keep(profile);
  request->RaiseSuccess(m_socialProfile);
}

}  // namespace mirrowen
