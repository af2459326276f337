/*
 * Numbers the fields for customer support, social links, forced updates and the store pages.
 * PlayerSupportConfig joins the last two by holding one record of each, while the other two stand
 * apart from it.
 */
#include "content/data/settings/PlayerSupport.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The password is the one field marked secret(); keep the mark if the line moves. The member
// names, odd spellings included, must match those in the header.
MIRROWEN_FIELDS(CustomerSupportSettings,
                FIELD(0, m_customerSupportEmail),
                FIELD(1, m_emailSubject),
                FIELD(2, m_emailAccount),
                FIELD(3, m_emailPassword).secret(),
                FIELD(4, m_mainBoardWhenCSGiftedEntities))

MIRROWEN_FIELDS(SocialLinkSettings,
                FIELD(0, m_twitterLink),
                FIELD(1, m_instragramLink),
                FIELD(2, m_facebookLink),
                FIELD(3, m_tiktokLink),
                FIELD(4, m_redditLink))

MIRROWEN_FIELDS(ForceUpdateSettings,
                FIELD(0, m_playStoreLink),
                FIELD(1, m_appStoreLink),
                FIELD(2, m_promotedUpdateReminderInterval),
                FIELD(3, m_thoubleshootLink),
                FIELD(4, m_thoubleshootLinkConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(PlayerSupportUrls, FIELD(0, m_storeClosedAndroid), FIELD(1, m_storeClosedIOS))

MIRROWEN_FIELDS(PlayerSupportConfig, FIELD(0, m_forceUpdateSettings), FIELD(1, m_playerSupportUrls))

}  // namespace mirrowen
