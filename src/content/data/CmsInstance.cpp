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

namespace mirrowen {

// DRAFT: leaves out those that are still to become databases.
template <class T>
static void add(std::vector<Ref<VeskDatabase>>& databases, const char* id) {
  if constexpr (std::is_constructible_v<T, std::string>) databases.push_back(make<T>(id));
}

CmsInstance::CmsInstance() {
  add<SettingsDatabase>(m_databases, "settings");
  add<GameplayDatabase>(m_databases, "gameplay");
  add<CurrencyDatabase>(m_databases, "currency");
  add<MapDatabase>(m_databases, "map");
  add<ContentDatabase>(m_databases, "content");
  add<ProgressionDatabase>(m_databases, "progression");
  add<SkinDatabase>(m_databases, "skins");
  add<LiveOpsDatabase>(m_databases, "liveOps");
  add<DailyScheduleDatabase>(m_databases, "dailySchedule");
  add<AdsDatabase>(m_databases, "ads");
  add<QuestDatabase>(m_databases, "quests");
  add<CollectionDatabase>(m_databases, "collection");
  add<LocalisationDatabase>(m_databases, "localisation");
  add<PackageDatabase>(m_databases, "packages");
  add<SocialDatabase>(m_databases, "social");
}

VeskDatabase* CmsInstance::GetDatabase(std::string_view id) const {
  for (const Ref<VeskDatabase>& database : m_databases) {
    if (database->id() == id) return database.get();
  }
  return nullptr;
}

}  // namespace mirrowen
