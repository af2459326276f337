#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// A record of the class with every field set to something of its own, and all that a field can hold under it:
// each class of a family at least once, missing elements between the others.
Ref<VeskItem> filledRecord(const RecordType& type);

// All fields as text, without those that are only read from old saves. Equal texts mean equal records.
std::string describeRecord(const VeskItem& record);

}  // namespace mirrowen
