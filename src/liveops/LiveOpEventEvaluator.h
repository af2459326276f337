#pragma once

namespace mirrowen {

class LiveOpEvent;

// Brings an event as far as it can come now, through the states of its phase and from phase to phase. Phases
// are only told to go on with what they do when `allowPhaseUpdate`. False when the event is over.
bool EvaluateLiveOpEvent(LiveOpEvent& event, bool allowPhaseUpdate);

}  // namespace mirrowen
