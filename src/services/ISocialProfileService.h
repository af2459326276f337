#pragma once

#include <string>

#include "services/ServiceRequest.h"

namespace mirrowen {

// The face that a player shows to others.
struct SocialProfile {
  std::string DisplayName;
  std::string AvatarUrl;  // the id of an avatar in the content
};

class ISocialProfileService {
 public:
  // Told as soon as the player has chosen it; the backend may still refuse.
  Event<const SocialProfile&> onSocialProfileUpdated;

  // Whether a profile came from the backend in this run.
  virtual bool HasFetchedSocialProfile() const = 0;
  // Whether somebody is signed in and has both a name and an avatar.
  virtual bool HasSocialProfile() const = 0;
  virtual const std::string& DisplayName() const = 0;
  virtual const std::string& AvatarUrl() const = 0;
  virtual Request<SocialProfile> LoadSocialProfile() = 0;
  virtual Request<SocialProfile> UpdateSocialProfile(const std::string& displayName,
                                                     const std::string& avatarUrl) = 0;

 protected:
  ~ISocialProfileService() = default;
};

}  // namespace mirrowen
