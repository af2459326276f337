#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {


class KeyValueProperty : public VeskItem {
 public:
  std::string m_key;
  MIRROWEN_RECORD(KeyValueProperty, VeskItem)
};

extern const IVeskUnion KeyValuePropertyInheritance;

}  // namespace mirrowen
