/*
 * Builds the list of content databases and finds one of them by its id. The constructor fills the
 * list once, giving each database an id from CMS::DatabaseIds, and GetDatabase searches that same
 * list. The importer of corrections gets its database by such an id and then asks it for a table.
 */
#include "content/data/CmsInstance.h"

#include "content/CMSService.h"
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

// A braced list is filled from left to right, so the order written here is the order that
// GetDatabaseList gives. A database that isn't named here can't be found by GetDatabase.
CmsInstance::CmsInstance()
    : m_databases{make<SettingsDatabase>(CMS::DatabaseIds::settings),
                  make<GameplayDatabase>(CMS::DatabaseIds::gameplay),
                  make<CurrencyDatabase>(CMS::DatabaseIds::currency),
                  make<MapDatabase>(CMS::DatabaseIds::map),
                  make<ContentDatabase>(CMS::DatabaseIds::content),
                  make<ProgressionDatabase>(CMS::DatabaseIds::progression),
                  make<SkinDatabase>(CMS::DatabaseIds::skins),
                  make<MonetisationDatabase>(CMS::DatabaseIds::monetisation),
                  make<LiveOpsDatabase>(CMS::DatabaseIds::liveOps),
                  make<DailyScheduleDatabase>(CMS::DatabaseIds::dailySchedule),
                  make<AdsDatabase>(CMS::DatabaseIds::ads),
                  make<QuestDatabase>(CMS::DatabaseIds::quests),
                  make<CollectionDatabase>(CMS::DatabaseIds::collection),
                  make<LocalisationDatabase>(CMS::DatabaseIds::localisation),
                  make<PackageDatabase>(CMS::DatabaseIds::packages),
                  make<SocialDatabase>(CMS::DatabaseIds::social)} {}

// The id must match exactly, and the first match wins. An unknown id gives null, which the caller
// has to check. The pointer is only lent: the Ref in m_databases keeps the database alive.
VeskDatabase* CmsInstance::GetDatabase(std::string_view id) const {
  for (const Ref<VeskDatabase>& database : m_databases) {
    if (database->id() == id) return database.get();
  }
  return nullptr;
}

}  // namespace mirrowen
