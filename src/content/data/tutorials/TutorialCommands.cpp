#include "content/data/tutorials/TutorialCommands.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(TutorialCommand)

MIRROWEN_FIELDS(TutorialCommandConfigure,
                FIELD(1, m_objectKey),
                FIELD(2, m_configs),
                FIELD(4, m_persistBeyondStep))

MIRROWEN_UNION(TutorialCommandInheritance)  // DRAFT

}  // namespace mirrowen
