#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace mirrowen {

// Corrections of content as a table of texts, as the backend sends them:
//
//   Container:social.giftLinks
//   Object ID,m_activationLimit,m_tags[],
//   welcome,5,new,free
//
// The first line says what it is for, the second which field each column sets, and each further one begins
// with the id of a row. A column that ends in [] holds a list: it takes the unnamed columns behind it too.
struct CSVMatrix {
  struct Column {
    std::string path;
    bool isArray = false;
    size_t cells = 1;
    size_t ignored = 0;  // that follow in each line, of columns named a second time
  };
  struct Entry {
    std::string id;
    // For each column; one text where it holds no list.
    std::vector<std::vector<std::string>> values;
  };

  // Throws ContentError when a line lacks cells, a list is named twice, or there are no two lines.
  static CSVMatrix FromString(std::string_view text);
  std::string ToCSVString() const;

  std::map<std::string, std::string> parameters;
  std::vector<Column> columns;
  std::vector<Entry> entries;
};

}  // namespace mirrowen
