#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class CutsceneCommandConfig;
class CutsceneTemplateCommand;
class IVeskUnion;
class MapSceneObjectDefinition;

// Something that plays on the map when a feature asks for it.
class PlayableAnimationDefinition : public VeskTableItem {
  MIRROWEN_RECORD(PlayableAnimationDefinition, VeskTableItem)
};

// Plays the timeline of an object on the map.
class TimelineAnimationDefinition : public PlayableAnimationDefinition {
 public:
  VeskItemReference<MapSceneObjectDefinition> m_timelineObject;
  MIRROWEN_RECORD(TimelineAnimationDefinition, PlayableAnimationDefinition)
};

// One thing that happens in a step of a cutscene. What it happens to, a cutscene says in a config that names
// the command by its id.
class CutsceneTemplateCommand : public VeskItem {
 public:
  int32_t m_commandId = 0;

  // The class of config that the command takes, or null when it takes none.
  const RecordType* GetConfigClass() const;
  // Without its config the command has nothing to do.
  bool IsConfigRequired() const;
  MIRROWEN_RECORD(CutsceneTemplateCommand, VeskItem)
};

class CutsceneCommandConfig : public VeskItem {
 public:
  int32_t m_templateCommandId = 0;

  // Names a config whose command is gone, for the content tools.
  std::string GetOrphanText() const;
  MIRROWEN_RECORD(CutsceneCommandConfig, VeskItem)
};

class CutsceneTemplateStep : public VeskItem {
 public:
  std::string m_label;
  float m_time = 0;                                      // in seconds, the least that the step takes
  bool m_interuptSkip = false;                           // a skip goes on from here, not to the end
  std::vector<Ref<CutsceneTemplateCommand>> m_commands;  // start together
  MIRROWEN_RECORD(CutsceneTemplateStep, VeskItem)
};

// The choreography of cutscenes: what happens in which order, without saying who takes part.
class CutsceneTemplateDefinition : public VeskTableItem {
 public:
  std::vector<Ref<CutsceneTemplateStep>> m_steps;
  int32_t m_nextCommandId = 0;  // for the content tools
  MIRROWEN_RECORD(CutsceneTemplateDefinition, VeskTableItem)
};

class CutsceneDefinition : public PlayableAnimationDefinition {
 public:
  VeskItemReference<CutsceneTemplateDefinition> m_template;
  std::vector<Ref<CutsceneCommandConfig>> m_configs;
  Vector3 m_bubblePosition;  // where the map announces the cutscene while it is a reward to be claimed

  // The config for a command of the template, or null. Where several commands have one id, the last one gets
  // the config; of several configs for one command, the last one counts.
  CutsceneCommandConfig* GetConfig(const CutsceneTemplateCommand& command) const;
  MIRROWEN_RECORD(CutsceneDefinition, PlayableAnimationDefinition)
};

extern const IVeskUnion PlayableAnimationDefinitionInheritance;

extern const IVeskUnion CutsceneTemplateCommandInheritance;

extern const IVeskUnion CutsceneCommandConfigInheritance;

}  // namespace mirrowen
