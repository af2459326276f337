#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class CmsId;
class ILiveOpEvent;
class LiveOpEventDefinition;
class LiveOpEventDto;
class LiveOpScheduleOccurrence;

// Events outlive the content and the dates that they began with. What is left of older ones is dealt with
// here, so that a save goes on with whatever can go on.

// Null when the content has dropped it, or doesn't know it yet.
LiveOpEventDefinition* FindEventDefinition(const CmsId& id);

// Events once ran by a calendar in the content, and their saves name no date. This one gets a date that is
// over, and so comes to its end. False, with a word in the log, when nothing is known of it any more.
bool ConvertLegacyOccurrence(LiveOpEventDto& record);
// The date of an event when it isn't delivered any more: as it was saved. Null when that can't be told.
Ref<LiveOpScheduleOccurrence> RemakeOccurrence(const LiveOpEventDto& record);
// One of that calendar's events, which are not played any more.
bool IsLegacyEvent(const LiveOpEventDefinition& event);

// An event can leave something in town for good. Its files are fetched when they are missing.
void RequirePackagesForPersistentLiveOpAssets();

// Two dates of one family at once are a mistake of the content. Told once on each device.
void ReportLiveOpClash(const LiveOpScheduleOccurrence& occurrence, const ILiveOpEvent& running);

}  // namespace mirrowen
