#pragma once

#include <memory>

#include "content/CMSLoader.h"
#include "content/data/CmsInstance.h"
#include "content/framework/VeskCmsRegistry.h"

namespace mirrowen {

class AdsDatabase;
class CollectionDatabase;
class ContentDatabase;
class CurrencyDatabase;
class DailyScheduleDatabase;
class GameplayDatabase;
class LiveOpsDatabase;
class LocalisationDatabase;
class MapDatabase;
class MonetisationDatabase;
class PackageDatabase;
class ProgressionDatabase;
class QuestDatabase;
class SettingsDatabase;
class SkinDatabase;
class SocialDatabase;

// The running content: the sixteen databases, the registry that finds their rows, and the loader that fills
// them. There is one at a time, from the start of the meta loop to its end. When it goes, all content goes
// with it: no reference finds an old row any more.
class CMSService {
 public:
  // Throws when there is one already.
  static CMSService& Initialize();
  static void Dispose();
  static CMSService* SharedInstance();
  static bool IsRunning() { return SharedInstance() != nullptr; }
  // Needs a running service.
  static VeskCmsRegistry& SharedRegistry();

  ~CMSService();

  // All databases, in their order.
  bool Load(const ICMSLoaderFileProvider& provider = DefaultCMSFileProvider());

  VeskCmsRegistry& registry() { return *m_registry; }
  CMSLoader& loader() { return m_loader; }
  const CMSLoader& loader() const { return m_loader; }
  const CmsInstance& instance() const { return m_instance; }

 private:
  CMSService();

  CmsInstance m_instance;
  Ref<VeskCmsRegistry> m_registry = make<VeskCmsRegistry>();
  CMSLoader m_loader{*m_registry};
};

// How all code reaches the databases: CMS::gameplay()->m_boards. Null while no content is there, so who may
// run before that asks first.
class CMS {
 public:
  // What the databases, and their files, are called.
  struct DatabaseIds {
    static constexpr const char* settings = "settings";
    static constexpr const char* gameplay = "gameplay";
    static constexpr const char* currency = "currency";
    static constexpr const char* map = "map";
    static constexpr const char* content = "content";
    static constexpr const char* progression = "progression";
    static constexpr const char* skins = "skins";
    static constexpr const char* monetisation = "monetisation";
    static constexpr const char* liveOps = "liveOps";
    static constexpr const char* dailySchedule = "dailySchedule";
    static constexpr const char* ads = "ads";
    static constexpr const char* quests = "quests";
    static constexpr const char* collection = "collection";
    static constexpr const char* localisation = "localisation";
    static constexpr const char* packages = "packages";
    static constexpr const char* social = "social";
  };

  static SettingsDatabase* settings();
  static GameplayDatabase* gameplay();
  static CurrencyDatabase* currency();
  static MapDatabase* map();
  static ContentDatabase* content();
  static ProgressionDatabase* progression();
  static SkinDatabase* skins();
  static MonetisationDatabase* monetisation();
  static LiveOpsDatabase* liveOps();
  static DailyScheduleDatabase* dailySchedule();
  static AdsDatabase* ads();
  static QuestDatabase* quests();
  static CollectionDatabase* collection();
  static LocalisationDatabase* localisation();
  static PackageDatabase* packages();
  static SocialDatabase* social();
};

}  // namespace mirrowen
