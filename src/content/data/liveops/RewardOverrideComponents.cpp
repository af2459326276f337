/*
 * Lists the fields of two event components and picks the preview popup.
 */
#include "content/data/liveops/RewardOverrideComponents.h"

#include "content/data/currency/RewardTypeSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(MetaItemPreviewPopupReferenceComponent,
                FIELD(1, m_metaItemPreviewPopup),
                FIELD(2, m_skinPopup))

MIRROWEN_FIELDS(RewardOverrideComponent, FIELD(1, m_settings).of(RewardTypeSettingOverrideInheritance))

VeskAssetReferenceWrapper* MetaItemPreviewPopupReferenceComponent::GetMetaItemPreviewPopup() const {
  // Tests the reference and not the wrapper it leads to, so a null wrapper does not bring back
  // m_metaItemPreviewPopup.
  return m_skinPopup.hasReference() ? m_skinPopup.AssetWrapper() : m_metaItemPreviewPopup.get();
}

}  // namespace mirrowen
