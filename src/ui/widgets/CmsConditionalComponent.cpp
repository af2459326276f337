#include "ui/widgets/CmsConditionalComponent.h"

#include "content/data/conditions/DataCondition.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

COMPONENT_TYPE(CmsConditionalComponent, Component, (m_data, m_targetTransforms))

static ConditionUpdater* updater() { return Injection::Get<ConditionUpdater>(); }

void CmsConditionalComponent::onCreated() {
  if (auto* conditions = updater()) conditions->AddConditionUpdater(this);
  EvaluateConditions();
}

void CmsConditionalComponent::onDestroyed() {
  if (auto* conditions = updater()) conditions->RemoveConditionUpdater(*this);
}

void CmsConditionalComponent::EvaluateConditions() {
  const bool holds =
      DataConditionalResolver::Instance().Resolve(m_data.VeskItem().m_Conditions, ResolveLogic::All);
  for (const Weak<SceneObject>& target : m_targetTransforms) {
    if (target) target->setActive(holds);
  }
}

}  // namespace mirrowen
