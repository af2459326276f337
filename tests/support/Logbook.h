/*
 * Keeps a text and a list of pages in a model that can be saved and loaded. Saving copies both
 * into the dto and loading copies both back, so what the model held before a load is replaced.
 */
#pragma once

#include "content/framework/Fields.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class LogbookDto : public VeskItem {
 public:
  std::string m_text;
  std::vector<std::string> m_pages;
  MIRROWEN_RECORD(LogbookDto, VeskItem)
};

// A model to be saved and loaded: some text, and more of it.
class Logbook : public AbstractPersistentModel<LogbookDto> {
 public:
  explicit Logbook(std::string name = "Logbook") : m_name(std::move(name)) {}
  std::string_view name() const override { return m_name; }
  PersistenceType persistenceType() const override { return type; }
  int64_t RequiredSaveByteSize() const override { return 10'000; }
  bool UseBackupFiles() const override { return hasBackups; }

  // Asked for anew through persistenceType() and UseBackupFiles(), so a test can change both
  // between two saves.
  PersistenceType type = PersistenceType::Binary;
  bool hasBackups = true;
  std::string text;
  std::vector<std::string> pages;

 protected:
  void SaveSelf(LogbookDto& dto) override {
    dto.m_text = text;
    dto.m_pages = pages;
  }
  void LoadSelf(const LogbookDto& dto) override {
    text = dto.m_text;
    pages = dto.m_pages;
  }

 private:
  const std::string m_name;
};

}  // namespace mirrowen
