#pragma once

#include "content/data/story/ProgressionDefinitions.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class StringReplacement;

// Player level and story position. Levels count from 1 here, from 0 in the model.
class ProgressionModelDto : public VeskItem {
 public:
  int32_t m_level_current = 0;
  ProgressionStep m_level_step = {};
  std::vector<Guid> m_disabledLevelResponderGuids;
  std::string m_story_current;
  ProgressionStep m_story_step = {};
  std::vector<Guid> m_disabledStoryResponderGuids;
  std::vector<Ref<StringReplacement>> m_stringReplacements;
  int32_t m_pendingMetaRewardDisplayLevel = 0;
  MIRROWEN_RECORD(ProgressionModelDto, VeskItem)
};

// Story texts hold the key in square brackets.
class StringReplacement : public VeskItem {
 public:
  std::string m_key;
  std::string m_replacement;
  MIRROWEN_RECORD(StringReplacement, VeskItem)
};

}  // namespace mirrowen
