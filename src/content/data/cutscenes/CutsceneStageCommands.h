#pragma once

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/CharacterDefinitions.h"

namespace mirrowen {

class MapObjectDefinition;
class MapUpgradeDefinition;

// The commands that stage a cutscene: fades, the camera, and who stands where and how. Each comes with its
// config.

// Fades to black over the length of the step.
class CutsceneTemplateCommandFadeOut : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandFadeOut, CutsceneTemplateCommand)
};

class CutsceneCommandConfigFadeOut : public CutsceneCommandConfig {
 public:
  bool m_dayStart = false;  // black at once
  MIRROWEN_RECORD(CutsceneCommandConfigFadeOut, CutsceneCommandConfig)
};

// Fades back from black over the length of the step.
class CutsceneTemplateCommandFadeIn : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandFadeIn, CutsceneTemplateCommand)
};

// Does nothing.
class CutsceneTemplateCommandFadeClearTitle : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandFadeClearTitle, CutsceneTemplateCommand)
};

// Holds the step until all of the cutscene is loaded. A cutscene with this command begins before that.
class CutsceneTemplateCommandWaitForLoad : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandWaitForLoad, CutsceneTemplateCommand)
};

enum class CameraTarget : int32_t {
  Characters = 0,  // the middle of all that the cutscene has placed
  MapObject = 1,
  Upgrade = 2,
  Keep = 3,  // where it looks already
};

enum class CameraDistance : int32_t {
  CloseUp = 0,
  Near = 1,
  Medium = 2,
  Far = 3,
};

enum class CameraBlend : int32_t {
  EaseOut = 0,
  EaseInOut = 1,
  EaseIn = 2,
  Linear = 3,
  HardIn = 4,
  HardOut = 5,
};

// The move takes the length of the step.
class CutsceneTemplateCommandCameraMove : public CutsceneTemplateCommand {
 public:
  CameraTarget m_target = CameraTarget::Characters;
  CameraDistance m_distance = CameraDistance::CloseUp;
  CameraBlend m_blend = CameraBlend::EaseOut;
  MIRROWEN_RECORD(CutsceneTemplateCommandCameraMove, CutsceneTemplateCommand)
};

class CutsceneCommandConfigCameraPosition : public CutsceneCommandConfig {
 public:
  VeskItemReference<MapObjectDefinition> m_position;
  VeskItemReference<MapUpgradeDefinition> m_upgrade;  // none: the one that is being chosen in this cutscene
  std::vector<VeskItemReference<CharacterDefinition>> m_ignoreCharacters;
  MIRROWEN_RECORD(CutsceneCommandConfigCameraPosition, CutsceneCommandConfig)
};

// Shakes less and less until the time has passed.
class CutsceneTemplateCommandCameraShake : public CutsceneTemplateCommand {
 public:
  float m_time = 0;      // in seconds
  float m_strength = 0;  // in units of the world
  MIRROWEN_RECORD(CutsceneTemplateCommandCameraShake, CutsceneTemplateCommand)
};

// Puts all characters of the config in their places.
class CutsceneTemplateCommandCharacterPosition : public CutsceneTemplateCommand {
  MIRROWEN_RECORD(CutsceneTemplateCommandCharacterPosition, CutsceneTemplateCommand)
};

class CutsceneCommandCharacterPosition : public VeskItem {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  VeskItemReference<MapObjectDefinition> m_position;
  Vector3 m_rawPosition;
  bool m_useRawPosition = true;  // in place of the object's position
  MIRROWEN_RECORD(CutsceneCommandCharacterPosition, VeskItem)
};

class CutsceneCommandConfigPositionList : public CutsceneCommandConfig {
 public:
  std::vector<Ref<CutsceneCommandCharacterPosition>> m_positionList;
  MIRROWEN_RECORD(CutsceneCommandConfigPositionList, CutsceneCommandConfig)
};

class CutsceneTemplateCommandCharacterPose : public CutsceneTemplateCommand {
 public:
  bool m_noBlend = false;
  float m_configuredTime = 0;  // in seconds, the least that the command takes when it poses anyone
  MIRROWEN_RECORD(CutsceneTemplateCommandCharacterPose, CutsceneTemplateCommand)
};

class CutsceneCommandCharacterPose : public VeskItem, public ICharacterPoseSource {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  std::string m_pose;
  CharacterFacing m_facing = CharacterFacing::Left;
  float m_delayTime = 0;           // in seconds, from the start of the command
  bool m_delayAppearance = false;  // a hidden character stays hidden until then
  bool m_waitForIntro = false;     // the command lasts until the pose's intro has ended
  bool m_skipIntro = false;
  bool m_forceRestart = false;                   // also when the character is in that pose already
  bool m_forceHoldDirectionDuringDelay = false;  // turns only then

  CharacterDefinition* GetCharacterDefinition() const override { return m_character.value(); }
  MIRROWEN_RECORD(CutsceneCommandCharacterPose, VeskItem)
};

class CutsceneCommandConfigPoseList : public CutsceneCommandConfig {
 public:
  std::vector<Ref<CutsceneCommandCharacterPose>> m_poseList;
  MIRROWEN_RECORD(CutsceneCommandConfigPoseList, CutsceneCommandConfig)
};

}  // namespace mirrowen
