/*
 * Puts a text display on the screen from a template and takes it away again. Toggle does both, by
 * whether an instance is alive; the reference is weak, so the object tree owns the display.
 */
#include "meta/map/MapDebugDisplay.h"

#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(MapDebugDisplay, Component, (m_text))

Weak<MapDebugDisplay> MapDebugDisplay::s_instance;

void MapDebugDisplay::Toggle() {
  if (s_instance) return s_instance->object().destroy();
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/map/MapDebugDisplay"));
  if (const auto* display = dynamic_cast<const Template*>(source.get()))
    s_instance = display->instantiate(Injection::Need<World>().root()).find<MapDebugDisplay>();
}

void MapDebugDisplay::Tell(const std::string& text) {
  // What is told while there is no display is dropped, not kept for later.
  if (s_instance && s_instance->m_text) s_instance->m_text->m_text = text;
}

}  // namespace mirrowen
