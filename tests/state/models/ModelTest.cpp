/*
 * Checks that a persistent model gathers the changes of its stats and sub-models, and that it can
 * be saved to a record and loaded again. Harbour holds one stat of its own, one sub-model that
 * takes part in the save and one that doesn't. A changed stat reaches the model's onChange and
 * marks the change for each registered observer, which clears its own mark through HandleChanges.
 */
#include <gtest/gtest.h>

#include "content/data/conditions/StatConfig.h"
#include "content/framework/Fields.h"
#include "state/models/AbstractPersistentModel.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {

class HarbourDto : public VeskItem {
 public:
  float m_coins = 0;
  float m_boats = 0;
  MIRROWEN_RECORD(HarbourDto, VeskItem)
};
MIRROWEN_FIELDS(HarbourDto, FIELD(0, m_coins), FIELD(1, m_boats))

namespace {

// Stats are given this function and not a config, so the config has to outlive them; being static,
// it does.
const StatConfig& unbounded() {
  static const StatConfig config;
  return config;
}

// Writes and reads just its own field of the record that it shares with Harbour.
class Boats : public AbstractPersistentSubModel<HarbourDto> {
 public:
  Boats() { AddStat(count); }
  void SaveToDto(HarbourDto& dto) override { dto.m_boats = count.GetValue(); }
  void LoadFromDto(const HarbourDto& dto) override { count.LoadValue(dto.m_boats); }
  StatValue count{unbounded};
};

// Has no part in the record, yet its changes count as changes of the model it is added to.
class Weather : public AbstractSubModel {
 public:
  Weather() { AddStat(wind); }
  StatValue wind{unbounded};
};

class Harbour : public AbstractPersistentModel<HarbourDto> {
 public:
  // Members are built before this body runs, so what is registered here is complete.
  Harbour() {
    AddStat(coins);
    AddSubModel(boats);
    AddSubModel(weather);
  }
  std::string_view name() const override { return "Harbour"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }

  StatValue coins{unbounded};
  Boats boats;
  Weather weather;

 protected:
  void SaveSelf(HarbourDto& dto) override { dto.m_coins = coins.GetValue(); }
  void LoadSelf(const HarbourDto& dto) override { coins.LoadValue(dto.m_coins); }
};

TEST(ModelTest, EachObserverHandlesAChangeForItself) {
  Harbour harbour;
  harbour.Initialize();
  int heard = 0;
  harbour.onChange.add(harbour, [&](AbstractModel&) { ++heard; });
  harbour.boats.count.SetValue(1, false);
  EXPECT_EQ(heard, 1);
  // The change was heard, but an observer that isn't registered has nothing to handle.
  EXPECT_FALSE(harbour.HasChanges(ModelChangeObserverKeys::LocalStorage));

  harbour.RegisterObserver(ModelChangeObserverKeys::LocalStorage);
  harbour.RegisterObserver(ModelChangeObserverKeys::RemoteStorage);
  // Registering starts with a clean slate: the earlier change of the boats isn't counted.
  EXPECT_FALSE(harbour.HasChanges(ModelChangeObserverKeys::LocalStorage));
  harbour.coins.SetValue(5, false);
  harbour.HandleChanges(ModelChangeObserverKeys::LocalStorage);
  EXPECT_FALSE(harbour.HasChanges(ModelChangeObserverKeys::LocalStorage));
  EXPECT_TRUE(harbour.HasChanges(ModelChangeObserverKeys::RemoteStorage));
  // Marks a change although no value was altered. It is the third heard, after the boats and the
  // coins.
  harbour.weather.RegisterChange();
  EXPECT_TRUE(harbour.HasChanges(ModelChangeObserverKeys::LocalStorage));
  EXPECT_EQ(heard, 3);
}

TEST(ModelTest, ComesBackFromItsRecord) {
  Harbour harbour;
  harbour.Initialize();
  harbour.coins.SetValue(5, false);
  harbour.boats.count.SetValue(2, false);
  harbour.weather.wind.SetValue(7, false);
  const Ref<VeskVersionWrapper> saved = VeskDataVersion::Wrap(harbour.SaveToDto());
  // Set by hand to a recognisable text, so that LoadedDataVersion below must have come from the
  // wrapper.
  saved->m_version = "1.2.0";

  harbour.Reset();
  EXPECT_EQ(harbour.coins.GetValue() + harbour.boats.count.GetValue(), 0);
  EXPECT_EQ(harbour.weather.wind.GetValue(), 7);  // no part of the save, so it stays

  harbour.LoadFromDto(*saved);
  EXPECT_TRUE(harbour.IsLoaded());
  EXPECT_EQ(harbour.LoadedDataVersion(), "1.2.0");
  EXPECT_EQ(harbour.coins.GetValue(), 5);
  EXPECT_EQ(harbour.boats.count.GetValue(), 2);

  ConsoleRecorder console;
  // A wrapper around another type is turned down before anything is touched: the coins and the
  // version of the last good load stay.
  harbour.LoadFromDto(*VeskDataVersion::Wrap(make<StatConfig>()));
  EXPECT_EQ(console.errors, std::vector<std::string>{"Wrong wrapper data version"});
  EXPECT_EQ(harbour.coins.GetValue(), 5);
  EXPECT_EQ(harbour.LoadedDataVersion(), "1.2.0");
}

}  // namespace
}  // namespace mirrowen
