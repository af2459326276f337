/*
 * Keeps a stack of toolbar lists and shows only the newest, switching just the toolbars that
 * differ from the list before. Definitions are compared by address. A toolbar that is wanted but
 * not registered is passed over, and appears when it registers.
 */
#include "ui/framework/ToolbarsManager.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/CollectionUtil.h"
#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

ToolbarsListValidator::ToolbarsListValidator(const std::vector<const ToolbarDefinition*>& toolbars) {
  for (const ToolbarDefinition* toolbar : toolbars) {
    // A, null, B, A becomes A, B. With no repeats, Pop can compare lists regardless of their
    // order.
    if (toolbar && !contains(m_toolbars, toolbar)) m_toolbars.push_back(toolbar);
  }
}

void ToolbarsManager::RegisterToolbar(const ToolbarDefinition& definition, IUiShowHide& toolbar) {
  // The entry stays until UnregisterToolbar, even when the toolbar itself is gone.
  if (!m_possibleToolbars.emplace(&definition, &toolbar).second) {
    throw std::logic_error("Attempting to register the same toolbar twice.");
  }
  if (contains(m_currentToolbars, &definition)) toolbar.Show();
}

void ToolbarsManager::Push(const ToolbarsListValidator& toolbars) {
  m_toolbars.push_back(toolbars.GetToolbars());
  ShowToolbarList(toolbars.GetToolbars());
}

void ToolbarsManager::Pop(const ToolbarsListValidator& toolbars) {
  const Toolbars& wish = toolbars.GetToolbars();
  const auto last = std::find_if(m_toolbars.rbegin(), m_toolbars.rend(), [&](const Toolbars& stacked) {
    return std::is_permutation(stacked.begin(), stacked.end(), wish.begin(), wish.end());
  });
  if (last == m_toolbars.rend()) throw std::logic_error("No screen has asked for these toolbars");
  // The base of a reverse iterator lies one past its element, hence the step. If a lower list
  // goes, the top one is unchanged and nothing moves on the screen.
  m_toolbars.erase(std::next(last).base());
  ShowToolbarList(m_toolbars.empty() ? Toolbars() : Toolbars(m_toolbars.back()));
}

void ToolbarsManager::ShowToolbarList(const Toolbars& wanted) {
  // Stored before any toolbar is switched. From A, B to B, C, A hides, C shows and B is left
  // alone.
  const Toolbars before = std::exchange(m_currentToolbars, wanted);
  const auto find = [this](const ToolbarDefinition* definition) {
    const auto entry = m_possibleToolbars.find(definition);
    return entry == m_possibleToolbars.end() ? nullptr : entry->second.get();
  };
  for (const ToolbarDefinition* definition : before) {
    IUiShowHide* toolbar = contains(wanted, definition) ? nullptr : find(definition);
    if (toolbar) toolbar->Hide();
  }
  for (const ToolbarDefinition* definition : wanted) {
    IUiShowHide* toolbar = contains(before, definition) ? nullptr : find(definition);
    if (toolbar) toolbar->Show();
  }
}

}  // namespace mirrowen
