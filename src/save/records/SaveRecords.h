#pragma once

#include <span>

namespace mirrowen {

class RecordType;

// The roots of all saves, with the records of former versions that no root holds any more. Whatever is stored
// for a player is one of these or lies inside one.
extern const std::span<const RecordType* const> saveRecords;

}  // namespace mirrowen
