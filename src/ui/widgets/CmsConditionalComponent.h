#pragma once

#include "content/ContentFields.h"
#include "content/data/shared/ConditionalComponentDataStructure.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

// Shows objects while conditions hold, which its template states.
class CmsConditionalComponent final : public Component, public IAllScheduleConditionUpdater {
 public:
  static const ComponentType Type;

  VeskBehaviour<ConditionalComponentDataStructure> m_data;
  std::vector<Weak<SceneObject>> m_targetTransforms;

  void EvaluateConditions() override;
  TimeSpan ConditionUpdateInterval() const override { return {}; }

 protected:
  void onCreated() override;
  void onStarted() override { EvaluateConditions(); }
  void onDestroyed() override;
};

}  // namespace mirrowen
