// Reads any bytes as whatever reaches the game from outside. fuzz/run starts it. The first byte of an input
// says what the rest is read as.
#include <filesystem>

#include "engine/Console.h"
#include "engine/Files.h"
#include "support/Inputs.h"

using namespace mirrowen;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  engine::Console::setPrinting(false);
  if (!std::filesystem::create_directory("inputs")) return 0;
  for (size_t kind = 0; kind < inputs.size(); ++kind) {
    int number = 0;
    for (const std::string& bytes : inputs[kind].soundOnes())
      engine::replaceFile("inputs/" + std::string(inputs[kind].name) + std::to_string(++number),
                          char(kind) + bytes);
  }
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  inputs[data[0] % inputs.size()].read({reinterpret_cast<const char*>(data + 1), size - 1});
  return 0;
}
