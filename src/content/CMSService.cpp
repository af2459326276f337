/*
 * Keeps the one running content service and gives typed access to its databases. Initialize
 * creates it and thereby registers the databases, Load fills them in place, and Dispose ends it.
 * The CMS getters look their database up by id on each call and keep nothing, so they follow a
 * service that was disposed of or started anew. The databases belong to the service, so a pointer
 * from a getter should not be kept beyond Dispose.
 */
#include "content/CMSService.h"

#include <stdexcept>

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

static std::unique_ptr<CMSService> sharedService;

CMSService& CMSService::Initialize() {
  if (sharedService) throw std::logic_error("CMSService already initialized.");
  // The constructor is private, so make_unique can't reach it. While it runs sharedService is
  // still empty, so nothing it calls may rely on SharedInstance.
  sharedService.reset(new CMSService());
  return *sharedService;
}

// reset empties the pointer before it deletes the service, so code that runs during the
// destruction already finds none.
void CMSService::Dispose() { sharedService.reset(); }

CMSService* CMSService::SharedInstance() { return sharedService.get(); }

VeskCmsRegistry& CMSService::SharedRegistry() { return sharedService->registry(); }

CMSService::CMSService() {
  // Once is enough, as Load refills these same objects and doesn't replace them.
  for (const Ref<VeskDatabase>& database : m_instance.GetDatabaseList()) m_registry->AddDatabase(*database);
}

// The registry is disposed of while m_instance still holds the databases; the members only go
// after this body.
CMSService::~CMSService() { m_registry->Dispose(); }

bool CMSService::Load(const ICMSLoaderFileProvider& provider) {
  std::vector<VeskDatabase*> databases;
  for (const Ref<VeskDatabase>& database : m_instance.GetDatabaseList()) databases.push_back(database.get());
  return m_loader.Load(provider, databases);
}

template <class T>
static T* database(std::string_view id) {
  VeskDatabase* found = sharedService ? sharedService->registry().GetDatabase(id) : nullptr;
  // The class is checked before the cast, so a database of another class under this id gives null,
  // just like an unknown id or no service.
  return found && found->recordType().isA(T::Record) ? static_cast<T*>(found) : nullptr;
}

// An id paired with an unrelated class would still compile here and show only as null at run time.
SettingsDatabase* CMS::settings() { return database<SettingsDatabase>(DatabaseIds::settings); }
GameplayDatabase* CMS::gameplay() { return database<GameplayDatabase>(DatabaseIds::gameplay); }
CurrencyDatabase* CMS::currency() { return database<CurrencyDatabase>(DatabaseIds::currency); }
MapDatabase* CMS::map() { return database<MapDatabase>(DatabaseIds::map); }
ContentDatabase* CMS::content() { return database<ContentDatabase>(DatabaseIds::content); }
ProgressionDatabase* CMS::progression() { return database<ProgressionDatabase>(DatabaseIds::progression); }
SkinDatabase* CMS::skins() { return database<SkinDatabase>(DatabaseIds::skins); }
MonetisationDatabase* CMS::monetisation() {
  return database<MonetisationDatabase>(DatabaseIds::monetisation);
}
LiveOpsDatabase* CMS::liveOps() { return database<LiveOpsDatabase>(DatabaseIds::liveOps); }
DailyScheduleDatabase* CMS::dailySchedule() {
  return database<DailyScheduleDatabase>(DatabaseIds::dailySchedule);
}
AdsDatabase* CMS::ads() { return database<AdsDatabase>(DatabaseIds::ads); }
QuestDatabase* CMS::quests() { return database<QuestDatabase>(DatabaseIds::quests); }
CollectionDatabase* CMS::collection() { return database<CollectionDatabase>(DatabaseIds::collection); }
LocalisationDatabase* CMS::localisation() {
  return database<LocalisationDatabase>(DatabaseIds::localisation);
}
PackageDatabase* CMS::packages() { return database<PackageDatabase>(DatabaseIds::packages); }
SocialDatabase* CMS::social() { return database<SocialDatabase>(DatabaseIds::social); }

}  // namespace mirrowen
