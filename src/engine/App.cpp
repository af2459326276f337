#include "engine/App.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/FrameBudget.h"

namespace engine {

static constexpr Vector2Int referenceSize{1080, 1920};

App::App(const char* title, const Options& options)
    : m_audio(make<Audio>(options.window ? Audio::Output::Speaker : Audio::Output::None)),
      m_frameBegan(m_clock.steadyNow()) {
  if (options.window) {
    m_window.emplace(title, options.size);
    if (const Ref<Surface> icon = Surface::load(assetPath("pictures/sailboat.webp").string()))
      m_window->setIcon(*icon);
    m_programClock = make<DeviceClock>();
  } else {
    m_programClock = m_frameClock = make<SettableClock>();
    m_frameClock->utc = m_clock.utcNow();
    m_frameClock->offset = m_clock.localOffset(m_frameClock->utc);
  }
  FrameBudget::isUnlimited = !m_window;
  if (!options.touches.empty()) m_touches.emplace(options.touches);
  resize(m_window ? m_window->size() : options.size == Vector2Int{} ? referenceSize : options.size);
  Audio::use(m_audio);
  m_world->layout.add(*m_stage, [this] { m_stage->layOut(); });
  m_world->draw.add(*this, [this] { draw(); });
}

App::~App() {
  Audio::use(make<Audio>(Audio::Output::None));
  FrameBudget::isUnlimited = true;
}

bool App::runFrame() {
  TimeSpan elapsed = TimeSpan::fromSeconds(1 / 60.0);
  bool isOpen = true;
  if (m_window) {
    const bool wasAway = m_window->isAway();
    // What was done just before it was closed still counts.
    isOpen = m_window->dispatch(*m_stage);
    if (m_window->isAway() != wasAway) {
      paused.tell(!wasAway);
      m_audio->setPaused(!wasAway);
    }
    resize(m_window->size());
    const TimeSpan now = m_clock.steadyNow();
    // What moves goes on from where it was seen last, also after a frame that took long, or a device's sleep.
    elapsed = std::min(now - m_frameBegan, TimeSpan::fromSeconds(0.1));
    m_frameBegan = now;
  }
  if (m_frameClock) m_frameClock->advance(elapsed);
  if (m_touches) Console::guard([this] { m_touches->play(*m_stage, m_world->time, said); });
  Console::guard([&] { m_stage->update(float(elapsed.totalSeconds())); });
  m_world->runFrame(elapsed);
  m_audio->update(elapsed.totalSeconds());
  return isOpen && !m_stage->isClosing;
}

void App::resize(Vector2Int size) {
  // A window that is put away may have no size.
  if (m_picture && (size.x <= 0 || size.y <= 0)) return;
  if (m_picture && size == Vector2Int{m_picture->width(), m_picture->height()}) return;
  m_picture = make<Surface>(size.x, size.y);
  m_stage->setSize({float(size.x), float(size.y)});
}

void App::draw() {
  if (m_window && m_window->isAway()) return m_window->rest();
  // By the time, not by the frames: while nothing is drawn, they follow each other faster than on the
  // display.
  const double now = m_world->time.unscaledNow;
  if (m_stage->drawInterval > 1 && now < m_nextDrawing) {
    // Most of them only wait for other threads.
    if (m_window) std::this_thread::sleep_for(std::chrono::microseconds(100));
    return;
  }
  m_nextDrawing = now + (m_stage->drawInterval - 0.5) / 60;
  m_painter.begin(*m_picture, {0, 0, 0, 1});
  m_stage->draw(m_painter);
  m_painter.end();
  if (m_window) m_window->show(*m_picture, m_painter.changes());
}

}  // namespace engine
