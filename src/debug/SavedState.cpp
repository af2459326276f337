/*
 * Copies the progress of the persistent models into a folder and back, one .dat file to a model,
 * named after it. Save and Load both walk the list that ModelManager gives, and Load hands the
 * records to the models once the reading is done. Unpack turns a report into a data folder with
 * the .dat files under Models, and moves the clock to the time that timeOf finds in the report's
 * log. SnapshotFolder tells where named copies lie, and Snapshots lists them.
 */
#include "debug/SavedState.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "save/ModelManager.h"
#include "services/ModelFile.h"
#include "services/ServiceManager.h"
#include "shell/IMetaReloader.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

namespace fs = std::filesystem;

void SavedState::Save(const fs::path& folder) {
  for (const Ref<IPersistentModel>& model : Injection::Need<ModelManager>().GetAllModels())
    replaceFile(folder / (std::string(model->name()) + ".dat"), ModelFile::write(*model, model->SaveToDto()));
}

void SavedState::Load(const fs::path& folder) {
  // Reading and applying are two passes: a file that throws while it is read does so before any
  // model has been changed.
  std::vector<std::pair<IPersistentModel*, Ref<VeskVersionWrapper>>> records;
  for (const Ref<IPersistentModel>& model : Injection::Need<ModelManager>().GetAllModels()) {
    const auto bytes = readFile(folder / (std::string(model->name()) + ".dat"));
    // A model without a file is passed over here and isn't touched below, so it keeps its present
    // state.
    if (bytes) records.emplace_back(model.get(), ModelFile::read(*model, *bytes));
  }
  if (records.empty()) throw std::runtime_error("There is no progress in " + folder.string());
  for (const auto& [model, record] : records) model->LoadFromDto(*record);
  Injection::Need<ModelManager>().ForceSave(true);
  Injection::Need<IMetaReloader>().TryReload();
}

fs::path SavedState::SnapshotFolder(const std::string& name) {
  return Injection::Need<ServiceManager>().dataFolder() / "Snapshots" / name;
}

std::vector<std::string> SavedState::Snapshots() {
  std::vector<std::string> names;
  // With an error code to fill, a folder that doesn't exist yet gives an empty list instead of an
  // exception.
  std::error_code missing;
  for (const fs::directory_entry& entry : fs::directory_iterator(SnapshotFolder(""), missing))
    names.push_back(entry.path().filename().string());
  std::ranges::sort(names);
  return names;
}

// Another clock, set forward or back.
class ShiftedClock final : public Clock {
 public:
  ShiftedClock(Ref<const Clock> clock, TimeSpan shift) : m_clock(std::move(clock)), m_shift(shift) {}

  DateTime utcNow() const override { return m_clock->utcNow() + m_shift; }
  TimeSpan steadyNow() const override { return m_clock->steadyNow(); }
  TimeSpan localOffset(DateTime utc) const override { return m_clock->localOffset(utc); }

 private:
  const Ref<const Clock> m_clock;
  const TimeSpan m_shift;
};

// As its log tells.
static DateTime timeOf(const fs::path& report) {
  constexpr std::string_view key = "-- currentTime: ";
  const std::string log = readFile(report / "logReport.txt").value_or("");
  if (log.empty()) {
    throw std::runtime_error("There is no report in " + report.string() +
                             ": the log of SendLogReport names the folder that it has written");
  }
  const size_t found = log.find(key);
  // Without the key, begin is the end of the log and the text to parse is empty. With it, the text
  // runs from behind the key to the end of that line.
  const size_t begin = found == log.npos ? log.size() : found + key.size();
  DateTime time;
  if (!parseIsoText(std::string_view(log).substr(begin, log.find('\n', begin) - begin), time))
    throw std::runtime_error((report / "logReport.txt").string() + " doesn't say when it was written");
  return time;
}

fs::path SavedState::Unpack(const fs::path& report, const fs::path& dataFolder, Ref<Clock>& clock) {
  const DateTime time = timeOf(report);
  if (auto* settable = dynamic_cast<SettableClock*>(clock.get())) {
    settable->utc = time;
  } else {
    // A report of 10:00 opened at 12:00 gives a shift of minus two hours, so at 12:05 the new
    // clock tells 10:05. It wraps the old clock and passes its steady time on unshifted, so
    // measured durations don't jump.
    clock = make<ShiftedClock>(clock, time - clock->utcNow());
  }
  const fs::path folder = dataFolder / "Reported";
  // Models that an earlier report left here must not mix with those of this one.
  fs::remove_all(folder);
  fs::create_directories(folder / "Models");
  for (const fs::directory_entry& file : fs::directory_iterator(report)) {
    if (file.path().extension() == ".dat") fs::copy(file, folder / "Models");
  }
  // The preferences are optional: if they can't be copied, the error is dropped and the folder
  // goes without them.
  std::error_code isNew;
  fs::copy(dataFolder / "preferences.json", folder, isNew);
  return folder;
}

}  // namespace mirrowen
