#pragma once

#include <memory>
#include <string>

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "shell/ErrorReportFilter.h"

namespace engine {
class Heartbeat;
class Worker;
struct ConsoleEntry;
}  // namespace engine

namespace mirrowen {

class ReportFile;

// Reports errors to those who mend them, with what the game was busy with, unless a rule says that one is not
// worth it. Reports/CrashLog.jsonl takes them, and the service at the setting "crashLog.address", if there is
// one: an address that goes on with the environment's token, "crashLogToken.<environment>". The first error
// of a run brings along what its features allow: the saves, and what was on the screen. So does the first
// call for help, whatever the rules say.
class CrashLogController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  CrashLogController();
  ~CrashLogController() override;

  // The backend has rules of its own, which may have changed.
  void UpdateTitleDataRejectionRules();

 private:
  void toggle();
  void toggleHeartbeat();
  void tellOfLastRun() const;
  // Of what is no error in the log. Rules hold for it, too.
  void reportTrouble(const std::string& message) const;
  void hear(const ConsoleEntry& entry);
  void report(const std::string& message, std::string_view stackTrace, bool isCallForHelp = false) const;
  void reportCallForHelp(const std::string& event);

  ErrorReportFilter m_filter;
  Ref<ReportFile> m_client;  // null while reports are switched off
  // Nothing else waits for a service that doesn't answer.
  Ref<Worker> m_sender;
  // Of the service, with its token; null without one. What is still to be sent goes with it: whoever leaves
  // the game waits for one report at most.
  std::shared_ptr<const std::string> m_address;
  Ref<Heartbeat> m_heartbeat;  // the same, for what ends the game without an error
  bool m_hasReportedError = false;
  bool m_hasReportedCallForHelp = false;
};

// Lets the services that watch how fast the game is, and how much memory it takes, do so while their features
// are on.
class PerformanceController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  PerformanceController();
  // The player can touch something for the first time.
  static void EndStartup();

 private:
  static void toggle();
};

}  // namespace mirrowen
