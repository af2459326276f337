/*
 * Holds the switch, the assets and the coin amount of the mini meta module as plain data.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// Some members share their names with those of MetaModuleSettings, but the values are separate: a
// change in one leaves the other alone.
class MiniMetaModuleSettings : public VeskItem {
 public:
  // Off unless content sets it.
  bool m_isActive = false;
  Ref<VeskAssetReferenceWrapper> m_metaControllerScene;
  Ref<VeskAssetReferenceWrapper> m_hudController;
  Ref<VeskAssetReferenceWrapper> m_tutorialDisplay;
  Ref<VeskAssetReferenceWrapper> m_settingsPopup;
  Ref<VeskAssetReferenceWrapper> m_outOfLevelsPopup;
  int32_t m_baseCoinsForLevelWin = 0;
  Ref<VeskAssetReferenceWrapper> m_miniMetaTitleScreenPopup;
  Ref<VeskAssetReferenceWrapper> m_miniMetaBackground;
  MIRROWEN_RECORD(MiniMetaModuleSettings, VeskItem)
};

}  // namespace mirrowen
