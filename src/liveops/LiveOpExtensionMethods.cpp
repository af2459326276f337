/*
 * Each answer is reached through a chain of lookups that may stop at any link: from an event's
 * definition to one of its components and the asset set there, or from the injected manager to an
 * event that runs. A broken chain ends in null, an empty list or the caller's fallback, so callers
 * test the result and not the steps. The skin lookups alone log an error, for a reference that is
 * set but leads nowhere.
 */
#include "liveops/LiveOpExtensionMethods.h"

#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/shared/FeatureDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/notifications/LocalNotificationManager.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

LiveOpCutscenes* GetEventCutscenes(const LiveOpEventDefinition* event) {
  const auto* component = event ? event->GetComponent<LiveOpCutscenesComponent>() : nullptr;
  return component ? component->m_config.get() : nullptr;
}

// The name is written into the tutorial definitions themselves, not into a copy. Each call
// overwrites the entry under the same key, so a text follows a change of language only after
// another call.
FeatureTutorial* GetEventTutorials(const LiveOpEventDefinition* event) {
  const auto* component = event ? event->GetComponent<LiveOpTutorialsComponent>() : nullptr;
  FeatureTutorial* tutorials = component ? component->m_tutorialData.get() : nullptr;
  // With no tutorials to fill or no name to translate, the data goes back as it is.
  if (!tutorials || tutorials->m_tutorials.empty() || !event->m_Name.hasReference()) return tutorials;
  const std::string name = Loc::Translate(event->m_Name);
  for (TutorialDefinition* tutorial : ExtractValues(tutorials->m_tutorials)) {
    if (tutorial) tutorial->m_stringReplacements["EVENTNAME"] = name;
  }
  return tutorials;
}

std::vector<ILiveOpEvent*> RunningEvents() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return liveOps ? liveOps->GetLiveOpEvents() : std::vector<ILiveOpEvent*>();
}

ILiveOpEvent* RunningEvent(const LiveOpEventId* id) {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return liveOps && id ? liveOps->GetLiveOpEvent(id) : nullptr;
}

ILiveOpEvent* RunningSeason() {
  // Without content the id is null, which RunningEvent answers with null.
  const LiveOpsDatabase* content = CMS::liveOps();
  return RunningEvent(content ? content->m_eventIds->GetById(LiveOpEventId::SeasonPass) : nullptr);
}

// A missing event and one without a board give the same answer, so the result can't tell them
// apart.
BoardId BoardOf(const ILiveOpEvent* event) {
  const IBoardOwner* own = event ? event->board() : nullptr;
  return own ? own->boardId() : BoardId(BoardId::Default);
}

void ScheduleEventNotifications(const LiveOpEventDefinition* event, INotificationSource& source) {
  const auto* component = event ? event->GetComponent<LiveOpNotificationComponent>() : nullptr;
  auto* notifications = Injection::Get<LocalNotificationManager>();
  // An event without the component never reaches the manager, so this call changes nothing that
  // was booked.
  if (component && notifications)
    notifications->ScheduleNotifications(source, ExtractValues(component->m_notifications));
}

// The general template calls this one with null as fallback, to tell "nothing there" from "of
// another kind": the first gives the caller's fallback, the second null.
template <>
VeskTableItem* GetSkinItemOrDefault(const SkinItemReference& reference, VeskTableItem* otherwise) {
  if (!reference.hasReference()) return otherwise;
  if (VeskTableItem* item = reference.Asset()) return item;
  Log::Error("SkinItemReference is null!");
  return otherwise;
}

VeskAssetReferenceWrapper* GetSkinItemOrDefault(const SkinAssetReference& reference,
                                                VeskAssetReferenceWrapper* otherwise) {
  // A reference that was never set is normal and stays silent; only one that is set and can't be
  // resolved is an error.
  if (!reference.hasReference()) return otherwise;
  if (VeskAssetReferenceWrapper* asset = reference.AssetWrapper()) return asset;
  Log::Error("SkinAssetReference is null!");
  return otherwise;
}

Guid skinnedAsset(const SkinAssetReference& reference) { return assetGuid(Ref(reference.AssetWrapper())); }

}  // namespace mirrowen
