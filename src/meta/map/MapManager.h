#pragma once

#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Event.h"
#include "engine/SceneObject.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "meta/map/MapArea.h"
#include "meta/map/MapScene.h"
#include "meta/map/MapSection.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

// All things of one kind that are on the map, each found by the content that it was made for. Whoever asks
// for the same content gets the same thing.
template <class Item, class Row>
class AbstractMapManagerIndex : public Object {
 public:
  Item* GetObject(const Row& row) const {
    const auto item = m_objectsByDefinition.find(row.guid());
    return item == m_objectsByDefinition.end() ? nullptr : item->second.get();
  }
  // True when it had to be made.
  std::pair<Item&, bool> GetOrCreate(Row& row) {
    if (Item* known = GetObject(row)) return {*known, false};
    const Ref<Item> item = make<Item>(row);
    ProcessNewItem(*item);
    m_allObjects.push_back(item);
    m_objectsByDefinition.emplace(row.guid(), item);
    return {*item, true};
  }
  // In the order in which they were made; a copy, for they may change meanwhile.
  std::vector<Ref<Item>> GetAllObjects() const { return m_allObjects; }

 protected:
  virtual void ProcessNewItem(Item& /*item*/) {}
  void remove(const Row& row) {
    std::erase(m_allObjects, GetObject(row));
    m_objectsByDefinition.erase(row.guid());
  }

 private:
  std::vector<Ref<Item>> m_allObjects;
  std::unordered_map<Guid, Ref<Item>> m_objectsByDefinition;
};

class MapManagerSectionIndex final : public AbstractMapManagerIndex<MapSection, MapSectionDefinition> {};

class MapManagerSceneIndex final : public AbstractMapManagerIndex<MapScene, MapSceneDefinition> {
 public:
  Event<MapScene&> onMapSceneLoaded;
  void ClearAllReservedScenes();
  // Drops one that nobody needs any more; one that was never loaded stays.
  void RemoveScene(const MapSceneDefinition& definition);

 protected:
  void ProcessNewItem(MapScene& scene) override;

 private:
  // Those that are being dropped stay until they are.
  std::vector<Ref<MapScene>> m_leaving;
};

class CharacterDefinition;
class MapCharacter;
class MapManagerCharacterIndex;
class MapManagerCriticIndex;
class MapManagerCustomerIndex;
class MapManagerDynamicCharacterIndex;

// Areas that depend on conditions look at them again whenever the story or a live event moves on.
class MapManagerAreaIndex final : public AbstractMapManagerIndex<MapArea, MapAreaDefinition> {
 public:
  // Was opened, or is open from the start.
  Event<MapArea&> onMapAreaAvailable;
  void EvaluateConditions();

 protected:
  void ProcessNewItem(MapArea& area) override;
};

// The town: everything that is on the map, from one start of the meta game to the next.
class MapManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  MapManager();
  ~MapManager() override;

  void Initialize() override;
  void Destroy() override;

  Event<> onDestroy;
  bool isInitialized() const { return bool(m_characterIndex); }
  bool isDestroyed() const { return m_isDestroyed; }

  MapManagerSectionIndex& sectionIndex() const { return *m_sectionIndex; }
  MapManagerAreaIndex& areaIndex() const { return *m_areaIndex; }
  MapManagerSceneIndex& sceneIndex() const { return *m_sceneIndex; }
  // meta/characters/MapCharacterIndexes.h
  MapManagerCharacterIndex& characterIndex() const;
  MapManagerCustomerIndex& customerIndex() const;
  MapManagerCriticIndex& criticIndex() const;
  MapManagerDynamicCharacterIndex& dynamicCharacterIndex() const;
  // Whom a cutscene means: somebody brought by a live event, or else the one of the story.
  MapCharacter& GetMapCharacterForCutscene(CharacterDefinition& definition) const;
  // What the bodies of all people stand in.
  SceneObject* characterContainer();

 private:
  Ref<MapManagerSectionIndex> m_sectionIndex;
  Ref<MapManagerAreaIndex> m_areaIndex;
  Ref<MapManagerSceneIndex> m_sceneIndex;
  Ref<MapManagerCharacterIndex> m_characterIndex;
  Ref<MapManagerCustomerIndex> m_customerIndex;
  Ref<MapManagerCriticIndex> m_criticIndex;
  Ref<MapManagerDynamicCharacterIndex> m_dynamicCharacterIndex;
  Weak<SceneObject> m_characterContainer;
  bool m_isDestroyed = false;
};

}  // namespace mirrowen
