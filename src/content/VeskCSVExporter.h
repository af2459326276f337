#pragma once

#include "content/CSVMatrix.h"

namespace mirrowen {

class CSVExportDefinition;
class ICmsRegistry;

// Writes rows of the content as the table that corrections come in: whoever wants to change many of them at
// once changes the table, and the backend sends it to the players.
class VeskCSVExporter {
 public:
  // Rows that lack one of the properties are left out. Throws ContentError for what a cell can't hold.
  static CSVMatrix Export(const CSVExportDefinition& definition, const ICmsRegistry& registry);
};

}  // namespace mirrowen
