/*
 * Brings the program up and down around one App. The constructor loads the theme, lets mapShared
 * put the settings, the device, the preferences and the asset loader into Injection, and then
 * either opens the lasting screens and adds Bootstrap, or shows one page alone. The order in
 * mapShared matters, for later entries are made from earlier ones. The destructor still asks
 * Injection for what it needs, so DestroyProvider comes near its end.
 */
#include "shell/Game.h"

#include <chrono>
#include <stdexcept>
#include <thread>

#include "content/CMSService.h"
#include "content/VeskDataAsset.h"
#include "content/data/settings/PlayerSupport.h"
#include "debug/ConsoleHistory.h"
#include "debug/SavedState.h"
#include "delivery/AssetBundleContentDeliveryService.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Haptics.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/Theme.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/Module.h"
#include "foundation/MoravelSettings.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "services/ServiceManager.h"
#include "shell/Bootstrap.h"
#include "shell/Conditions.h"
#include "shell/GameServices.h"
#include "shell/MetaLoopStates.h"
#include "shell/StartScreens.h"
#include "state/QualitySettings.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {
namespace {

// Without these screens there is no game.
template <class T>
T& open(World& world, const std::string& name) {
  // A null source, an asset that is no Template and a template without a T inside all end in the
  // same exception: dynamic_cast passes a null on, and opened stays null.
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath(name));
  const auto* screen = dynamic_cast<const Template*>(source.get());
  T* opened = screen ? screen->instantiate(world.root()).find<T>() : nullptr;
  if (!opened) throw std::runtime_error(name + " is missing or damaged");
  return *opened;
}

// What was played last is still on its way to the cloud. Nobody waits for that much longer than it usually
// takes: three seconds, which are counted, so that tests don't depend on how fast the disk is.
void finishCloudSave() {
  const auto* models = Injection::Get<ModelManager>();
  ServiceManager& services = *Injection::Get<ServiceManager>();
  // Which of two games goes on is asked at the next start: here nobody is left to answer.
  if (models) models->cloud().onConflict.clear();
  // The services are updated by hand, for the world has quit by now and its frames no longer do
  // it. There are at most 3000 rounds with a sleep of a millisecond each; the loop ends earlier
  // once the save is through, and does nothing without models.
  for (int waited = 0; waited < 3000 && models && models->cloud().isCloudSaving(); ++waited) {
    services.Update();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

}  // namespace

Game::Game(App& app, const Options& options) : m_app(app) {
  Theme::use(Theme::load(assetPath("theme.json")));
  mapShared(options);
  addConditionsOfAllRooms();
  // A page and the screens exclude each other: showPage adds no Bootstrap, so it has to load the
  // content itself.
  options.page.empty() ? openScreens() : showPage(options.page);
}

Game::~Game() {
  const auto* modules = Injection::Get<ModuleManager>();
  const bool isStarting = modules && !modules->currentModule();
  m_app.closeWindow();
  m_claim->end();
  m_app.world().quit();
  // Whoever looks at a page alone has neither services nor progress.
  if (Injection::Get<GameServices>()) {
    // Goes before disposeMetaContext, for the services and the models are still needed while the
    // save is on its way.
    finishCloudSave();
    disposeMetaContext();
  }
  for (const std::string& key : Injection::Need<MoravelSettings>().GetUnreadKeys()) {
    // Just the settings given for this run are named: an unread line of settings.txt is passed
    // over in silence.
    if (contains(m_settingsOfThisRun, key))
      Log::MessageRelease(
          "Nothing has asked for the setting " + key +
          (isStarting ? " yet: the run ended while the game was starting, or waited for an answer" : ""));
  }
  // Must come before DestroyProvider, which takes the Preferences out of reach.
  Injection::Need<Preferences>().save();
  Injection::DestroyProvider(InjectionContext::Shell);
  Loc::Dispose();
  setAssetFolder(programPath("assets"));
}

void Game::mapShared(const Options& options) {
  constexpr InjectionContext shell = InjectionContext::Shell;
  Injection::Map<ConsoleHistory>();
  const auto device = make<Device>(Device::detect("mirrowen"));
  const auto allSettings = make<MoravelSettings>();
  allSettings->Load(options.settings);
  // Taken between the two loads, when only the run's own settings are in there and none has been
  // read. After the second load they couldn't be told from those of the file.
  m_settingsOfThisRun = allSettings->GetUnreadKeys();
  allSettings->Load(readFile(device->dataFolder / "settings.txt").value_or(""));
  // Nobody has read one yet.
  Log::MessageRelease("Initialized MoravelSettings with " +
                      std::to_string(allSettings->GetUnreadKeys().size()) + " properties.");
  Injection::Map<MoravelSettings>(shell, allSettings);
  Ref<Clock> clock = m_app.clock();
  const std::string report = allSettings->GetText("play.report");
#ifdef NDEBUG
  if (!report.empty()) {
    throw std::runtime_error(
        "Only a build for development plays on from a report: scripts/build dev play, then "
        "build/dev/mirrowen in place of ./play");
  }
#else
  // From here on the device has the unpacked folder, which the preferences and the packages below
  // then use. The settings have already been read from the folder before it.
  if (!report.empty()) device->dataFolder = SavedState::Unpack(report, device->dataFolder, clock);
#endif
  // The claim is made on the folder as it is now, after a report may have changed it, and before
  // the preferences in it are opened.
  m_claim.emplace(device->dataFolder);
  Injection::Map<Device>(shell, device);
  Injection::Map<Clock>(shell, clock);
  Injection::Map<QualitySettings>(make<QualitySettings>(
      // One that doesn't tell its memory counts as a good one.
      device->systemMemoryMB > 0 ? device->systemMemoryMB : INT32_MAX,
      int32_t(std::thread::hardware_concurrency())));
  Injection::Map<App>(shell, Ref(&m_app));
  Injection::Map<Haptics>(shell);
  Injection::Map<Preferences>(shell, make<Preferences>(device->dataFolder / "preferences.json"));
  Injection::Map<World>(shell, Ref(&m_app.world()));
  Injection::Map<Stage>(shell, Ref(&m_app.stage()));
  // Whoever looks at a page alone waits for no packages.
  if (allSettings->GetBool("delivery.packages", true) && options.page.empty()) {
    // Needs the QualitySettings mapped above. The band is chosen once, here: decoration 0 gets the
    // low one, and any other value the high one.
    const bool isLow = Injection::Need<QualitySettings>().decoration.value() == 0;
    const auto assets = make<AssetBundleContentDeliveryService>(
        device->dataFolder / "DeliveredContent" / "AssetBundle",
        isLow ? AssetBundleQualityBand::LowQuality : AssetBundleQualityBand::HighQuality);
    assets->InitializeAssetCatalog();
    Injection::Map<AssetBundleContentDeliveryService>(assets);
  }
  Injection::Map<Assets>(shell, make<Assets>(m_app.world(), assetPath("")));
  Injection::Map<LocalizationSettings>(shell, LocalizationSettings::load(assetPath("languages.json")));
  Injection::Map<PlayerSupportConfig>(VeskDataAsset<PlayerSupportConfig>("playerSupport"));
  Injection::Map<SoundPlayer>(
      shell, make<SoundPlayer>(m_app.audio(), m_app.world(), Injection::Need<Preferences>()));
  MetaSettingsPopup::InitialiseVolumeValuesForUpgrade();
}

void Game::openScreens() {
  World& world = m_app.world();
  auto& loading = open<MoravelLoadingScreenController>(world, "templates/Loading");
  Injection::Map<MoravelLoadingScreenController>(Ref(&loading));
  loading.Initialize();

  auto& screen = open<OstrelUIController>(world, "templates/Screen");
  Injection::Map<OstrelUIController>(Ref(&screen));
  screen.Initialize();
  screen.ShowAllLayers();
  Injection::Map<MoravelUIPopupController>(Ref(screen.popupController()));

  // Added last, so that Bootstrap finds the loading screen, the screen and its popups already
  // mapped.
  world.root().createChild("Bootstrap").add<Bootstrap>(m_app);
}

void Game::showPage(const std::string& name) {
  CMSService& content = CMSService::Initialize();
  Loc::Initialise(Ref(Injection::Get<LocalizationSettings>()), Loc::GetCurrentLanguage()->code);
  // Goes before Load, so that the localisation database is loaded in the variant for the current
  // language.
  content.loader().AddDatabaseVariantMapping(CMS::DatabaseIds::localisation, "", Loc::databaseVariant());
  content.Load();
  // Only now, after Load, are there texts to be looked up.
  Loc::setIsCMSAvailable(true);
  SceneObject& canvas = m_app.world().root().createChild("page");
  canvas.add<Canvas>();
  canvas.add<Panel>().m_style = "page";
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/" + name));
  const auto* page = dynamic_cast<const Template*>(source.get());
  if (!page) {
    throw std::runtime_error("There is no page " + name +
                             ": it is a file of assets/templates, without .json");
  }
  SceneObject& shown = page->instantiate(canvas);
  // What moves in by itself, like a popup.
  if (Animator* animator = shown.find<Animator>(); animator && animator->has("Show")) {
    animator->setBool("Show", true);
  }
}

}  // namespace mirrowen
