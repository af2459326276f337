#pragma once

#include <optional>

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class CutsceneSettings : public VeskItem {
 public:
  // The distance of a camera move; an index beyond the list takes the last. Nothing for an empty list: the
  // camera then stays where it is.
  std::optional<float> GetCameraDistance(int32_t presetIndex) const;

  Ref<VeskAssetReferenceWrapper> m_cutsceneOverlayPrefab;
  Ref<VeskAssetReferenceWrapper> m_cutsceneVirtualCameraPrefab;
  Ref<VeskAssetReferenceWrapper> m_cutsceneFadePrefab;
  Ref<VeskAssetReferenceWrapper> m_dayStartCutsceneFadePrefab;
  LocString m_dayStartDayLabel;  // "{0}" stands for the day
  std::vector<float> m_presetCameraDistances;
  MIRROWEN_RECORD(CutsceneSettings, VeskItem)
};

class TutorialSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_tutorialCameraPrefab;
  Ref<VeskAssetReferenceWrapper> m_genericTooltip;
  MIRROWEN_RECORD(TutorialSettings, VeskItem)
};

}  // namespace mirrowen
