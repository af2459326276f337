/*
 * Groups the prefabs, camera distances and day label of cutscenes with the camera and tooltip of
 * tutorials, as plain data without methods.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class CutsceneSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_cutsceneVirtualCameraPrefab;
  Ref<VeskAssetReferenceWrapper> m_cutsceneFadePrefab;
  Ref<VeskAssetReferenceWrapper> m_dayStartCutsceneFadePrefab;
  // Picked by index, so the order of the entries matters: inserting one shifts the presets behind
  // it. The list may be empty.
  std::vector<float> m_presetCameraDistances;
  Ref<VeskAssetReferenceWrapper> m_cutsceneOverlayPrefab;
  LocString m_dayStartDayLabel;
  MIRROWEN_RECORD(CutsceneSettings, VeskItem)
};

class TutorialSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_tutorialCameraPrefab;
  Ref<VeskAssetReferenceWrapper> m_genericTooltip;
  MIRROWEN_RECORD(TutorialSettings, VeskItem)
};

}  // namespace mirrowen
