#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {


// DRAFT
class TutorialConfig : public VeskItem {
  MIRROWEN_RECORD(TutorialConfig, VeskItem)
};

class TutorialConfigText : public TutorialConfig {
 public:
  std::string m_fieldKey;
  LocString m_text;
  MIRROWEN_RECORD(TutorialConfigText, TutorialConfig)
};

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
