#pragma once

#include "board/entities/Contexts.h"
#include "foundation/PooledInstance.h"

namespace mirrowen {

// A short sight that plays somewhere on the board and goes: the minutes that a booster saves. Its timeline
// stands below it.
class AbstractViewEffectObject : public PooledInstance {
 public:
  static const ComponentType Type;

  Event<AbstractViewEffectObject&> onComplete;

  virtual void Setup(ViewEntity& owner);
  void Play();
  void Stop();

 protected:
  ViewEntity* owner() const;
  void update() override;

 private:
  enum class EffectState { Stopped, Start, Playing };

  Weak<Object> m_owner;
  EffectState m_state = EffectState::Stopped;
  float m_delay = 0;
};

class TimeSkipEffect final : public AbstractViewEffectObject {
 public:
  static const ComponentType Type;

  Weak<Label> m_label;

  void Setup(ViewEntity& owner) override;
};

Ref<System> EffectViewSystem(Contexts& contexts);

}  // namespace mirrowen
