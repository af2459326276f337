#pragma once

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

// What a cutscene shows on the screen may say by such a component how long it wants to be there. Without one,
// it goes with its step. "Completed" is a state of its animator.
class CutsceneObject : public Component {
 public:
  static const ComponentType Type;

  // Until then its step goes on.
  virtual bool IsCompleted() const { return true; }
  // Nobody else has to.
  virtual bool ClosesSelf() const { return false; }
  // Its step is over.
  virtual void OnFinalize() {}
  virtual void OnCutsceneCompleted() {}
  virtual void OnSkip() { object().destroy(); }

 protected:
  BaseLayerElement* element() const { return object().find<BaseLayerElement>(); }
  static bool isAt(const Weak<Animator>& animator, const std::string& state);
  void closeAt(const Weak<Animator>& animator, const std::string& state) const;
};

// Stays over the steps that follow, until its motion has ended.
class CutsceneObjectCloseAfterAnimation final : public CutsceneObject {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;
  std::string m_completeState = "Completed";

  bool ClosesSelf() const override { return m_animator != nullptr; }

 protected:
  void update() override { closeAt(m_animator, m_completeState); }
};

// Stays to the very end, also when the player skips.
class CutsceneObjectCloseAfterCutsceneFinishes final : public CutsceneObject {
 public:
  static const ComponentType Type;

  bool ClosesSelf() const override { return element(); }
  void OnCutsceneCompleted() override;
  void OnSkip() override {}
};

// Has to be seen to its end, and goes by itself.
class CutsceneObjectSelfClosing final : public CutsceneObject {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;
  std::string m_completeState = "Completed";

  bool IsCompleted() const override { return isAt(m_animator, m_completeState); }
  bool ClosesSelf() const override { return true; }

 protected:
  void update() override { closeAt(m_animator, m_completeState); }
};

// A tap takes it on to what comes next: its animator counts them.
class CutsceneObjectSkippableAnimation : public CutsceneObject {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;
  std::string m_counterParam = "Counter", m_completeState = "Completed";
  bool m_closesSelf = false;

  bool IsCompleted() const override { return isAt(m_animator, m_completeState); }
  bool ClosesSelf() const override { return m_closesSelf; }
  virtual void OnClickSkip();

 protected:
  void update() override;
};

// The very first thing that players see. It tells how long they watched.
class IntroCutsceneObject final : public CutsceneObjectSkippableAnimation {
 public:
  static const ComponentType Type;

  void OnClickSkip() override;
  void OnFinalize() override;

 protected:
  void update() override;

 private:
  float m_timeElapsed = 0;
  bool m_skipped = false;
};

}  // namespace mirrowen
