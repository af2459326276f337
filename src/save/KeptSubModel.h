#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

// The part of a save that is a record, and nothing more: whoever knows what it means reads and changes it.
// What nobody in this version of the game knows goes back into the next save as it was loaded. Declared with
// its field, KeptSubModel<&PlayerModelDto::m_collection>.
template <auto field>
class KeptSubModel;

template <class TModelDto, class Record, Ref<Record> TModelDto::*field>
class KeptSubModel<field> final : public AbstractPersistentSubModel<TModelDto> {
 public:
  const Record* record() const { return m_record.get(); }
  // To be changed at once; it is saved after that.
  Record& edit() {
    if (!m_record) m_record = make<Record>();
    this->RegisterChange();
    return *m_record;
  }

  void Reset() override { m_record.reset(); }
  void SaveToDto(TModelDto& dto) override { dto.*field = m_record; }
  void LoadFromDto(const TModelDto& dto) override { m_record = dto.*field; }

 private:
  Ref<Record> m_record;
};

}  // namespace mirrowen
