/*
 * Reads a table of corrections from text and writes one back. The first line becomes key and value
 * pairs, the second the columns, and each further line that isn't blank a row; the columns must be
 * read before the rows, as they tell readEntry how many cells belong to each field. Cells are cut
 * at each comma without any quoting, so no value can contain one. The values of an entry stand in
 * the order of the columns, which ToCSVString relies on.
 */
#include "content/CSVMatrix.h"

#include <algorithm>

#include "content/framework/ContentError.h"
#include "foundation/Log.h"

namespace mirrowen {

static std::string_view trimmed(std::string_view text) {
  constexpr std::string_view blank = " \t\r\n\v\f";
  const size_t from = text.find_first_not_of(blank);
  return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(blank) - from + 1);
}

// Empty parts count: "a,,b" gives three and an empty text gives one, so there is always a first
// part. The views lead into `text`, which must outlive them.
static std::vector<std::string_view> split(std::string_view text, char at) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

static void readParameters(std::string_view line, CSVMatrix& matrix) {
  std::vector<std::string_view> parts = split(line, ',');
  if (parts.size() == 1) parts = split(line, '\t');
  for (const std::string_view part : parts) {
    // A part without a colon is passed over, such as the empty one behind the comma with which
    // ToCSVString ends each pair.
    const std::vector<std::string_view> pair = split(part, ':');
    if (pair.size() == 2) matrix.parameters[std::string(pair[0])] = pair[1];
    if (pair.size() > 2) Log::Error("Unexpected Key/Value " + std::string(part));
  }
}

static void readHeader(std::string_view line, CSVMatrix& matrix) {
  const std::vector<std::string_view> cells = split(line, ',');
  bool inArray = false;
  for (size_t i = 1; i < cells.size(); ++i) {
    std::string_view path = cells[i];
    if (inArray && trimmed(path).empty()) {
      // "m_tags[],," makes one column of three cells.
      ++matrix.columns.back().cells;
      continue;
    }
    inArray = path.ends_with("[]");
    if (inArray) path.remove_suffix(2);
    const auto isSame = [&](const CSVMatrix::Column& column) { return column.path == path; };
    if (std::ranges::any_of(matrix.columns, isSame)) {
      const std::string message = "Cannot add column " + std::string(path) + " - already exists";
      if (inArray) throw ContentError(message);
      Log::Error(message);
      // The rows still have cells for the repeated column, so the column before it notes how many
      // to step over. With the columns a, b, a, c the row x,1,2,3,4 sets a to 1, b to 2 and c to
      // 4.
      ++matrix.columns.back().ignored;
      continue;
    }
    matrix.columns.push_back({std::string(path), inArray});
  }
}

static void readEntry(std::string_view line, CSVMatrix& matrix) {
  const std::vector<std::string_view> cells = split(line, ',');
  CSVMatrix::Entry entry{std::string(cells[0]), {}};
  size_t next = 1;
  for (const CSVMatrix::Column& column : matrix.columns) {
    if (next + column.cells > cells.size()) throw ContentError("Row " + entry.id + " has too few cells");
    std::vector<std::string>& values = entry.values.emplace_back();
    for (size_t end = next + column.cells; next < end; ++next) {
      // In a list a blank cell is only filler, but in a single field an empty text is a value.
      if (!column.isArray || !trimmed(cells[next]).empty()) values.emplace_back(cells[next]);
    }
    next += column.ignored;
  }
  matrix.entries.push_back(std::move(entry));
}

CSVMatrix CSVMatrix::FromString(std::string_view text) {
  const std::vector<std::string_view> lines = split(trimmed(text), '\n');
  if (lines.size() < 2) throw ContentError("A content patch needs a line of parameters and one of columns");
  CSVMatrix matrix;
  readParameters(trimmed(lines[0]), matrix);
  readHeader(trimmed(lines[1]), matrix);
  for (size_t i = 2; i < lines.size(); ++i) {
    if (const std::string_view line = trimmed(lines[i]); !line.empty()) readEntry(line, matrix);
  }
  return matrix;
}

std::string CSVMatrix::ToCSVString() const {
  std::string text;
  for (const auto& [key, value] : parameters) text += key + ':' + value + ',';
  text += "\nObject ID";
  for (const Column& column : columns) {
    text += ',' + column.path;
    if (column.isArray) text += "[]" + std::string(column.cells - 1, ',');
  }
  text += '\n';
  for (const Entry& entry : entries) {
    text += entry.id;
    for (size_t i = 0; i < columns.size(); ++i) {
      for (const std::string& value : entry.values[i]) text += ',' + value;
      // Short lists are filled up so that the next column stays in its place. An entry must not
      // have more values than the column has cells, or the subtraction wraps round.
      text.append(columns[i].cells - entry.values[i].size(), ',');
    }
    text += '\n';
  }
  return text;
}

}  // namespace mirrowen
