/*
 * Keeps track of one panel through a weak reference, so Toggle either destroys the panel that is
 * shown or instantiates a new one from its template. Once started, the panel makes a tab for each
 * debug page, and a tap hands that page's writer to m_page.
 */
#include "debug/DebugPanel.h"

#include "debug/DebugOptions.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/Injection.h"

namespace mirrowen {

SCREEN_TYPE(DebugPanel, Component, (m_pages, m_tab, m_page), (Close))

static Weak<SceneObject> shownPanel;

void DebugPanel::Hide() {
  if (shownPanel) shownPanel->destroy();
}

bool DebugPanel::Toggle() {
  if (shownPanel) {
    Hide();
    return false;
  }
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/debug/DebugPanel"));
  if (const auto* panel = dynamic_cast<const Template*>(source.get()))
    shownPanel = &panel->instantiate(Injection::Need<World>().root());
  // Still empty, and so false, when what was loaded is no Template.
  return bool(shownPanel);
}

void DebugPanel::onStarted() {
  for (const DebugPageEntry& page : debugPages()) {
    Button& tab = *m_tab.instantiate(*m_pages);
    tab.object().findBelow<Label>()->m_text = page.name;
    tab.clicked.add(*this, [this, write = page.write] { m_page->Show(write); });
  }
  m_page->Show(debugPages().front().write);
}

}  // namespace mirrowen
