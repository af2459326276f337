#pragma once

#include <set>
#include <string>
#include <string_view>

namespace mirrowen {

class MemberReport;

// An object that can list its members for an error report.
class IReportedObject {
 public:
  virtual ~IReportedObject() = default;
  virtual void ReportMembers(MemberReport& report) const = 0;
};

class ErrorUtil {
 public:
  // An error only the first time on this device, and then a plain line. True for the error.
  static bool LogErrorOnce(const std::string& errorId, std::string_view message);
  // The same for as long as the program runs.
  static bool LogErrorOnceThisSession(const std::string& errorId, std::string_view message);

  // The members of an object, and of the objects in them down to `depth`; with `catchNullOnly` only the empty
  // ones. Each object is listed once.
  static std::string CatchObject(const IReportedObject& instance, int depth = 1, bool catchNullOnly = false);
};

// Where an object names its members, one call each.
class MemberReport {
 public:
  void add(std::string_view name, const std::string& value) { write(name, value, value.empty()); }
  void add(std::string_view name, double value);
  void add(std::string_view name, const IReportedObject* value);
  // An object that somebody else lists, such as VeskJson a record: its members follow if this is true, and
  // close() ends them.
  bool open(std::string_view name, std::string_view type, const void* object);
  void close() { --m_level; }
  // For keys, tokens and whatever else tells who a player is: only whether there is one.
  void addSecret(std::string_view name, const std::string& value) { write(name, "***", value.empty()); }

 private:
  friend class ErrorUtil;

  void begin(std::string_view type, const void* object);
  void write(std::string_view name, const std::string& value, bool empty);

  std::string m_text;
  std::set<const void*> m_listed;
  int m_level = 0;
  int m_depth = 0;
  bool m_onlyEmpty = false;
};

}  // namespace mirrowen
