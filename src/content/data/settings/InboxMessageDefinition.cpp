/*
 * Binds the content of an inbox message to its field numbers: texts, links, dates, gifts and the
 * conditions for who gets it. Gifts and conditions name a union, as their lists are typed with a
 * base class.
 */
#include "content/data/settings/InboxMessageDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/localisation/InPlaceLocalisableText.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/settings/InboxSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The sent date has number 7 but stands between 2 and 3, and 8, 10 and 12 are left out.
MIRROWEN_FIELDS(InboxMessageDefinition,
                FIELD(0, m_icon),
                FIELD(1, m_titleText),
                FIELD(2, m_sender),
                FIELD(7, m_sentDate),
                FIELD(3, m_headerImageUrl),
                FIELD(4, m_bodyText),
                FIELD(5, m_buttonLocString),
                FIELD(6, m_buttonActionUrl),
                FIELD(9, m_gifts).of(RewardItemInheritance),
                FIELD(11, m_targetingConditions).of(DataConditionInheritance),
                FIELD(13, m_maxReceptionDate))

}  // namespace mirrowen
