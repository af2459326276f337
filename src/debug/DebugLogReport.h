#pragma once

#include <cstdint>
#include <string>

namespace mirrowen {

class LogLines;
enum class MetaIdleFlags : int32_t;

// All about the running game as text, for reports: which build on what device, where the player stands, what
// the game is busy with, what the console said. It changes nothing, and a section that can't be written says
// why.
struct DebugLogReport {
  static std::string CreateFullLog();
  // One of them, by its title; empty for a title that there is not.
  static std::string CreateSection(const std::string& title);
};

// What the game is busy with: "Idle|Popups|".
std::string FlagsToString(MetaIdleFlags flags);

// The sections, in the files about what they tell.
void writePlayerLog(LogLines& out);
void writeSchedulerLog(LogLines& out);
void writeSegmentsLog(LogLines& out);
void writeMonetisationLog(LogLines& out);
void writeLiveOpsLog(LogLines& out);
void writePriorityLog(LogLines& out);
void writeEndOfContentLog(LogLines& out);
void writeABTestsLog(LogLines& out);
void writeAtlasesLog(LogLines& out);
void writeBoardLog(LogLines& out);

}  // namespace mirrowen
