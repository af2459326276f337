#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

enum class IdentityLinkageState : int32_t {
  None = 0,
  IdentityNotLinked = 1,
  IdentityLinked = 2,
  AttemptingToLinkIdentity = 3,
  FoundLinkedSocialNetworkAwaitingConfirmation = 4,
  FoundLinkPhonePlatformAwaitingConfirmation = 5,
  IdentityLinkedButDeviceIdLinkFailed = 6,
  FoundLinkedCustomIdAwaitingConfirmation = 7,
};

enum class IdentityLinkProviderType : int32_t {
  None = 0,
  SocialNetwork = 1,
  PhonePlatform = 2,
  SocialNetworkLimited = 3,
  Dovrane = 4,
};

// Tells the copies of a save apart: the one with the higher number is newer.
class CloudSaveMetadataDto : public VeskItem {
 public:
  int64_t m_cloudSaveSequenceNumber = 0;
  bool m_forceRemoteLoad = false;
  DateTime m_lastSavedDateTime;
  std::string m_lastSavedDeviceId;
  MIRROWEN_RECORD(CloudSaveMetadataDto, VeskItem)
};

// The link between the player's account and an outside sign-in.
class IdentityLinkageDto : public VeskItem {
 public:
  IdentityLinkageState m_linkageState = {};
  bool m_needsDeviceIdRegistration = false;
  IdentityLinkProviderType m_providerType = {};
  MIRROWEN_RECORD(IdentityLinkageDto, VeskItem)
};

}  // namespace mirrowen
