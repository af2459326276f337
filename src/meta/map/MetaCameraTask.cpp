/*
 * Points the town's camera at one place at a time. focus() tries the current story task, then the
 * area of the end-of-content event, then the active camera wishes, and falls back to the centre of
 * the town; an attempt that finds nothing to look at returns false and hands over to the next.
 * From Enter on, a completed task, missing coins and a closing core start a new choice through
 * meta events. Definitions and raw positions both end up in the lookAt that takes a Vector3, where
 * m_isSeen decides between a jump and a glide.
 */
#include "meta/map/MetaCameraTask.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpEvent.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapProjection.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/StoryEvents.h"
#include "save/CoreEvents.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

void MetaCameraTask::Enter() {
  // A focus() that ran before this, as from Construct, has warped the camera; moves after it
  // glide.
  m_isSeen = true;
  hearMeta<TaskCompleteEvent>(*this,
                              [this](const TaskCompleteEvent& event) { OnTaskComplete(*event.taskState); });
  hearMeta<CoinsNeededEvent>(*this, [this](const CoinsNeededEvent&) { OnCoinsNeeded(); });
  hearMeta<GameEvents::CloseCore>(*this, [this](const GameEvents::CloseCore&) { focus(); });
}

void MetaCameraTask::OnTaskComplete(const ProgressionTaskState& task) {
  const Ref<MergerRewardUISequenceQueue> rewards = task.rewardSequenceItem;
  const float zoom = CMS::settings()->m_metaModule->m_focusCameraZoomFactor;
  // focus() may wait only if there are rewards whose onComplete will call it and a place to stay
  // on meanwhile. If either is missing, the next place is chosen at once, or the camera would be
  // left where it is.
  if (!rewards || !lookAt(task.storyNode().referenceObject(), zoom)) return focus();
  rewards->onComplete.add(*this, [this](AbstractQueueItem&) { focus(); });
}

// Whoever comes back with the coins sees at once who waits for them.
void MetaCameraTask::OnCoinsNeeded() const {
  const auto* bubbles = Injection::Get<WorldBubblesController>();
  if (!bubbles) return;
  // The first character in the index that is shown and has a progression bubble takes the view,
  // and the search ends there. If nobody qualifies, the camera stays put.
  for (const Ref<MapCharacter>& character : Injection::Need<MapManager>().characterIndex().GetAllObjects()) {
    if (!character->isShown() || !bubbles->GetBubble<MapProgressionBubbleController>(*character)) continue;
    lookAt(character->bubbleWorldPosition(), CMS::settings()->m_metaModule->m_focusCameraZoomFactor);
    return;
  }
}

bool MetaCameraTask::lookAt(const MapObjectDefinition* place, float zoomFactor) const {
  // The cast gives null both for a null place and for a definition that isn't a scene object.
  // Either way the answer is false, on which focus() relies to try the next candidate.
  const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(place);
  return object && lookAt(object->m_cachedPosition, zoomFactor);
}

// What lies out at sea is seen below the town, as far as the buttons leave room for it there.
static Vector3 withTown(Vector3 place, float height) {
  const auto* quay =
      dynamic_cast<const MapSceneObjectDefinition*>(CMS::settings()->m_metaModule->m_cafeCenter.value());
  const Vector2 seen = MapProjection::ToCanvas(place);
  const float away = quay ? MapProjection::ToCanvas(quay->m_cachedPosition).y - seen.y : 0;
  // The shift goes towards the quay's height on the canvas, but by no more than a fifth of the
  // view. With a height of 1000, a place at y 500 and the quay at 900, the 400 between them are
  // cut to 200 and the camera aims at 700. A place at 1000 gives -100, which becomes 0, so it
  // isn't moved. The height must not be negative, as std::clamp needs its bounds in order.
  return MapProjection::ToPlace(seen + Vector2{0, std::clamp(away, 0.f, height / 5)});
}

bool MetaCameraTask::lookAt(Vector3 place, float zoomFactor) const {
  auto& camera = Injection::Need<MapCamera>();
  // The zero vector stands for "no position". Leaving before the camera moves lets the caller try
  // another place.
  if (place == Vector3()) return false;
  const float distance = camera.GetDistanceFromZoomFactor(zoomFactor);
  // The view is measured at the distance the camera will have on arrival, not at the present one,
  // since the shift has to fit what is seen then.
  const Vector3 target = withTown(place, camera.viewSize(distance).y);
  constexpr float speed = 8;
  if (m_isSeen) {
    camera.MoveToLookAtAndDistance(target, distance, speed, false);
  } else {
    camera.WarpToLookAtAndDistance(target, distance);
  }
  return true;
}

void MetaCameraTask::focus() {
  const MetaModuleSettings& settings = *CMS::settings()->m_metaModule;
  // An attempt that returns true has already moved the camera, so the short circuit also keeps
  // later attempts from moving it again.
  if (!TryFocusOnStoryTask() && !TryFocusOnEoCMapArea() && !TryFocusOnResponder()) {
    lookAt(settings.m_cafeCenter.value(), settings.m_defaultCameraZoomFactor);
  }
}

bool MetaCameraTask::TryFocusOnStoryTask() {
  const auto& progression = Injection::Need<ProgressionManager>();
  // The end of content belongs to TryFocusOnEoCMapArea, which gives up in the opposite case; the
  // two never compete.
  if (EndOfContentManager::IsAtEndOfContent()) return false;
  const auto* task =
      dynamic_cast<const IGoalChildNode*>(progression.storyProgressionPath()->path().currentNode());
  if (!task) return false;
  const float zoom = CMS::settings()->m_metaModule->m_focusCameraZoomFactor;
  const auto& map = Injection::Need<MapManager>();
  const CharacterDefinition* who = task->referenceCharacter();
  const MapCharacter* character = who ? map.characterIndex().GetObject(*who) : nullptr;
  // A character on the map goes before the task's object, which is looked at only if the task
  // names nobody or that character isn't placed.
  if (character && character->isPlaced()) return lookAt(character->bubbleWorldPosition(), zoom);
  return lookAt(task->referenceObject(), zoom);
}

// Whoever has seen all of the story finds the event that is there for them.
bool MetaCameraTask::TryFocusOnEoCMapArea() {
  const ILiveOpEvent* event = EndOfContentManager::IsAtEndOfContent() ? EndOfContentLiveOpEvent() : nullptr;
  const MapAreaDefinition* area = event ? event->eventDefinition().m_mapArea.value() : nullptr;
  // The list has to be checked before front(), which is undefined on an empty one. The first entry
  // stands for the whole area.
  return area && !area->m_unlockedOnlyList.empty() &&
         lookAt(area->m_unlockedOnlyList.front().value(),
                CMS::settings()->m_metaModule->m_defaultCameraZoomFactor);
}

// The latest wish counts, and the story's before those of the player's level.
bool MetaCameraTask::TryFocusOnResponder() {
  const auto& progression = Injection::Need<ProgressionManager>();
  const ProgressionTimeline* timelines[] = {progression.storyProgressionPath(), progression.playerLevel()};
  for (const ProgressionTimeline* timeline : timelines) {
    auto wishes = timeline->responders.GetActiveResponders<CameraPositionResponder>();
    // With story wishes A and B and a level wish C, the order is B, A, C. A wish without content,
    // or whose marker has no position, is passed over instead of ending the search.
    for (auto wish = wishes.rbegin(); wish != wishes.rend(); ++wish) {
      const CameraPositionResponderDefinition* content = (*wish)->content();
      if (content && lookAt(content->m_marker.value(), content->m_zoom)) return true;
    }
  }
  return false;
}

}  // namespace mirrowen
