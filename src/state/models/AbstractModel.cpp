/*
 * A change travels upwards: a stat's callback makes its sub-model raise onChange, and the model
 * then marks itself changed and tells its listeners.
 */
#include "state/models/AbstractModel.h"

#include "state/models/StatValue.h"

namespace mirrowen {

void AbstractSubModel::AddStat(StatValue& stat) {
  m_stats.push_back(&stat);
  stat.changeCallback.add(*this, [this](StatValue&, float, float) { RegisterChange(); });
}

void AbstractSubModel::Initialize(AbstractModel& parent) {
  AbstractSubModel::Reset();
  m_parent = &parent;
  DoInitialize();
}

void AbstractSubModel::Reset() {
  for (StatValue* stat : m_stats) stat->Reset();
}

void AbstractModel::Initialize() {
  DoInitialize();
  for (AbstractSubModel* subModel : m_subModels) {
    subModel->Initialize(*this);
    // Hooked up after the sub-model's own Initialize(), so its resets don't mark the model
    // changed.
    subModel->onChange.add(*this, [this](AbstractSubModel&) { changed(); });
  }
}

void AbstractModel::changed() {
  RegisterChange();
  ModelChanged();
}

}  // namespace mirrowen
