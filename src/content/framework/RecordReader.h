#pragma once

#include <span>

#include "content/framework/FlatView.h"
#include "content/framework/RecordPlan.h"
#include "engine/Guid.h"

namespace mirrowen {

class AbstractVeskTable;
class VeskItem;

// Fills records from a buffer.
class RecordReader {
 public:
  explicit RecordReader(std::span<const uint8_t> buffer) : m_view(buffer) {}

  void readRoot(VeskItem& record) { readRecord(record, m_view.root()); }
  void readRecord(VeskItem& record, const FlatView::Table& table);
  FlatView& view() { return m_view; }

 private:
  void readLevel(VeskItem& record, const RecordPlan& plan, size_t level, const FlatView::Table& table);
  void readScalar(const RecordPlan::Step& step, void* member, const FlatView::Table& table);
  void readValue(const RecordPlan::Step& step, void* member, const FlatView::Table& table);
  void readArray(const RecordPlan::Step& step, void* array, const FlatView::Table& table);
  void readChild(const Field& field, RefBase& child, const FlatView::Table& table);
  void readChildren(const Field& field, void* array, const FlatView::Table& table);
  void readTable(const Field& field, AbstractVeskTable& rows, const FlatView::Table* table);
  Guid readGuid(const FlatView::Table& table, int slot);
  void readNumbers(const FieldType& type, void* numbers, const FlatView::Table* table);

  FlatView m_view;
  int m_depth = 0;
};

}  // namespace mirrowen
