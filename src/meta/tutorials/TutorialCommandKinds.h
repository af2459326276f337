#pragma once

#include "content/data/tutorials/TutorialCommands.h"
#include "content/framework/KindsOf.h"
#include "meta/tutorials/TutorialProcessors.h"

namespace mirrowen {

class MoravelUIInputInterceptorController;

using TutorialCommandKinds = KindsOf<TutorialCommandProcessor, const TutorialCommand, TutorialState&>;

// What the player sees and touches, the board below the lesson, and the game itself. A new command takes its
// class and a line at the end of its file.
void addScreenCommands(TutorialCommandKinds& kinds);
void addBoardCommands(TutorialCommandKinds& kinds);
void addGameCommands(TutorialCommandKinds& kinds);

// A command that leaves only something of the screen to be touched.
class TutorialInputCommand : public TutorialCommandProcessor {
 public:
  ~TutorialInputCommand() override;
  bool restrictsInput() const override { return true; }

 protected:
  // Null without a screen.
  static MoravelUIInputInterceptorController* interceptor();
};

}  // namespace mirrowen
