/*
 * Declares settings records and two databases that describe stored content, with no logic beyond
 * their construction. Each class lists its fields and names itself and its base in
 * MIRROWEN_RECORD. The notifications form a small hierarchy: title and text sit in the base, the
 * time relative to a start or end in the derived record. Both databases create their tables while
 * they are constructed, so a new one already has them, while the plain Ref member of
 * TipJarDatabase starts out unset.
 */
#pragma once

#include "content/data/settings/DeviceScreenDefinition.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskDatabase.h"
#include "engine/Time.h"

// Settings that nothing holds or reads any more. Their format stays a promise.

namespace mirrowen {

// These types are only named in references and lists here, so a declaration is enough for the
// header. Code that looks inside one must include its full definition.
class BankProductAssetDetailDefinition;
class DailyQuestChainDefinition;
class DailyQuestMilestoneDefinition;
class DailyScheduleDefinition;
class DeeplinkDefinition;
class EntrypointDefinition;
class NotificationDefinition;
class RewardModifierDefinition;
class TipJarConfig;

class MiniMetaModuleSettings : public VeskItem {
 public:
  // The plain numbers and flags in these records carry an initializer, since a bool or int32_t
  // without one could hold garbage until something fills it in.
  bool m_isActive = false;
  Ref<VeskAssetReferenceWrapper> m_metaControllerScene;
  Ref<VeskAssetReferenceWrapper> m_hudController;
  Ref<VeskAssetReferenceWrapper> m_tutorialDisplay;
  Ref<VeskAssetReferenceWrapper> m_settingsPopup;
  Ref<VeskAssetReferenceWrapper> m_outOfLevelsPopup;
  int32_t m_baseCoinsForLevelWin = 0;
  Ref<VeskAssetReferenceWrapper> m_miniMetaTitleScreenPopup;
  Ref<VeskAssetReferenceWrapper> m_miniMetaBackground;
  MIRROWEN_RECORD(MiniMetaModuleSettings, VeskItem)
};

class DailyQuestSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_dailyQuestPopup;
  VeskItemReference<DailyScheduleDefinition> m_refreshSchedule;
  std::vector<VeskItemReference<NotificationDefinition>> m_notifications;
  int32_t m_questsPerDayForStreak = 0;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_streakMilestones;
  std::vector<Ref<DailyQuestMilestoneDefinition>> m_infiniteMilestones;
  std::vector<VeskItemReference<DailyQuestChainDefinition>> m_dailyQuestChains;
  MIRROWEN_RECORD(DailyQuestSettings, VeskItem)
};

class ScreenBannerSettings : public VeskItem {
 public:
  LocString m_labelBoardFull;
  LocString m_labelRecharging;
  MIRROWEN_RECORD(ScreenBannerSettings, VeskItem)
};

enum class NotificationRelativePoint : int32_t {
  // The values are spelled out, so adding or sorting entries does not shift the number behind an
  // existing one.
  Start = 0,
  End = 1,
};

class AbstractNotification : public VeskItem {
 public:
  LocString m_notificationTitle;
  LocString m_notificationText;
  MIRROWEN_RECORD(AbstractNotification, VeskItem)
};

class TimeRelativeNotification : public AbstractNotification {
 public:
  NotificationRelativePoint m_relativePoint = NotificationRelativePoint::Start;
  TimeSpan m_relativeTime;
  MIRROWEN_RECORD(TimeRelativeNotification, AbstractNotification)
};

extern const IVeskUnion AbstractNotificationInheritance;

class ShellDataDatabase : public VeskDatabase {
 public:
  // The default id makes this the default constructor too, while explicit keeps a bare string from
  // turning into a database unnoticed.
  explicit ShellDataDatabase(std::string id = "ShellDataDatabase") : VeskDatabase(std::move(id)) {}

  // Runs after the VeskDatabase base is constructed, which addTable needs. The const fixes which
  // table this points to, not what the table contains.
  const Ref<VeskTable<DeviceScreenDefinition>> m_deviceScreenDefinitions =
      addTable<DeviceScreenDefinition>("deviceScreenDefinitions");
  MIRROWEN_RECORD(ShellDataDatabase, VeskDatabase)
};

class TipJarAssetDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_tipJarPopup;
  Ref<VeskAssetReferenceWrapper> m_tipJarUnlockedPopup;
  VeskItemReference<EntrypointDefinition> m_tipJarEntrypoint;
  VeskItemReference<DeeplinkDefinition> m_tipJarDeeplink;
  int32_t m_minGemsToBuy = 0;
  TimeSpan m_cooldownDuration;
  VeskItemReference<BankProductAssetDetailDefinition> m_dynamicProductDetails;
  VeskItemReference<RewardModifierDefinition> m_rewardModifier;
  float m_feedbackShowTime = 0;
  std::vector<float> m_tipJarMilestones;
  MIRROWEN_RECORD(TipJarAssetDefinition, VeskTableItem)
};

class TipJarDatabase : public VeskDatabase {
 public:
  explicit TipJarDatabase(std::string id = "TipJarDatabase") : VeskDatabase(std::move(id)) {}

  Ref<TipJarConfig> m_tipJarConfig;
  // As a member initializer this also serves a constructor added later, unless that constructor
  // initializes the member itself.
  const Ref<VeskTable<TipJarAssetDefinition>> m_tipJarAssetDefinitions =
      addTable<TipJarAssetDefinition>("tipJarAssetDefinitions");
  MIRROWEN_RECORD(TipJarDatabase, VeskDatabase)
};

}  // namespace mirrowen
