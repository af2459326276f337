#pragma once

#include <cstdint>

namespace mirrowen {

// The layers whose shared objects are found by type: the shell's live as long as the program, the board's and
// the meta game's are torn down and built anew with every reload.
enum class InjectionContext : int32_t { Shell, Gameplay, Meta };

}  // namespace mirrowen
