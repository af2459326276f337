/*
 * Sends a bar item back to its pool; one without a pool stays put.
 */
#include "board/hud/AbstractMergerUIGoalsItem.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractMergerUIGoalsItem, AnimatedLayerElement, ())

void AbstractMergerUIGoalsItem::ReturnToPool() {
  if (PooledInstance* instance = pooledInstance()) instance->ReturnToPool();
}

}  // namespace mirrowen
