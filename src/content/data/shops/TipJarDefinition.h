#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStorePresentationRuleDefinition;
class AbstractStoreProductDefinition;
class DeeplinkDefinition;
class EntrypointDefinition;
class FeaturePackageDefinition;
class IdentifiedVariableModifiersList;
class RewardModifierDefinition;
class TutorialDefinition;

// A mark on the progress bar of the jar.
class TipJarMilestones : public VeskItem {
 public:
  float m_percentage = 0;  // from 0 to 1, which is the final one
  bool m_showWhenReached = false;
  MIRROWEN_RECORD(TipJarMilestones, VeskItem)
};

// The tip jar fills up while the player completes orders, waits full for a while to be bought, and hibernates
// when nobody does.
class TipJarDefinition : public VeskTableItem, public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  Ref<VeskAssetReferenceWrapper> m_tipJarPopup;
  Ref<VeskAssetReferenceWrapper> m_tipJarUnlockedPopup;
  VeskItemReference<EntrypointDefinition> m_tipJarEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_tipJarDeeplink;
  VeskItemReference<TutorialDefinition> m_tipJarIntroduction;
  Ref<VeskAssetReferenceWrapper> m_tipJarCoreNotificationAsset;
  std::vector<Ref<IdentifiedVariableModifiersList>> m_maxVariableModifiers;
  int32_t m_minGemsToBuy = 0;
  TimeSpan m_cooldownDuration;
  TimeSpan m_timeAtMaxFill;
  TimeSpan m_maxHibernationDuration;
  VeskItemReference<AbstractStoreProductDefinition> m_storeProductDefinition;
  VeskItemReference<AbstractStorePresentationRuleDefinition> m_storePresentationRule;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  float m_feedbackShowTime = 0;
  std::vector<Ref<TipJarMilestones>> m_tipJarMilestones;
  std::vector<float> m_tipJarAnnouncementPercentages;
  MIRROWEN_RECORD(TipJarDefinition, VeskTableItem)
};

class TipJarConfig : public VeskItem {
 public:
  VeskItemReference<TipJarDefinition> m_activeTipJar;
  MIRROWEN_RECORD(TipJarConfig, VeskItem)
};

}  // namespace mirrowen
