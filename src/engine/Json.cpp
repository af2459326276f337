/*
 * Reads, holds and writes JSON values. parse() lets the library report each token to a Builder,
 * which keeps a stack of the containers still open and attaches each one to its parent once it
 * closes. write() goes the other way: it copies the tree into the library's ordered type and dumps
 * that. The readers in between don't fail on a wrong kind but return the caller's fallback or a
 * shared empty value, so lookups can be chained.
 */
#include "engine/Json.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

namespace engine {

Json::Json() = default;
Json::Json(bool value) : m_value(value) {}
// Widened so that integers have one representation: an int32_t 5 and an int64_t 5 compare equal.
Json::Json(int32_t value) : m_value(int64_t(value)) {}
Json::Json(int64_t value) : m_value(value) {}
Json::Json(double value) : m_value(value) {}
Json::Json(std::string value) : m_value(std::move(value)) {}
Json::Json(std::string_view value) : m_value(std::string(value)) {}
// Without this overload a string literal would become a bool, the conversion that the language
// prefers for pointers.
Json::Json(const char* value) : m_value(std::string(value)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

Json Json::list() {
  Json json;
  json.m_value = std::vector<Json>();
  return json;
}

Json Json::object() {
  Json json;
  json.m_value = std::vector<Member>();
  return json;
}

namespace {

// Deeper texts are nothing that the game has written, and could exhaust the stack.
constexpr size_t maxDepth = 100;

// Puts the values together as the library reads them.
class Builder final : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json result;

  bool null() override { return put({}); }
  bool boolean(bool value) override { return put(value); }
  bool number_integer(int64_t value) override { return put(value); }
  bool number_unsigned(uint64_t value) override {
    // From 2^63 on, a number doesn't fit an int64_t and goes on as a double, which may lose its
    // last digits.
    return value <= INT64_MAX ? put(int64_t(value)) : put(double(value));
  }
  bool number_float(double value, const std::string&) override { return put(value); }
  bool string(std::string& value) override { return put(std::move(value)); }
  bool binary(nlohmann::json::binary_t&) override { return false; }
  bool key(std::string& name) override {
    m_open.back().name = std::move(name);
    return true;
  }
  bool start_object(size_t) override { return open(Json::object()); }
  bool start_array(size_t) override { return open(Json::list()); }
  bool end_object() override { return close(); }
  bool end_array() override { return close(); }
  bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
    throw std::runtime_error(error.what());
  }

 private:
  bool open(Json json) {
    // A hundred containers may be open at once; one more inside them throws.
    if (m_open.size() == maxDepth) throw std::runtime_error("too deeply nested");
    m_open.push_back({std::move(json), {}});
    return true;
  }
  // Popped before put() is called, so that the finished container lands in its parent, or in the
  // result if it was the outermost.
  bool close() {
    Json json = std::move(m_open.back().json);
    m_open.pop_back();
    return put(std::move(json));
  }
  // A name that occurs twice keeps its first place but gets the last value: {"a":1,"b":2,"a":3} is
  // read as a = 3, b = 2.
  bool put(Json json) {
    if (m_open.empty()) {
      result = std::move(json);
    } else if (m_open.back().json.isList()) {
      m_open.back().json.add(std::move(json));
    } else {
      m_open.back().json.set(m_open.back().name, std::move(json));
    }
    return true;
  }

  struct Open {
    Json json;
    std::string name;  // of the member that comes next
  };
  std::vector<Open> m_open;
};

nlohmann::ordered_json toLibrary(const Json& json) {
  if (json.isObject()) {
    auto object = nlohmann::ordered_json::object();
    // Names are different already, so that none need be looked for.
    for (const Json::Member& member : json.members()) {
      object.get_ref<nlohmann::ordered_json::object_t&>().emplace_back(member.name, toLibrary(member.value));
    }
    return object;
  }
  if (json.isList()) {
    auto list = nlohmann::ordered_json::array();
    for (const Json& element : json.elements()) list.push_back(toLibrary(element));
    return list;
  }
  if (json.isNull()) return nullptr;
  if (json.isText()) return json.text();
  if (!json.isNumber()) return json.boolean();
  // Equality compares the kinds too, so this holds only for stored integers. A double 3.0 gives
  // the integer 3, which is another kind, and so is written as 3.0 and read back as a double.
  if (json == Json(json.integer())) return json.integer();
  return json.number();
}

}  // namespace

Json Json::parse(std::string_view text) {
  Builder builder;
  nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
  return std::move(builder.result);
}

// An indent of -1 puts everything on one line. Broken UTF-8 is written as the replacement
// character, where the library would throw by default.
std::string Json::write(Style style) const {
  return toLibrary(*this).dump(style == Style::Indented ? 2 : -1,
                               ' ',
                               style == Style::Ascii,
                               nlohmann::json::error_handler_t::replace);
}

bool Json::isNumber() const {
  return std::holds_alternative<int64_t>(m_value) || std::holds_alternative<double>(m_value);
}

bool Json::boolean(bool otherwise) const {
  const bool* value = std::get_if<bool>(&m_value);
  return value ? *value : otherwise;
}

int64_t Json::integer(int64_t otherwise) const {
  if (const int64_t* value = std::get_if<int64_t>(&m_value)) return *value;
  const double* value = std::get_if<double>(&m_value);
  if (!value || std::isnan(*value)) return otherwise;
  // INT64_MAX itself has no exact double, so the bound is 2^63. -2^63 has one and converts
  // exactly, hence the strict comparison below. In between the cast cuts towards zero: 2.9 gives
  // 2, and -2.9 gives -2.
  if (*value >= 0x1p63) return INT64_MAX;
  return *value < -0x1p63 ? INT64_MIN : int64_t(*value);
}

double Json::number(double otherwise) const {
  if (const double* value = std::get_if<double>(&m_value)) return *value;
  const int64_t* value = std::get_if<int64_t>(&m_value);
  return value ? double(*value) : otherwise;
}

std::string Json::text(std::string_view otherwise) const {
  const std::string* value = std::get_if<std::string>(&m_value);
  return value ? *value : std::string(otherwise);
}

// The reference points into this value, or to one null shared by all failed lookups, so
// json["a"]["b"] works even without an "a". Don't keep it while members are added.
const Json& Json::operator[](std::string_view name) const {
  static const Json none;
  const auto& all = members();
  const auto found = std::ranges::find_if(all, [&](const Member& m) { return m.name == name; });
  return found == all.end() ? none : found->value;
}

const std::vector<Json>& Json::elements() const {
  static const std::vector<Json> none;
  const auto* value = std::get_if<std::vector<Json>>(&m_value);
  return value ? *value : none;
}

const std::vector<Json::Member>& Json::members() const {
  static const std::vector<Member> none;
  const auto* value = std::get_if<std::vector<Member>>(&m_value);
  return value ? *value : none;
}

void Json::add(Json value) {
  if (!isList()) m_value = std::vector<Json>();
  std::get<std::vector<Json>>(m_value).push_back(std::move(value));
}

// A known name is overwritten in place, which keeps the order. The returned reference holds only
// until another name is added, since the vector may then move its members.
Json& Json::set(std::string_view name, Json value) {
  if (!isObject()) m_value = std::vector<Member>();
  auto& all = std::get<std::vector<Member>>(m_value);
  const auto found = std::ranges::find_if(all, [&](const Member& m) { return m.name == name; });
  if (found != all.end()) return found->value = std::move(value);
  all.push_back({std::string(name), std::move(value)});
  return all.back().value;
}

}  // namespace engine
