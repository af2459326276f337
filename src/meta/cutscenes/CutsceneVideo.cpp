#include "meta/cutscenes/CutsceneVideo.h"

#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(OstrelVideoRunner, Component, ())
COMPONENT_TYPE(CutsceneVideo, AnimatedLayerElement, (m_videoRunner))

void OstrelVideoRunner::PlayVideo(const Guid& film) {
  Stop();
  m_load = Injection::Need<Assets>().load(film);
}

void OstrelVideoRunner::update() {
  if (m_load && m_load->done()) start();
}

void OstrelVideoRunner::start() {
  const Ref<AssetLoad> load = std::exchange(m_load, nullptr);
  SceneObject* const made = load->source() ? &load->source()->instantiate(object()) : nullptr;
  m_film = made ? made->find<PlayableDirector>() : nullptr;
  if (!m_film) {
    if (made) made->destroy();
    Log::Error("There is no film to play: " + load->error());
    return ErrorReceived.raise();
  }
  m_film->stopped.add(*this, [this](PlayableDirector& film) {
    if (film.atEnd()) loopPointReached.raise();
  });
  m_film->play();
  LoadComplete.raise();
}

void OstrelVideoRunner::Stop() {
  m_load.reset();
  if (!m_film) return;
  m_film->stopped.remove(*this);
  m_film->object().destroy();
}

}  // namespace mirrowen
