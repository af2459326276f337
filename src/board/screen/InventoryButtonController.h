#pragma once

#include "engine/animation/Animator.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// The button of the storage. Items can be dropped on it.
class InventoryButtonController : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;

  // Opens it a little for an item that is held over it.
  void SetHover(bool value) { set("Hover", value); }
  void ShowHint() { set("Hint", true); }
  void RemoveHint() { set("Hint", false); }

  // A tap.
  void ShowInventory();

 protected:
  void onCreated() override;

 private:
  void set(std::string_view parameter, bool value);
  void OnInventoryPut();
};

}  // namespace mirrowen
