/*
 * Binds the cutscene and tutorial settings to their field numbers and turns a preset index into a
 * camera distance.
 */
#include "content/data/settings/CutsceneSettings.h"

#include <algorithm>

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CutsceneSettings,
                FIELD(4, m_cutsceneOverlayPrefab),
                FIELD(0, m_cutsceneVirtualCameraPrefab),
                FIELD(1, m_cutsceneFadePrefab),
                FIELD(2, m_dayStartCutsceneFadePrefab),
                FIELD(5, m_dayStartDayLabel),
                FIELD(3, m_presetCameraDistances))

MIRROWEN_FIELDS(TutorialSettings, FIELD(0, m_tutorialCameraPrefab), FIELD(1, m_genericTooltip))

std::optional<float> CutsceneSettings::GetCameraDistance(int32_t presetIndex) const {
  // Must come first: with an empty list the last index would be -1, below the lower bound of the
  // clamp.
  if (m_presetCameraDistances.empty()) return std::nullopt;
  const auto last = int64_t(m_presetCameraDistances.size()) - 1;
  // With three distances the last index is 2, so 7 gives the third and -1 the first.
  return m_presetCameraDistances[size_t(std::clamp<int64_t>(presetIndex, 0, last))];
}

}  // namespace mirrowen
