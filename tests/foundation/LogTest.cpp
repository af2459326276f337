/*
 * Checks what the log hands to the console: the text, the exception, the stack trace and the place
 * of the call. A recorder keeps messages and errors in separate lists, and the trace test listens
 * to the console directly because it needs the whole entry.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/Log.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

TEST(Log, WritesTextsAsTheyStand) {
  engine::ConsoleRecorder console;
  // Braces and percent signs must come through untouched, so the text is not used as a format.
  Log::MessageRelease("{\"id\": 5} %s {0}");
  Log::Error("");
  EXPECT_EQ(console.messages, (std::vector<std::string>{"{\"id\": 5} %s {0}"}));
  EXPECT_EQ(console.errors, (std::vector<std::string>{""}));
}

TEST(Log, NamesTheExceptionAfterTheText) {
  engine::ConsoleRecorder console;
  Log::Exception("While loading", std::runtime_error("no such file"));
  Log::Exception(std::runtime_error("again"));
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{"While loading\nstd::runtime_error: no such file",
                                      "std::runtime_error: again"}));
}

TEST(Log, KeepsTheWayToAnError) {
  struct Listener : engine::Object {
  } listener;
  std::string trace;
  engine::Console::written().add(listener,
                                 [&](const engine::ConsoleEntry& entry) { trace = entry.stackTrace; });
  Log::Error("x");
  // Not each call on the way leaves a trace in a program that the compiler has made faster.
  EXPECT_NE(trace.find("testing::TestInfo::Run"), std::string::npos) << trace;
  // A plain message carries no trace, so the one left by the error before is overwritten with
  // nothing.
  Log::MessageRelease("x");
  EXPECT_EQ(trace, "");
}

TEST(Log, TellsWhereItWasWrittenIfAskedTo) {
  engine::ConsoleRecorder console;
  const std::string file = std::string("\nFile:") + __FILE__ + "  ||  ";
  // The call in the loop stands two lines below this one, hence the + 2. Moving either line means
  // changing the offset. The call after the loop does not ask for its line number.
  const std::string line = "Line:" + std::to_string(__LINE__ + 2) + "  ||  ";
  for (const auto options : {LogOptions::None, LogOptions::LineNumber, LogOptions::All})
    Log::Error("x", options);
  Log::Error("x", LogOptions::Filename | LogOptions::MethodName);
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{
                "x", "x" + line, "x" + file + line + "Method:TestBody", "x" + file + "Method:TestBody"}));
}

}  // namespace
}  // namespace mirrowen
