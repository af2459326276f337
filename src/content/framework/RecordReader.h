/*
 * Declares a reader that takes one buffer at construction and fills a record object from it,
 * beginning at the root position of its view. The work is split by size: a whole record, one level
 * of its plan, then single fields, with separate methods for child records, arrays and the rows of
 * a table. The methods that aren't static share the view and the depth.
 */
#pragma once

#include <span>

#include "content/framework/FlatView.h"
#include "content/framework/RecordPlan.h"
#include "engine/Guid.h"

namespace mirrowen {

class AbstractVeskTable;
class CmsId;
class VeskItem;

// Fills records from a buffer.
class RecordReader {
 public:
  explicit RecordReader(std::span<const uint8_t> buffer) : m_view(buffer) {}

  // Says whether the tables of all its classes were there: a base without one keeps its fields.
  bool readRoot(VeskItem& record) { return readRecord(record, m_view.root()); }

 private:
  using Table = FlatView::Table;

  bool readRecord(VeskItem& record, uint32_t position);
  Ref<VeskItem> makeRecord(const RecordType& type, uint32_t position);
  void readLevel(VeskItem& record, const RecordPlan::Level& level, const Table& table);
  void readValue(const Field& field, void* member, const Table& table);
  void readChild(const Field& field, RefBase& child, const Table& table);
  void readArray(const Field& field, void* array, const Table& table);
  void readElement(const FieldType& type, void* element, const uint8_t* from);
  void readRows(const Field& field, AbstractVeskTable& rows, const Table& table);
  template <class Take>
  void readRecords(const Field& field, const Table& table, int slot, int typesSlot, Take take);

  Guid readGuid(const Table& table, int slot);
  CmsId readIdentity(const Table& table);
  // Static, so it works without the view and the depth; the table comes as a pointer here, not as
  // a reference.
  static void readNumbers(const FieldType& type, void* numbers, const Table* table);

  FlatView m_view;
  int m_depth = 0;
};

}  // namespace mirrowen
