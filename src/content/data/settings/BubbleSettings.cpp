/*
 * Binds the bubble records to their field numbers and defines the union of bubble kinds, whose
 * single entry is BubbleDefinition itself under 0. A number belongs to its member and not to its
 * place in the list: 8 stands between 2 and 4.
 */
#include "content/data/settings/BubbleSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(BubbleDefinition, FIELD(1, m_prefab))

MIRROWEN_FIELDS(BubbleSettings,
                FIELD(0, m_defaultBubble),
                FIELD(1, m_storyBubble),
                FIELD(3, m_storyEpisodeBubble),
                FIELD(2, m_areaLockBubble),
                FIELD(8, m_pendingMetaItemBubble),
                FIELD(4, m_bounceSize),
                FIELD(5, m_bounceDuration),
                FIELD(6, m_bounceVibratio),
                FIELD(7, m_bounceElasticity))

MIRROWEN_UNION(BubbleDefinitionInheritance, {&BubbleDefinition::Record, 0})

}  // namespace mirrowen
