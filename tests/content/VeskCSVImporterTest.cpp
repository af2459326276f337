/*
 * Checks how tables in CSV form correct content rows and how rows are exported to such tables. The
 * tests fill the tables of a fresh content service with a few rows, import short texts through its
 * registry and look at the same row objects afterwards. The first line of a text names the
 * container, the second the fields, and each further line a row by its id. Two rules recur: a row
 * is changed completely or not at all, and what is exported must come back the same or be refused.
 */
#include <gtest/gtest.h>

#include "content/CMSService.h"
#include "content/CSVMatrix.h"
#include "content/VeskCSVExporter.h"
#include "content/VeskCSVImporter.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shared/SocialDatabase.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/ContentError.h"
#include "engine/Hash.h"

namespace mirrowen {
namespace {

class VeskCSVImporterTest : public testing::Test {
 protected:
  ~VeskCSVImporterTest() override { CMSService::Dispose(); }

  // Makes a row and puts it into the table. The table keeps it alive, so the returned reference
  // stays good until the row is removed or the service disposed. The guid is made from the table's
  // id and the row's, so equal ids in different tables don't clash.
  template <class T>
  T& add(VeskTable<T>& table, const std::string& id) {
    Ref<T> row = make<T>();
    row->m_Id = id;
    row->m_Guid = guidOfPath(table.id() + "/" + id);
    table.Add(row);
    return *row;
  }

  void import(const std::string& text) {
    VeskCSVImporter::Import(CSVMatrix::FromString(text), m_service.registry());
  }

  // Initialized but never loaded, so the tables hold only the rows that a test adds.
  CMSService& m_service = CMSService::Initialize();
};

TEST_F(VeskCSVImporterTest, SetsTheNamedFieldOfTheNamedRows) {
  auto& links = *CMS::social()->m_giftLinks;
  GiftLinkDefinition& link = add(links, "welcome");
  GiftLinkDefinition& other = add(links, "other");
  import(
      "Container:social.giftLinks,\r\n"
      "Object ID,m_shareLink,m_shareLink,m_activationLimit\r\n"
      "welcome,tea,2,5\r\n"
      "missing,,,7\r\n");
  // The column m_shareLink is there twice and takes the cells "tea" and "2", so the 5 still
  // reaches the limit. The line for "missing" names no row and is passed over without an error.
  EXPECT_EQ(link.m_activationLimit, 5);
  EXPECT_EQ(other.m_activationLimit, 0);

  // Nothing, a word, a fraction and a number beyond 32 bits: each is refused instead of being
  // rounded, cut off or read as 0.
  for (const char* cell : {"", "five", "5.5", "99999999999"}) {
    EXPECT_THROW(
        import(std::string("Container:social.giftLinks\nObject ID,m_activationLimit\nwelcome,") + cell),
        ContentError);
  }
  // An unknown table is an error, unlike an unknown row, since nothing in the text could then be
  // used.
  EXPECT_THROW(import("Container:social.nothing\nObject ID,m_activationLimit\nwelcome,1"), ContentError);
  EXPECT_EQ(link.m_activationLimit, 5);

  OrderGenerationSettings& easy = add(*CMS::progression()->m_orderGenerationSettings, "easy");
  import("Container:progression.orderGenerationSettings\nObject ID,m_type\neasy, Energy");
  // The cell was " Energy"; the space before the name doesn't matter.
  EXPECT_EQ(easy.m_type, OrderEffortType::Energy);
}

TEST_F(VeskCSVImporterTest, CorrectsARowWhollyOrNotAtAll) {
  GameplayMergePathDefinition& garden = add(*CMS::gameplay()->m_entityMergePaths, "garden");
  OrderGenerationSettings& easy = add(*CMS::progression()->m_orderGenerationSettings, "easy");
  easy.m_potentialMergePaths.emplace_back(&garden);
  easy.m_upperEffortValue = 2;
  const std::string header =
      "Container:progression.orderGenerationSettings\n"
      "Object ID,m_upperEffortValue,m_potentialMergePaths[],\n";
  EXPECT_THROW(import(header + "easy,3,garden,"), ContentError);
  // The 3 in the first column could have been set, but the list after it fails, so the value must
  // still be 2.
  EXPECT_EQ(easy.m_upperEffortValue, 2);
  ASSERT_EQ(easy.m_potentialMergePaths.size(), 1u);
  EXPECT_EQ(easy.m_potentialMergePaths[0].value(), &garden);

  // A table tells only what tasks cost.
  const auto day = make<StoryProgressionDayDefinition>();
  day->m_Id = "monday";
  day->m_Guid = guidOfPath("monday");
  day->m_tasks = {make<DayTaskDataDefinition>()};
  CMS::content()->m_storyProgression->Add(day);
  import("Container:content.storyProgression\nObject ID,m_tasks[],\nmonday,5,20");
  // The line has two cells, 5 and 20, for a list with one task. The import must neither add a
  // second task nor put an empty one in place of the first.
  ASSERT_EQ(day->m_tasks.size(), 1u);
  EXPECT_TRUE(day->m_tasks[0]);
}

TEST_F(VeskCSVImporterTest, ChangesWhatARowInheritsOnlyForThatRow) {
  auto& items = *CMS::gameplay()->m_gameEntities;
  GameEntityDefinition& base = add(items, "flower");
  const Ref<HealthComponent::Definition> health = make<HealthComponent::Definition>();
  base.m_components.push_back(health);
  const Ref<SellableComponent::Definition> price = make<SellableComponent::Definition>();
  price->m_currencyId = CurrencyId::Gems;
  base.m_components.push_back(price);
  GameEntityDefinition& tulip = add(items, "tulip");
  // From here on tulip has no components of its own and gets those of flower.
  tulip.m_baseDefinition.setValue(&base);

  const std::string header =
      "Container:gameplay.gameEntities\nObject ID,m_components.[HealthComponent+Definition].m_maxHealth\n";
  // Takes the first component for the health one without a check. That holds for flower, which got
  // it first, and for tulip once its health is corrected.
  const auto value = [](const GameEntityDefinition& row) {
    return static_cast<const HealthComponent::Definition&>(*row.m_components[0]).m_maxHealth;
  };
  import(header + "tulip,4");
  // 4 is what tulip inherits anyway, so it gets no component of its own and would still follow a
  // change to flower.
  EXPECT_TRUE(tulip.m_components.empty());
  import(header + "tulip,9");
  // 9 differs from the inherited 4, so tulip now has its own component, while the one of flower
  // keeps its value.
  ASSERT_EQ(tulip.m_components.size(), 1u);
  EXPECT_EQ(value(tulip), 9);
  EXPECT_EQ(value(base), 4);
  import(
      "Container:gameplay.gameEntities\nObject ID,m_components.[SellableComponent+Definition].m_cost\ntulip, "
      "+7");
  // The price becomes the second component, after the health that the earlier import added.
  ASSERT_EQ(tulip.m_components.size(), 2u);
  const auto& own = static_cast<const SellableComponent::Definition&>(*tulip.m_components[1]);
  // The cell was " +7": a space and a plus sign are accepted in front of a number.
  EXPECT_EQ(own.m_cost, 7);
  EXPECT_EQ(own.m_currencyId, CurrencyId::Gems) << "what was not corrected is inherited";

  // Tulip now has two components, 0 and 1, so -1 lies before the first and 2 just past the last.
  for (const char* index : {"-1", "2"}) {
    EXPECT_THROW(import("Container:gameplay.gameEntities\nObject ID,m_components.[" + std::string(index) +
                        "].m_maxHealth\ntulip,1"),
                 ContentError)
        << index;
  }
}

TEST_F(VeskCSVImporterTest, ReadsSpawnEntriesAsListsOfCells) {
  add(*CMS::gameplay()->m_entityMergePaths, "sea-shells");
  SpawnListDefinition& list = add(*CMS::gameplay()->m_spawnListDefinitions, "beach");
  list.m_generatorSpawn = make<SpawnDefinition>();
  import(
      "Container:gameplay.spawnListDefinitions\nObject "
      "ID,m_generatorSpawn.m_items[],,\nbeach,sea-shells-3;20,,sea-shells-0;1\n");
  const auto& items = list.m_generatorSpawn->m_items;
  // Three cells give two entries, because the empty one in the middle is skipped.
  ASSERT_EQ(items.size(), 2u);
  // The part after the semicolon is the weight: "sea-shells-3;20" weighs 20.
  EXPECT_EQ(items[0]->m_weight, 20);
  const auto& first = static_cast<const MergePathLevelLayoutItem&>(*items[0]->m_items[0]);
  // Levels are written from 1 and stored from 0, so 3 becomes 2. Only the last hyphen separates
  // the level, as the id "sea-shells" has one itself.
  EXPECT_EQ(first.m_level, 2);
  EXPECT_EQ(first.m_mergePath.value()->id(), "sea-shells");
  // A written 0 stays 0 and doesn't become -1.
  EXPECT_EQ(static_cast<const MergePathLevelLayoutItem&>(*items[1]->m_items[0]).m_level, 0);

  EXPECT_THROW(import("Container:gameplay.spawnListDefinitions\nObject "
                      "ID,m_generatorSpawn.m_items[],\nbeach,sea-shells-3;many,\n"),
               ContentError);
  ASSERT_EQ(list.m_generatorSpawn->m_items.size(), 2u) << "a row is corrected whole or not at all";
  EXPECT_EQ(list.m_generatorSpawn->m_items[0]->m_weight, 20);
}

TEST_F(VeskCSVImporterTest, TakesInWhatWasExported) {
  GameplayMergePathDefinition& garden = add(*CMS::gameplay()->m_entityMergePaths, "garden");
  auto& settings = *CMS::progression()->m_orderGenerationSettings;
  OrderGenerationSettings& easy = add(settings, "easy");
  easy.m_type = OrderEffortType::Energy;
  easy.m_upperEffortValue = 2.5f;
  // 26 hours are a day and two hours, printed as 1.02:00:00.
  easy.m_cooldown = TimeSpan::fromHours(26);
  easy.m_potentialMergePaths.emplace_back(&garden);
  easy.m_difficultyToExcludeFrom = {make<ExclusionDifficulty>()};
  // Left at its defaults, so its line shows how they are printed: a name for the type, zeros for
  // the numbers and empty cells for the lists.
  OrderGenerationSettings& hard = add(settings, "hard");

  CSVExportDefinition table;
  table.m_container = "progression.orderGenerationSettings";
  // Lists are named plainly here; the exporter adds the "[]" to their headings itself.
  table.m_properties = {
      "m_type", "m_upperEffortValue", "m_cooldown", "m_potentialMergePaths", "m_difficultyToExcludeFrom"};
  const std::string text = VeskCSVExporter::Export(table, m_service.registry()).ToCSVString();
  EXPECT_EQ(
      text,
      "Container:progression.orderGenerationSettings,Filter:,ItemType:,\n"
      "Object ID,m_type,m_upperEffortValue,m_cooldown,m_potentialMergePaths[],m_difficultyToExcludeFrom[]\n"
      "easy,Energy,2.5,1.02:00:00,@gameplay.entityMergePaths.garden,ExclusionDifficulty;easy\n"
      "hard,Overall,0,00:00:00,,\n");
  // The serialized row stands for all its fields, so one comparison after the import covers those
  // that the table doesn't name as well.
  const std::vector<uint8_t> before = easy.ToBuffer();
  easy.m_upperEffortValue = 0;
  easy.m_cooldown = {};
  easy.m_potentialMergePaths.clear();
  easy.m_difficultyToExcludeFrom.clear();
  // Added after the export, whose line for hard has an empty cell here. The import must therefore
  // empty the list, not leave it as it is.
  hard.m_potentialMergePaths.emplace_back(&garden);
  import(text);
  EXPECT_EQ(easy.ToBuffer(), before);
  EXPECT_TRUE(hard.m_potentialMergePaths.empty());

  // An item that inherits its price is listed with it; one that has none isn't.
  GameEntityDefinition& flower = add(*CMS::gameplay()->m_gameEntities, "flower");
  const auto price = make<SellableComponent::Definition>();
  price->m_cost = 4;
  flower.m_components.push_back(price);
  add(*CMS::gameplay()->m_gameEntities, "tulip").m_baseDefinition.setValue(&flower);
  add(*CMS::gameplay()->m_gameEntities, "rock");
  table.m_container = "gameplay.gameEntities";
  table.m_properties = {"m_components.[SellableComponent+Definition].m_cost"};
  const CSVMatrix prices = VeskCSVExporter::Export(table, m_service.registry());
  // Flower has the price itself and tulip inherits it; rock has none and gets no line.
  ASSERT_EQ(prices.entries.size(), 2u);
  EXPECT_EQ(prices.entries[1].id, "tulip");
  EXPECT_EQ(prices.entries[1].values[0][0], "4");
  table.m_properties = {"m_components.[0].m_cost"};
  // An index counts only a row's own components, so tulip drops out and flower alone is left.
  EXPECT_EQ(VeskCSVExporter::Export(table, m_service.registry()).entries.size(), 1u);
  // An empty step in a path and a field that doesn't exist are errors, not columns of empty cells.
  for (const char* slip : {"m_components..m_cost", "m_components.[SellableComponent+Definition].m_price"}) {
    table.m_properties = {slip};
    EXPECT_THROW(VeskCSVExporter::Export(table, m_service.registry()), ContentError) << slip;
  }
}

// A maximum that a season's pass adds to would lose it.
TEST_F(VeskCSVImporterTest, WontPrintWhatWouldComeBackAsLess) {
  const auto currency = make<CurrencyMapping>();
  currency->m_Id = "energy";
  currency->m_Guid = guidOfPath("energy");
  currency->m_statConfig = make<StatConfig>();
  CMS::currency()->m_currencies->Add(currency);
  CSVExportDefinition table;
  table.m_container = "currency.currencies";
  table.m_properties = {"m_statConfig"};
  // With a plain maximum the export works, which shows that the reference set next is what it
  // refuses.
  EXPECT_NO_THROW(VeskCSVExporter::Export(table, m_service.registry()));
  // The maximum now refers to something else by guid, and a cell has no place for that.
  currency->m_statConfig->m_maxValue.m_identifier.setGuid(guidOfPath("energyMaximum"));
  EXPECT_THROW(VeskCSVExporter::Export(table, m_service.registry()), ContentError);

  // A semicolon would end the id.
  const auto crate = make<StoreProductDefinition>();
  crate->m_Id = "crate";
  crate->m_Guid = guidOfPath("crate");
  const auto points = make<RewardItemLiveOpPoints>();
  points->m_LiveOpId = "Toyshop";
  crate->m_rewards = {points};
  CMS::monetisation()->m_products->Add(crate);
  table.m_container = "monetisation.products";
  table.m_properties = {"m_rewards"};
  EXPECT_NO_THROW(VeskCSVExporter::Export(table, m_service.registry()));
  // Semicolons separate the parts of a cell, as in "ExclusionDifficulty;easy", so this id would
  // come back as two parts. The export must throw instead of printing it.
  points->m_LiveOpId = "Toy;shop";
  EXPECT_THROW(VeskCSVExporter::Export(table, m_service.registry()), ContentError);
}

}  // namespace
}  // namespace mirrowen
