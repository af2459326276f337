#pragma once

#include <string>

#include "content/framework/RecordCatalogue.h"

namespace mirrowen {

// The records as a schema for flatc, which then turns their buffers into JSON and back. The type ids of
// families are numbers of their own there, so a record that may be any class of a family shows as an empty
// table.
std::string flatcSchema(const RecordCatalogue& records);

}  // namespace mirrowen
