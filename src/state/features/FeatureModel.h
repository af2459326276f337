#pragma once

#include <unordered_map>
#include <unordered_set>

#include "state/features/GameFeature.h"

namespace mirrowen {

class FeatureDefinition;
class IFeaturePackageDependentItem;
template <class T>
class VeskTable;

// Knows which features of the game are on. Whoever asks often keeps the GameFeature, which stays the same for
// the whole run:
//
//   if (FeatureModel::IsFeatureActive(GameFeature::Store_Feature)) …
class FeatureModel final : public Object {
 public:
  // Any of them.
  Event<> onFeatureActivationChanged;

  // Takes the definitions of newly loaded content, and what the backend says about them.
  void LoadFeatures(const VeskTable<FeatureDefinition>& definitions);
  void LoadFeatures(const std::vector<Ref<FeatureDefinition>>& definitions);
  // After the title data has changed: "feature_Store-Feature" switches that feature, whatever content says.
  void UpdateTitleData();

  void EvaluateConditions();

  std::vector<GameFeature*> GetAllFeatures() const;

  // Of the game's model. One that nobody has heard of is not active; GetFeature makes it, and is null only
  // for an empty id.
  static bool IsFeatureActive(const GameFeatureId& featureId);
  static bool IsFeatureActive(const FeatureDefinition* definition);
  static GameFeature* GetFeature(const GameFeatureId& featureId);

 private:
  GameFeature& findOrAdd(const GameFeatureId& featureId);
  void sortFeatures(const std::unordered_set<std::string>& loaded);
  void readTitleData();

  std::vector<Ref<GameFeature>> m_allFeatures;
  std::unordered_map<GameFeatureId, GameFeature*> m_featureMap;
  std::vector<GameFeature*> m_activeFeatures;  // that others were told of
  bool m_isEvaluating = false;
};

// Whether content can't be used yet for want of its assets, and whether they are on their way.
bool IsMissingAssets(const IFeaturePackageDependentItem& item);
bool IsPendingAssetDownload(const IFeaturePackageDependentItem& item);
// True when it can be used at once. Otherwise its assets are fetched, and the player may be asked to wait.
bool RequireAssets(const IFeaturePackageDependentItem& item);

}  // namespace mirrowen
