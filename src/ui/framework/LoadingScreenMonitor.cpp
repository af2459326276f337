#include "ui/framework/LoadingScreenMonitor.h"

#include <fstream>
#include <vector>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/FilesAhead.h"
#include "engine/LargePages.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "services/AnalyticsEvents.h"
#include "services/ServiceManager.h"
#include "state/QualitySettings.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

// Who draws less than once a second doesn't look, and it stays so.
static void drawEvery(int frames) {
  int& interval = Injection::Need<Stage>().drawInterval;
  if (interval <= 60) interval = frames;
}

void LoadingScreenMonitor::LoadingScreenDisplayed() {
  m_isDisplayed = true;
  drawEvery(6);
  returnFreeMemory();  // nobody sees the few milliseconds that this takes
}

void LoadingScreenMonitor::LoadingScreenHidden() {
  m_isDisplayed = false;
  PopupShown();
}

void LoadingScreenMonitor::PopupShown() {
  drawEvery(60 / Injection::Need<QualitySettings>().frameRate.value());
}

void LoadingScreenMonitor::PopupClosed() {
  if (m_isDisplayed) LoadingScreenDisplayed();
}

void LoadingScreenMonitor::start() {
  if (!m_began) m_began = Injection::Need<Clock>().steadyNow();
}

void LoadingScreenMonitor::end(const std::string& context) {
  if (!m_began) return;
  const TimeSpan time = Injection::Need<Clock>().steadyNow() - *m_began;
  m_began.reset();
  track(LoadingTimeEvent{context, int32_t(time.totalSeconds() * 1000)});
}

void LoadingScreenMonitor::GameplayLoadingStarted() {
  if (!m_boardMoment) m_boardMoment.emplace("LoadingCore");
  start();
}

void LoadingScreenMonitor::GameplayLoadingCompleted() {
  m_boardMoment.reset();
  end("core");
}

void LoadingScreenMonitor::ModuleLoadingCompleted() {
  end(std::exchange(m_isFirstLoad, false) ? "start" : "meta");
}

static LoadingScreen* shownScreen() {
  return Injection::Need<MoravelLoadingScreenController>().currentLoadingScreen();
}

void showLoadingProgress(float progress) {
  if (LoadingScreen* screen = shownScreen()) screen->SetProgress(progress);
}

// In the data folder: what the last start has read, and after an empty line the pictures that it has shown.
static constexpr const char* listOfFiles = "files.txt";
static Picture::Readings s_ahead;

void readPicturesAhead(const std::filesystem::path& dataFolder) {
  std::ifstream list(dataFolder / listOfFiles);
  std::vector<std::string> files, pictures;
  std::string line;
  while (std::getline(list, line) && !line.empty()) files.push_back(line);
  while (std::getline(list, line)) pictures.push_back(line);
  readFilesAhead(std::move(files));
  s_ahead = Picture::readAhead(pictures);
}

void rememberPictures() {
  s_ahead.clear();
  // The meta game may be built anew, long after the start.
  const std::vector<std::string> files = filesOfThisStart();
  if (files.empty()) return;
  std::string list;
  for (const std::string& file : files) list += file + "\n";
  list += "\n";
  for (const std::string& picture : Picture::loadedFiles()) list += picture + "\n";
  (void)Injection::Need<ServiceManager>().worker().run(
      [list, file = Injection::Need<Device>().dataFolder / listOfFiles] { replaceFile(file, list); });
}

Async<> showLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  // One that is about to go stays, since it is no longer full.
  if (LoadingScreen* screen = shownScreen()) screen->Restart();
  if (loading.isShown()) co_return;
  loading.ShowLoadingScreen();
  while (!loading.isThere()) co_await Injection::Need<World>().nextFrame;
  Injection::Need<LoadingScreenMonitor>().LoadingScreenDisplayed();
}

Async<> fadeLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (!loading.isVisible()) co_return;
  Injection::Need<LoadingScreenMonitor>().LoadingScreenHidden();
  showLoadingProgress(1);
  World& world = Injection::Need<World>();
  while (shownScreen() && !shownScreen()->isFull()) co_await world.nextFrame;
  loading.HideLoadingScreen();
  co_await world.nextFrame;
}

Async<> hideLoadingScreen() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (!loading.isVisible()) co_return;
  co_await fadeLoadingScreen();
  World& world = Injection::Need<World>();
  while (loading.isVisible()) co_await world.nextFrame;
  loading.SetCustomLoadingScreen(nullptr);
}

}  // namespace mirrowen
