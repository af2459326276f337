#pragma once

#include "content/framework/VeskItemUtil.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

// The part of a save that is a record: whoever knows what it means reads and changes it, here or in a class
// that builds on this one. What nobody in this version of the game knows goes back into the next save as it
// was loaded. Declared with its field, KeptSubModel<&PlayerModelDto::m_collection>.
template <auto field>
class KeptSubModel;

template <class TModelDto, class Record, Ref<Record> TModelDto::*field>
class KeptSubModel<field> : public AbstractPersistentSubModel<TModelDto> {
 public:
  const Record& saved() const { return *m_record; }
  // To be changed at once; it is saved after that.
  Record& edit() {
    this->RegisterChange();
    return *m_record;
  }

  void Reset() override { m_record = make<Record>(); }
  void SaveToDto(TModelDto& dto) override { dto.*field = m_record; }
  // The loaded record stays as it was for those who move progress from one model to another.
  void LoadFromDto(const TModelDto& dto) override {
    m_record = dto.*field ? make<Record>(*(dto.*field)) : make<Record>();
    VeskItemUtil::DropGaps(*m_record);
    mend(*m_record);
  }

 protected:
  // What else a damaged or older save may have wrong. Its lists have no empty places any more.
  virtual void mend(Record&) {}

  Ref<Record> m_record = make<Record>();
};

}  // namespace mirrowen
