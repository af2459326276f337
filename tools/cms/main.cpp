/*
 * The command line of the content tools. main picks a command by its name and the number of its
 * arguments, and the command's result becomes the exit code. Checking, building and printing a
 * table each compile the content folder anew, and the latter two stop at the first sign of
 * mistakes. Publishing doesn't compile: it reads what a build has written, so a build must come
 * first. The schema and the list of records come from the declared classes alone.
 */
#include <algorithm>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <vector>

#include "ContentCompiler.h"
#include "Oversights.h"
#include "Packages.h"
#include "RecordSchema.h"
#include "content/CMSService.h"
#include "content/VeskCSVExporter.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/framework/ContentError.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskJson.h"
#include "delivery/CMSManifest.h"
#include "delivery/ContentNetwork.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/canvas/Theme.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

extern const std::vector<const RecordType*> declaredRecords;  // by list-records.py

static RecordCatalogue allRecords() {
  RecordCatalogue catalogue;
  for (const RecordType* type : declaredRecords) catalogue.add(*type);
  return catalogue;
}

// Every record class as lines of record, slot, field.
static int printRecords() {
  const RecordCatalogue catalogue = allRecords();
  for (const auto& [name, type] : catalogue.types()) {
    for (const Field& field : type->fields)
      std::cout << name << '\t' << field.slot << '\t' << field.name << '\n';
  }
  return 0;
}

static int printSchema() {
  std::cout << flatcSchema(allRecords());
  return 0;
}

// The dates of the events, in the form in which the backend delivers them.
static Json schedulesOf(const CompiledContent& content) {
  Json schedules = Json::object();
  for (const auto& [name, database] : content.databases) {
    const auto* liveOps = dynamic_cast<const LiveOpsDatabase*>(database.get());
    if (!liveOps) continue;
    for (const ScheduleTemplateOverwrite& row : *liveOps->m_scheduleOverwrites) {
      ScheduleDeliveryData schedule;
      schedule.m_template = row.m_template;
      schedule.m_occurrences = row.m_occurrences;
      // Written and parsed again so that the schedule becomes an object inside the result, not a
      // string of JSON.
      schedules.set(row.m_Id, Json::parse(VeskJson::Write(schedule)));
    }
  }
  return schedules;
}

// Names what is wrong, and what would go wrong without a word.
static int checkContent(const std::filesystem::path& contentFolder) {
  CompiledContent content = compileContent(contentFolder);
  // What stands on mistakes would be named again and again.
  const std::filesystem::path assets = contentFolder / "../assets";
  Theme::use(Theme::load(assets / "theme.json"));  // the town's drawings ask for its colours
  if (content.mistakes.empty())
    std::ranges::move(findOversights(content, assets), std::back_inserter(content.gaps));
  for (const std::string& mistake : content.mistakes) std::cout << mistake << '\n';
  for (const std::string& gap : content.gaps) std::cout << gap << '\n';
  std::cout << content.mistakes.size() << " mistakes, " << content.gaps.size() << " gaps\n";
  // Gaps are named but don't fail the check.
  return content.mistakes.empty() ? 0 : 1;
}

static int buildContent(const std::filesystem::path& contentFolder,
                        const std::filesystem::path& outputFolder) {
  const CompiledContent content = compileContent(contentFolder);
  for (const std::string& mistake : content.mistakes) std::cerr << mistake << '\n';
  // Comes before the first write, so mistakes leave the output folder as it was.
  if (!content.mistakes.empty()) {
    std::cerr << content.mistakes.size() << " mistakes, nothing written\n";
    return 1;
  }
  // A failure further down ends the build with 1, but files replaced until then stay replaced.
  try {
    Json items = Json::list();
    for (const auto& [name, database] : content.databases) {
      const std::vector<uint8_t> buffer = database->ToBuffer();
      // A view of the buffer, so checksum, size and file are all of the same bytes.
      const std::string_view bytes(reinterpret_cast<const char*>(buffer.data()), buffer.size());
      replaceFile(outputFolder / name, bytes);
      // "localisation.ja" is a variant of a database.
      const size_t dot = std::min(name.find('.'), name.size());
      Json item = Json::object();
      item.set("databaseId", name.substr(0, dot));
      item.set("checksum", checksumOf(bytes));
      item.set("byteSize", int64_t(bytes.size()));
      if (dot < name.size()) item.set("variant", name.substr(dot + 1));
      items.add(std::move(item));
    }
    Json manifest = Json::object();
    manifest.set("contentVersion", MIRROWEN_VERSION);
    manifest.set("items", std::move(items));
    // Written after the databases, whose checksums it holds. If one of them fails, the manifest
    // isn't replaced.
    replaceFile(outputFolder / "manifest", manifest.write(Json::Style::Indented));
    replaceFile(outputFolder / "schedules.json", schedulesOf(content).write(Json::Style::Indented));
    // Must stay the last use of `content`: makePackages leaves it unusable, so databases and
    // schedules are written before.
    replaceFile(outputFolder / "packages.json",
                makePackages(content, contentFolder / "../assets", MIRROWEN_VERSION)->bytes);
    // Whoever may start the game may read it.
    using std::filesystem::perms;
    // Covers all that lies directly in the folder, also from earlier builds. Rights are added and
    // none taken away.
    for (const auto& file : std::filesystem::directory_iterator(outputFolder)) {
      std::filesystem::permissions(
          file, perms::group_read | perms::others_read, std::filesystem::perm_options::add);
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
  return 0;
}

// Prints one of the tables that settings/csvExport.json describes.
static int exportTable(const std::filesystem::path& contentFolder, const std::string& id) {
  const CompiledContent content = compileContent(contentFolder);
  for (const std::string& mistake : content.mistakes) std::cerr << mistake << '\n';
  if (!content.mistakes.empty()) return 1;
  const auto registry = make<VeskCmsRegistry>();
  for (const auto& [name, database] : content.databases) {
    // A variant such as "localisation.ja" has a name other than its database's id and is left out,
    // so each id is registered with its main database.
    if (name == database->id()) registry->AddDatabase(*database);
  }
  // Comes after the loop, when the registry has all its databases.
  registry->PropagateRegistry();
  const auto& settings =
      dynamic_cast<const SettingsDatabase&>(*content.databases.at(CMS::DatabaseIds::settings));
  const CSVExportDefinition* definition = settings.m_csvExport->GetById(id);
  // An unknown table is answered with the ids of those there are.
  if (!definition) {
    std::cerr << "There is no table \"" << id << "\", but";
    for (const CSVExportDefinition& table : *settings.m_csvExport) std::cerr << ' ' << table.m_Id;
    std::cerr << '\n';
    return 1;
  }
  try {
    std::cout << VeskCSVExporter::Export(*definition, *registry).ToCSVString();
  } catch (const ContentError& error) {
    std::cerr << id << " can't be printed as a table: " << error.what() << '\n';
    return 1;
  }
  return 0;
}

// Lays out what the game can fetch after it was installed, as ContentNetwork finds it: its packages, and
// newer databases for those who have it already.
static int publishContent(const std::filesystem::path& builtFolder,
                          const std::filesystem::path& netFolder,
                          bool withDatabases) try {
  const std::filesystem::path assets = builtFolder / "../assets";
  const auto settings = make<MoravelSettings>();
  // The environment has to be mapped before publishDatabase runs, which asks the injection for it.
  Injection::Map<MoravelSettings>(settings);
  Injection::Map<EnvironmentModel>(
      make<EnvironmentModel>(Json::parse(readFile(assets / "environments.json").value()), *settings));
  // Cuts off the scheme's 8 characters, so that host and path become folders below netFolder. Each
  // address must therefore begin with it.
  const auto publish = [&](const std::string& url, std::string_view bytes) {
    replaceFile(netFolder / url.substr(std::string_view("https://").size()), bytes);
  };
  // value() throws if the file is missing. The handler around the whole function prints that and
  // returns 1, here and for each file below.
  const std::string bytes = readFile(builtFolder / "packages.json").value();
  // The manifest goes to an address without a version, its files to addresses with the version
  // that it names.
  publish(AssetBundleContentDeliveryService::AddressOf("", "manifest.json"), bytes);
  const Ref<OstrelAssetBundleManifest> manifest = OstrelAssetBundleManifest::read(bytes);
  // An entry has two names: `asset` is where the file lies among the assets, `filename` what it is
  // fetched as.
  for (const auto& entry : manifest->entries)
    publish(AssetBundleContentDeliveryService::AddressOf(manifest->contentVersion, entry.filename),
            readFile(assets / entry.asset).value());
  if (!withDatabases) return 0;
  const auto publishDatabase = [&](const std::string& name, std::string_view bytes) {
    publish(bucketAddress(Injection::Need<EnvironmentModel>().cmsBucketId(), "", name), bytes);
  };
  const std::string built = readFile(builtFolder / "manifest").value();
  const Ref<CMSManifest> databases = CMSManifest::read(built);
  for (const CMSManifestItem& item : databases->items) {
    const std::string name = item.GetFilenameRemote();
    // The built file is named like the remote one without its last extension. stem drops just that
    // one, so the dot before a variant stays.
    publishDatabase(name, readFile(builtFolder / std::filesystem::path(name).stem()).value());
  }
  // Newer than all before it: a player's other phone fetches it before it goes on with their game.
  Json newest = Json::parse(built);
  // Appends the minutes since 1970: version "1.4" at 600 seconds becomes "1.4.10". Two runs within
  // the same minute get the same version.
  newest.set("contentVersion",
             newest["contentVersion"].text() + "." + std::to_string(std::time(nullptr) / 60));
  // Comes last, so that the databases it names are in place when it appears.
  publishDatabase("manifest.json", newest.write(Json::Style::Indented));
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}

}  // namespace mirrowen

// argc counts the program's name too, so a command with one folder has 3. Too few or too many
// arguments lead to the usage text and exit code 2, while a command that fails gives 1.
int main(int argc, char** argv) {
  const std::string_view command = argc > 1 ? argv[1] : "";
  if (command == "records" && argc == 2) return mirrowen::printRecords();
  if (command == "schema" && argc == 2) return mirrowen::printSchema();
  if (command == "check" && argc == 3) return mirrowen::checkContent(argv[2]);
  if (command == "csv" && argc == 4) return mirrowen::exportTable(argv[2], argv[3]);
  if (command == "build" && argc == 4) return mirrowen::buildContent(argv[2], argv[3]);
  if ((command == "publish" || command == "publish-all") && argc == 4)
    return mirrowen::publishContent(argv[2], argv[3], command == "publish-all");
  std::cerr << "usage: cms check CONTENT_FOLDER\n"
               "       cms build CONTENT_FOLDER OUTPUT_FOLDER\n"
               "       cms publish BUILT_FOLDER NET_FOLDER\n"
               "       cms publish-all BUILT_FOLDER NET_FOLDER\n"
               "       cms csv CONTENT_FOLDER TABLE\n"
               "       cms records\n"
               "       cms schema\n";
  return 2;
}
