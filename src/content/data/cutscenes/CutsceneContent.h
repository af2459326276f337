#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneCommandConfig;
class CutsceneTemplateCommand;
class CutsceneTemplateDefinition;
class CutsceneTemplateStep;

// DRAFT
class PlayableAnimationDefinition : public VeskTableItem {
  MIRROWEN_RECORD(PlayableAnimationDefinition, VeskTableItem)
};

class CutsceneDefinition : public PlayableAnimationDefinition {
 public:
  VeskItemReference<CutsceneTemplateDefinition> m_template;
  std::vector<Ref<CutsceneCommandConfig>> m_configs;
  float m_bubblePosition = 0;
  MIRROWEN_RECORD(CutsceneDefinition, PlayableAnimationDefinition)
};

class CutsceneTemplateDefinition : public VeskTableItem {
 public:
  std::vector<Ref<CutsceneTemplateStep>> m_steps;
  int32_t m_nextCommandId = 0;
  MIRROWEN_RECORD(CutsceneTemplateDefinition, VeskTableItem)
};

class CutsceneTemplateStep : public VeskItem {
 public:
  float m_time = 0;
  std::vector<Ref<CutsceneTemplateCommand>> m_commands;
  std::string m_label;
  bool m_interuptSkip = false;
  MIRROWEN_RECORD(CutsceneTemplateStep, VeskItem)
};

class CutsceneTemplateCommand : public VeskItem {
 public:
  int32_t m_commandId = 0;
  MIRROWEN_RECORD(CutsceneTemplateCommand, VeskItem)
};

class CutsceneCommandConfig : public VeskItem {
 public:
  int32_t m_templateCommandId = 0;
  MIRROWEN_RECORD(CutsceneCommandConfig, VeskItem)
};

extern const IVeskUnion CutsceneTemplateCommandInheritance;

extern const IVeskUnion PlayableAnimationDefinitionInheritance;

extern const IVeskUnion CutsceneCommandConfigInheritance;

}  // namespace mirrowen
