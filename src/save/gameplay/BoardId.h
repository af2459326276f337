#pragma once

#include <compare>
#include <string>

namespace mirrowen {

// Names a board: the main one, or that of a live event. Empty for none.
struct BoardId {
  static constexpr const char* Default = "default";  // the main board

  BoardId() = default;
  BoardId(std::string id) : id(std::move(id)) {}
  BoardId(const char* id) : id(id) {}

  friend bool operator==(const BoardId&, const BoardId&) = default;
  friend auto operator<=>(const BoardId&, const BoardId&) = default;

  std::string id;
};

}  // namespace mirrowen
