#pragma once

#include "engine/assets/Template.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Engine.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// Plays films. A film is a template whose director tells it from its beginning to its end: it is drawn like
// all else, in any size and language, and takes no more room than its drawings.
class OstrelVideoRunner final : public Component {
 public:
  static const ComponentType Type;

  // Plays as soon as the runner is seen; none for one that waits to be told.
  TemplateOf<PlayableDirector> m_firstFilm;

  Event<> LoadComplete, ErrorReceived;
  // The film has come to its end. One that loops goes on.
  Event<> loopPointReached;

  // One of the assets: nothing from elsewhere is ever played.
  void PlayVideo(const Guid& film);
  void Stop();
  bool isPlaying() const { return m_film && m_film->playing(); }

 protected:
  void onEnabled() override;
  void update() override;

 private:
  void play(PlayableDirector& film);

  Ref<AssetLoad> m_load;
  Weak<PlayableDirector> m_film;
  double m_seen = 0;  // of the film, up to the last frame
};

// What a cutscene shows a film on.
class CutsceneVideo final : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<OstrelVideoRunner> m_videoRunner;
};

}  // namespace mirrowen
