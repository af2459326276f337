#pragma once

#include <string>

#include "engine/Event.h"

namespace engine {

// Tells of each sound, piece of music and vibration as it begins, by its name and in how many seconds it is
// heard: for developers, and for tests, which have no ears.
Event<const std::string&, float>& heard();

}  // namespace engine
