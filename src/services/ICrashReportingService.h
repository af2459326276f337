#pragma once

#include <map>
#include <string>

namespace mirrowen {

// What a report of a crash or of slowness tells about how it came to be.
class ICrashReportingService {
 public:
  using Parameters = std::map<std::string, std::string>;

  // A fact that holds from now on. Only its first 1024 characters are kept.
  virtual void SetBreadcrumb(const std::string& key, const std::string& value) = 0;
  // A stretch of work.
  virtual void StartMoment(const std::string& key, const Parameters& parameters) = 0;
  virtual void EndMoment(const std::string& key, const Parameters& parameters) = 0;

 protected:
  ~ICrashReportingService() = default;
};

// The one that watches how fast the game is, and is switched on and off while it runs.
class IPerformanceCrashReportingService : public ICrashReportingService {
 public:
  virtual bool IsStarted() const = 0;
  virtual void StartSDK() = 0;
  virtual void RegisterEndOfAppStartup() = 0;
  virtual void KillInstance() = 0;
  virtual void ToggleTrackMoments(bool isActive) = 0;

 protected:
  ~IPerformanceCrashReportingService() = default;
};

// How much memory the game takes.
class IMemoryReporterService {
 public:
  virtual bool isInitialised() const = 0;
  virtual void Initialise() = 0;
  // Asked of the device at most once a second; -1 when not known.
  virtual float GetEstimatedMemoryUsageInMegaBytes() = 0;
  virtual void Dispose() = 0;

 protected:
  ~IMemoryReporterService() = default;
};

}  // namespace mirrowen
