#pragma once

#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class TutorialCommand;
class TutorialCondition;
class TutorialState;
class VeskItem;

// What a command does while its step runs. It acts when it is made, and undoes that when it is destroyed.
class TutorialCommandProcessor : public Object {
 public:
  virtual void UpdateCommand() {}
  // The player has touched something else.
  virtual void ShowAgain() {}
  // It says itself what can be touched; otherwise nothing can.
  virtual bool restrictsInput() const { return false; }
  // The player may do as he likes, and is still shown what the step is about.
  virtual bool canLetGo() const { return false; }
  // It outlives its step, and ends with the tutorial.
  virtual bool persists() const { return false; }
  // He is to touch this, and nothing else.
  virtual bool wantsOneThing() const { return restrictsInput(); }
};

// What a step waits for.
class TutorialConditionProcessor : public Object {
 public:
  // Asked in every frame; the first one that doesn't hold ends the question.
  virtual bool IsMet(float seconds) = 0;
  // The object that has to be tapped for it; null for none.
  virtual const std::string* clickedObject() const { return nullptr; }
  // Of its button below that; empty for its own.
  virtual const std::string& buttonPath() const {
    static const std::string own;
    return own;
  }
  // The player has to do something for it.
  virtual bool needsInput() const { return clickedObject(); }
  // It only says how long the step waits for the player.
  virtual bool isPatience() const { return false; }
};

// Null for a command that is done at once. Content that nobody plays is an error in the log, and null.
Ref<TutorialCommandProcessor> MakeTutorialCommand(TutorialState& tutorial, const TutorialCommand& command);
Ref<TutorialConditionProcessor> MakeTutorialCondition(TutorialState& tutorial,
                                                      const TutorialCondition& condition);
bool IsTutorialCommandPlayed(const VeskItem& command);
bool IsTutorialConditionPlayed(const VeskItem& condition);

}  // namespace mirrowen
