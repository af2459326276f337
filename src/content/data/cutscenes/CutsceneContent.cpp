#include "content/data/cutscenes/CutsceneContent.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(PlayableAnimationDefinition)

MIRROWEN_FIELDS(CutsceneDefinition,
                FIELD(1, m_template),
                FIELD(2, m_configs).of(CutsceneCommandConfigInheritance),
                FIELD(4, m_bubblePosition))

MIRROWEN_FIELDS(CutsceneTemplateDefinition,
                FIELD(1, m_steps),
                FIELD(2, m_nextCommandId))

MIRROWEN_FIELDS(CutsceneTemplateStep,
                FIELD(0, m_time),
                FIELD(1, m_commands).of(CutsceneTemplateCommandInheritance),
                FIELD(3, m_label),
                FIELD(4, m_interuptSkip))

MIRROWEN_FIELDS(CutsceneTemplateCommand,
                FIELD(0, m_commandId))

MIRROWEN_FIELDS(CutsceneCommandConfig,
                FIELD(0, m_templateCommandId))

MIRROWEN_UNION(CutsceneTemplateCommandInheritance)  // DRAFT

MIRROWEN_UNION(PlayableAnimationDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(CutsceneCommandConfigInheritance)  // DRAFT

}  // namespace mirrowen
