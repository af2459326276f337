#pragma once

#include "engine/Json.h"
#include "foundation/Engine.h"
#include "services/ITitleDataService.h"

namespace mirrowen {

// The title data of the last sign-in or fetch, and the player's own entries of the same kind, which go first.
class Backend_TitleDataWrapper final : public Object, public ITitleDataProvider {
 public:
  using Values = std::vector<std::pair<std::string, std::string>>;

  const std::string* GetTitleData(const std::string& key) const override;
  const std::map<std::string, std::string>& GetAllTitleData() const override { return m_allTitleData; }
  Values TryGetRepeatedTitleData(const TitleDataPrefix& prefix) const override;
  void SetTitleDataOverwrite(const std::map<std::string, std::string>* values) override;
  void EvaluateTitleData() override;
  const RemoteKVPDataUtil::Evaluation& GetDebugData() const override { return m_evaluation; }

  // An empty list leaves those as they were.
  void LoadRemoteTitleData(Values titleValues, Values playerValues);
  // What a start without a connection begins with.
  std::string toSaveText() const;
  void LoadFromSave(const std::string& text);

 private:
  void keepGlobalVariables();

  Values m_titleValues, m_playerValues, m_overwrite;
  RemoteKVPDataUtil::Evaluation m_evaluation;
  std::map<std::string, std::string> m_allTitleData;
};

}  // namespace mirrowen
