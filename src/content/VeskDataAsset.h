#pragma once

#include "content/framework/VeskJson.h"
#include "engine/Files.h"
#include "engine/Hash.h"

namespace mirrowen {

// Records that come with the program and not with the content, because the game needs them before any content
// is there: assets/data/NAME.json, written as VeskJson.h shows. What can't be read throws: the program is
// broken then.

inline std::string readDataAsset(std::string_view name) {
  return readFile(assetPath("data/" + std::string(name) + ".json")).value_or("");
}

// One record.
template <class T>
Ref<T> VeskDataAsset(std::string_view name) {
  Ref<T> record = make<T>();
  VeskJson::Read(*record, readDataAsset(name));
  return record;
}

// The rows of a table: { "id": { … }, … }.
template <class T>
std::vector<Ref<T>> VeskDataAssetTable(std::string_view name) {
  std::vector<Ref<T>> rows;
  for (const auto& [id, json] : VeskJson::Members(readDataAsset(name))) {
    Ref<T> row = make<T>();
    row->setId(id);
    row->setGuid(guidOfPath(std::string(name) + "/" + id));
    VeskJson::Read(*row, json);
    rows.push_back(std::move(row));
  }
  return rows;
}

}  // namespace mirrowen
