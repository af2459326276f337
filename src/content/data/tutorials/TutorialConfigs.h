#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class IVeskUnion;

// What goes into one named field of an object that a tutorial shows: a text, a picture or a switch of its
// animation.
class TutorialConfig : public VeskItem {
  MIRROWEN_RECORD(TutorialConfig, VeskItem)
};

class TutorialConfigText : public TutorialConfig {
 public:
  std::string m_fieldKey;
  LocString m_text;
  MIRROWEN_RECORD(TutorialConfigText, TutorialConfig)
};

// Without a picture the field is hidden.
class TutorialConfigSprite : public TutorialConfig {
 public:
  std::string m_fieldKey;
  Ref<VeskAssetReferenceWrapper> m_texture;
  MIRROWEN_RECORD(TutorialConfigSprite, TutorialConfig)
};

class TutorialConfigAnimation : public TutorialConfig {
 public:
  std::string m_fieldKey;
  std::string m_param;
  bool m_value = false;
  MIRROWEN_RECORD(TutorialConfigAnimation, TutorialConfig)
};

extern const IVeskUnion TutorialConfigInheritance;

}  // namespace mirrowen
