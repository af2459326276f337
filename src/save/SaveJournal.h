#pragma once

#include <fstream>
#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class ModelManager;

// For `scripts/kill-test`: writes down what the models go through together, so that after a crash one can
// tell how much of it the saves have kept. The setting "saves.journal" names the file; each run begins there
// with "start" and with what it has loaded.
class SaveJournal final : public Object {
 public:
  // Null without the setting. Once the models are loaded.
  static Ref<SaveJournal> Open(const ModelManager& models);

  // Each frame, and before anything is saved.
  void Update();

 private:
  SaveJournal(const ModelManager& models, const std::string& file);

  const ModelManager& m_models;
  std::ofstream m_file;
  std::string m_states;
  double m_lastTime = 0;
};

}  // namespace mirrowen
