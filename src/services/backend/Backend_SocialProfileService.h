#pragma once

#include "services/ISocialProfileService.h"
#include "services/backend/Backend_Service.h"

namespace mirrowen {

// The player's name and avatar, as they came with the last sign-in or were chosen since. A copy on the device
// serves until then.
class Backend_SocialProfileService final : public Backend_Service, public ISocialProfileService {
 public:
  using Backend_Service::Backend_Service;

  void OnRegistered() override;
  void OnIdentityChanged() override;
  bool HasFetchedSocialProfile() const override;
  bool HasSocialProfile() const override;
  const std::string& DisplayName() const override { return m_socialProfile.DisplayName; }
  const std::string& AvatarUrl() const override { return m_socialProfile.AvatarUrl; }
  Request<SocialProfile> LoadSocialProfile() override;
  Request<SocialProfile> UpdateSocialProfile(const std::string& displayName,
                                             const std::string& avatarUrl) override;

 private:
  void keep(SocialProfile profile);
  Async<> update(SocialProfile profile, Request<SocialProfile> request);

  SocialProfile m_socialProfile;
};

}  // namespace mirrowen
