/*
 * Logs an error as such only the first time, and writes objects out as indented text.
 * CatchObject() starts a MemberReport and hands it to the object's ReportMembers(), which adds its
 * fields. For a field that is an object itself, open() writes the line and may go one level
 * deeper; close() must follow when it returns true.
 */
#include "foundation/ErrorUtil.h"

#include <charconv>
#include <exception>
#include <iterator>

#include "engine/Preferences.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

// A repeat goes out as a plain message marked [ERROR] instead of as an error.
static bool logOnce(bool isNew, std::string_view message) {
  if (isNew) {
    Log::Error(message);
  } else {
    Log::MessageRelease("[ERROR] " + std::string(message));
  }
  return isNew;
}

bool ErrorUtil::LogErrorOnce(const std::string& errorId, std::string_view message) {
  auto& preferences = Injection::Need<Preferences>();
  const bool isNew = preferences.getInt(errorId) != 1;
  preferences.setInt(errorId, 1);
  return logOnce(isNew, message);
}

bool ErrorUtil::LogErrorOnceThisSession(const std::string& errorId, std::string_view message) {
  static std::set<std::string> loggedIds;
  // insert() reports true only for an id that was not yet in the set.
  return logOnce(loggedIds.insert(errorId).second, message);
}

std::string ErrorUtil::CatchObject(const IReportedObject& instance, int depth, bool catchNullOnly) {
  MemberReport report;
  report.m_depth = depth;
  report.m_onlyEmpty = catchNullOnly;
  try {
    report.begin(engine::typeName(typeid(instance)), &instance);
    instance.ReportMembers(report);
  } catch (const std::exception& error) {
    // Keeps the lines gathered before the failure and puts its reason behind them.
    report.m_text.append(error.what()).append("\n");
  }
  return std::move(report.m_text);
}

void MemberReport::add(std::string_view name, double value) {
  char digits[32];
  write(name, std::string(digits, std::to_chars(digits, std::end(digits), value).ptr), false);
}

void MemberReport::add(std::string_view name, const IReportedObject* value) {
  if (!open(name, value ? engine::typeName(typeid(*value)) : "", value)) return;
  value->ReportMembers(*this);
  close();
}

bool MemberReport::open(std::string_view name, std::string_view type, const void* object) {
  write(name, std::string(type), !object);
  // With a depth of 2, objects met at level 0 are opened and those at level 1 are only named.
  // m_listed keeps objects that refer to each other from being opened forever.
  if (!object || m_level + 1 >= m_depth || m_listed.contains(object)) return false;
  ++m_level;
  begin(type, object);
  return true;
}

void MemberReport::begin(std::string_view type, const void* object) {
  m_listed.insert(object);
  m_text.append(size_t(2 * m_level), ' ').append(" + ").append(type).append("\n");
}

void MemberReport::write(std::string_view name, const std::string& value, bool empty) {
  // Drops only the lines of filled fields; the headings from begin() are written all the same.
  if (m_onlyEmpty && !empty) return;
  m_text.append(size_t(2 * m_level), ' ').append(" - field: ").append(name).append(" = ");
  m_text.append(empty ? "" : value).append("\n");
}

}  // namespace mirrowen
