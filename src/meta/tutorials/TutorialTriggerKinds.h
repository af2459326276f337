#pragma once

#include "content/data/tutorials/TutorialTriggers.h"
#include "content/framework/KindsOf.h"

namespace mirrowen {

// Whether the moment for a lesson has come, as each kind of trigger tells it.
using TutorialTriggerKinds = KindsOf<bool, const TutorialTriggerDefinition>;

// Those about the open board, and those about the town and all around it. A new trigger takes a line at the
// end of their files.
void addBoardTriggers(TutorialTriggerKinds& kinds);
void addTownTriggers(TutorialTriggerKinds& kinds);

}  // namespace mirrowen
