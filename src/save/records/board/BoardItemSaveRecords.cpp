#include "save/records/board/BoardItemSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(GameEntityDto)

}  // namespace mirrowen
