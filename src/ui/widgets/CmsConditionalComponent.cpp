/*
 * Switches the target objects on or off by whether all conditions of the item in m_data hold. This
 * is worked out on creation, on start and whenever the ConditionUpdater calls back.
 */
#include "ui/widgets/CmsConditionalComponent.h"

#include "content/data/conditions/DataCondition.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

COMPONENT_TYPE(CmsConditionalComponent, Component, (m_data, m_targetTransforms))

void CmsConditionalComponent::onCreated() {
  if (auto* conditions = Injection::Get<ConditionUpdater>())
    conditions->AddConditionUpdater(*this, ConditionUpdater::All, [this] { EvaluateConditions(); });
  // The first state is set here without waiting for a callback, and also when there is no updater.
  EvaluateConditions();
}

void CmsConditionalComponent::EvaluateConditions() {
  const bool holds =
      DataConditionalResolver::Instance().Resolve(m_data.VeskItem().m_Conditions, ResolveLogic::All);
  for (const Weak<SceneObject>& target : m_targetTransforms) {
    if (target) target->setActive(holds);
  }
}

}  // namespace mirrowen
