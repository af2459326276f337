/*
 * Lists the kinds of bytes that the game reads, each with a maker of sample inputs and a function
 * that reads such bytes. The readers catch the errors by which damaged input is refused and let
 * other exceptions through to the caller. Where one kind covers several classes, the maker puts
 * the class's place in front as one byte, and the reader takes it off with first. Records go
 * further than reading: they are written and read again. Some readers keep state between calls,
 * namely the file for databases and the running content service.
 */
#include "support/Inputs.h"

#include <SDL_image.h>
#include <sanitizer/lsan_interface.h>

#include <cstdlib>
#include <fstream>

#include "content/CMSLoader.h"
#include "content/CMSService.h"
#include "content/CSVMatrix.h"
#include "content/VeskCSVImporter.h"
#include "content/data/CmsInstance.h"
#include "content/data/liveops/ScheduleDeliveryData.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/ContentRemoteData.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/settings/QuickFixConfiguration.h"
#include "content/framework/ContentError.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskJson.h"
#include "delivery/AssetContentVersion.h"
#include "delivery/CMSManifest.h"
#include "delivery/JsonDelta.h"
#include "engine/Compression.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "engine/draw/Surface.h"
#include "meta/DeepLinks.h"
#include "save/records/SaveRecords.h"
#include "support/FilledRecord.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

using Bytes = std::vector<std::string>;

// Only a view: the text has to outlive the span.
std::span<const uint8_t> asBytes(std::string_view text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
std::string asText(std::span<const uint8_t> bytes) { return {bytes.begin(), bytes.end()}; }

// The first byte of some says which of several they are, or where the second part begins.
size_t first(std::string_view& bytes) {
  // Empty input counts as 0, so a reader goes on with nothing left. Otherwise the value is from 0
  // to 255 and the view moves past it.
  if (bytes.empty()) return 0;
  const auto value = uint8_t(bytes[0]);
  bytes.remove_prefix(1);
  return value;
}

// ---- Content and saves

Bytes databases() {
  // The byte in front is the number of samples made so far, which is the database's place in the
  // list, from 0. readDatabase finds it again by that, so both have to go through the same list.
  Bytes all;
  const CmsInstance content;
  for (const Ref<VeskDatabase>& database : content.GetDatabaseList())
    all.push_back(char(all.size()) + *readFile(programPath("Cms") / database->id()));
  return all;
}

// Takes bytes through reading, the registry, a binary round and a JSON round.
void readRecord(VeskItem& record, std::span<const uint8_t> bytes) {
  try {
    // Only this first binary read may refuse. The second one gets what the record itself has
    // written and stands outside any try, so a refusal there reaches the caller.
    record.FromBuffer(bytes);
  } catch (const ContentError&) {
    return;
  }
  VeskCmsRegistry().PropagateRegistry(record);
  // What could be read can be written, and reads back.
  record.FromBuffer(record.ToBuffer());
  // Here a refusal is let pass, unlike in the binary round, but other exceptions still get out.
  try {
    VeskJson::Read(record, VeskJson::Write(record));
  } catch (const ContentError&) {
  }
}

// Gives the same path whichever database is asked for, so the loader reads whatever was last
// written there.
struct OneFile : ICMSLoaderFileProvider {
  std::optional<File> GetDatabaseFile(const std::string&,
                                      const std::string&,
                                      const std::string&) const override {
    return File{path, false};
  }
  // Has to stay above path, which is built from it: members are initialised in the order in which
  // they are declared.
  const TemporaryFolder folder;
  const std::filesystem::path path = folder.path / "content";
};

// As the game does: what the loader takes is sound.
void readDatabase(std::string_view bytes) {
  // Made anew for each input, so a database filled from damaged bytes isn't met by the next one.
  const CmsInstance content;
  const auto& all = content.GetDatabaseList();
  // Any byte leads to a database: with six of them, 200 % 6 = 2 takes the third.
  VeskDatabase* database = all[first(bytes) % all.size()].get();
  VeskCmsRegistry registry;
  registry.AddDatabase(*database);
  // One folder serves every call and each input overwrites the last, so two of these must not run
  // at the same time.
  static const OneFile file;
  // The stream is a temporary and closes at the end of this statement, so the bytes are in the
  // file before the loader opens it.
  std::ofstream(file.path, std::ios::binary) << bytes;
  // What the loader refuses ends here. What it takes is read once more from memory, without the
  // byte in front, to go through the rounds of readRecord.
  if (CMSLoader(registry).Load(file, {&database, 1})) readRecord(*database, asBytes(bytes));
}

Bytes saves() {
  Bytes all;
  for (const RecordType* save : saveRecords)
    all.push_back(char(all.size()) + asText(filledRecord(*save)->ToBuffer()));
  return all;
}

void readSave(std::string_view bytes) {
  // first also shortens bytes, so it has to be done in a statement of its own before asBytes looks
  // at the rest.
  const size_t which = first(bytes) % saveRecords.size();
  readRecord(*saveRecords[which]->create(), asBytes(bytes));
}

// ---- What the backend says

constexpr const RecordType* delivered[] = {&ScheduleDeliveryData::Record,
                                           &SupportGiftsDto::Record,
                                           &InboxMessageDefinition::Record,
                                           &InGameSurveyDefinition::Record,
                                           &QuickFixConfiguration::Record,
                                           &ContentRemoteData::Record};

// As with the saves, the byte is a place in a list, here in delivered, but JSON follows it.
// Changing the order of that list changes what such bytes mean.
Bytes answers() {
  Bytes all;
  for (const RecordType* type : delivered)
    all.push_back(char(all.size()) + VeskJson::Write(*filledRecord(*type)));
  return all;
}

void readAnswer(std::string_view bytes) {
  const Ref<VeskItem> record = delivered[first(bytes) % std::size(delivered)]->create();
  try {
    VeskJson::Read(*record, bytes);
  } catch (const ContentError&) {
    return;
  }
  // Outside the try: once an answer has been read, an error from here is no longer taken for a
  // refusal.
  VeskCmsRegistry().PropagateRegistry(*record);
}

// Each has a container, a line of headings and a row that begins with an object's id. The empty
// heading at the end of the second gives its row's "b" a column, so both lines have four cells.
Bytes corrections() {
  return {"Container:social.giftLinks\nObject ID,m_activationLimit,m_shareLink\nahoy,5,tea\n",
          "Container:gameplay.gameEntities\nObject ID,m_components.[0].m_cost,m_tags[],\nherb1,4,a,b\n",
          "Container:content.storyProgression\nObject ID,m_tasks[],\n2,5,20\n"};
}

void readCorrection(std::string_view bytes) {
  // Loaded once, by whichever input comes first. Later ones share that content and so work on what
  // earlier corrections have left in it.
  if (!CMSService::IsRunning()) CMSService::Initialize().Load();
  try {
    VeskCSVImporter::Import(CSVMatrix::FromString(bytes), CMSService::SharedRegistry());
  } catch (const ContentError&) {
  }
}

Bytes differences() {
  return {
      "\x21{\"a\": 5, \"b\": [1, 2, {\"c\": 3}], \"d\": 0}"
      "{\"a\": [5, 7], \"b\": {\"_t\": \"a\", \"_0\": [\"\", 1, 3], \"2\": {\"c\": [3, 4]}}, \"d\": [0, 0, "
      "0]}"};
}

void readDifference(std::string_view bytes) {
  // The first byte says how long the first text is, so that is 255 bytes at most. If it says more
  // than there is, std::min makes the second text empty: a substr from beyond the end would throw
  // std::out_of_range, which is a logic_error and would get past the catch below.
  const size_t length = first(bytes);
  try {
    (void)applyJsonDelta(Json::parse(bytes.substr(0, length)),
                         Json::parse(bytes.substr(std::min(length, bytes.size()))))
        .write();
  } catch (const std::runtime_error&) {
  }
}

// ---- Files from the net

Bytes manifests() { return {*readFile(programPath("Cms") / "manifest")}; }

void readManifest(std::string_view bytes) {
  const Ref<CMSManifest> manifest = CMSManifest::read(std::string(bytes));
  // A manifest refuses by giving null, so there is nothing to catch here.
  if (!manifest) return;
  for (const ContentDeliveryFile& file : manifest->GetAllFiles()) {
    // Local names have to be bare file names. "a/b" has the filename "b" and so differs from
    // itself, but the filename of ".." is ".." again, which is why that is asked for separately.
    if (std::filesystem::path(file.localName).filename() != file.localName || file.localName == "..")
      throw std::logic_error("A manifest leads to " + file.localName);
  }
}

// The long run of one letter packs into repeats and the end doesn't, so the sample has both for
// the unpacker.
Bytes packed() { return {asText(gzip(asBytes(std::string(300, 'a') + "bcd")))}; }

void unpack(std::string_view bytes) {
  try {
    (void)gunzip(asBytes(bytes));
  } catch (const std::runtime_error&) {
  }
}

// A patch fits the text that it was made from, so patches and patch both have to use this one.
constexpr std::string_view patched = "A boat came in with the tide, and nobody on it.";

Bytes patches() {
  const TemporaryFolder folder;
  const std::string path = folder.path;
  replaceFile(path + "/old", patched);
  replaceFile(path + "/new", std::string(patched) + " Or so they said.");
  // Needs the bsdiff program on the machine. A result other than 0 stops here, before a patch that
  // isn't there would be read.
  if (std::system(("bsdiff " + path + "/old " + path + "/new " + path + "/patch").c_str()) != 0)
    throw std::runtime_error("no bsdiff");
  return {*readFile(path + "/patch")};
}

void patch(std::string_view bytes) {
  try {
    (void)applyBinaryPatch(asBytes(patched), asBytes(bytes));
  } catch (const std::runtime_error&) {
  }
}

Bytes pictures() {
  Surface picture(20, 10);
  // At 20 pixels a row, 50 cover rows 3 and 4 and half of row 5. This counts on the rows lying one
  // behind the other in memory.
  std::fill_n(picture.row(3), 50, 0xff204060);
  const TemporaryFolder folder;
  const std::string png = folder.path / "a.png", jpg = folder.path / "a.jpg";
  picture.savePng(png);
  // The JPG is made from the PNG, which therefore has to be saved first.
  SDL_Surface* loaded = IMG_Load(png.c_str());
  IMG_SaveJPG(loaded, jpg.c_str(), 80);
  SDL_FreeSurface(loaded);
  return {*readFile(png), *readFile(jpg)};
}

void readPicture(std::string_view bytes) {
#if __has_feature(address_sanitizer)
  // Lasts to the end of the function, so it covers the decoding below. Whatever this thread
  // allocates there isn't reported as a leak, the game's own memory included.
  const __lsan::ScopedDisabler isLibrarys;  // newer versions lose what they have read of a damaged picture
#endif
  (void)Surface::decode(bytes, 1 << 16);
}

// ---- Short texts

Bytes texts() {
  return {"mirrowen://giftlinks/add?id=ahoy&from=tea",
          "2026-05-01T09:30:15.25+02:00",
          "-1.12:00:00.5",
          "1.2.3.4-beta",
          "f2a4c0de-0001-4b2a-9c3d-0123456789ab"};
}

// Every text goes through every parser, whichever it was meant for. What the parsers for dates,
// spans and ids accept is also written out again. Nothing is caught, so any exception reaches the
// caller.
void readText(std::string_view bytes) {
  const std::string text(bytes);
  (void)ParseDeepLink(text);
  DateTime date;
  if (parseIsoText(text, date)) (void)toIsoText(date);
  TimeSpan span;
  if (parseClockText(text, span)) (void)toClockText(span);
  (void)AssetContentVersion(text).ToString();
  Guid guid;
  if (Guid::parse(text, guid)) (void)guid.toString();
}

constexpr Input all[] = {{"databases", databases, readDatabase},
                         {"saves", saves, readSave},
                         {"answers", answers, readAnswer},
                         {"corrections", corrections, readCorrection},
                         {"differences", differences, readDifference},
                         {"manifests", manifests, readManifest},
                         {"packed files", packed, unpack},
                         {"patches", patches, patch},
                         {"pictures", pictures, readPicture},
                         {"texts", texts, readText}};

}  // namespace

// A const at this level would be seen in this file alone. It is the extern declaration in the
// header that lets others use it, so that include has to stay.
const std::span<const Input> inputs = all;

}  // namespace mirrowen
