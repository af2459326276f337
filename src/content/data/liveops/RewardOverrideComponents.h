#pragma once

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardTypeSettingOverride;


class MetaItemPreviewPopupReferenceComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_metaItemPreviewPopup;
  SkinAssetReference m_skinPopup;
  MIRROWEN_RECORD(MetaItemPreviewPopupReferenceComponent, AbstractLiveOpDataComponentDefinition)
};

class RewardOverrideComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<RewardTypeSettingOverride>> m_settings;
  MIRROWEN_RECORD(RewardOverrideComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
