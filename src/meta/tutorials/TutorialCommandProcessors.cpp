/*
 * Keeps one table from command types to processors, filled on first use from the screen, board and
 * game lists. MakeTutorialCommand logs a command the table can't play and still passes it on to
 * Create. Commands that restrict input lift their interception on destruction.
 */
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/tutorials/TutorialCommandKinds.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

MoravelUIInputInterceptorController* TutorialInputCommand::interceptor() {
  auto* screen = Injection::Get<OstrelUIController>();
  return screen ? screen->inputInterceptor() : nullptr;
}

TutorialInputCommand::~TutorialInputCommand() {
  // Runs after the derived destructor, and tolerates a screen that is already gone.
  if (interceptor()) interceptor()->InterceptNothing(this);
}

static const TutorialCommandKinds& commands() {
  static const TutorialCommandKinds kinds = [] {
    TutorialCommandKinds all;
    addScreenCommands(all);
    addBoardCommands(all);
    addGameCommands(all);
    return all;
  }();
  return kinds;
}

bool IsTutorialCommandPlayed(const VeskItem& command) { return commands().Plays(command); }

Ref<TutorialCommandProcessor> MakeTutorialCommand(TutorialState& tutorial, const TutorialCommand& command) {
  if (!IsTutorialCommandPlayed(command))
    Log::Error("No lesson can do a " + std::string(command.recordType().name));
  return commands().Create(command, tutorial);
}

}  // namespace mirrowen
