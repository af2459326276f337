#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// A text in the loaded language.
class LocTextDefinition : public VeskTableItem {
 public:
  std::string m_keyText;
  MIRROWEN_RECORD(LocTextDefinition, VeskTableItem)
};

// How content names a text that players see. Content never holds the text itself, so that the same record
// reads in every language.
class LocString : public VeskItemReference<LocTextDefinition> {
 public:
  using VeskItemReference::VeskItemReference;

  // The text, or an empty one when the reference leads nowhere.
  std::string GetKeyText() const;
};

}  // namespace mirrowen
