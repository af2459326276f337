/*
 * Keeps named texts on the screen, a badge each, and asks for every text again at each update. The
 * static methods share one instance, which the first Show creates; until then Hide does nothing
 * and IsShown is false.
 */
#include "debug/DebugStatusLabels.h"

#include <algorithm>

#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"

namespace mirrowen {

SCREEN_TYPE(DebugStatusLabels, Component, (m_lines, m_badge))

Weak<DebugStatusLabels> DebugStatusLabels::s_instance;

void DebugStatusLabels::Show(const std::string& name, Tell tell, Color color) {
  // Replaces a badge of the same name, so names stay unique and Hide need remove only one.
  Hide(name);
  if (!s_instance) {
    const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/debug/Status"));
    const auto& look = dynamic_cast<const Template&>(*source);
    s_instance = look.instantiate(Injection::Need<World>().root()).find<DebugStatusLabels>();
  }
  Panel& panel = *s_instance->m_badge.instantiate(*s_instance->m_lines);
  panel.m_color = color;
  // Green weighs most, as it looks brightest: pure blue gives 0.11 and is dark, pure green 0.59
  // and is not.
  const bool isDark = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b < 0.5f;
  if (isDark) panel.object().findBelow<Label>()->m_style = "onDark";
  s_instance->m_badges.push_back({name, std::move(tell), &panel});
  // Gives the new badge its text at once.
  s_instance->update();
}

void DebugStatusLabels::Hide(const std::string& name) {
  if (!IsShown(name)) return;
  const auto badge = std::ranges::find(s_instance->m_badges, name, &Badge::name);
  badge->panel->object().destroy();
  s_instance->m_badges.erase(badge);
}

bool DebugStatusLabels::IsShown(const std::string& name) {
  return s_instance && std::ranges::count(s_instance->m_badges, name, &Badge::name) > 0;
}

void DebugStatusLabels::update() {
  for (const Badge& badge : m_badges) badge.panel->object().findBelow<Label>()->m_text = badge.tell();
}

}  // namespace mirrowen
