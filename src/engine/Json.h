#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// A JSON text taken apart, as the game and its services exchange them. Reading never fails: what is missing
// or of another kind reads as nothing, so that whoever reads says what then holds.
//
//   const Json goal = Json::parse(text);
//   const int64_t score = goal["score"].integer();
//   Json answer = Json::object();
//   answer.set("score", score + 1);
class Json {
 public:
  struct Member;

  Json();  // null
  Json(bool value);
  Json(int32_t value);
  Json(int64_t value);
  Json(double value);
  Json(std::string value);
  Json(std::string_view value);
  Json(const char* value);
  static Json list();
  static Json object();
  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  // Throws a std::runtime_error when the text is no JSON.
  static Json parse(std::string_view text);
  enum class Style : uint8_t { Compact, Indented, Ascii };  // Ascii escapes every other character
  std::string write(Style style = Style::Compact) const;

  bool isNull() const { return std::holds_alternative<std::monostate>(m_value); }
  bool isText() const { return std::holds_alternative<std::string>(m_value); }
  bool isNumber() const;
  bool isList() const { return std::holds_alternative<std::vector<Json>>(m_value); }
  bool isObject() const { return std::holds_alternative<std::vector<Member>>(m_value); }

  bool boolean(bool otherwise = false) const;
  // Numbers with a fraction are cut, those out of range brought to the nearest.
  int64_t integer(int64_t otherwise = 0) const;
  double number(double otherwise = 0) const;
  std::string text(std::string_view otherwise = {}) const;

  // Null where there is none.
  const Json& operator[](std::string_view name) const;
  bool has(std::string_view name) const { return !(*this)[name].isNull(); }
  // Empty for what is no list, and no object.
  const std::vector<Json>& elements() const;
  const std::vector<Member>& members() const;

  // Makes the value a list, or an object, if it isn't one.
  void add(Json value);
  Json& set(std::string_view name, Json value);

  friend bool operator==(const Json&, const Json&) = default;

 private:
  std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<Json>, std::vector<Member>>
      m_value;
};

// In the order in which they were set.
struct Json::Member {
  std::string name;
  Json value;
  friend bool operator==(const Member&, const Member&) = default;
};

}  // namespace engine
