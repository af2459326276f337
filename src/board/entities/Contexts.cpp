/*
 * Passes a frame's end and the emptying of the board on to every context, aggregates before the
 * items they list.
 */
#include "board/entities/Contexts.h"

namespace mirrowen {

void Contexts::DestroyAllEntities() {
  m_aggregate.DestroyAllEntities();
  m_game.DestroyAllEntities();
  m_input.DestroyAllEntities();
  m_playerMove.DestroyAllEntities();
  m_view.DestroyAllEntities();
}

void Contexts::endFrame() {
  m_aggregate.endFrame();
  m_game.endFrame();
  m_input.endFrame();
  m_playerMove.endFrame();
  m_view.endFrame();
}

}  // namespace mirrowen
