#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "content/framework/RecordPlan.h"
#include "engine/Guid.h"

namespace mirrowen {

class AbstractVeskTable;
class RecordBuilder;
class VeskItem;

// Writes records as FlatBuffers tables. Offsets are the builder's; 0 stands for nothing written.
class RecordWriter {
 public:
  RecordWriter();
  ~RecordWriter();

  // The bytes live until the writer writes again or goes.
  std::span<const uint8_t> writeRoot(const VeskItem& record);

 private:
  using Offset = uint32_t;

  Offset writeRecord(const VeskItem& record);
  Offset writeLevel(const VeskItem& record, const RecordPlan& plan, size_t level);
  void addInline(const FieldType& type, int slot, int64_t absent, const void* member);
  Offset writeOutOfLine(const Field& field, const void* member);
  Offset writeArray(const Field& field, const void* array);
  Offset writeTable(const Field& field, const AbstractVeskTable& table);
  Offset writeGuid(const Guid& guid);
  Offset writeGuidTable(const Guid& guid);
  Offset writeNumbers(const FieldType& type, const void* numbers);
  Offset writeOffsets(const std::vector<Offset>& offsets, bool areRecords);
  template <class T, class Value>
  Offset writeScalars(size_t count, Value value);

  // Where a field's value lies, and for a list of a family the list of its classes.
  struct Outside {
    Offset value = 0, types = 0;
  };

  std::unique_ptr<RecordBuilder> m_builder;
  std::vector<Outside> m_outside;  // of the fields of all tables that are being written
};

}  // namespace mirrowen
