#include "content/data/liveops/LiveOpEventComponents.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpCharacterTexts.h"
#include "content/data/story/RewardDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpDataComponentDefinition)

MIRROWEN_FIELDS(LiveOpStartingPhaseRewardComponent,
                FIELD(1, m_rewardDefinition),
                FIELD(2, m_rewardOnPhaseComplete))

MIRROWEN_FIELDS(LiveOpCompletedPhaseRewardComponent,
                FIELD(1, m_rewardDefinition))

MIRROWEN_FIELDS(UICharacterTextLiveOpComponent,
                FIELD(1, m_foreshadowingText),
                FIELD(2, m_launchText),
                FIELD(3, m_textOptions))

MIRROWEN_FIELDS(InfoPopupLiveopComponent,
                FIELD(2, m_skinnedInfoPopup))

}  // namespace mirrowen
