/*
 * Plays a film made from a template, either the first one when the runner is enabled or one loaded
 * by PlayVideo(). update() picks up the finished load and watches the film's time for its end.
 */
#include "meta/cutscenes/CutsceneVideo.h"

#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(OstrelVideoRunner, Component, (m_firstFilm))
COMPONENT_TYPE(CutsceneVideo, AnimatedLayerElement, (m_videoRunner))

void OstrelVideoRunner::onEnabled() {
  if (!m_firstFilm) return;
  Stop();
  play(*m_firstFilm.instantiate(object()));
}

void OstrelVideoRunner::PlayVideo(const Guid& film) {
  Stop();
  m_load = Injection::Need<Assets>().load(film);
}

void OstrelVideoRunner::update() {
  if (m_film) {
    const double before = std::exchange(m_seen, m_film->time());
    // A film that stops at its end raises this only in the frame that gets there. One that loops
    // is noticed by its time going back, say from 9.9 to 0.1.
    if (m_film->atEnd() ? before < m_seen : m_seen < before) loopPointReached.raise();
  }
  if (!m_load || !m_load->done()) return;
  const Ref<AssetLoad> load = std::exchange(m_load, nullptr);
  SceneObject* const made = load->source() ? &load->source()->instantiate(object()) : nullptr;
  if (auto* film = made ? made->find<PlayableDirector>() : nullptr) return play(*film);
  if (made) made->destroy();
  Log::Error("Video Clip Error there is no film to play: " + load->error());
  ErrorReceived.raise();
}

void OstrelVideoRunner::play(PlayableDirector& film) {
  m_film = &film;
  // Otherwise the time of the film before would look like a loop.
  m_seen = 0;
  film.play();
  LoadComplete.raise();
}

void OstrelVideoRunner::Stop() {
  m_load.reset();
  if (m_film) m_film->object().destroy();
}

}  // namespace mirrowen
