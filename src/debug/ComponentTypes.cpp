/*
 * Gathers the component types of the debug folder in one fixed list; two belong to every build,
 * the others only to builds without NDEBUG.
 */
#include "debug/ComponentTypes.h"

#include "debug/DebugStatusLabels.h"
#include "debug/TestEnvironmentSelectorWindow.h"
#ifndef NDEBUG
#include "debug/BackendTestPopup.h"
#include "debug/ChatDebugSelectorDisplay.h"
#include "debug/DebugAlertWindow.h"
#include "debug/DebugGeneratorInfoPanel.h"
#include "debug/DebugPanel.h"
#endif

namespace mirrowen {

std::span<const engine::ComponentType* const> debugTypes() {
  // Static, because the returned span merely points at the array and must outlast the call.
  static constexpr const engine::ComponentType* types[] = {
#ifndef NDEBUG
      &BackendTestPopup::Type,
      &ChatDebugSelectorDisplay::Type,
      &ChatDebugSelectorItem::Type,
      &DebugAlertWindow::Type,
      &DebugGeneratorInfoPanel::Type,
      &DebugPageView::Type,
      &DebugPanel::Type,
#endif
      &DebugStatusLabels::Type,
      &TestEnvironmentSelectorWindow::Type,
  };
  return types;
}

}  // namespace mirrowen
