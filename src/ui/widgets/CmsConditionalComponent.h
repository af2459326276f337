#pragma once

#include "content/ContentFields.h"
#include "content/data/shared/ConditionalComponentDataStructure.h"

namespace mirrowen {

// Shows objects while conditions hold, which its template states.
class CmsConditionalComponent final : public Component {
 public:
  static const ComponentType Type;

  VeskBehaviour<ConditionalComponentDataStructure> m_data;
  std::vector<Weak<SceneObject>> m_targetTransforms;

  void EvaluateConditions();

 protected:
  void onCreated() override;
  void onStarted() override { EvaluateConditions(); }
};

}  // namespace mirrowen
