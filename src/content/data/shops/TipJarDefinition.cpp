/*
 * Numbers the fields of the tip jar, its config and its milestones, and turns the jar's package
 * references into the pointers that the package interface asks for.
 */
#include "content/data/shops/TipJarDefinition.h"

#include "content/data/conditions/VariableModifiers.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The lines follow the order of the members in the class, not the numbers:
// m_requiredFeaturePackages comes first with 13, and m_tipJarPopup follows with 1. Each number
// from 1 to 18 is used once, so a new field needs one outside that range.
MIRROWEN_FIELDS(TipJarDefinition,
                FIELD(13, m_requiredFeaturePackages),
                FIELD(1, m_tipJarPopup),
                FIELD(2, m_tipJarUnlockedPopup),
                FIELD(3, m_tipJarEntrypoint),
                FIELD(4, m_tipJarDeeplink),
                FIELD(12, m_tipJarIntroduction),
                FIELD(17, m_tipJarCoreNotificationAsset),
                FIELD(11, m_maxVariableModifiers),
                FIELD(5, m_minGemsToBuy),
                FIELD(6, m_cooldownDuration),
                FIELD(14, m_timeAtMaxFill),
                FIELD(15, m_maxHibernationDuration),
                FIELD(18, m_storeProductDefinition),
                FIELD(7, m_storePresentationRule),
                FIELD(8, m_rewardModifiers),
                FIELD(9, m_feedbackShowTime),
                FIELD(10, m_tipJarMilestones),
                FIELD(16, m_tipJarAnnouncementPercentages))

MIRROWEN_FIELDS(TipJarConfig, FIELD(0, m_activeTipJar))

MIRROWEN_FIELDS(TipJarMilestones, FIELD(0, m_percentage), FIELD(1, m_showWhenReached))

std::vector<FeaturePackageDefinition*> TipJarDefinition::GetRequiredFeaturePackages() const {
  // Returned by value, so a caller gets a vector of its own and can change it without touching the
  // reference list in the definition.
  return ExtractValues(m_requiredFeaturePackages);
}

}  // namespace mirrowen
