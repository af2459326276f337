/*
 * Declares the tip jar's data as records without methods of their own. The config points to the
 * active jar by reference, and the jar holds a list of milestone records. Popups, entrypoint,
 * deeplink, minimum of gems, cooldown and feedback time exist on both the jar and the milestone,
 * and nothing in these records says which of the two takes precedence.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStorePresentationRuleDefinition;
class AbstractStoreProductDefinition;
class BankProductAssetDetailDefinition;
class DeeplinkDefinition;
class EntrypointDefinition;
class FeaturePackageDefinition;
class IdentifiedVariableModifiersList;
class RewardModifierDefinition;
class TutorialDefinition;

class TipJarDefinition;
// Declared ahead because the jar lists milestones before their class is defined.
class TipJarMilestones;

class TipJarDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_tipJarPopup;
  Ref<VeskAssetReferenceWrapper> m_tipJarUnlockedPopup;
  VeskItemReference<EntrypointDefinition> m_tipJarEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_tipJarDeeplink;
  int32_t m_minGemsToBuy = 0;
  TimeSpan m_cooldownDuration;
  VeskItemReference<AbstractStorePresentationRuleDefinition> m_storePresentationRule;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  float m_feedbackShowTime = 0;
  // Holds milestone records here, whereas the field of the same name inside TipJarMilestones holds
  // plain numbers.
  std::vector<Ref<TipJarMilestones>> m_tipJarMilestones;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_maxVariableModifiers;
  VeskItemReference<TutorialDefinition> m_tipJarIntroduction;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  TimeSpan m_timeAtMaxFill;
  TimeSpan m_maxHibernationDuration;
  std::vector<float> m_tipJarAnnouncementPercentages;
  Ref<VeskAssetReferenceWrapper> m_tipJarCoreNotificationAsset;
  VeskItemReference<AbstractStoreProductDefinition> m_storeProductDefinition;
  MIRROWEN_RECORD(TipJarDefinition, VeskTableItem)
};

class TipJarConfig : public VeskItem {
 public:
  // A reference to the jar, not a Ref to a record held by the config.
  VeskItemReference<TipJarDefinition> m_activeTipJar;
  MIRROWEN_RECORD(TipJarConfig, VeskItem)
};

class TipJarMilestones : public VeskItem {
 public:
  float m_percentage = 0;
  bool m_showWhenReached = false;
  Ref<VeskAssetReferenceWrapper> m_tipJarPopup;
  Ref<VeskAssetReferenceWrapper> m_tipJarUnlockedPopup;
  VeskItemReference<EntrypointDefinition> m_tipJarEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_tipJarDeeplink;
  int32_t m_minGemsToBuy = 0;
  TimeSpan m_cooldownDuration;
  VeskItemReference<BankProductAssetDetailDefinition> m_dynamicProductDetails;
  // A single modifier, where the jar takes a list of them.
  VeskItemReference<RewardModifierDefinition> m_rewardModifier;
  float m_feedbackShowTime = 0;
  // Floats, not nested milestone records, so milestones do not contain further milestones.
  std::vector<float> m_tipJarMilestones;
  MIRROWEN_RECORD(TipJarMilestones, VeskItem)
};

}  // namespace mirrowen
