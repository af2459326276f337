/*
 * Turns the choice of an option into what the map loads, shows and drops. A place has one toggle
 * list of its own and may have one for each option, and the functions here walk those lists. For a
 * preview, scenes are queued first, ShowUpgradeOption then switches between options, and
 * UnloadUnusedScenes clears away what ended up hidden. ShowScenesOfMapUpgrades and
 * ApplyMapUpgrades instead go through the active places with the choices that MapUpgradeManager
 * knows. Both ways share the scene index of MapManager, so a scene that is already there is used
 * again.
 */
#include "meta/map/MapUpgradeToggles.h"

#include <algorithm>
#include <map>

#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/animation/Animator.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"

namespace mirrowen {

int32_t CalcOptionIndexForUpgrade(const MapUpgradeManager& manager, const MapUpgradeDefinition& upgrade) {
  // No options give -1 and a single one gives 0, without asking the manager. Otherwise the index
  // is forced into range: with three options, 5 becomes 2 and -1 becomes 0.
  const auto count = int32_t(upgrade.m_options.size());
  return count < 2 ? count - 1 : std::clamp(manager.LookupSelectedIndexForUpgrade(upgrade), 0, count - 1);
}

void ApplyToggleListObjects(const MapUpgradeToggleList* toggleList, bool animate) {
  if (!toggleList) return;
  // Hiding goes first, so that an object named in both lists ends up shown.
  CMSObjectMapper::SetObjectListActive(toggleList->m_hideObjectList, false, animate);
  CMSObjectMapper::SetObjectListActive(toggleList->m_showObjectList, true, animate);
}

static bool isOwned(const MapUpgradeOption& option) {
  const ShopItemDefinition* const item = option.m_requiredItem.value();
  const auto& story = Injection::Need<MapUpgradeManager>();
  const auto& shop = Injection::Need<ItemShopManager>();
  // An option without a required item is free. If an item is named but can't be resolved, item is
  // null and just the story can unlock the option.
  return !option.m_requiredItem.hasReference() || story.IsUpgradeVariantUnlockedByStory(option) ||
         (item && shop.IsItemPurchased(*item));
}

std::vector<MapUpgradeOption*> GetAvailableVariants(const MapUpgradeDefinition& upgrade) {
  std::vector<MapUpgradeOption*> available;
  for (const Ref<MapUpgradeOption>& option : upgrade.m_options) {
    // Skipped options leave no gap, so a position in the result is not an option index: if option
    // 1 of three isn't owned, the second entry is option 2. The pointers still belong to the
    // upgrade.
    if (option && isOwned(*option)) available.push_back(option.get());
  }
  return available;
}

void AddSelectorUIToLoadQueue(const MapUpgradeDefinition& upgrade, LoadQueue& queue) {
  queue.AddAsset(assetGuid(CMS::settings()->m_metaModule->m_mapUpgradePopUp));
  const auto add = [&queue](const MapUpgradeIcon* icon) {
    if (icon) queue.AddAsset(assetGuid(icon->m_upgradeIcon));
  };
  if (const MapUpgradeIconConfig* config = CMS::map()->m_upgradeIconConfig.get()) {
    add(config->m_defaultSmallUpgradeVariantIcon.value());
    std::ranges::for_each(ExtractValues(config->m_defaultLargeUpgradeVariantIcons), add);
  }
  for (const MapUpgradeOption* option : GetAvailableVariants(upgrade)) {
    // A free option has no item; the cast then gives null and no picture is queued for it.
    const auto* item = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(option->m_requiredItem.value());
    if (item) add(item->m_upgradeIcon.value());
  }
}

static void addScene(const MapUpgradeDefinition& upgrade,
                     LoadQueue& queue,
                     MapSceneDefinition* row,
                     bool hide) {
  auto& map = Injection::Need<MapManager>();
  if (!row) return;
  const auto [scene, isNew] = map.sceneIndex().GetOrCreate(*row);
  // Just a scene created by this call is tied to the upgrade and reserved; one that was there
  // before is left as it was, though it is still queued below while it isn't available.
  if (isNew) {
    scene.SetMapUpgrade(upgrade);
    scene.SetReserved(0);
  }
  if (!scene.isAvailable()) queue.Add(Ref(&scene.loadItem()));
  if (hide) scene.Hide();
}

static void addToggleList(const MapUpgradeDefinition& upgrade,
                          LoadQueue& queue,
                          const MapUpgradeToggleList* list,
                          bool hide) {
  if (!list) return;
  for (MapSceneDefinition* scene : ExtractValues(list->m_showList)) {
    if (scene && !scene->m_isEmpty) addScene(upgrade, queue, scene, hide);
  }
  // An object that an option hides may stand in another scene, which is loaded too so that the
  // switch can reach it. It is passed with false, since it may be on show already and shouldn't
  // vanish while things load.
  for (MapObjectDefinition* hidden : ExtractValues(list->m_hideObjectList)) {
    if (const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(hidden)) {
      addScene(upgrade, queue, object->m_scene.value(), false);
    }
  }
}

void AddAllScenesToLoadQueue(const MapUpgradeDefinition& upgrade,
                             LoadQueue& queue,
                             bool hide,
                             int32_t initialIndex) {
  addToggleList(upgrade, queue, upgrade.m_toggleList.get(), hide);
  for (size_t i = 0; i < upgrade.m_options.size(); ++i) {
    const MapUpgradeOption* const option = upgrade.m_options[i].get();
    // The option shown first is loaded even if it isn't owned, as the map shows it until another
    // is picked. With initialIndex 0 and just option 2 owned, both 0 and 2 are queued.
    if (option && (int32_t(i) == initialIndex || isOwned(*option))) {
      addToggleList(upgrade, queue, option->m_toggleList.get(), hide);
    }
  }
}

void AddSelectedOptionScenesToLoadQueue(const MapUpgradeDefinition& upgrade,
                                        LoadQueue& queue,
                                        const std::vector<int32_t>& indices,
                                        bool hide) {
  addToggleList(upgrade, queue, upgrade.m_toggleList.get(), hide);
  for (const int32_t index : indices) {
    // Ownership isn't asked here, that is up to the caller. An index without an option adds
    // nothing.
    const MapUpgradeOption* const option = upgrade.GetOptionAtIndex(index);
    if (option) addToggleList(upgrade, queue, option->m_toggleList.get(), hide);
  }
}

static std::vector<const MapUpgradeToggleList*> toggleListsOf(const MapUpgradeDefinition& upgrade) {
  std::vector<const MapUpgradeToggleList*> lists{upgrade.m_toggleList.get()};
  // An option without a list keeps its slot as null, so that list i + 1 belongs to option i.
  // ShowUpgradeOption counts on that shift.
  for (const auto& option : upgrade.m_options) lists.push_back(option ? option->m_toggleList.get() : nullptr);
  return lists;
}

// Objects with an animator come and go by that.
static void tellAnimator(const MapSceneObjectDefinition& definition, bool isWanted, bool isInHideList) {
  const SceneObject* object = CMSObjectMapper::GetObjectForCMSItem(definition);
  Animator* animator = object ? object->find<Animator>() : nullptr;
  if (!animator) return;
  // For a hide list the flag is turned round: Hide is set when the object should be gone, while
  // Appear and Unlocked are set when it should be there.
  if (isInHideList) return animator->setBool("Hide", !isWanted);
  animator->setBool("Appear", isWanted);
  animator->setBool("Unlocked", isWanted);
}

void ShowUpgradeOption(const MapUpgradeDefinition& upgrade, int32_t option, bool animate) {
  // What any option hides or shows, and whether the one that is wanted does.
  std::map<const MapSceneObjectDefinition*, bool> hidden, shown;
  // Options may share objects. Joined by OR, an object that options 0 and 1 both show is true for
  // option 1 whatever the order; switching list by list would let a later option turn it off
  // again.
  const auto add = [](auto& all, const auto& objects, bool isWanted) {
    for (MapObjectDefinition* row : ExtractValues(objects)) {
      if (const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(row)) all[object] |= isWanted;
    }
  };
  const auto* const map = Injection::Get<MapManager>();
  const std::vector<const MapUpgradeToggleList*> lists = toggleListsOf(upgrade);
  // For option 1, lists 0 and 2 are wanted. For -1 none is: the first fails its own test, and the
  // others never have index 0.
  for (size_t i = 0; i < lists.size(); ++i) {
    if (!lists[i]) continue;
    // The first list is that of the place itself.
    const bool isWanted = i == 0 ? option >= 0 : int32_t(i) == option + 1;
    add(hidden, lists[i]->m_hideObjectList, isWanted);
    add(shown, lists[i]->m_showObjectList, isWanted);
    for (MapSceneDefinition* row : ExtractValues(lists[i]->m_showList)) {
      MapScene* const scene = map && row ? map->sceneIndex().GetObject(*row) : nullptr;
      if (scene && scene->isShown() != isWanted) isWanted ? scene->Show() : scene->Hide();
    }
  }
  // An object that is in both maps gets its final state from the second loop, as in
  // ApplyToggleListObjects.
  for (const auto& [object, isHidden] : hidden) {
    CMSObjectMapper::SetObjectActive(*object, !isHidden, animate);
    if (animate) tellAnimator(*object, !isHidden, true);
  }
  for (const auto& [object, isShown] : shown) {
    CMSObjectMapper::SetObjectActive(*object, isShown, animate);
    if (animate) tellAnimator(*object, isShown, false);
  }
}

void CelebrateUpgradeOption(const MapUpgradeDefinition& upgrade, int32_t option) {
  const MapUpgradeOption* const look = upgrade.GetOptionAtIndex(option);
  // Just the option's own list counts here; what the place shows under every option isn't passed
  // on.
  if (!look || !look->m_toggleList) return;
  std::vector<std::string> objects;
  for (const auto& object : look->m_toggleList->m_showObjectList) objects.push_back(object.rowId());
  Injection::Need<MapPicture>().celebrate(objects);
}

void UnloadUnusedScenes(const MapUpgradeDefinition& upgrade) {
  auto& map = Injection::Need<MapManager>();
  for (const MapUpgradeToggleList* list : toggleListsOf(upgrade)) {
    if (!list) continue;
    for (MapSceneDefinition* row : ExtractValues(list->m_showList)) {
      MapScene* const scene = row ? map.sceneIndex().GetObject(*row) : nullptr;
      if (!scene) continue;
      // Being shown right now decides whether a scene stays, so the wanted option has to be on the
      // map before this is called.
      scene->isShown() ? scene->ClearReservedAll() : map.sceneIndex().RemoveScene(*row);
    }
  }
}

static void showScenes(const MapUpgradeDefinition& upgrade, const MapUpgradeToggleList* list) {
  if (!list) return;
  for (MapSceneDefinition* row : ExtractValues(list->m_showList)) {
    if (!row || row->m_isEmpty) continue;
    const auto [scene, isNew] = Injection::Need<MapManager>().sceneIndex().GetOrCreate(*row);
    // A scene already in the index keeps its state, shown or hidden, so a second call doesn't
    // disturb a preview.
    if (!isNew) continue;
    scene.SetMapUpgrade(upgrade);
    scene.Show();
  }
}

void ShowScenesOfMapUpgrades() {
  const auto* const manager = Injection::Get<MapUpgradeManager>();
  if (!manager) return;
  for (const MapUpgradeDefinition* upgrade : manager->GenerateActiveUpgradeList()) {
    showScenes(*upgrade, upgrade->m_toggleList.get());
    const MapUpgradeOption* option = upgrade->GetOptionAtIndex(CalcOptionIndexForUpgrade(*manager, *upgrade));
    if (option) showScenes(*upgrade, option->m_toggleList.get());
  }
}

void ApplyMapUpgrades() {
  const auto* const manager = Injection::Get<MapUpgradeManager>();
  if (!manager) return;
  for (const MapUpgradeDefinition* upgrade : manager->GenerateActiveUpgradeList()) {
    // The place's list goes first, so the option has the last word on an object that both name.
    // Between places, the later one in the active list wins.
    ApplyToggleListObjects(upgrade->m_toggleList.get());
    const int32_t option = CalcOptionIndexForUpgrade(*manager, *upgrade);
    // -1 has to be ruled out before the cast, which would turn it into a huge index.
    if (option >= 0 && upgrade->m_options[size_t(option)]) {
      ApplyToggleListObjects(upgrade->m_options[size_t(option)]->m_toggleList.get());
    }
  }
}

}  // namespace mirrowen
