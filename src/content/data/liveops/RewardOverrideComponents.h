#pragma once

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class RewardTypeSettingOverride;

// The popup that previews an upgrade option which the event offers as a reward.
class MetaItemPreviewPopupReferenceComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_metaItemPreviewPopup;
  SkinAssetReference m_skinPopup;

  // The skin's when the event names one there, also when the skin has none.
  VeskAssetReferenceWrapper* GetMetaItemPreviewPopup() const;
  MIRROWEN_RECORD(MetaItemPreviewPopupReferenceComponent, AbstractLiveOpDataComponentDefinition)
};

// How rewards look while the event runs.
class RewardOverrideComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<RewardTypeSettingOverride>> m_settings;
  MIRROWEN_RECORD(RewardOverrideComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
