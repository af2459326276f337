/*
 * Keeps track of whether the settings button is due a badge and tells listeners when that changes.
 * Initialize hooks EvaluateConditions to the linkage feature and to unread support messages, then
 * runs it once for the state at start. Either source may be absent, and the other still works
 * alone.
 */
#include "meta/SettingsManager.h"

#include "foundation/Injection.h"
#include "save/IdentityLinkageModel.h"
#include "save/player/PlayerModel.h"
#include "services/IPlayerSupportService.h"
#include "services/IServiceManager.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static GameFeature* linkageFeature() {
  return FeatureModel::GetFeature(GameFeature::Settings_IndicateLinkage);
}

void SettingsManager::Initialize() {
  if (GameFeature* feature = linkageFeature()) {
    feature->onActiveChanged.add(*this, [this](GameFeature&) { EvaluateConditions(); });
  }
  if (auto* support = IServiceManager::Find<IPlayerSupportService>())
    support->onUnreadMessages.add(*this, [this] { EvaluateConditions(); });
  EvaluateConditions();
}

bool SettingsManager::ShouldIndicateCustomerSupportStateChange() const {
  const auto* support = IServiceManager::Find<IPlayerSupportService>();
  return support && support->unreadMessages() > 0;
}

bool SettingsManager::ShouldIndicateIdentityLinkage() const {
  const PlayerModel& player = Injection::Need<PlayerModel>();
  const IdentityLinkageModel& linkage = Injection::Need<IdentityLinkageModel>();
  if (player.behaviour.properties().m_seenIdentityLinkageNotification) return false;
  if (linkage.state > IdentityLinkageState::IdentityNotLinked) return false;
  return FeatureModel::IsFeatureActive(GameFeature::Settings_IndicateLinkage);
}

void SettingsManager::EvaluateConditions() {
  const bool shouldShow = ShouldShowNotificationBadge();
  // std::exchange stores the new answer and hands back the old one, so the event is raised on
  // changes only: with false remembered, two true results in a row raise it once.
  if (shouldShow != std::exchange(m_previousShouldShowBadge, shouldShow)) onBreadcrumbCheckUpdate.raise();
}

}  // namespace mirrowen
