#pragma once

#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameEntityDefinition;
class GameEntityDto;
class GameEntityIdentifierDto;
class LevelLayoutItem;
class MergePath;

// Between board items in content and their saved form. A saved item is named by its merge path and level, so
// that a path can get other items, or else by its own id.
class GameEntityDtoUtil {
 public:
  static Ref<GameEntityDto> CreateGameEntityDto(const GameEntityDefinition& definition);
  static Ref<GameEntityDto> CreateGameEntityDto(const std::string& definitionId);
  // Null, with an error in the log, when the layout item names nothing that can be saved.
  static Ref<GameEntityDto> CreateGameEntityDto(const LevelLayoutItem& item);
  // A live item with all that is to be kept of it. Null for a placeholder; for an item that can't be saved,
  // with an error in the log.
  static Ref<GameEntityDto> CreateGameEntityDto(const GameEntity& item);

  // Null for what nothing names.
  static Ref<GameEntityIdentifierDto> GetIdentifierForEntity(const LevelLayoutItem& item);
  static Ref<GameEntityIdentifierDto> GetIdentifierForEntity(const GameEntity& item);
  static Ref<GameEntityIdentifierDto> GetIdentifierForEntityOnPath(const MergePath& path, int32_t level);

  // Null for an item that content no longer has, and for none.
  static GameEntityDefinition* FindGameEntityDefinition(const GameEntityDto* item);
};

}  // namespace mirrowen
