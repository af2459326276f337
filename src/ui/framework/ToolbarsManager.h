#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/Object.h"
#include "foundation/Engine.h"

namespace mirrowen {

class IUiShowHide;

// Names a toolbar: the definition itself is the key.
struct ToolbarDefinition : Object {};

// The toolbars that a screen wants, each named once.
class ToolbarsListValidator {
 public:
  explicit ToolbarsListValidator(const std::vector<const ToolbarDefinition*>& toolbars);
  const std::vector<const ToolbarDefinition*>& GetToolbars() const { return m_toolbars; }

 private:
  std::vector<const ToolbarDefinition*> m_toolbars;
};

// Shows the toolbars that the topmost screen wants. Those that the next one wants too stay where they are.
class ToolbarsManager : public Object {
 public:
  // It appears at once when it is wanted. Throws a std::logic_error when the definition has a toolbar
  // already.
  void RegisterToolbar(const ToolbarDefinition& definition, IUiShowHide& toolbar);
  void UnregisterToolbar(const ToolbarDefinition& definition) { m_possibleToolbars.erase(&definition); }

  void Push(const ToolbarsListValidator& toolbars);
  // Takes the last wish for the same toolbars back, wherever it stands. Throws a std::logic_error when there
  // is none.
  void Pop(const ToolbarsListValidator& toolbars);

 private:
  using Toolbars = std::vector<const ToolbarDefinition*>;
  void ShowToolbarList(const Toolbars& wanted);

  std::vector<Toolbars> m_toolbars;
  Toolbars m_currentToolbars;
  std::unordered_map<const ToolbarDefinition*, Weak<IUiShowHide>> m_possibleToolbars;
};

}  // namespace mirrowen
