/*
 * Translates between the stored progression record and the plain structs that callers use for
 * levels and story, and manages the words that players chose. Reads go through saved() and writes
 * through edit(). Getters and setters come in pairs that must mirror each other.
 */
#include "save/player/ProgressionModel.h"

#include <algorithm>

#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

// The record counts levels from 1, the struct from 0: a stored 5 is given out as 4, and the 0 of a
// new player as -1. SetPlayerLevelData adds the 1 again, so the two must change together.
ProgressionModelPlayerLevelData ProgressionModel::GetPlayerLevelData() const {
  return {saved().m_level_current - 1, saved().m_level_step, saved().m_disabledLevelResponderGuids};
}

void ProgressionModel::SetPlayerLevelData(ProgressionModelPlayerLevelData data) {
  edit().m_level_current = data.experienceCurrent + 1;
  edit().m_level_step = data.experienceStep;
  edit().m_disabledLevelResponderGuids = std::move(data.experienceDisabledResponders);
}

ProgressionModelStoryData ProgressionModel::GetStoryData() const {
  return {saved().m_story_current, saved().m_story_step, saved().m_disabledStoryResponderGuids};
}

void ProgressionModel::SetStoryData(ProgressionModelStoryData data) {
  edit().m_story_current = std::move(data.storyCurrent);
  edit().m_story_step = data.storyStep;
  edit().m_disabledStoryResponderGuids = std::move(data.storyDisabledResponders);
}

void ProgressionModel::SetStringReplacement(const std::string& key, const std::string& replacement) {
  auto& records = edit().m_stringReplacements;
  const auto known = std::ranges::find(records, key, [](const auto& record) { return record->m_key; });
  const auto record = make<StringReplacement>();
  record->m_key = key;
  record->m_replacement = replacement;
  // The cast to void gives both branches the same type, since push_back returns nothing. A known
  // key has its record swapped in place, so its position in the list stays.
  known == records.end() ? records.push_back(record) : void(*known = record);
}

std::string ProgressionModel::GetStringReplacement(const std::string& key) const {
  for (const Ref<StringReplacement>& record : saved().m_stringReplacements) {
    if (record->m_key == key) return record->m_replacement;
  }
  return {};
}

std::string ProgressionModel::ApplyStringReplacements(std::string text) const {
  for (const Ref<StringReplacement>& record : saved().m_stringReplacements) {
    // Players name their town as they like; the tags of a text are not theirs to write.
    std::string shown = record->m_replacement;
    // Done on a copy, so the saved words stay as typed: "<b>Rex" is shown as "‹b>Rex".
    MoravelStringUtil::ReplaceAll(shown, "<", "‹");
    MoravelStringUtil::ReplaceAll(text, "[" + record->m_key + "]", shown);
  }
  return text;
}

}  // namespace mirrowen
