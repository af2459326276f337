/*
 * Reads a text through its reference, which may lead nowhere.
 */
#include "content/framework/LocString.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LocTextDefinition, FIELD(1, m_keyText))

std::string LocString::GetKeyText() const {
  const LocTextDefinition* text = value();
  return text ? text->m_keyText : std::string();
}

}  // namespace mirrowen
