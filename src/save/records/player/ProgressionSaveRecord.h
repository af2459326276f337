/*
 * Holds a player's place on two parallel tracks, level and story, each with a current position, a
 * step within it and the guids of the responders disabled for it.
 */
#pragma once

#include "content/data/story/ProgressionDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class StringReplacement;

class ProgressionModelDto : public VeskItem {
 public:
  int32_t m_level_current = 0;
  ProgressionStep m_level_step = {};
  std::vector<Guid> m_disabledLevelResponderGuids;
  std::string m_story_current;
  ProgressionStep m_story_step = {};
  std::vector<Guid> m_disabledStoryResponderGuids;
  // StringReplacement is defined further down; the forward declaration above is enough for a list
  // of references.
  std::vector<Ref<StringReplacement>> m_stringReplacements;
  int32_t m_pendingMetaRewardDisplayLevel = 0;
  MIRROWEN_RECORD(ProgressionModelDto, VeskItem)
};

class StringReplacement : public VeskItem {
 public:
  std::string m_key;
  std::string m_replacement;
  MIRROWEN_RECORD(StringReplacement, VeskItem)
};

}  // namespace mirrowen
