#pragma once

#include "content/data/cutscenes/CutsceneContent.h"
#include "foundation/Engine.h"

namespace mirrowen {

class CutsceneRunner;

// Carries out one command of a cutscene.
class CutsceneCommandRunner : public Object {
 public:
  // Null for a kind that nothing has to be done for.
  static Ref<CutsceneCommandRunner> create(CutsceneRunner& cutscene,
                                           const CutsceneTemplateStep& step,
                                           CutsceneTemplateCommand& command);
  static bool Plays(const VeskItem& command);
  // Turns the story's days over.
  static Ref<CutsceneCommandRunner> createEndOfDay(CutsceneRunner& cutscene);

  // Adds to the cutscene's queue what it needs.
  virtual void AddToLoadQueue() {}
  virtual void StartCommand() {}
  virtual void UpdateCommand(float /*seconds*/) {}
  virtual void FinalizeCommand() {}
  virtual bool IsComplete(bool /*pastStep*/) const { return true; }
  // Its step may end before it.
  virtual bool ShouldRunPastStep() const { return false; }
  // The player skips while it is under way.
  virtual void Abort() {}
  // The player skips its step, and all others with `toEnd`.
  virtual void Skip(bool /*toEnd*/) {}
  // Its step was seen before the game ended in the middle of the cutscene.
  virtual void Restore() { Skip(false); }
  // The player has something to decide: no skip passes it.
  virtual bool needsPlayer() const { return false; }
  // People talk.
  virtual bool isTalk() const { return false; }
  // They do so in the next step.
  bool isBeforeTalk = false;

 protected:
  CutsceneRunner& cutscene() const { return *m_cutscene; }
  float stepTime() const { return m_stepTime; }
  template <class T>
  const T& commandAs() const {
    return static_cast<const T&>(*m_command);
  }
  // Null when the cutscene says nothing about the command.
  template <class T>
  const T* configAs() const {
    return dynamic_cast<const T*>(m_config.get());
  }

 private:
  Weak<CutsceneRunner> m_cutscene;
  float m_stepTime = 0;
  Ref<CutsceneTemplateCommand> m_command;
  Ref<CutsceneCommandConfig> m_config;
};

}  // namespace mirrowen
