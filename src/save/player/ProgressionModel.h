#pragma once

#include "content/data/story/ProgressionDefinitions.h"
#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/ProgressionSaveRecords.h"

namespace mirrowen {

struct ProgressionModelPlayerLevelData {
  int32_t experienceCurrent = 0;  // the index of the level, from 0; -1 for a new player
  ProgressionStep experienceStep = {};
  std::vector<Guid> experienceDisabledResponders;
};

struct ProgressionModelStoryData {
  std::string storyCurrent;  // the address of a node: "3.Intro", "3.2"; empty for a new player
  ProgressionStep storyStep = {};
  std::vector<Guid> storyDisabledResponders;
};

// How far the player has come in the story and in levels, as the ProgressionManager writes it down, and the
// words that players have chosen themselves, such as the dog's name.
class ProgressionModel final : public KeptSubModel<&PlayerModelDto::m_progression> {
 public:
  // From 1; 0 for a new player.
  int32_t CurrentPlayerLevel() const { return saved().m_level_current; }
  ProgressionModelPlayerLevelData GetPlayerLevelData() const;
  void SetPlayerLevelData(ProgressionModelPlayerLevelData data);
  ProgressionModelStoryData GetStoryData() const;
  void SetStoryData(ProgressionModelStoryData data);

  void SetStringReplacement(const std::string& key, const std::string& replacement);
  // Empty where there is none.
  std::string GetStringReplacement(const std::string& key) const;
  // Puts the player's words where their keys stand in brackets: "[DOGNAME]".
  std::string ApplyStringReplacements(std::string text) const;
};

}  // namespace mirrowen
