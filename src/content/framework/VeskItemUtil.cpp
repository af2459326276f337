/*
 * Copies and tidies records through their buffers and field tables, without knowing their classes.
 * A duplicate is the source written to a buffer and read into a new record; a table row then gets
 * a guid of its own and an id built in two steps, first the group's prefix, then a number if one
 * is needed.
 */
#include "content/framework/VeskItemUtil.h"

#include <charconv>

#include "content/framework/ContentError.h"
#include "content/framework/VeskTable.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

static std::string idInGroup(std::string_view id, std::string_view group, std::string_view replaced) {
  // Dashes around the group are dropped, so "-Event-" counts as "Event". A group of nothing but
  // blanks or dashes leaves the id as it is.
  const size_t first = group.find_first_not_of('-');
  if (MoravelStringUtil::IsBlank(group) || first == group.npos) return std::string(id);
  group = group.substr(first, group.find_last_not_of('-') + 1 - first);
  if (const size_t last = id.rfind('-'); last != id.npos) {
    const bool isReplaced = !MoravelStringUtil::IsBlank(replaced) && id.starts_with(replaced);
    // The + 1 takes the dash after the replaced text too: with "old" replaced, "old-big-item"
    // becomes "Event-big-item", where the cut at the last dash gives "Event-item".
    id.remove_prefix(isReplaced ? std::min(replaced.size() + 1, id.size()) : last + 1);
  }
  return std::string(group) + '-' + std::string(id);
}

Ref<VeskItem> VeskItemUtil::duplicate(const VeskItem& source,
                                      std::string_view groupName,
                                      std::string_view replacedString) {
  const Ref<VeskItem> copy = source.recordType().create();
  copy->FromBuffer(source.ToBuffer());
  if (auto* row = dynamic_cast<VeskTableItem*>(copy.get())) {
    const auto* table = static_cast<AbstractVeskTable*>(static_cast<const VeskTableItem&>(source).parent());
    row->m_Guid = Guid::unique();
    row->m_Id = idInGroup(row->m_Id, groupName, replacedString);
    // Without a table there is nothing to compare with, so the number is raised in any case:
    // "Chest" becomes "Chest 2".
    row->m_Id = table ? GetDuplicateLabelInTable(row->m_Id, *table) : GetDuplicateLabel(row->m_Id);
  }
  return copy;
}

void VeskItemUtil::CopyTo(const VeskItem& source, VeskItem& target) {
  if (&source.recordType() != &target.recordType()) {
    throw ContentError("Cannot copy values from " + std::string(source.recordType().name) + " to " +
                       std::string(target.recordType().name));
  }
  target.FromBuffer(source.ToBuffer());
}

void VeskItemUtil::DropGaps(VeskItem& item) {
  for (const RecordType* type = &item.recordType(); type; type = type->base) {
    for (const Field& field : type->fields) {
      const FieldType& list = *field.type;
      if (!list.isArray || list.kind != FieldKind::Record) continue;
      void* const array = field.in(item);
      std::vector<RefBase> records;
      for (size_t i = 0; i < list.size(array); ++i) {
        const auto& record = *static_cast<const RefBase*>(list.element(array, i));
        if (record) records.push_back(record);
      }
      if (records.size() == list.size(array)) continue;
      // The vector still holds the records that were found, so shrinking the list loses none of
      // them.
      list.resize(array, records.size());
      for (size_t i = 0; i < records.size(); ++i)
        *static_cast<RefBase*>(list.element(array, i)) = std::move(records[i]);
    }
  }
}

void VeskItemUtil::PropagateParent(VeskItem& item) {
  item.CmsChildrenCallback([&](IVeskCmsItem& child) {
    child.CmsSetParent(&item);
    // Only records have children.
    if (child.CmsHasChildren()) PropagateParent(static_cast<VeskItem&>(child));
  });
}

// Splits "Chest 2" into "Chest" and 2. A text without such an ending stays whole, with the number 1.
static std::pair<std::string, int> splitLabel(std::string_view id) {
  const size_t space = id.find_last_not_of("0123456789");
  int number = 1;
  // An ending that overflows an int, or is INT32_MAX itself, stays part of the name, since
  // GetDuplicateLabel adds one to the number: "Chest 2147483647" becomes "Chest 2147483647 2".
  if (space != id.npos && space + 1 < id.size() && std::isspace(uint8_t(id[space])) &&
      std::from_chars(&id[space + 1], id.data() + id.size(), number).ec == std::errc() &&
      number < INT32_MAX) {
    return {std::string(id.substr(0, space)), number};
  }
  return {std::string(id), 1};
}

std::string VeskItemUtil::GetDuplicateLabel(std::string_view id) {
  const auto [base, number] = splitLabel(id);
  return base + ' ' + std::to_string(number + 1);
}

std::string VeskItemUtil::GetDuplicateLabelInTable(std::string_view id, const AbstractVeskTable& table) {
  // With "Chest" and "Chest 2" taken, "Chest" ends as "Chest 3".
  std::string label(id);
  while (table.FindById(label)) label = GetDuplicateLabel(label);
  return label;
}

}  // namespace mirrowen
