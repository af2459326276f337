#pragma once

#include "content/data/tutorials/TutorialTriggers.h"

namespace mirrowen {

// Whether the moment for a lesson has come that depends on the open board, or on the town and all around it.
// False for triggers of other kinds.
bool AskBoardTrigger(const TutorialTriggerDefinition& trigger);
bool AskTownTrigger(const TutorialTriggerDefinition& trigger);

// What is asked for one kind of trigger: a line in the table of its file.
struct TutorialTriggerKind {
  const RecordType* definition;
  bool (*ask)(const TutorialTriggerDefinition& trigger);
};

template <class Definition, bool (*ask)(const Definition&)>
constexpr TutorialTriggerKind triggerKind() {
  return {&Definition::Record, [](const TutorialTriggerDefinition& trigger) {
            return ask(static_cast<const Definition&>(trigger));
          }};
}

}  // namespace mirrowen
