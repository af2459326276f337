#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace mirrowen {

// A way by which bytes reach the game from outside: a file on the disk, an answer of the backend, a link.
struct Input {
  const char* name;
  std::vector<std::string> (*soundOnes)();
  // What is damaged is refused within this. Anything that it throws is a fault of the game.
  void (*read)(std::string_view bytes);
};

extern const std::span<const Input> inputs;

}  // namespace mirrowen
