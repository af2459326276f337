/*
 * Registers the component and its one field, m_boosterType, with the engine.
 */
#include "board/hud/BoosterInfoUI.h"

#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(BoosterInfoUI, Component, (m_boosterType))

}  // namespace mirrowen
