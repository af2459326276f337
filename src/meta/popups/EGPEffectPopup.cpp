/*
 * Fills in the number of moves once the popup has been shown, plays the timeline and closes when
 * that ends.
 */
#include "meta/popups/EGPEffectPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"

namespace mirrowen {

SCREEN_TYPE(EGPEffectPopup, PopupBase, (m_effectTimeline, m_movesCountText, m_movesCountText2))

void EGPEffectPopup::DoCompleteShow() {
  PopupBase::DoCompleteShow();
  const std::string count = std::to_string(m_movesToAward);
  if (m_movesCountText) m_movesCountText->m_text = "+" + count;
  if (m_movesCountText2) m_movesCountText2->m_text = count;
  // Without a timeline that can run there would be no end to wait for, and the popup would stay
  // open.
  if (!m_effectTimeline || !m_effectTimeline->running()) return Close();
  (void)playEffect();
}

Async<> EGPEffectPopup::playEffect() {
  m_effectTimeline->play();
  co_await m_effectTimeline->end();
  Close();
}

}  // namespace mirrowen
