#include "ui/sound/MusicOfPage.h"

#include "engine/ComponentType.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(MusicOfPage, Component, (m_music))

// A page that is made ready and put aside for a moment isn't heard yet.
void MusicOfPage::update() {
  auto* sounds = Injection::Get<SoundPlayer>();  // a page that is shown alone has none
  if (m_own || !sounds) return;
  m_own = musicFile(m_music);
  m_before = sounds->musicOverride();
  if (m_own) sounds->CrossFadeMusic(m_own.get());
}

void MusicOfPage::onDisabled() {
  auto* sounds = Injection::Get<SoundPlayer>();
  // A board that was opened or left meanwhile has the say.
  if (m_own && sounds && sounds->musicOverride() == m_own) sounds->CrossFadeMusic(m_before.get());
  m_own = nullptr;
}

}  // namespace mirrowen
