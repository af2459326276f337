/*
 * Registers the fields that graphics share, and finds the rectangle they draw into.
 */
#include "engine/canvas/Graphic.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(Graphic, Component, (m_color, m_touchable))

RectTransform& Graphic::rect() const { return needRect(object()); }

}  // namespace engine
