#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// A picture that players can choose for their profile. Profiles and leaderboards know it by the row's id; the
// list to choose from shows the highest priority first.
class PlayerAvatarIconDefinition : public VeskTableItem {
 public:
  int32_t m_priority = 0;
  Ref<VeskAssetReferenceWrapper> m_icon;
  MIRROWEN_RECORD(PlayerAvatarIconDefinition, VeskTableItem)
};

class PlayerProfileSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_playerAvatarCellPrefab;
  MIRROWEN_RECORD(PlayerProfileSettings, VeskItem)
};

}  // namespace mirrowen
