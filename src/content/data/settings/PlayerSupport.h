#pragma once

#include "content/framework/LocString.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class GameEntityDefinition;

class CustomerSupportSettings : public VeskItem {
 public:
  std::string m_customerSupportEmail;
  LocString m_emailSubject;
  std::string m_emailAccount;
  std::string m_emailPassword;  // stays empty: whatever ships can be read
  // Gifts of these items go to the main board.
  std::vector<VeskItemReference<GameEntityDefinition>> m_mainBoardWhenCSGiftedEntities;
  MIRROWEN_RECORD(CustomerSupportSettings, VeskItem)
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

// What the popup that asks for an update of the app needs.
class ForceUpdateSettings : public VeskItem {
 public:
  std::string m_playStoreLink;
  std::string m_appStoreLink;
  TimeSpan m_promotedUpdateReminderInterval;
  // Offered while all its conditions hold. "{LANG}" in it stands for the code of the current language.
  std::string m_thoubleshootLink;
  std::vector<Ref<DataCondition>> m_thoubleshootLinkConditions;
  MIRROWEN_RECORD(ForceUpdateSettings, VeskItem)
};

// The pages that explain why the store is closed. "[LANG]" stands for the code of the current language.
class PlayerSupportUrls : public VeskItem {
 public:
  std::string m_storeClosedAndroid;
  std::string m_storeClosedIOS;
  MIRROWEN_RECORD(PlayerSupportUrls, VeskItem)
};

// An asset of its own, there before any content is loaded.
class PlayerSupportConfig : public VeskItem {
 public:
  Ref<ForceUpdateSettings> m_forceUpdateSettings;
  Ref<PlayerSupportUrls> m_playerSupportUrls;
  MIRROWEN_RECORD(PlayerSupportConfig, VeskItem)
};

}  // namespace mirrowen
