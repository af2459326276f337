#pragma once

#include "meta/bubbles/IBubbleOwner.h"
#include "ui/framework/AnimatedLayerElement.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

class BubbleDefinition;

// A small button over something on the map, which it follows.
class BubbleController : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  // The first below it when empty.
  Weak<Button> m_button;
  // Its size when the town is seen from farthest away.
  float m_farScale = 0.2f;
  // What a tap is answered with, where it leads nowhere.
  EngineLocTextReference m_answer;

  // They point at its owner, also from beside.
  std::vector<Weak<SceneObject>> m_tips;
  // Where the owner is seen, in the container.
  Vector2 m_ownerPlace;

  Event<BubbleController&> onClick;

  void SetBubbleOwner(IBubbleOwner& owner, const BubbleDefinition& definition);
  IBubbleOwner* owner() const { return m_owner.get(); }
  const BubbleDefinition* definition() const { return m_definition.get(); }
  bool IsOwnerInValidState() const { return m_owner && m_owner->isValidBubbleOwner(); }
  Vector3 targetWorldPosition() const { return m_owner ? m_owner->bubbleWorldPosition() : Vector3(); }

  void PointAtOwner();
  // Calls for attention.
  void Bounce();

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoHide() override;
  virtual void OnButtonClicked();

 private:
  Weak<IBubbleOwner> m_owner;
  Weak<const BubbleDefinition> m_definition;
  Ref<Tween> m_bounceTween;
};

}  // namespace mirrowen
