#include "ui/sound/MusicOfPage.h"

#include "engine/ComponentType.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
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
  if (auto* page = object().find<BaseLayerElement>())
    page->onClosed.add(*this, [this](BaseLayerElement&) { end(); });
}

void MusicOfPage::onDisabled() {
  const auto* page = object().find<BaseLayerElement>();
  const bool isOnlyCovered = page && page->parent() && !page->isToClose() && !object().destroyed();
  if (!isOnlyCovered) end();
}

void MusicOfPage::end() {
  auto* sounds = Injection::Get<SoundPlayer>();
  // A board that was opened or left meanwhile has the say.
  if (m_own && sounds && sounds->musicOverride() == m_own) sounds->CrossFadeMusic(m_before.get());
  m_own = nullptr;
}

}  // namespace mirrowen
