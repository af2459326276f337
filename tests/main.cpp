#include <gtest/gtest.h>

#include <cstdio>
#include <string>

#include "engine/Console.h"
#include "engine/FrameBudget.h"
#include "engine/Random.h"
#include "shell/Conditions.h"
#include "support/Wish.h"

// Lets each test throw the same dice whatever ran before it. Shows what one wrote to the console only when it
// failed, and ends with one line that counts the tests.
class Reporter final : public testing::EmptyTestEventListener {
 public:
  Reporter() {
    engine::Console::setPrinting(false);
    engine::Console::written().add(m_owner, [this](const engine::ConsoleEntry& entry) {
      m_written.append("console: ").append(entry.text).append("\n");
    });
  }

  void OnTestStart(const testing::TestInfo&) override {
    engine::Random::foresee(uint64_t(mirrowen::wish("SEED", 1)));
    m_written.clear();
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed()) std::fputs(m_written.c_str(), stdout);
  }
  void OnTestProgramEnd(const testing::UnitTest& all) override {
    std::printf("%d passed, %d failed", all.successful_test_count(), all.failed_test_count());
    if (all.skipped_test_count() > 0) std::printf(", %d skipped", all.skipped_test_count());
    std::puts("");
  }

 private:
  engine::Object m_owner;
  std::string m_written;
};

int main(int count, char** arguments) {
  engine::FrameBudget::isUnlimited = true;
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new Reporter);
  mirrowen::addConditionsOfAllRooms();
  return RUN_ALL_TESTS();
}
