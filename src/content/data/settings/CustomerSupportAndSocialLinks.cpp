/*
 * Binds the records for support contact, support pages and social links to their field numbers.
 * The classes have no other code.
 */
#include "content/data/settings/CustomerSupportAndSocialLinks.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/settings/SaveSystemSettings.h"

namespace mirrowen {

// Each record counts from 0 on its own, so the same number means different members in different
// records: 1 is the subject here and the support pages in PlayerSupportConfig.
MIRROWEN_FIELDS(CustomerSupportSettings,
                FIELD(0, m_customerSupportEmail),
                FIELD(1, m_emailSubject),
                FIELD(2, m_emailAccount),
                FIELD(3, m_emailPassword),
                FIELD(4, m_mainBoardWhenCSGiftedEntities))

MIRROWEN_FIELDS(PlayerSupportConfig,
                FIELD(0, m_forceUpdateSettings),
                FIELD(1, m_playerSupportUrls))

MIRROWEN_FIELDS(PlayerSupportUrls,
                FIELD(0, m_storeClosedAndroid),
                FIELD(1, m_storeClosedIOS))

MIRROWEN_FIELDS(SocialLinkSettings,
                FIELD(0, m_twitterLink),
                FIELD(1, m_instragramLink),
                FIELD(2, m_facebookLink),
                FIELD(3, m_tiktokLink),
                FIELD(4, m_redditLink))

}  // namespace mirrowen
