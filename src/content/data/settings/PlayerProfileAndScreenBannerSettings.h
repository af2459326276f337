/*
 * Holds plain data for avatars, profiles and the screen banner; nothing here computes anything.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class PlayerAvatarIconDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_icon;
  // Icons that leave it unset share the priority 0.
  int32_t m_priority = 0;
  MIRROWEN_RECORD(PlayerAvatarIconDefinition, VeskTableItem)
};

class PlayerProfileSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_playerAvatarCellPrefab;
  MIRROWEN_RECORD(PlayerProfileSettings, VeskItem)
};

// Both labels are LocStrings and not plain text, so they can differ by language.
class ScreenBannerSettings : public VeskItem {
 public:
  LocString m_labelBoardFull;
  LocString m_labelRecharging;
  MIRROWEN_RECORD(ScreenBannerSettings, VeskItem)
};

}  // namespace mirrowen
