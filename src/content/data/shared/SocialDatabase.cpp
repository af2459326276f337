/*
 * Numbers the fields of gift links and of the table that holds them.
 */
#include "content/data/shared/SocialDatabase.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers do not follow the order of the lines: m_baseDefinition comes first but has 5. Since
// 1 to 9 are all taken, a further field needs another number.
MIRROWEN_FIELDS(GiftLinkDefinition,
                FIELD(5, m_baseDefinition),
                FIELD(1, m_shareLink),
                FIELD(2, m_rewards),
                FIELD(3, m_activationLimit),
                FIELD(4, m_expiryDate),
                FIELD(6, m_rewardClaimedPopup),
                FIELD(7, m_rewardExpiredPopup),
                FIELD(8, m_rewardOutOfStockPopup),
                FIELD(9, m_rewardAlreadyClaimedPopup))

MIRROWEN_FIELDS(SocialDatabase, FIELD(1, m_giftLinks))

}  // namespace mirrowen
