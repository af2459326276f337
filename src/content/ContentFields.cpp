/*
 * Runs the reader that the field's type keeps in `detail`, and turns its ContentError into a log
 * line and false.
 */
#include "content/ContentFields.h"

#include "content/framework/ContentError.h"
#include "foundation/Log.h"

namespace mirrowen {

bool readContentField(const ValueType& type, void* field, const std::string& text) try {
  return (*static_cast<const ContentFieldReader*>(type.detail))(field, text);
} catch (const ContentError& error) {
  Log::Error(error.what());
  return false;
}

}  // namespace mirrowen
