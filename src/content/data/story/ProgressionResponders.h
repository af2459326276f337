#pragma once

#include "content/data/map/CharacterDefinitions.h"
#include "content/data/story/ProgressionDefinitions.h"

namespace mirrowen {

class BubbleDefinition;
class CustomerConfig;
class CutsceneDefinition;
class FeatureDefinition;
class IVeskUnion;
class MapAreaDefinition;
class MapObjectDefinition;
class TutorialDefinition;

// A node of the progression and one of its steps.
class ProgressionResponderLocation : public VeskItem {
 public:
  // From the day that owns the responder, or from the root of the timeline for one that no day owns: which
  // child to take, level by level. An empty list leads nowhere.
  std::vector<int32_t> m_index;
  std::vector<std::string> m_path;  // the same for people to read
  ProgressionStep m_step = ProgressionStep::None;
  MIRROWEN_RECORD(ProgressionResponderLocation, VeskItem)
};

// Something that holds on a stretch of the story: from the moment one node has completed a step until another
// has completed one. Without an end it holds for good. Each class says what it is that holds.
class ProgressionResponderDefinition : public VeskTableItem, public IProgressionItemTemporaryGuid {
 public:
  int32_t m_priority = 0;  // higher ones first where one step starts or ends several
  Ref<ProgressionResponderLocation> m_startLocation;
  Ref<ProgressionResponderLocation> m_endLocation;

  // What the player's progress knows it by: responders that a day owns may have no guid in content.
  const Guid& responderGuid() const { return m_Guid.empty() ? temporaryGuid : m_Guid; }
  MIRROWEN_RECORD(ProgressionResponderDefinition, VeskTableItem)

 protected:
  ProgressionResponderDefinition() = default;
};

class AreaUnlockResponderDefinition : public ProgressionResponderDefinition {
 public:
  VeskItemReference<MapAreaDefinition> m_area;
  MIRROWEN_RECORD(AreaUnlockResponderDefinition, ProgressionResponderDefinition)
};

// A place for a character to stand, in one of the poses.
class CharacterIdleConfig : public VeskItem {
 public:
  VeskItemReference<MapObjectDefinition> m_position;  // a marker; taken only while nobody stands there
  CharacterFacing m_direction = CharacterFacing::Left;
  std::vector<Ref<CharacterIdlePose>> m_poseList;
  Vector3 m_rawPosition;
  bool m_useRawPosition = false;  // in place of the marker
  MIRROWEN_RECORD(CharacterIdleConfig, VeskItem)
};

// The character stands on the map, in one of the free places.
class CharacterPoseResponderDefinition : public ProgressionResponderDefinition, public ICharacterPoseSource {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  std::vector<Ref<CharacterIdleConfig>> m_configList;

  CharacterDefinition* GetCharacterDefinition() const override { return m_character.value(); }
  MIRROWEN_RECORD(CharacterPoseResponderDefinition, ProgressionResponderDefinition)
};

// The cutscene plays when the map opens.
class CutsceneResponderDefinition : public ProgressionResponderDefinition {
 public:
  VeskItemReference<CutsceneDefinition> m_cutscene;
  bool m_startLevel = false;  // the board follows at once: the screen stays faded and the HUD hidden
  MIRROWEN_RECORD(CutsceneResponderDefinition, ProgressionResponderDefinition)
};

// Has no effect.
class FeatureUnlockResponderDefinition : public ProgressionResponderDefinition {
 public:
  VeskItemReference<FeatureDefinition> m_featureDefinition;
  MIRROWEN_RECORD(FeatureUnlockResponderDefinition, ProgressionResponderDefinition)
};

// Has no effect.
class TutorialResponderDefinition : public ProgressionResponderDefinition {
 public:
  VeskItemReference<TutorialDefinition> m_tutorial;
  bool m_holdResponderQueue = false;
  bool m_recurring = false;
  MIRROWEN_RECORD(TutorialResponderDefinition, ProgressionResponderDefinition)
};

// The map's camera starts at the marker.
class CameraPositionResponderDefinition : public ProgressionResponderDefinition {
 public:
  float m_zoom = 0;
  VeskItemReference<MapObjectDefinition> m_marker;
  MIRROWEN_RECORD(CameraPositionResponderDefinition, ProgressionResponderDefinition)
};

class PopUpResponderDefinition : public ProgressionResponderDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  bool m_waitForClose = false;  // holds up what else the story does
  MIRROWEN_RECORD(PopUpResponderDefinition, ProgressionResponderDefinition)
};

// Has no effect.
class BoosterUnlockResponderDefinition : public ProgressionResponderDefinition {
  MIRROWEN_RECORD(BoosterUnlockResponderDefinition, ProgressionResponderDefinition)
};

// Has no effect.
class DropTableGroupResponderDefinition : public ProgressionResponderDefinition {
  MIRROWEN_RECORD(DropTableGroupResponderDefinition, ProgressionResponderDefinition)
};

// Who stays away from the town from now on, and how many come at most, in place of what holds usually.
class CustomerConfigResponderDefinition : public ProgressionResponderDefinition {
 public:
  Ref<CustomerConfig> m_customerConfig;
  MIRROWEN_RECORD(CustomerConfigResponderDefinition, ProgressionResponderDefinition)
};

// Has no effect.
class LiveOpEventResponderDefinition : public ProgressionResponderDefinition {
  MIRROWEN_RECORD(LiveOpEventResponderDefinition, ProgressionResponderDefinition)
};

// The bubble hangs over the object.
class BubbleResponderDefinition : public ProgressionResponderDefinition {
 public:
  VeskItemReference<BubbleDefinition> m_bubble;
  VeskItemReference<MapObjectDefinition> m_owner;
  MIRROWEN_RECORD(BubbleResponderDefinition, ProgressionResponderDefinition)
};

extern const IVeskUnion ProgressionResponderDefinitionInheritance;

}  // namespace mirrowen
