#pragma once

#include <cstdint>
#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

enum class CollectionTutorialFindRequirement : int32_t;

// What lessons about cards point at, and what they do. Each is about one card of the player's.
struct CardLessons {
  // The album shelf is open, and holds a card that the player has more than once.
  static bool CanShowSameCardTwice();
  // On the open shelf, the album with the card; in the open album, the card itself. Null while there is none.
  static SceneObject* FindAlbum(CollectionTutorialFindRequirement wanted);
  static SceneObject* FindCard(CollectionTutorialFindRequirement wanted);
  // A pack with all copies that are missing until the card turns gold. It waits to be opened.
  static void GivePrestigePack(const std::string& lesson);
};

}  // namespace mirrowen
