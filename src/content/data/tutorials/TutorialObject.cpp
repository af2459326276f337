/*
 * Binds the key of a tutorial object to field 0.
 */
#include "content/data/tutorials/TutorialObject.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(TutorialObject,
                FIELD(0, m_key))

MIRROWEN_UNION(TutorialObjectInheritance)  // DRAFT

}  // namespace mirrowen
