/*
 * Declares a small set of records that between them hold plain values, references, lists and
 * records within records. Beach refers to shells of several classes and to other beaches, and Nest
 * holds more of its own kind. The numbers of the fields are in the .cpp file, so a new member
 * needs its entry there to get one.
 */
#pragma once

#include "content/framework/Fields.h"
#include "engine/Hash.h"
#include "support/FilledRecord.h"

namespace mirrowen {

// Records for tests: a beach has a field of every kind.

enum class Mood : int32_t { Calm, Stormy = 7 };

class Shell : public VeskItem {
 public:
  int32_t m_size = -1;
  std::string m_colour;
  MIRROWEN_RECORD(Shell, VeskItem)
};

class Pearl : public Shell {
 public:
  float m_shine = 1;
  MIRROWEN_RECORD(Pearl, Shell)
};

// Of no family.
class Pebble : public Shell {
  MIRROWEN_RECORD(Pebble, Shell)
};

class Nest : public VeskItem {
 public:
  Ref<Nest> m_inner;
  std::vector<Ref<Nest>> m_eggs;
  MIRROWEN_RECORD(Nest, VeskItem)
};

// Knows Shell and Pearl, but not Pebble.
extern const IVeskUnion ShellInheritance;

class Beach : public VeskTableItem {
 public:
  // Some defaults are not zero, here and in m_grains and m_width.
  bool m_open = true;
  int32_t m_steps = 0;
  Mood m_mood = Mood::Calm;
  uint32_t m_grains = 1;
  int64_t m_waves = 0;
  float m_width = 1;
  std::string m_song;
  CmsId m_owner;
  DateTime m_built;
  TimeSpan m_tide;
  Guid m_key;
  VeskItemReference<Beach> m_next;
  Color m_sand;
  RectInt m_area;
  // Has the same type as m_find, but is listed without the union; m_shells and m_finds differ in
  // the same way.
  Ref<Shell> m_best;
  Ref<Shell> m_find;
  VeskIdentifiedVariable<bool> m_hasShade;
  VeskIdentifiedVariable<float> m_price;
  VeskIdentifiedVariable<TimeSpan> m_season;
  std::vector<uint8_t> m_flags;
  std::vector<Mood> m_moods;
  std::vector<float> m_heights;
  std::vector<std::string> m_names;
  std::vector<Ref<Shell>> m_shells;
  std::vector<Ref<Shell>> m_finds;
  std::vector<Vector2Int> m_rocks;
  std::vector<VeskItemReference<Beach>> m_paths;
  std::vector<CmsId> m_visitors;
  std::vector<DateTime> m_floods;
  std::vector<TimeSpan> m_breaks;
  MIRROWEN_RECORD(Beach, VeskTableItem)
};

}  // namespace mirrowen
