/*
 * Declares what content can ask about the app and the device it runs on. The device rules form a
 * tree: DeviceCondition and OSCondition only group, and the classes below them add the value to
 * compare with. App version, tracking and language hang directly from DataCondition. The objects
 * carry no logic, just the question and how to compare.
 */
#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

// The values are stored in content, so they must keep their numbers.
enum class AttTrackingLogic : int32_t {
  NotDetermined = 0,
  Determined = 1,
};

// How a name in content is held against the device's own; Exact is the default in
// DeviceModelCondition.
enum class StringMatchMethod : int32_t {
  Exact = 0,
  Substring = 1,
  StartsWith = 2,
  EndsWith = 3,
};

// Every value is written out because the numbers are stored and have gaps. New entries must not
// shift the old ones.
enum class iOSDeviceGeneration : int32_t {
  Unknown = 0,
  iPhone = 1,
  iPhone3G = 2,
  iPhone3GS = 3,
  iPodTouch1Gen = 4,
  iPodTouch2Gen = 5,
  iPodTouch3Gen = 6,
  iPad1Gen = 7,
  iPhone4 = 8,
  iPodTouch4Gen = 9,
  iPad2Gen = 10,
  iPhone4S = 11,
  iPad3Gen = 12,
  iPhone5 = 13,
  iPodTouch5Gen = 14,
  iPadMini1Gen = 15,
  iPad4Gen = 16,
  iPhone5C = 17,
  iPhone5S = 18,
  iPadAir1 = 19,
  iPadMini2Gen = 20,
  iPhone6 = 21,
  iPhone6Plus = 22,
  iPadMini3Gen = 23,
  iPadAir2 = 24,
  iPhone6S = 25,
  iPhone6SPlus = 26,
  iPadPro1Gen = 27,
  iPadMini4Gen = 28,
  iPhoneSE1Gen = 29,
  iPadPro10Inch1Gen = 30,
  iPhone7 = 31,
  iPhone7Plus = 32,
  iPodTouch6Gen = 33,
  iPad5Gen = 34,
  iPadPro2Gen = 35,
  iPadPro10Inch2Gen = 36,
  iPhone8 = 37,
  iPhone8Plus = 38,
  iPhoneX = 39,
  iPhoneXS = 40,
  iPhoneXSMax = 41,
  iPhoneXR = 42,
  iPadPro11Inch = 43,
  iPadPro3Gen = 44,
  iPad6Gen = 45,
  // 46 and 47 are left out; without the explicit 48 this would become 46 and all that follow would
  // move too.
  iPhone11 = 48,
  iPhone11Pro = 49,
  iPhone11ProMax = 50,
  iPodTouch7Gen = 51,
  iPad7Gen = 52,
  // Device families without a known generation sit far above the rest, so that new generations can
  // be added from 53 on.
  iPhoneUnknown = 10001,
  iPadUnknown = 10002,
  iPodTouchUnknown = 10003,
};

class AppVersionCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;
  // Kept as text, where plain string order would put 1.10 before 1.9; Higher and Lower need the
  // parts read as numbers.
  std::string m_version;
  MIRROWEN_RECORD(AppVersionCondition, DataCondition)
};

// Whether the player has answered the question for permission to be tracked.
class AttTrackingStatusCondition : public DataCondition {
 public:
  AttTrackingLogic m_logic = AttTrackingLogic::NotDetermined;
  MIRROWEN_RECORD(AttTrackingStatusCondition, DataCondition)
};

class ChangedLanguageCondition : public DataCondition {
 public:
  ConditionComparison m_compare = ConditionComparison::Equals;  // stored only: the codes must always be equal
  std::string m_languageCode;
  MIRROWEN_RECORD(ChangedLanguageCondition, DataCondition)
};

class DeviceCondition : public DataCondition {
  MIRROWEN_RECORD(DeviceCondition, DataCondition)

 protected:
  // Protected, so that only subclasses can be built: a bare device rule would ask nothing.
  DeviceCondition() = default;
};

class OSCondition : public DeviceCondition {
  MIRROWEN_RECORD(OSCondition, DeviceCondition)

 protected:
  OSCondition() = default;
};

class iOSCondition : public OSCondition {
  MIRROWEN_RECORD(iOSCondition, OSCondition)
};

class AndroidCondition : public OSCondition {
  MIRROWEN_RECORD(AndroidCondition, OSCondition)
};

class iOSDeviceGenerationCondition : public iOSCondition {
 public:
  // Unknown is a value like any other here, so a record that leaves this out names no generation.
  iOSDeviceGeneration m_generation = iOSDeviceGeneration::Unknown;
  MIRROWEN_RECORD(iOSDeviceGenerationCondition, iOSCondition)
};

class DeviceNameCondition : public DeviceCondition {
 public:
  std::string m_deviceName;  // several parted by ";"
  MIRROWEN_RECORD(DeviceNameCondition, DeviceCondition)
};

class DeviceModelCondition : public DeviceCondition {
 public:
  std::string m_modelName;  // several parted by ";"
  StringMatchMethod m_matchMethod = StringMatchMethod::Exact;
  MIRROWEN_RECORD(DeviceModelCondition, DeviceCondition)
};

class DeviceSystemMemoryCondition : public DeviceCondition {
 public:
  // With both defaults the rule asks for exactly 0 MB, so content has to set the amount.
  int32_t m_systemMemoryMB = 0;
  ConditionComparison m_compareMethod = ConditionComparison::Equals;
  MIRROWEN_RECORD(DeviceSystemMemoryCondition, DeviceCondition)
};

// Whether a camera cut-out or rounded corners take away a part of the screen.
class ScreenHasSafeAreaCondition : public DeviceCondition {
  MIRROWEN_RECORD(ScreenHasSafeAreaCondition, DeviceCondition)
};

}  // namespace mirrowen
