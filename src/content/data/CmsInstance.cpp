#include "content/data/CmsInstance.h"

#include "content/data/ads/AdsDatabase.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/localisation/LocalisationDatabase.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/SkinDatabase.h"
#include "content/data/shared/SocialDatabase.h"
#include "content/data/store/MonetisationDatabase.h"

namespace mirrowen {

CmsInstance::CmsInstance()
    : m_databases{make<SettingsDatabase>("settings"),
                  make<GameplayDatabase>("gameplay"),
                  make<CurrencyDatabase>("currency"),
                  make<MapDatabase>("map"),
                  make<ContentDatabase>("content"),
                  make<ProgressionDatabase>("progression"),
                  make<SkinDatabase>("skins"),
                  make<MonetisationDatabase>("monetisation"),
                  make<LiveOpsDatabase>("liveOps"),
                  make<DailyScheduleDatabase>("dailySchedule"),
                  make<AdsDatabase>("ads"),
                  make<QuestDatabase>("quests"),
                  make<CollectionDatabase>("collection"),
                  make<LocalisationDatabase>("localisation"),
                  make<PackageDatabase>("packages"),
                  make<SocialDatabase>("social")} {}

VeskDatabase* CmsInstance::GetDatabase(std::string_view id) const {
  for (const Ref<VeskDatabase>& database : m_databases) {
    if (database->id() == id) return database.get();
  }
  return nullptr;
}

}  // namespace mirrowen
