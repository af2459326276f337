/*
 * Plays an effect once where the item stands, under the sequence container and not under the item,
 * which is about to go.
 */
#include "board/view/Farewell.h"

#include "board/grid/IGridHandler.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(Farewell, Component, (m_effect))

void Farewell::play() const {
  if (!running()) return;  // it was out of sight already
  const auto& handler = Injection::Need<IGridHandler>();
  SceneObject* const container = handler.isReady() ? handler.sequenceContainer() : nullptr;
  PlayableDirector* const effect = container && m_effect ? m_effect.instantiate(*container) : nullptr;
  if (!effect) return;
  effect->object().setWorldPlace(object().worldPlace());
  // Added before play, so that the effect removes its own object whenever it stops.
  effect->stopped.add(*effect, [](PlayableDirector& director) { director.object().destroy(); });
  effect->play();
}

}  // namespace mirrowen
