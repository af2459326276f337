#include "save/player/ProgressionModel.h"

#include <algorithm>

#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/ProgressionSaveRecords.h"

namespace mirrowen {

void ProgressionModel::SetPlayerLevelData(ProgressionModelPlayerLevelData data) {
  m_playerLevelData = std::move(data);
  RegisterChange();
}

void ProgressionModel::SetStoryData(ProgressionModelStoryData data) {
  m_storyData = std::move(data);
  RegisterChange();
}

void ProgressionModel::SetStringReplacement(const std::string& key, const std::string& replacement) {
  const Ref<StringReplacement> record = make<StringReplacement>();
  record->m_key = key;
  record->m_replacement = replacement;
  const auto known =
      std::ranges::find_if(m_stringReplacements, [&](const auto& r) { return r->m_key == key; });
  if (known != m_stringReplacements.end()) {
    *known = record;
  } else {
    m_stringReplacements.push_back(record);
  }
  RegisterChange();
}

std::string ProgressionModel::GetStringReplacement(const std::string& key) const {
  for (const Ref<StringReplacement>& record : m_stringReplacements) {
    if (record->m_key == key) return record->m_replacement;
  }
  return {};
}

static void replaceAll(std::string& text, const std::string& from, const std::string& to) {
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
    text.replace(at, from.size(), to);
}

std::string ProgressionModel::ApplyStringReplacements(std::string text) const {
  for (const Ref<StringReplacement>& record : m_stringReplacements) {
    // Players name their town as they like; the tags of a text are not theirs to write.
    std::string shown = record->m_replacement;
    replaceAll(shown, "<", "‹");
    replaceAll(text, "[" + record->m_key + "]", shown);
  }
  return text;
}

void ProgressionModel::Reset() {
  m_playerLevelData = {};
  m_storyData = {};
  m_stringReplacements.clear();
}

void ProgressionModel::SaveToDto(PlayerModelDto& dto) {
  const auto saved = dto.m_progression = make<ProgressionModelDto>();
  saved->m_level_current = CurrentPlayerLevel();
  saved->m_level_step = m_playerLevelData.experienceStep;
  saved->m_disabledLevelResponderGuids = m_playerLevelData.experienceDisabledResponders;
  saved->m_story_current = m_storyData.storyCurrent;
  saved->m_story_step = m_storyData.storyStep;
  saved->m_disabledStoryResponderGuids = m_storyData.storyDisabledResponders;
  saved->m_stringReplacements = m_stringReplacements;
}

void ProgressionModel::LoadFromDto(const PlayerModelDto& dto) {
  const Ref<ProgressionModelDto> saved = dto.m_progression ? dto.m_progression : make<ProgressionModelDto>();
  m_playerLevelData = {saved->m_level_current - 1, saved->m_level_step, saved->m_disabledLevelResponderGuids};
  m_storyData = {saved->m_story_current, saved->m_story_step, saved->m_disabledStoryResponderGuids};
  m_stringReplacements = saved->m_stringReplacements;
  std::erase(m_stringReplacements, nullptr);
}

}  // namespace mirrowen
