#include "board/managers/LoneBoardOwner.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/orders/PlayerLevels.h"

namespace mirrowen {

// The market is always there; when it is played on its own, that is another one.
BoardId LoneBoardOwner::boardId() const { return "lone/" + (m_definition ? m_definition->id() : ""); }

PlayerLevelProceduralOrderMode LoneBoardOwner::Procedural_OrdersMode() const {
  return PlayerLevelProceduralOrderMode::Enabled;
}

}  // namespace mirrowen
