/*
 * Sets up one part of the town in one of two ways. If the section always loads its areas or its
 * pictures are on the device, each area is made and given its lock state; otherwise the
 * placeholder scenes are put on the module's load queue. The lock state is worked out from the
 * story's active unlocks, the player's save and, for conditional areas, their own conditions.
 */
#include "meta/map/MapSection.h"

#include <algorithm>
#include <set>

#include "content/CMSService.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapDatabase.h"
#include "delivery/IPackageDownloadManager.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "meta/map/MapManager.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/MapUpgradeModel.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

void MapSection::SetupSelfAndAreas(LoadQueue& moduleLoadQueue) {
  if (!m_definition) return;
  if (m_definition->m_shouldAlwaysLoadMapAreas || isOnDevice()) return loadMapAreas();
  auto& scenes = Injection::Need<MapManager>().sceneIndex();
  for (MapSceneDefinition* placeholder : ExtractValues(m_definition->m_placeholderSectionScenes)) {
    if (placeholder) moduleLoadQueue.Add(Ref(&scenes.GetOrCreate(*placeholder).first.loadItem()));
  }
}

// Its pictures come with the first package of the story that names them. Where nothing is downloaded, all is
// there.
bool MapSection::isOnDevice() const {
  const auto* const packages = Injection::Get<IPackageDownloadManager>();
  if (!packages) return true;
  // A set, so that areas sharing an atlas with each other or with the section are asked about
  // once. Missing references end up as a single null, which is erased before the check.
  std::set<const MapSpriteAtlasDefinition*> own{m_definition->m_sectionAtlas.value()};
  for (const MapAreaDefinition* area : ExtractValues(m_definition->m_mapAreaList)) {
    if (area) own.insert(area->m_spriteAtlasInfo.value());
  }
  own.erase(nullptr);
  // One atlas on the device is enough for the whole section, and a section that names none counts
  // as present.
  return own.empty() ||
         std::ranges::any_of(own, [&](const auto* atlas) { return packages->IsAtlasOnDevice(*atlas); });
}

void MapSection::loadMapAreas() {
  // Collected once before the loop, so that the story's responders aren't searched again for each
  // area.
  std::set<const MapAreaDefinition*> unlocked;
  auto* const progression = Injection::Get<ProgressionManager>();
  if (StoryProgressionTimeline* story = progression ? progression->storyProgressionPath() : nullptr) {
    for (const auto& responder : story->responders.GetActiveResponders<AreaUnlockResponder>()) {
      if (responder->content()) unlocked.insert(responder->content()->m_area.value());
    }
  }
  const auto& player = Injection::Need<PlayerModel>();
  for (MapAreaDefinition* area : ExtractValues(m_definition->m_mapAreaList)) {
    if (!area) continue;
    bool isUnlocked = unlocked.contains(area) || player.mapUpgrades.CheckIfMapAreaIsUnlocked(*area);
    MapArea& made = Injection::Need<MapManager>().areaIndex().GetOrCreate(*area).first;
    if (const auto* conditional = dynamic_cast<const ConditionalMapAreaDefinition*>(area)) {
      // For a conditional area this replaces the result from story and save: even an area found
      // unlocked there is locked when its conditions aren't met.
      isUnlocked =
          DataConditionalResolver::Instance().Resolve(conditional->m_unlockConditions, ResolveLogic::All);
    }
    made.SetIsLocked(!isUnlocked, false);
  }
}

}  // namespace mirrowen
