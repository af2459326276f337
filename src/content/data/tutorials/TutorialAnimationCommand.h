/*
 * Holds the settings of one animation command: the keys of a start and an end object, a template
 * and the timings. Both flags begin as false; the restart delay begins at 1, the other times at 0.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class TutorialCommandAnimateAcrossGridTiles : public VeskTableItem {
 public:
  std::string m_startObjectKey;
  std::string m_endObjectKey;
  bool m_useCustomTemplate = false;
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_templateObjectKey;
  bool m_useCustomTiming = false;
  float m_timePerTile = 0;
  float m_startDelay = 0;
  float m_endDelay = 0;
  float m_restartDelay = 1;
  MIRROWEN_RECORD(TutorialCommandAnimateAcrossGridTiles, VeskTableItem)
};

}  // namespace mirrowen
