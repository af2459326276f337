#include "content/data/cutscenes/ChatContent.h"

#include "content/framework/Fields.h"
#include "content/data/map/CharacterDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(ChatNode)

MIRROWEN_FIELDS(ChatConfig,
                FIELD(0, m_bubbleConfigs),
                FIELD(1, m_nodeContainer))

MIRROWEN_FIELDS(ChatBubbleConfig,
                FIELD(0, m_bubbleStyle),
                FIELD(1, m_leftTemplate),
                FIELD(2, m_rightTemplate))

MIRROWEN_FIELDS(ChatDefinition,
                FIELD(1, m_nodes),
                FIELD(3, m_orphanNodes),
                FIELD(5, m_characterConfigurations))

MIRROWEN_FIELDS(ChatCharacterConfiguration,
                FIELD(0, m_character),
                FIELD(1, m_side))

MIRROWEN_FIELDS(ChatNodeText,
                FIELD(1, m_character),
                FIELD(3, m_bubbleStyle),
                FIELD(5, m_emotionString),
                FIELD(6, m_text))

MIRROWEN_FIELDS(ChatNodeTemplate,
                FIELD(1, m_template),
                FIELD(2, m_text),
                FIELD(3, m_acknowledgeAsOptional))

MIRROWEN_FIELDS(ChatNodeInput,
                FIELD(1, m_key),
                FIELD(2, m_template),
                FIELD(3, m_prompt),
                FIELD(4, m_characterSet),
                FIELD(5, m_minCharacters),
                FIELD(6, m_maxCharacters),
                FIELD(7, m_text))

MIRROWEN_UNION(ChatNodeInheritance)  // DRAFT

}  // namespace mirrowen
