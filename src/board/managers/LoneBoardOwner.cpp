/*
 * Names a lone board after its definition and switches procedural orders on.
 */
#include "board/managers/LoneBoardOwner.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/orders/PlayerLevels.h"

namespace mirrowen {

// The definition is held weakly; once it is gone, the id is empty.
BoardId LoneBoardOwner::boardId() const { return BoardId{m_definition ? m_definition->id() : ""}; }

PlayerLevelProceduralOrderMode LoneBoardOwner::Procedural_OrdersMode() const {
  return PlayerLevelProceduralOrderMode::Enabled;
}

}  // namespace mirrowen
