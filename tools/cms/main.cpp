#include <iostream>
#include <vector>

#include "content/framework/RecordCatalogue.h"

namespace mirrowen {

extern const std::vector<const RecordType*> draftRecords;

// Every record class as lines of record, slot, field.
static void printRecords() {
  RecordCatalogue catalogue;
  for (const RecordType* type : draftRecords) catalogue.add(*type);
  for (const auto& [name, type] : catalogue.types()) {
    for (const Field& field : type->fields) std::cout << name << '\t' << field.slot << '\t' << field.name << '\n';
  }
}

}  // namespace mirrowen

int main(int argc, char** argv) {
  const std::string_view command = argc > 1 ? argv[1] : "";
  if (command == "records") {
    mirrowen::printRecords();
    return 0;
  }
  std::cerr << "usage: cms records\n";
  return 2;
}
