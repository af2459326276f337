/*
 * Turns the row into JSON, applies the difference to that and reads the result back, first into a
 * fresh trial object and last into the row itself. Each check throws before the row is written.
 */
#include "delivery/ContentPatch.h"

#include <stdexcept>

#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskJson.h"
#include "delivery/JsonDelta.h"

namespace mirrowen {

void patchContent(VeskIdentifiedItem& row, std::string_view delta) {
  const Json before = Json::parse(VeskJson::Write(row));
  const Json after = applyJsonDelta(before, Json::parse(delta));
  for (const char* identity : {"$type", "m_Guid", "m_Id"}) {
    if (!(after[identity] == before[identity]))
      throw std::runtime_error("The difference changes what the row is");
  }
  const std::string corrected = after.write();
  if (!row.recordType().create) throw std::runtime_error("This is no row, but a whole table");
  // First on a copy: what breaks in the middle must not have changed half of the row.
  const Ref<VeskItem> trial = row.recordType().create();
  VeskJson::Read(*trial, corrected);
  // Only a database tells of missing fields; for other rows the cast gives null and the check is
  // passed over.
  const auto* database = dynamic_cast<const VeskDatabase*>(trial.get());
  if (database && !database->GetMissingFields().empty())
    throw std::runtime_error("The difference takes away what the game can't do without");
  VeskJson::Read(row, corrected);
}

}  // namespace mirrowen
