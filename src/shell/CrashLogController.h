#pragma once

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "shell/ErrorReportFilter.h"

namespace engine {
struct ConsoleEntry;
}

namespace mirrowen {

class ReportFile;

// Reports errors to those who mend them, with what the game was busy with, unless a rule says that one is not
// worth it. As long as we have no account with a service for that, Reports/CrashLog.jsonl takes them.
class CrashLogController final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  CrashLogController();
  ~CrashLogController() override;

  // The backend has rules of its own, which may have changed.
  void UpdateTitleDataRejectionRules();

 private:
  void toggle();
  void report(const ConsoleEntry& error) const;

  ErrorReportFilter m_filter;
  Ref<ReportFile> m_client;  // null while reports are switched off
};

// Lets the service that watches how fast the game is do so while its feature is on.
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
