#pragma once

#include <unordered_map>
#include <vector>

#include "engine/Random.h"
#include "meta/characters/MapCharacter.h"
#include "meta/map/MapManager.h"

namespace mirrowen {

class CharacterIdleConfig;
class CustomerConfig;

// The people of one kind. Who takes a place tells the MapLocationModel, and so does who leaves it.
class MapCharacterIndex : public AbstractMapManagerIndex<MapCharacter, CharacterDefinition> {
 public:
  void ClearAllReservedCharacters();
  // While something covers the town nobody needs to move.
  void SetAnimationsActive(bool shouldBeActive);
  // Where they stand.
  std::vector<MapSceneObjectDefinition*> usedMarkers() const;

 protected:
  // True while nobody stands there but customers, who give way.
  static bool isFree(const MapSceneObjectDefinition& marker);
  static void take(const MapSceneObjectDefinition& marker);
  static void leave(MapCharacter& character);

  Random m_random = Random::unpredictable();
};

// Those of the story, wherever it puts them.
class MapManagerCharacterIndex final : public MapCharacterIndex {
 public:
  // Everybody whom the story wants now is there, and nobody else.
  void SetupUnlockedCharacters();
  void ActivateCharacter(MapCharacter& mapCharacter);
  void ActivateCharacter(MapCharacter& mapCharacter, const CharacterIdleConfig& config);
  void DeactivateCharacter(MapCharacter& mapCharacter);
  void UnloadCharacter(MapCharacter& mapCharacter);
  void UnloadUnusedCharacters();

  void HideAllCharacters(bool clearMarker);
  void RestoreAllCharacters();
  // At once, for a cutscene that gives them other poses.
  void SetAllCharactersToNeutral();

 private:
  bool CheckResponderConditions(const MapCharacter& mapCharacter) const;

  std::vector<Weak<MapCharacter>> m_charactersToUnload;
};

// Customers with a name.
class MapManagerCustomerIndex final : public MapCharacterIndex {
 public:
  // Others come, by chance, and those who came again stay.
  void RegenerateCustomers(const CustomerConfig* currentConfig);
  const std::vector<Weak<MapCharacter>>& GetActiveCustomers() const { return m_allActiveCustomers; }
  void HideAllCharacters(bool clearMarker);
  void RestoreAllCharacters();
  void PauseAllCharacters();
  void UnpauseAllCharacters();
  void DeactivateAll();
  void UnloadUnusedCharacters();

 private:
  void SetCustomerPosition(MapCharacter& mapCharacter);

  std::vector<Weak<MapCharacter>> m_charactersToUnload, m_allActiveCustomers;
};

// Those who take the customers' places in the area of an event at the end of the story.
class MapManagerCriticIndex final : public MapCharacterIndex {
 public:
  // They come to that area; without one they go.
  void RefreshValidCritics(const MapAreaDefinition* mapArea);
  void UnloadAllCritics();
  void HideAllCharacters(bool clearMarker);
};

// Those whom live events bring.
class MapManagerDynamicCharacterIndex final : public MapCharacterIndex {
 public:
  MapManagerDynamicCharacterIndex();

  void RefreshValidCharacters();
  // Reserved ones stay.
  void HideAllCharacters(bool clearMarker);
  void RestoreAll();
};

}  // namespace mirrowen
