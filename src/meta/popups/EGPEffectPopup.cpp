#include "meta/popups/EGPEffectPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"

namespace mirrowen {

COMPONENT_TYPE(EGPEffectPopup, PopupBase, (m_effectTimeline, m_movesCountText, m_movesCountText2))

void EGPEffectPopup::DoCompleteShow() {
  PopupBase::DoCompleteShow();
  const std::string count = std::to_string(m_movesToAward);
  if (m_movesCountText) m_movesCountText->m_text = "+" + count;
  if (m_movesCountText2) m_movesCountText2->m_text = count;
  if (!m_effectTimeline || !m_effectTimeline->running()) return Close();
  m_effectTimeline->stopped.remove(*this);
  m_effectTimeline->stopped.add(*this, [this](PlayableDirector& director) {
    if (director.finished()) Close();
  });
  m_effectTimeline->play();
}

}  // namespace mirrowen
