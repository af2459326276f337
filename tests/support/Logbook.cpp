/*
 * Gives the text index 0 and the pages index 1 in the record.
 */
#include "support/Logbook.h"

namespace mirrowen {

MIRROWEN_FIELDS(LogbookDto, FIELD(0, m_text), FIELD(1, m_pages))

}  // namespace mirrowen
