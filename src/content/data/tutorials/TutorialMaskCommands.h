/*
 * Holds the data of two commands that draw attention to a tutorial object, one with an arrow and
 * one with a mask.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {


class TutorialCommandShowArrow : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  // Matches the m_key of a tutorial object; it is text and not a reference to a row.
  std::string m_objectKey;
  Vector2 m_anchor;  // DRAFT absent: (0, 0)
  Vector2 m_pixelOffset;  // DRAFT absent: (0, 0)
  float m_rotation = 0;
  bool m_flip = false;
  bool m_settingsLayer = false;
  MIRROWEN_RECORD(TutorialCommandShowArrow, VeskTableItem)
};

class TutorialCommandMask : public VeskTableItem {
 public:
  std::string m_objectKey;
  std::string m_secondaryObject;
  bool m_overlayInsteadBorder = false;
  bool m_settingsLayer = false;
  bool m_persistBeyondStep = false;
  MIRROWEN_RECORD(TutorialCommandMask, VeskTableItem)
};

}  // namespace mirrowen
