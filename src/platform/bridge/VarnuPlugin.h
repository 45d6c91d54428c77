#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/value/Alignment.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {
class JavaObject;
}
namespace sorel::varnu::type {
struct Size;
struct SizeF;
}  // namespace sorel::varnu::type
namespace sorel::varnu::ui {
class Image;
}
namespace sorel::varnu::ui {
class Bundle;
class Image;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::native {

class SqlRecord;

// The way to the device: every feature of it is one operation here, backed by the functions of the Java side. Any
// thread may call; the call itself is made on the UI thread and the caller waits for it. What can't change is asked
// once. A failing Java call reaches the caller. With HOST_EDITOR, and for other application types than Android, there
// is no Java side, and fixed answers take its place; only dialogs and text input stay the same.
class VarnuPlugin {
public:
    static void Init(int language, bool log);  // before anything else
    static void Finish();
    static void SetParam(const std::string& key, const std::string& value);
    static std::string GetParam(const std::string& key);  // empty when unknown
    static void LogAndroidOnly(const std::string& text);
    static bool IsDevice();  // there is a Java side

    // The screen, in pixels. The app area is what the system's bars leave of it. While a text-input panel is open the
    // screen keeps the size from before.
    static int GetWidth();
    static int GetHeight();
    static int GetAppWidth();
    static int GetAppHeight();
    static void UpdateAppSize();  // follows a screen that was turned
    static void ResetAppSize();
    static void ResetResolution();
    static type::Size GetSteamScreenSize();
    static float GetScaleRatio(int width, int height);  // percent at which a game of that size fills the app area
    static int GetSystemBarHeight();
    static int GetStatusBarHeight();
    static int GetStatusBarPosition();
    static bool IsFullscreen();
    static void Fullscreen(bool enable);
    static bool SupportsDepth24();

    // Screens with a notch: the pixels to keep clear at each edge, none on other screens.
    enum { SAFEAREA_LEFT, SAFEAREA_TOP, SAFEAREA_RIGHT, SAFEAREA_BOTTOM, SAFEAREA_MAX };
    static std::optional<std::array<int, SAFEAREA_MAX>> GetSafeArea(bool asymmetrical);
    static bool IsBezelless();
    static type::Alignment GetSensorHousing();
    inline static type::Alignment sensorHousingAlignment_ = type::Alignment::Left;  // of the notch, with HOST_EDITOR

    // Dialogs. ShowDialog and ImeOnBlock hold the UI thread until the user has answered.
    static int ShowDialog(int type, const std::string& title, const std::string& msg,
                          const std::optional<std::string>& buttons);  // a button of ui::Dialog; -1 when none was shown
    static std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    static void ShowToast(const std::string& text, int duration);

    // The choice of a language. Its answer begins with the index of the chosen one, or with a negative code that the
    // second item belongs to; after a cancel the first item is null.
    using LanguageResult = std::vector<std::optional<std::string>>;
    static void StartLanguagePanel(const Array<std::string>& languages, int index,
                                   const std::optional<std::string>& customPackLocation, int mode);
    static bool IsLanguagePanelFinish();
    static LanguageResult GetLanguagePanelResult();

    // A text as a picture, and that picture's size; both null when the device draws nothing. Sizes are pixels.
    static Ref<ui::Image> MakeFontTexture(const std::string& text, int color, int size);
    static Ref<ui::Image> MakeFontTextureBold(const std::string& text, int color, int size, int outlineWidth,
                                              int outlineQuality);
    static Ref<ui::Image> MakeFontTexture(const Bytes& data);  // width, height, then ARGB from the top row down
    static type::SizeF GetFontTextureSize(const std::string& text, int size);

    // The device's text input, mostly used through FepPanel. The result is a pair: the first is null when the negative
    // button ended it, the second is the text.
    static constexpr int INPUT_IDOK = 1;
    static constexpr int INPUT_IDCANCEL = 2;
    using FepResult = std::array<std::optional<std::string>, 2>;
    static void StartFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                              const std::string& negative, int maxLength);
    static bool IsFepPanelFinish();
    static FepResult GetFepPanelResult();
    static FepResult ShowFepPanel(const std::string& title, const std::string& text, int mode,
                                  const std::string& positive, const std::string& negative, int maxLength);  // blocks

    // The device.
    static int GetSDK();
    static std::string GetRelease();
    static std::string GetReleaseNumber();  // its digits and dots
    static std::string GetModel();
    static std::string GetPackageName();
    static int GetEngineVersion();  // its digits as one number
    static bool IsTablet();
    static std::array<int, 2> GetBatteryInfo();  // 2 when it is charging; the level in percent
    static bool IsDeviceSoundStopOnResume();
    static void Vibrator(const std::vector<long long>& pattern);  // wait and vibrate by turns, in ms
    static bool SetClockTime(long long time, int precision);      // false: the device keeps no clock for us
    static long long GetClockTime();
    static std::string GetDT(const std::string& dateFormat);  // the device's date and time, as JCalendar writes them

    // The same on every device.
    static constexpr std::array REGION_NAMES = {"jp", "us", "eu", "asia", "hk", "ko", "tw"};
    static int GetRegionIndex() { return 0; }
    static std::string GetRegionName() { return REGION_NAMES[0]; }
    static std::array<std::string, 2> GetLanguageCode(bool) { return {"ja", "JP"}; }
    static std::string GetPF();
    static std::optional<std::string> GetPFUID();
    static float Get_iOSVersionF() { return 0; }
    static std::string Get_iOSVersionS() { return "Unknown"; }
    static int IsPB() { return 0; }
    static int GetServerResponseTime() { return 0; }
    static bool IsWeakDrawDevice() { return false; }
    static bool IsOfferWallRestriction() { return false; }
    static bool CheckNgWord(const std::string&) { return false; }
    static void StartArcadeSplash(int, unsigned, unsigned, bool) {}
    static bool IsEndArcadeSplash() { return true; }

    // Values that the device keeps by key, apart from the save records. The application's folder in front of the keys
    // (Config ROOT_FOLDER) is added and taken off here.
    static void PutPreference(const std::string& key, const Bytes& data);
    static std::optional<Bytes> GetPreference(const std::string& key);
    static void RemovePreference(const std::string& key);
    static std::vector<std::string> GetPreferenceKeys();

    // Notifications.
    static void SendNotification(long long delay, const std::string& text, const std::string& option);
    static void CancelNotifications(bool notify, bool alarm);  // shown ones, scheduled ones
    static void SetNotificationBackground(bool enable);
    static void SetNotificationFilter(int filterLevel);
    static int GetNotificationFilter();
    static std::optional<Array<std::string>> GetNotificationData();  // received since they were last removed
    static void RemoveNotificationData();
    static std::optional<std::string> GetGCMRegistrationId();
    static void SetGCMRegistrationId(const std::string& regId);
    static bool CheckPlayServices();
    static bool CheckNotification() { return true; }

    // Files. In the name of a saved one "{date}" becomes date and time, and a name without a dot is the extension;
    // save gets the name that it was saved under, if it was.
    static bool FileExists(const std::string& path);
    static std::optional<Bytes> ReadFile(const std::string& path);
    static bool SaveToSd(const std::string& file, const Bytes& data, std::optional<std::string>& save);
    static bool SaveToSd(const std::string& file, const Bytes& data);  // into the device's shared storage
    static bool SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data, std::optional<std::string>& save);
    static void DeleteTmpCaptureDirectory() {}  // a device has no such folder, and saves nothing into it
    static bool ExistsSaveDirectory(const std::string& dirName);
    static int CopySaveDirectory(const std::string&, const std::string&) { return 0; }
    static void CopyDirectory(const std::string& src, const std::string& dst);  // replaces dst
    static bool IsOwner();
    static long long GetSerialNumberForUser();  // 0 for the owner of the device

    // Permissions, by their full names. The answer to a request goes to the application.
    static void RequestPermission(const std::string& permissionName, bool changeReboot);  // with its dialogs
    static void RequestPermission2(const std::string& permissionName);
    static bool HasPermission(const std::string& permissionName);
    static bool CheckPermissionConfirmAfter(const std::string& permissionName);  // the system won't ask again
    static void ShowDetailsSettings();
    static void LaunchSetting();

    // The intent that started the application, null without one, and the result for whoever sent it.
    static bool HasIntent();
    static std::optional<std::string> GetIntentAction();
    static std::optional<std::string> GetIntentPackage();
    static std::optional<std::string> GetIntentScheme();
    static Ref<ui::Bundle> GetIntentExtras();
    static void setEmptyIntent();
    static void SetResult(int resultCode, const std::vector<std::array<std::string, 2>>& extras);  // keys and values

    // Other applications. With notInstalledMarket the store page of a missing one opens.
    static bool LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket);
    static std::optional<std::string> GetLaunchArguments();
    static bool IsInstalledApplication(const std::string& packageName);
    static std::optional<std::string> InstalledApplicationList();
    static void jumpStore(const std::string&) {}
    static void JumpStore(long long) {}
    static void jumpStorePemberlow() {}
    static std::optional<std::string> GetInstallReferrer(const std::optional<std::string>&) { return {}; }
    static void ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath);
    static void Share(const std::string&, const std::string&, const std::string&) {}

    static void StartAdvertisingId();
    static int CheckAdvertisingId();  // below 2: fetched
    static std::string GetAdvertisingId();

    // The companion application. LaunchBonusFlow waits until it has answered: call it from a worker.
    enum { BONUS_RESPONSE, BONUS_MESSAGE, BONUS_INFORMATION };  // only the last may be null
    using BonusAnswer = std::array<std::optional<std::string>, 3>;
    static bool IsInstalledVarnuClub();
    static bool CloseVarnuClub();  // false when it wasn't open
    static BonusAnswer LaunchBonusFlow(const std::string& data, int requestCode);
    static void LaunchLobi(const std::string& data, int type, int number);  // its community screens, else its site
    static Ref<host::JavaObject> CreateLobiIntent(const std::string& data, int type, int number);

    // Its tables, its account and what a server keeps for that account.
    using Clause = std::optional<std::string>;
    static Bytes PackRecords(const SqlRecord& records);
    static void InsertSQL(const std::string& table, const SqlRecord& records);
    static void UpdateSQL(const std::string& table, const SqlRecord& records, const Clause& where,
                          const Array<std::string>& whereArgs);
    static void DeleteSQL(const std::string& table, const Clause& where, const Array<std::string>& whereArgs);
    static bool ExistsSQL(const std::string& table, const Clause& where);
    static std::optional<std::vector<SqlRecord>> SelectSQL(const std::string& table, const Clause& get,
                                                           const Clause& where);
    static std::optional<std::string> GetAccount();
    static std::optional<Bytes> GetCloudData();  // these two wait for the server
    static void SetCloudData(const Bytes& data);

    // Services of other platforms: cloud saves, backups, trophies and the game centre.
    static void iCloudLoadStart(const std::string&) {}
    static void iCloudLoadEnded() {}
    static void iCloudSave(const std::string&, const Bytes&) {}
    static void iCloudSaveAsset(const std::string&, const std::string&) {}
    static int iCloudLoadingCount() { return 0; }
    static bool iCloudCheckUpdateSync() { return false; }
    static void BackupCreate() {}
    static bool BackupExists() { return false; }
    static bool BackupRestore() { return false; }
    static void TrophyInitialise() {}
    static void TrophyTerminate() {}
    static void TrophyUnlock(int) {}
    static bool TrophyIsUnlock(int) { return false; }
    static void AuthenticateNativeUser() {}
    static bool IsAuthenticateNativeUser();
    static std::optional<std::string> GetAuthenticateNativeUserName() { return {}; }
    static Ref<ui::Image> GetAuthenticateNativeUserImage() { return nullptr; }
    static void ShowScores() {}
    static void SendScore(const std::string& scoreID, long long score);
    static void StartRankingLoad(const std::string& scoreIDs);
    static int IsEndRankingLoad();  // a result code of Leaderboard
    static std::string GetResultRankingLoad();
    static void AchievementShow() {}
    static void AchievementSend(const std::string& achievementID, int progress);
    static void AchievementLoad() {}
    static void AchievementResetAll();
};

}  // namespace sorel::varnu::native

namespace sorel {
using varnu::native::VarnuPlugin;
}
