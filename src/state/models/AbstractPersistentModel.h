#pragma once

#include "content/framework/VeskDataVersion.h"
#include "foundation/Log.h"
#include "state/models/IPersistentModel.h"
#include "state/models/StatValue.h"

namespace mirrowen {

// A sub-model with a place in the model's save record.
template <class TModelDto>
class AbstractPersistentSubModel : public AbstractSubModel {
 public:
  virtual void SaveToDto(TModelDto& dto) = 0;
  virtual void LoadFromDto(const TModelDto& dto) = 0;
};

// The base of models that are saved as a TModelDto. What the model holds itself goes first, then its
// sub-models in their order; sub-models of another kind are not saved.
template <class TModelDto>
class AbstractPersistentModel : public IPersistentModel {
 public:
  void Initialize() override {
    resetStats();
    AbstractModel::Initialize();
  }

  // As before anything was loaded.
  void Reset() override {
    SetLoaded(false);
    for (auto* subModel : m_persistentSubModels) subModel->Reset();
    resetStats();
  }

  const RecordType& GetDtoType() const override { return TModelDto::Record; }

  Ref<VeskItem> SaveToDto() override {
    const Ref<TModelDto> dto = make<TModelDto>();
    SaveSelf(*dto);
    for (auto* subModel : m_persistentSubModels) subModel->SaveToDto(*dto);
    return dto;
  }

  void LoadFromDto(const VeskVersionWrapper& wrapper) override {
    const VeskItem* data = wrapper.m_data.get();
    if (!data || !data->recordType().isA(TModelDto::Record)) {
      Log::Error("Wrong wrapper data version");
      return;
    }
    m_loadedDataVersion = wrapper.m_version;
    m_loadedRecord = wrapper.m_data;
    const auto& dto = static_cast<const TModelDto&>(*data);
    LoadSelf(dto);
    for (auto* subModel : m_persistentSubModels) subModel->LoadFromDto(dto);
    SetLoaded(true);
  }

 protected:
  virtual void SaveSelf(TModelDto&) {}
  virtual void LoadSelf(const TModelDto&) {}

  using AbstractModel::AddSubModel;
  void AddSubModel(AbstractPersistentSubModel<TModelDto>& subModel) {
    AbstractModel::AddSubModel(subModel);
    m_persistentSubModels.push_back(&subModel);
  }
  // For stats that belong to no sub-model.
  void AddStat(StatValue& stat) {
    m_stats.push_back(&stat);
    stat.changeCallback.add(*this, [this](StatValue&, float, float) { changed(); });
  }

 private:
  void resetStats() {
    for (StatValue* stat : m_stats) stat->Reset();
  }

  std::vector<AbstractPersistentSubModel<TModelDto>*> m_persistentSubModels;
  std::vector<StatValue*> m_stats;
};

}  // namespace mirrowen
