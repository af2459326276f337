/*
 * Binds the members of the good-cause rewards, and of the pieces that fill a tool kit page, to
 * field numbers. A page's piece list goes through the union at the end, which tells a text (1)
 * from an image (2).
 */
#include "content/data/rewards/GoodCauseRewards.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/settings/PlayerAvatars.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers count per class, not along the base chain: 1 is the icon here and the story text in a
// class derived from this one.
MIRROWEN_FIELDS(AbstractGoodCauseRewardItem, FIELD(1, m_rewardIcon))

MIRROWEN_FIELDS(RewardItemGoodCausePlayerStory,
                FIELD(1, m_storyText),
                FIELD(2, m_playerAvatarIcon),
                FIELD(3, m_playerName),
                FIELD(4, m_playerCountry),
                FIELD(5, m_trackingId))

MIRROWEN_FIELDS(RewardItemGoodCauseMarqueeStory, FIELD(1, m_cutscene))

MIRROWEN_FIELDS(RewardItemGoodCauseActionToolKitItem,
                FIELD(1, m_actionTitle),
                FIELD(2, m_actionContentItems).of(ActionToolKitPopupContentInheritance),
                FIELD(4, m_rewardThumbnail),
                FIELD(5, m_trackingId))

MIRROWEN_FIELDS(ActionToolKitPopupContent)

MIRROWEN_FIELDS(ActionToolKitPopupTextItem, FIELD(1, m_text))

MIRROWEN_FIELDS(ActionToolKitPopupImageItem, FIELD(1, m_image))

MIRROWEN_UNION(ActionToolKitPopupContentInheritance,
               {&ActionToolKitPopupContent::Record, 0},
               {&ActionToolKitPopupTextItem::Record, 1},
               {&ActionToolKitPopupImageItem::Record, 2})

}  // namespace mirrowen
