/*
 * Describes rewards that wait to be collected, as pairs of a cutscene and a shop item, and the
 * list of cutscenes already watched.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class PendingMetaRewardItemDto;

class PendingMetaRewardsDto : public VeskItem {
 public:
  std::vector<Ref<PendingMetaRewardItemDto>> m_items;
  MIRROWEN_RECORD(PendingMetaRewardsDto, VeskItem)
};

class PendingMetaRewardItemDto : public VeskItem {
 public:
  CmsId m_cutscene;
  CmsId m_shopItem;
  MIRROWEN_RECORD(PendingMetaRewardItemDto, VeskItem)
};

class LiveOpCutsceneDataDto : public VeskItem {
 public:
  // Text ids, whereas m_cutscene above is a CmsId, so comparing the two takes a conversion.
  std::vector<std::string> m_viewedCutscenes;
  MIRROWEN_RECORD(LiveOpCutsceneDataDto, VeskItem)
};

}  // namespace mirrowen
