#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Tells what an object on the screen is about, a popup for example, and whether that can be used now.
class UIContext : public Component {
 public:
  static const ComponentType Type;

  // Availability or the enabled flag was set, perhaps to the value that it had.
  Event<UIContext&> onStateChange;

  bool IsAvailable() const { return m_isAvailable; }
  void SetIsAvailable(bool available);
  bool IsEnabled() const { return m_isEnabled; }
  void SetIsEnabled(bool enabled);

  // Null when there is none, or it is gone.
  Object* Target() const { return m_target.get(); }
  virtual void SetTarget(Object* target);
  virtual bool IsTargetRequired() const { return false; }

  // Binds the contexts on the object and below it that are meant for such a target; the object itself gets
  // one of that kind when none has been put there. Returns the object's own.
  static UIContext& SetContext(SceneObject& object, Object* target);

 protected:
  virtual void AttachTargetListeners() {}
  virtual void RemoveTargetListeners() {}
  void onDestroyed() override;

 private:
  void detach();

  Weak<Object> m_target;
  bool m_isAvailable = false;
  bool m_isEnabled = false;
};

}  // namespace mirrowen
