#include "meta/map/MetaCameraTask.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpEvent.h"
#include "meta/map/MapCamera.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"
#include "meta/story/ProgressionManager.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

static bool lookAt(const MapObjectDefinition* place, float zoomFactor) {
  auto* camera = Injection::Get<MapCamera>();
  const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(place);
  if (!camera || !object || object->m_cachedPosition == Vector3()) return false;
  camera->WarpToLookAtAndDistance(object->m_cachedPosition, camera->GetDistanceFromZoomFactor(zoomFactor));
  return true;
}

void MetaCameraTask::Construct() {
  const MetaModuleSettings& settings = *CMS::settings()->m_metaModule;
  if (!TryFocusOnStoryTask() && !TryFocusOnEoCMapArea() && !TryFocusOnResponder()) {
    lookAt(settings.m_cafeCenter.value(), settings.m_defaultCameraZoomFactor);
  }
}

bool MetaCameraTask::TryFocusOnStoryTask() {
  const auto* progression = Injection::Get<ProgressionManager>();
  const auto* currencies = Injection::Get<CurrencyManager>();
  if (!progression || !currencies || EndOfContentManager::IsAtEndOfContent()) return false;
  const auto* task =
      dynamic_cast<const IGoalChildNode*>(progression->storyProgressionPath()->path().currentNode());
  if (!task || currencies->GetCurrency(CurrencyId::Coins)->GetValue() < float(task->coinCost())) return false;
  return lookAt(task->referenceObject(), CMS::settings()->m_metaModule->m_focusCameraZoomFactor);
}

// Whoever has seen all of the story finds the event that is there for them.
bool MetaCameraTask::TryFocusOnEoCMapArea() {
  const ILiveOpEvent* event = EndOfContentManager::IsAtEndOfContent() ? EndOfContentLiveOpEvent() : nullptr;
  const MapAreaDefinition* area = event ? event->eventDefinition().m_mapArea.value() : nullptr;
  return area && !area->m_unlockedOnlyList.empty() &&
         lookAt(area->m_unlockedOnlyList.front().value(),
                CMS::settings()->m_metaModule->m_defaultCameraZoomFactor);
}

// The latest wish counts, and the story's before those of the player's level.
bool MetaCameraTask::TryFocusOnResponder() {
  const auto* progression = Injection::Get<ProgressionManager>();
  if (!progression) return false;
  const ProgressionTimeline* timelines[] = {progression->storyProgressionPath(), progression->playerLevel()};
  for (const ProgressionTimeline* timeline : timelines) {
    auto wishes = timeline->responders.GetActiveResponders<CameraPositionResponder>();
    for (auto wish = wishes.rbegin(); wish != wishes.rend(); ++wish) {
      const CameraPositionResponderDefinition* content = (*wish)->content();
      if (content && lookAt(content->m_marker.value(), content->m_zoom)) return true;
    }
  }
  return false;
}

}  // namespace mirrowen
