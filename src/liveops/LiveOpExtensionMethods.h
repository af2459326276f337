#pragma once

#include <vector>

#include "content/framework/SkinReferences.h"
#include "liveops/ILiveOpEvent.h"

namespace mirrowen {

class AbstractExecutionQueue;
class FeatureTutorial;
class ILiveOpGoal;
class LiveOpCutscenes;
class LiveOpEventDefinition;
class LiveOpEventId;
class INotificationSource;
struct BoardId;

// Small questions about events and their looks. All of them take a missing event for one that has nothing.

LiveOpCutscenes* GetEventCutscenes(const LiveOpEventDefinition* event);
// Their texts say the event's name, in the language of this moment, for "[EVENTNAME]".
FeatureTutorial* GetEventTutorials(const LiveOpEventDefinition* event);
// In the order in which they came. None before the meta game is there.
std::vector<ILiveOpEvent*> RunningEvents();
// The first with such a feature, or null.
template <class Feature>
ILiveOpEvent* RunningEventWith() {
  for (ILiveOpEvent* event : RunningEvents()) {
    if (event->TryGetFeatureProcessor<Feature>()) return event;
  }
  return nullptr;
}
// Null while it doesn't run, and for no id.
ILiveOpEvent* RunningEvent(const LiveOpEventId* id);
ILiveOpEvent* RunningSeason();
// Where the player works for it: on a board of its own, or at the market.
BoardId BoardOf(const ILiveOpEvent* event);
// Has the player reminded of what the event's content wants to be told, in place of what was booked before
// for that run or date of it.
void ScheduleEventNotifications(const LiveOpEventDefinition* event, INotificationSource& source);

// Shows the stories that come with a goal, one after the other.
void AddStories(ILiveOpEvent& event, const ILiveOpGoal& goal, AbstractExecutionQueue& queue);
// Gives the player what the first goal brings that he has reached and not been told of, and shows him. False
// when there is none, or the event is showing something else.
bool CollectGoalReward(ILiveOpEvent& event);

// What the skin has for the reference: null when that is no T, and the other one when there is nothing.
template <class T>
T* GetSkinItemOrDefault(const SkinItemReference& reference, T* otherwise) {
  VeskTableItem* item = GetSkinItemOrDefault<VeskTableItem>(reference, nullptr);
  if (!item) return otherwise;
  return item->recordType().isA(T::Record) ? static_cast<T*>(item) : nullptr;
}
template <>
VeskTableItem* GetSkinItemOrDefault(const SkinItemReference& reference, VeskTableItem* otherwise);
VeskAssetReferenceWrapper* GetSkinItemOrDefault(const SkinAssetReference& reference,
                                                VeskAssetReferenceWrapper* otherwise);
// Empty where the skin has nothing.
Guid skinnedAsset(const SkinAssetReference& reference);

}  // namespace mirrowen
