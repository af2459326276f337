#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

// The part of a save that nobody in this version of the game reads or changes yet: it goes back into the next
// save as it was loaded, so that no player loses it. Declared with its field,
// KeptSubModel<&PlayerModelDto::m_tokenShop>.
template <auto field>
class KeptSubModel;

template <class TModelDto, class Record, Ref<Record> TModelDto::*field>
class KeptSubModel<field> final : public AbstractPersistentSubModel<TModelDto> {
 public:
  const Record* record() const { return m_record.get(); }

  void Reset() override { m_record.reset(); }
  void SaveToDto(TModelDto& dto) override { dto.*field = m_record; }
  void LoadFromDto(const TModelDto& dto) override { m_record = dto.*field; }

 private:
  Ref<Record> m_record;
};

}  // namespace mirrowen
