#include "debug/DebugLogReport.h"

#include <stdexcept>

#include "analytics/PlayerSegmentsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {
namespace {

using Text = std::string;

void writeBuild(Text& out) { out += "bundleVersion: " MIRROWEN_VERSION "\n"; }

void writePlayer(Text& out) {
  out += "Currencies:\n";
  for (const auto& stat : Injection::Need<CurrencyManager>().GetCurrencies())
    out += "-- " + CurrencyName::InCode(stat->id) + ": " + std::to_string(stat->GetValue()) + "\n";
}

void writeSegments(Text& out) {
  const auto& manager = Injection::Need<PlayerSegmentsManager>();
  out += "Assigned segments: \n";
  for (const auto& segment : manager.segments())
    if (segment.isIn) out += "    - " + segment.definition->id() + "\n";
}

// In this order. A new section takes a line here.
constexpr struct {
  const char* title;
  void (*write)(Text& out);
} sections[] = {{"Build", writeBuild}, {"Player", writePlayer}, {"Segments", writeSegments}};

}  // namespace

std::string DebugLogReport::CreateSection(const std::string& title) {
  for (const auto& section : sections) {
    if (title != section.title) continue;
    std::string text;
    try {
      section.write(text);
    } catch (const std::exception& error) {
      text = std::string("Encountered an exception, unable to generate log.\n") + error.what() + "\n";
    }
    return text;
  }
  return {};
}

std::string DebugLogReport::CreateFullLog() {
  std::string log;
  for (const auto& section : sections)
    log += "\n::::: " + std::string(section.title) + " :::::\n" + CreateSection(section.title);
  return log;
}

}  // namespace mirrowen
