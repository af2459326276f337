/*
 * Declares responders with a start and an end location, and idle places for characters with a list
 * of poses.
 */
#pragma once

#include "content/data/story/ProgressionStep.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class MapObjectDefinition;

class CharacterIdlePose;
class ProgressionResponderLocation;

class ProgressionResponderDefinition : public VeskTableItem {
 public:
  int32_t m_priority = 0;
  Ref<ProgressionResponderLocation> m_startLocation;
  Ref<ProgressionResponderLocation> m_endLocation;
  MIRROWEN_RECORD(ProgressionResponderDefinition, VeskTableItem)
};

class ProgressionResponderLocation : public VeskItem {
 public:
  // The way to the node, one entry per level; m_path has the same in words.
  std::vector<int32_t> m_index;
  std::vector<std::string> m_path;
  // The empty braces give 0, which is ProgressionStep::None.
  ProgressionStep m_step = {};
  MIRROWEN_RECORD(ProgressionResponderLocation, VeskItem)
};

class CharacterIdleConfig : public VeskItem {
 public:
  VeskItemReference<MapObjectDefinition> m_position;
  int32_t m_direction = 0;
  std::vector<Ref<CharacterIdlePose>> m_poseList;
  Vector3 m_rawPosition;  // DRAFT absent: (0, 0, 0)
  // Picks m_rawPosition in place of the m_position marker; false by default, so the marker counts.
  bool m_useRawPosition = false;
  MIRROWEN_RECORD(CharacterIdleConfig, VeskItem)
};

class CharacterIdlePose : public VeskItem {
 public:
  std::string m_pose;
  MIRROWEN_RECORD(CharacterIdlePose, VeskItem)
};

extern const IVeskUnion ProgressionResponderDefinitionInheritance;

}  // namespace mirrowen
