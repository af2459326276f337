/*
 * Holds the loading screen, the error and welcome popups, and the pictures of the town that bridge
 * the next start. A picture is kept as a PNG with a text beside it that tells the look it was
 * drawn from. The loading screen shows the town as it was left, then hands both memories to the
 * MapPicture once there is one. The welcome film is tracked by a preference that names the player
 * by install time.
 */
#include "shell/StartScreens.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "engine/World.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/Module.h"
#include "meta/cutscenes/CutsceneObjects.h"
#include "meta/map/MapPicture.h"
#include "save/player/PlayerModel.h"
#include "services/ServiceManager.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(StartLoadingScreen, LoadingScreen, (m_bar, m_progressShown, m_town, m_title, m_speed))
SCREEN_TYPE(StartErrorPopup, BootstrapPopupBase, (m_reason), (OnTryAgain))
SCREEN_TYPE(WelcomePopup, PopupBase, ())

// As it was left, and as it opened.
static constexpr const char *leftTown = "town", *openedTown = "opening";

static std::filesystem::path fileOf(const std::string& picture, const char* ending) {
  return Injection::Need<Device>().dataFolder / (picture + ending);
}

// Another version may draw the same things in another way.
static constexpr std::string_view version = MIRROWEN_VERSION " ";

// A missing text or one of another version gives an empty look, though the path of the picture is
// still returned. With version "1.2 " the text "1.2 abc" gives "abc"; the space at the end keeps
// "1.20 abc" from matching.
static MapPicture::Memory memoryOf(const char* picture) {
  const std::string look = readFile(fileOf(picture, ".txt")).value_or("");
  return {fileOf(picture, ".png").string(), look.starts_with(version) ? look.substr(version.size()) : ""};
}

static void rememberAs(const char* picture) {
  auto* town = Injection::Get<MapPicture>();
  const Surface& screen = Injection::Need<App>().picture();
  // Shared, because the worker still needs the pixels after this function has returned.
  const auto seen = std::make_shared<Surface>(screen.width(), screen.height());
  Painter painter;
  painter.begin(*seen, {});
  if (!town || !town->drawAgain(painter)) return;
  painter.end();
  (void)Injection::Need<ServiceManager>().worker().run([seen,
                                                        file = fileOf(picture, ".png"),
                                                        look = std::string(version) + town->lookSeenLast(),
                                                        lookFile = fileOf(picture, ".txt")] {
    // It is seen for a moment only, and small files are read soon.
    const std::filesystem::path next = file.string() + ".new";
    // Half of each side, so 1920 by 1080 becomes 960 by 540. Saving under another name and
    // renaming keeps a half-written picture from taking the place of the last good one.
    if (!scaled(*seen, seen->width() / 2, seen->height() / 2)->savePng(next.string())) return;
    std::filesystem::rename(next, file);
    replaceFile(lookFile, look);
  });
}

void RememberTown() { rememberAs(leftTown); }

// Removes four files, a picture and a text for each of the two towns. One that does not exist is
// no error.
void ForgetTown() {
  Worker& worker = Injection::Need<ServiceManager>().worker();
  for (const char* picture : {leftTown, openedTown}) {
    for (const char* ending : {".png", ".txt"})
      (void)worker.run([file = fileOf(picture, ending)] { std::filesystem::remove(file); });
  }
}

Async<> rememberOpening() {
  World& world = Injection::Need<World>();
  // Weak, since the map may be taken down during the frames waited for below.
  const Weak<MapPicture> town = Injection::Get<MapPicture>();
  const std::string look = town ? town->lookSeenLast() : "";
  // Once the look differs from the one at the beginning, the opening is no longer what is seen,
  // and both the waiting and the picture are given up.
  const auto isSeen = [&] { return town && town->lookSeenLast() == look; };
  while (isSeen() && !town->isWhole()) co_await world.nextFrame;
  // Nothing is drawn or written where either stored picture already has this look.
  if (isSeen() && memoryOf(leftTown).look != look && memoryOf(openedTown).look != look)
    rememberAs(openedTown);
}

// False for the picture of a window that was turned or made wider since: the town would be seen squashed.
static bool fitsScreen(const Picture& picture) {
  // A picture of 960 by 540 on a screen of 1920 by 1080 gives a ratio of 1 and fits; on 1080 by
  // 1920 it gives about 3.16 and is refused. Less than two per cent of difference is let through.
  const Surface& screen = Injection::Need<App>().picture();
  const float shape = float(picture.width()) / float(picture.height());
  return std::abs(shape * float(screen.height()) / float(screen.width()) - 1) < 0.02f;
}

void StartLoadingScreen::onCreated() {
  m_memories = {memoryOf(leftTown), memoryOf(openedTown)};
  if (const Ref<Picture> town = Picture::load(m_memories[0].file); town && fitsScreen(*town))
    m_town->m_picture = town;
  m_title->setActive(!m_town->m_picture);
}

void StartLoadingScreen::update() {
  // The exchange leaves the list empty, so the memories are handed over only once.
  if (auto* town = Injection::Get<MapPicture>(); town && !m_memories.empty())
    town->remember(std::exchange(m_memories, {}));
  const auto* questions = Injection::Need<MoravelLoadingScreenController>().popupController();
  m_progressShown->setActive(!questions || !questions->HasAnyActivePopups());
  // With a speed of 15 and a frame of 0.02 seconds the bar gains at most 0.3: from 0.5 towards 1
  // it reaches 0.8. A progress below the bar takes effect at once.
  m_bar->m_value = std::min(m_progress, m_bar->m_value + m_speed * float(world().time.unscaledDelta));
}

// Asks the bar as it is seen, not the progress reported, so the gliding has to end first.
bool StartLoadingScreen::isFull() const { return m_bar->m_value >= 1; }

void StartLoadingScreen::Restart() {
  m_progress = m_bar->m_value = 0;
  m_town->m_picture.reset();
  m_title->setActive(true);
}

void StartErrorPopup::Initialise(const std::string& reason, std::function<void()> retry) {
  m_reason->m_text = reason;
  // The retry hangs on the closing of the popup; the button does no more than close it.
  onClosed.add(*this, [retry = std::move(retry)](BaseLayerElement&) { retry(); });
}

void WelcomePopup::DoCompleteHide() {
  if (auto* film = object().find<IntroCutsceneObject>()) film->OnFinalize();
  PopupBase::DoCompleteHide();
}

// This device remembers which player has seen the film.
static constexpr const char* filmKey = "FirstStormSeen";
// Another save on the same device has another install time, so its player is shown the film too.
static std::string filmOwner() { return toIsoText(Injection::Need<PlayerModel>().InstallTime()); }

void WelcomeTask::Enter() {
  if (Injection::Need<PlayerModel>().behaviour.properties().m_playerSeenCore ||
      Injection::Need<Preferences>().getText(filmKey) == filmOwner())
    return;
  Injection::Need<MoravelUIPopupController>().ShowPopup<WelcomePopup>(guidOfPath("templates/WelcomePopup"));
  m_isFilmRunning = true;
}

// The film counts as over when no popup is active any more. Only then is it noted, so a game
// closed in the middle of it shows it again.
void WelcomeTask::Update() {
  if (!m_isFilmRunning || Injection::Need<MoravelUIPopupController>().HasAnyActivePopups()) return;
  m_isFilmRunning = false;
  // Where the town is built anew, in another language, say, it begins once more.
  if (!Injection::Need<ModuleManager>().nextModule())
    Injection::Need<Preferences>().setText(filmKey, filmOwner());
}

}  // namespace mirrowen
