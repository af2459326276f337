#include "debug/ComponentTypes.h"

#include "debug/TestEnvironmentSelectorWindow.h"
#ifndef NDEBUG
#include "debug/BackendTestPopup.h"
#include "debug/ChatDebugSelectorDisplay.h"
#include "debug/DebugGeneratorInfoPanel.h"
#include "debug/DebugPanel.h"
#endif

namespace mirrowen {

std::span<const engine::ComponentType* const> debugTypes() {
  static constexpr const engine::ComponentType* types[] = {
#ifndef NDEBUG
      &BackendTestPopup::Type,
      &ChatDebugSelectorDisplay::Type,
      &ChatDebugSelectorItem::Type,
      &DebugGeneratorInfoPanel::Type,
      &DebugPanel::Type,
#endif
      &TestEnvironmentSelectorWindow::Type,
  };
  return types;
}

}  // namespace mirrowen
