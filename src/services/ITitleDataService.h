#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Time.h"
#include "services/RemoteKVPDataUtil.h"
#include "services/SequentialServiceRequest.h"

namespace mirrowen {

class TitleDataPrefix;

// Keys of title data that the game reads in several places.
struct TitleDataVariable {
  static constexpr const char* AppVersion_Promoted = "appVersion:promoted";
  static constexpr const char* AppVersion_Required = "appVersion:required";
  static constexpr const char* CmsVersion_Required = "cmsVersion:required";
  static constexpr const char* RejectionRules = "rejectionRules";
  static constexpr const char* CommunityGoals = "communityGoals";
  static constexpr const char* Environment_List = "environments";
  static constexpr const char* ForcedEnvironment = "forcedEnvironment";
};

// Named texts by which the backend configures the game for everybody: which features are on, which events
// run, which version is required. Those that are meant for another version are not there, and no key shows
// for whom it was meant.
class ITitleDataProvider {
 public:
  // Null where there is none.
  virtual const std::string* GetTitleData(const std::string& key) const = 0;
  virtual const std::map<std::string, std::string>& GetAllTitleData() const = 0;
  // All of a family such as "quickFix:…", each with what its key has after the family's name.
  virtual std::vector<std::pair<std::string, std::string>> TryGetRepeatedTitleData(
      const TitleDataPrefix& prefix) const = 0;

  // Puts other texts in the place of all that the backend sent, for tests; null ends that. Takes effect with
  // the next evaluation.
  virtual void SetTitleDataOverwrite(const std::map<std::string, std::string>* values) = 0;
  virtual void EvaluateTitleData() = 0;
  // Which keys hold, and which don't and why.
  virtual const RemoteKVPDataUtil::Evaluation& GetDebugData() const = 0;

 protected:
  ~ITitleDataProvider() = default;
};

// Brings the title data from the backend.
class ITitleDataService {
 public:
  virtual ITitleDataProvider& dataProvider() = 0;
  // When it was last received, by the steady clock.
  virtual std::optional<TimeSpan> refreshedTime() const = 0;
  virtual Ref<SequentialServiceRequest> FetchTitleData() = 0;

 protected:
  ~ITitleDataService() = default;
};

}  // namespace mirrowen
