#include "meta/map/MapSection.h"

#include <algorithm>
#include <set>

#include "content/CMSService.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapDatabase.h"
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
  if (m_definition->m_shouldAlwaysLoadMapAreas || !m_definition->m_sectionAtlas.hasReference())
    return loadMapAreas();
  auto& scenes = Injection::Get<MapManager>()->sceneIndex();
  for (MapSceneDefinition* placeholder : ExtractValues(m_definition->m_placeholderSectionScenes)) {
    if (placeholder) moduleLoadQueue.Add(Ref(&scenes.GetOrCreate(*placeholder).first.loadItem()));
  }
}

void MapSection::loadMapAreas() {
  std::set<const MapAreaDefinition*> unlocked;
  auto* const progression = Injection::Get<ProgressionManager>();
  if (StoryProgressionTimeline* story = progression ? progression->storyProgressionPath() : nullptr) {
    for (const auto& responder : story->responders.GetActiveResponders<AreaUnlockResponder>()) {
      if (responder->content()) unlocked.insert(responder->content()->m_area.value());
    }
  }
  const auto* const player = Injection::Get<PlayerModel>();
  for (MapAreaDefinition* area : ExtractValues(m_definition->m_mapAreaList)) {
    if (!area) continue;
    bool isUnlocked =
        unlocked.contains(area) || (player && player->mapUpgrades.CheckIfMapAreaIsUnlocked(*area));
    MapArea& made = Injection::Get<MapManager>()->areaIndex().GetOrCreate(*area).first;
    if (const auto* conditional = dynamic_cast<const ConditionalMapAreaDefinition*>(area)) {
      isUnlocked =
          DataConditionalResolver::Instance().Resolve(conditional->m_unlockConditions, ResolveLogic::All);
    }
    made.SetIsLocked(!isUnlocked, false);
  }
}

}  // namespace mirrowen
