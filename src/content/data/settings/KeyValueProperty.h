#pragma once

#include <variant>

#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

// A named value that content attaches to a feature, so that code can read a setting without a field of its
// own. Each kind holds one type of value and nothing is converted between them.
class KeyValueProperty : public VeskItem {
 public:
  using Value = std::variant<std::string, bool, float, int32_t, TimeSpan, DateTime>;

  virtual Value GetValue() const = 0;
  // Throws when the property holds another type.
  template <class T>
  T Get() const {
    return std::get<T>(GetValue());
  }

  std::string m_key;
  MIRROWEN_RECORD(KeyValueProperty, VeskItem)

 protected:
  KeyValueProperty() = default;
};

class KeyValuePropertyString : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  std::string m_value;
  MIRROWEN_RECORD(KeyValuePropertyString, KeyValueProperty)
};

class KeyValuePropertyBoolean : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  bool m_value = false;
  MIRROWEN_RECORD(KeyValuePropertyBoolean, KeyValueProperty)
};

class KeyValuePropertyFloat : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  float m_value = 0;
  MIRROWEN_RECORD(KeyValuePropertyFloat, KeyValueProperty)
};

class KeyValuePropertyInteger : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  int32_t m_value = 0;
  MIRROWEN_RECORD(KeyValuePropertyInteger, KeyValueProperty)
};

class KeyValuePropertyTimeSpan : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  TimeSpan m_value;
  MIRROWEN_RECORD(KeyValuePropertyTimeSpan, KeyValueProperty)
};

class KeyValuePropertyDateTime : public KeyValueProperty {
 public:
  Value GetValue() const override { return m_value; }
  DateTime m_value;
  MIRROWEN_RECORD(KeyValuePropertyDateTime, KeyValueProperty)
};

extern const IVeskUnion KeyValuePropertyInheritance;

}  // namespace mirrowen
