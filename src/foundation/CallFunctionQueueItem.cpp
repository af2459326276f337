/*
 * Runs the callback, if there is one, and reaches End() even after logging a std::exception.
 */
#include "foundation/CallFunctionQueueItem.h"

#include "foundation/Log.h"

namespace mirrowen {

void CallFunctionQueueItem::Execute() {
  try {
    if (m_callback) m_callback();
  } catch (const std::exception& error) {
    Log::Exception(m_context, error);
  }
  End();
}

}  // namespace mirrowen
