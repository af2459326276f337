#pragma once

#include <string>

namespace mirrowen {

class GameEntity;
class GameEntityDefinition;

// What the player reads about an item.
class ItemDescription {
 public:
  static std::string NameOf(const GameEntityDefinition& item);
  // How it is just now, what becomes of it, and what it is.
  static std::string TextOf(const GameEntity& item);
};

}  // namespace mirrowen
