/*
 * Numbers the fields of the season pass records, down from the feature to the popup text. Each
 * record counts for itself: the popup entry starts at 0, while its popup data and the feature
 * start at 1.
 */
#include "content/data/liveops/SeasonPassDefinitions.h"

#include "content/data/conditions/VariableModifiers.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/StoreOfferId.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SeasonPassGoalConfirmationPopupData, FIELD(1, m_description), FIELD(2, m_chathead))

MIRROWEN_FIELDS(SeasonPassGoalPopupDefinition, FIELD(0, m_key), FIELD(1, m_popupData))

MIRROWEN_FIELDS(SeasonPassLiveOpFeatureDefinition,
                FIELD(1, m_popupDefinitions),
                FIELD(2, m_seasonPassModifiers),
                FIELD(3, m_seasonPass),
                FIELD(4, m_seasonPassPlus),
                FIELD(5, m_seasonPassUpsell))

}  // namespace mirrowen
