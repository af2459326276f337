#include <gtest/gtest.h>

#include <cstdio>
#include <utility>

#include "content/CMSService.h"
#include "engine/Console.h"
#include "engine/Random.h"
#include "support/Inputs.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// Whatever reaches the game from outside may be damaged. It is refused then, or read as something else; the
// sanitizers see to all else.
//
//   SEED=7 INPUTS=1000000 build/dev/mirrowen_tests --gtest_filter='*DamagedInputTest*'
//
// tries more. fuzz/run finds what is hidden deeper.
class DamagedInputTest : public testing::TestWithParam<Input> {
 protected:
  ~DamagedInputTest() override {
    CMSService::Dispose();
    Console::written() = listeners;
    std::fclose(std::exchange(stderr, errors));
  }

  int below(size_t end) { return chance.between(0, int32_t(end)); }

  void damage(std::string& bytes) {
    const auto at = size_t(below(bytes.size() + 1));
    const auto length = size_t(below(std::min<size_t>(bytes.size() - at, 40) + 1));
    switch (below(6)) {
      case 0:
        return bytes.resize(at);
      case 1:
        bytes.erase(at, length);
        return;
      case 2:
        bytes.insert(at, bytes.substr(size_t(below(bytes.size() + 1)), length));
        return;
      case 3:  // a number that nobody expects
        bytes.replace(at, length, size_t(below(9)), below(2) ? '\xff' : '\0');
        return;
      case 4:
        bytes.replace(at, std::min<size_t>(length, 1), 1, "09-\"{}[],:./\\ \n"[below(15)]);
        return;
      default:
        if (at < bytes.size()) bytes[at] = char(bytes[at] ^ (1 << below(8)));
    }
  }

  // Where libraries complain of each picture. Sanitizers write past it.
  FILE* const errors = std::exchange(stderr, std::fopen("/dev/null", "w"));
  // To find out who calls takes far longer than to refuse what is damaged.
  const Event<const ConsoleEntry&> listeners = std::exchange(Console::written(), {});
  Random chance{uint64_t(wish("SEED", 1))};
};

TEST_P(DamagedInputTest, IsRefusedOrReadAsSomethingElse) {
  const std::vector<std::string> soundOnes = GetParam().soundOnes();
  for (const std::string& sound : soundOnes) GetParam().read(sound);
  for (int i = wish("INPUTS", 300); i > 0; --i) {
    std::string bytes = soundOnes[size_t(below(soundOnes.size()))];
    for (int faults = 1 + below(4); faults > 0; --faults) damage(bytes);
    GetParam().read(bytes);
  }
}
INSTANTIATE_TEST_SUITE_P(From,
                         DamagedInputTest,
                         testing::ValuesIn(inputs.begin(), inputs.end()),
                         [](const auto& input) {
                           std::string name = input.param.name;
                           std::erase(name, ' ');
                           return name;
                         });

}  // namespace
}  // namespace mirrowen
