#pragma once

namespace mirrowen {

// Every room answers the conditions that ask about it. Once, before any is asked.
void addConditionsOfAllRooms();

}  // namespace mirrowen
