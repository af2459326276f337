/*
 * Holds the contact data for player support, the pages for a closed store and the links to social
 * networks. The records are plain fields without methods, and PlayerSupportConfig ties two of them
 * together by reference.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ForceUpdateSettings;
class GameEntityDefinition;

class PlayerSupportUrls;

class CustomerSupportSettings : public VeskItem {
 public:
  std::string m_customerSupportEmail;
  // The one LocString of this record; the address and the account are plain strings.
  LocString m_emailSubject;
  std::string m_emailAccount;
  std::string m_emailPassword;
  // Refers to entity rows that live elsewhere and does not hold them itself.
  std::vector<VeskItemReference<GameEntityDefinition>> m_mainBoardWhenCSGiftedEntities;
  MIRROWEN_RECORD(CustomerSupportSettings, VeskItem)
};

class PlayerSupportConfig : public VeskItem {
 public:
  // Either nested record can be null, so check before reading through it.
  Ref<ForceUpdateSettings> m_forceUpdateSettings;
  Ref<PlayerSupportUrls> m_playerSupportUrls;
  MIRROWEN_RECORD(PlayerSupportConfig, VeskItem)
};

class PlayerSupportUrls : public VeskItem {
 public:
  // One page per platform: the reader has to choose by the device.
  std::string m_storeClosedAndroid;
  std::string m_storeClosedIOS;
  MIRROWEN_RECORD(PlayerSupportUrls, VeskItem)
};

class SocialLinkSettings : public VeskItem {
 public:
  std::string m_twitterLink;
  std::string m_instragramLink;
  std::string m_facebookLink;
  std::string m_tiktokLink;
  std::string m_redditLink;
  MIRROWEN_RECORD(SocialLinkSettings, VeskItem)
};

}  // namespace mirrowen
