#pragma once

#include "foundation/PooledInstance.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// Anything that stands in the bar above a board: a customer's card, or a shortcut.
class AbstractMergerUIGoalsItem : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Event<AbstractMergerUIGoalsItem&> onInvoke, onUpdate;

  // Null for one that comes from no pool.
  PooledInstance* pooledInstance() const { return object().find<PooledInstance>(); }
  virtual void ReturnToPool();
};

}  // namespace mirrowen
