#pragma once

namespace mirrowen {

// What this build says of itself, for reports and for testers. The build system fills it in.
struct BuildSettings {
  // The environment that the game plays in, unless a setting names another.
  static const char* const serverEnvironment;
  static const char* const coreVariant;
  static const char* const buildTimestamp;  // UTC
  static const char* const buildNumber;     // so many changes led to it
  static const bool isReleaseCandidate, isReleaseStaging, allowDebugging;
};

}  // namespace mirrowen
