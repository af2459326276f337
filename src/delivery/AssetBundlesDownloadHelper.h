#pragma once

namespace mirrowen {

// Fetches what will be needed while the player plays, the newest version first.
class AssetBundlesDownloadHelper {
 public:
  static void StartBackgroundDownload();
  static void AbortBackgroundDownload();
};

}  // namespace mirrowen
