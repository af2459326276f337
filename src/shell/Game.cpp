#include "shell/Game.h"

#include <stdexcept>

#include "content/CMSService.h"
#include "content/VeskDataAsset.h"
#include "content/data/settings/PlayerSupport.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/Theme.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "meta/map/MetaMainCameraController.h"
#include "shell/BoardStart.h"
#include "shell/Conditions.h"
#include "shell/GameServices.h"
#include "shell/IMetaReloader.h"
#include "shell/StartScreens.h"
#include "shell/TemplateClasses.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {
namespace {

// The log tells why one can't be loaded. Without the texts of the chosen language, those that came with the
// program in it still go first.
void load(VeskDatabase& database) {
  VeskDatabase* const databases[] = {&database};
  const bool isLoaded = CMSService::SharedInstance()->loader().Load(DefaultCMSFileProvider(), databases);
  if (database.id() == Loc::DatabaseName) Loc::setIsCMSAvailable(isLoaded);
}

// Nothing but texts depends on the content yet.
class TextReloader final : public Object, public IMetaReloader {
 public:
  void TryReload() override {
    load(*CMSService::SharedInstance()->instance().GetDatabase(Loc::DatabaseName));
    Loc::OnLocChanged.raise();
  }
};

// Without these screens there is no game.
template <class T>
T& open(World& world, const std::string& name) {
  const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath(name));
  const auto* screen = dynamic_cast<const Template*>(source.get());
  T* opened = screen ? screen->instantiate(world.root()).find<T>() : nullptr;
  if (!opened) throw std::runtime_error(name + " is missing or damaged");
  return *opened;
}

}  // namespace

Game::Game(App& app, const Options& options) : m_app(app) {
  Theme::use(Theme::load(assetPath("theme.json")));
  addTemplateClasses(m_types);
  mapShared(options.settings);
  addConditionsOfAllRooms();
  CMSService::Initialize();
  Loc::Initialise(Ref(Injection::Get<LocalizationSettings>()), Loc::GetCurrentLanguage()->code);
  m_start = options.page.empty() ? start() : showPage(options.page);
}

Game::~Game() {
  m_board.reset();
  if (m_services) m_services->stop();
  m_services.reset();
  m_app.world().root().destroy();
  Injection::Get<Preferences>()->save();
  Injection::DestroyProvider(InjectionContext::Shell);
  Loc::Dispose();
  CMSService::Dispose();
}

void Game::throwStartError() const {
  if (m_start->done()) m_start->value();
}

void Game::mapShared(const std::string& settings) {
  constexpr InjectionContext shell = InjectionContext::Shell;
  const auto device = make<Device>(Device::detect("mirrowen"));
  Injection::Map<Device>(shell, device);
  Injection::Map<Clock>(shell, m_app.clock());
  const auto allSettings = make<MoravelSettings>();
  allSettings->Load(settings + "\n" + readFile(device->dataFolder / "settings.txt").value_or(""));
  Injection::Map<MoravelSettings>(shell, allSettings);
  Injection::Map<Preferences>(shell, make<Preferences>(device->dataFolder / "preferences.json"));
  Injection::Map<World>(shell, Ref(&m_app.world()));
  Injection::Map<Stage>(shell, Ref(&m_app.stage()));
  Injection::Map<Assets>(shell, make<Assets>(m_app.world(), assetPath(""), m_types));
  Injection::Map<LocalizationSettings>(shell, LocalizationSettings::load(assetPath("languages.json")));
  Injection::Map<PlayerSupportConfig>(VeskDataAsset<PlayerSupportConfig>("playerSupport"));
  Injection::Map<SoundPlayer>(
      shell, make<SoundPlayer>(m_app.audio(), m_app.world(), *Injection::Get<Preferences>()));
  Injection::Map<IMetaReloader>(shell, make<TextReloader>());
}

Async<> Game::start() {
  auto& loading = open<MoravelLoadingScreenController>(m_app.world(), "templates/Loading");
  Injection::Map<MoravelLoadingScreenController>(Ref(&loading));
  loading.Initialize();
  co_await loadContent(loading);
  m_services = make<GameServices>(m_app);
  const Async<> signingIn = m_services->signIn();
  co_await signingIn;
  openScreen();
  m_board = make<BoardStart>();
  co_await m_board->start();
  loading.HideLoadingScreen();
  while (loading.isVisible()) co_await m_app.world().nextFrame;
  // A look at the bay before the letter covers it.
  const FrameTime& time = m_app.world().time;
  for (const double arrival = time.now; time.now < arrival + 0.3;) co_await m_app.world().nextFrame;
  Injection::Get<MoravelUIPopupController>()->ShowPopup<WelcomePopup>(guidOfPath("templates/WelcomePopup"));
}

Async<> Game::showPage(std::string name) {
  for (const auto& database : CMSService::SharedInstance()->instance().GetDatabaseList()) load(*database);
  co_await m_app.world().nextFrame;
  SceneObject& canvas = m_app.world().root().createChild("page");
  canvas.add<Canvas>();
  canvas.add<Panel>().m_style = "page";
  const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/" + name));
  const auto* page = dynamic_cast<const Template*>(source.get());
  if (!page) throw std::runtime_error("There is no page " + name);
  SceneObject& shown = page->instantiate(canvas);
  // What moves in by itself, like a popup.
  if (Animator* animator = shown.find<Animator>(); animator && animator->has("Show")) {
    animator->setBool("Show", true);
  }
}

// A database a frame, so that the bar moves. What can't be loaded is told, and missing from the game.
Async<> Game::loadContent(MoravelLoadingScreenController& loading) {
  auto* screen = dynamic_cast<StartLoadingScreen*>(loading.currentLoadingScreen());
  CMSService& content = *CMSService::SharedInstance();
  content.loader().AddDatabaseVariantMapping(Loc::DatabaseName, "", Loc::databaseVariant());
  const auto& databases = content.instance().GetDatabaseList();
  for (size_t i = 0; i < databases.size(); ++i) {
    load(*databases[i]);
    if (screen) screen->SetProgress(float(i + 1) / float(databases.size()));
    co_await m_app.world().nextFrame;
  }
  Loc::OnLocChanged.raise();
  while (screen && !screen->isFull()) co_await m_app.world().nextFrame;
}

void Game::openScreen() {
  Injection::Map<MetaMainCameraController>(
      Ref(&open<MetaMainCameraController>(m_app.world(), "templates/map/Map")));

  auto& screen = open<OstrelUIController>(m_app.world(), "templates/Screen");
  Injection::Map<OstrelUIController>(Ref(&screen));
  screen.Initialize();
  screen.ShowAllLayers();
  Injection::Map<MoravelUIPopupController>(Ref(screen.popupController()));
}

}  // namespace mirrowen
