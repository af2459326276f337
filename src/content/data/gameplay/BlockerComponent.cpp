/*
 * Gives the definition's single field, a list of integers, the number 0.
 */
#include "content/data/gameplay/BlockerComponent.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(BlockerComponent::Definition,
                FIELD(0, m_blockedComponents))

}  // namespace mirrowen
