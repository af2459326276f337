/*
 * Holds the base record of tutorial objects, which carries just their key.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class TutorialObject : public VeskItem {
 public:
  std::string m_key;
  MIRROWEN_RECORD(TutorialObject, VeskItem)
};

extern const IVeskUnion TutorialObjectInheritance;

}  // namespace mirrowen
