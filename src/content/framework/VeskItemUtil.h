#pragma once

#include <string>
#include <string_view>

#include "content/framework/VeskItem.h"

namespace mirrowen {

class AbstractVeskTable;

// Copies of records.
class VeskItemUtil {
 public:
  // The record with all that is below it. The copy stands alone: it has no parent and no table, and its
  // references resolve once the registry has been propagated to it. A row's copy gets a guid of its own, and
  // an id that is free in the row's table.
  //
  // It may be for another group of rows, such as a new event: with the group "Event", the copy of "old-item"
  // is "Event-item". What stands before the last "-" gives way to the group, or only `replacedString` where
  // the id begins with it.
  template <class T>
  static Ref<T> Duplicate(const T& source,
                          std::string_view groupName = {},
                          std::string_view replacedString = {}) {
    return Ref<T>(static_cast<T*>(duplicate(source, groupName, replacedString).get()));
  }

  // Overwrites every stored field of a record of the same class.
  static void CopyTo(const VeskItem& source, VeskItem& target);

  // Takes the empty places out of the record's lists, such as a kind of record that this version of the game
  // doesn't know leaves behind.
  static void DropGaps(VeskItem& item);

  // Tells every record below this one who its parent is.
  static void PropagateParent(VeskItem& item);

  // "Chest" gives "Chest 2", and "Chest 2" gives "Chest 3".
  static std::string GetDuplicateLabel(std::string_view id);
  // The id itself when it is free in the table, else the next label that is.
  static std::string GetDuplicateLabelInTable(std::string_view id, const AbstractVeskTable& table);

 private:
  static Ref<VeskItem> duplicate(const VeskItem& source,
                                 std::string_view groupName,
                                 std::string_view replacedString);
};

}  // namespace mirrowen
