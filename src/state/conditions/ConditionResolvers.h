#pragma once

namespace mirrowen {

class DataConditionalResolver;

// How the kinds of condition are answered, one function for each file of records in content/data/conditions/.
void addPlayerConditions(DataConditionalResolver& resolver);

}  // namespace mirrowen
