#pragma once

namespace mirrowen {

class ICmsRegistry;
struct CSVMatrix;

// Applies corrections from the backend to rows that are already loaded. It sets fields, and never makes or
// removes a row. A column's path leads from the row to the field: m_goals.[2].m_targetAmount takes the third
// goal, and m_components.[HealthComponent+Definition].m_maxHealth the first component of that kind; one that
// the row inherits from its base becomes the row's own when the correction changes it.
class VeskCSVImporter {
 public:
  // Throws ContentError at a cell that doesn't fit its field; what was applied before stays.
  static void Import(const CSVMatrix& matrix, ICmsRegistry& registry);
};

}  // namespace mirrowen
