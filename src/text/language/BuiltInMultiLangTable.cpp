/*
 * Holds built-in messages as rows of one text in several languages and hands them out as a span.
 * The position in a row decides the language, so a translation can't be added after a gap. Many
 * rows end after English, and only the high score has a Thai text. Marks such as <0> stand inside
 * the texts and have to be kept in each translation of a row.
 */
#include "text/language/BuiltInTexts.h"

namespace sorel::varnu::util {
namespace {

// Japanese, English, simplified Chinese, traditional Chinese, Korean, Thai.
constexpr BuiltInMultiText MULTI_TEXTS[] = {
    {"広告まで <0>秒", "Ad in <0> sec.", "广告播放前 <0>秒", "廣告播放前 <0>秒", "광고까지 <0>초"},
    {"アプリ情報>権限から権限を許可して頂く必要があります。", "Permission is needed by going to App info> Permissions.",
     "需要从应用信息>权限管理中开启权限。", "需要從應用程式咨詢>權限管理中開啟權限。",
     "앱 정보>권한 에서 권한을 허가해 주십시오."},
    {"スクリーンショットを端末へ保存する為に次の画面でストレージ権限を許可してください。",
     "In order to save the screenshot to your device, please allow storage permission on the next screen.",
     "In order to save the screenshot to your device, please allow storage permission on the next screen.",
     "In order to save the screenshot to your device, please allow storage permission on the next screen.",
     "In order to save the screenshot to your device, please allow storage permission on the next screen."},
    {"オファーウォールの機能をご利用する際には\n追跡型広告制限を解除し、アプリを再起動してください。\n設定アプリ > "
     "プライバシー > 広告 > 追跡型広告制限",
     "To use the offer wall:\nTurn off the ad-tracking limit and restart the game.\nSettings > Privacy > Advertising > "
     "Limit Ad Tracking"},
    {"広告読み込み中", "Loading Advert"},
    {"この後、動画広告が表示されるよ", "After this, ads video will be played."},
    {"この後、オファーウォールが表示されるよ", "After this, an offerwall is shown up."},
    {"データ受信", "Recieve Data"},
    {"ｺｰﾄﾞ入力", "Enter Code"},
    {"最終更新[<0>]<br>ヴァルヌアカウントに紐づいたデータが見つかりました。<br>このデータで復元しますか?",
     "Last updated <0><br> We've found data associated with your Varnu's account. <br> Do you want to restore with "
     "this data?"},
    {"ﾊｲｽｺｱ", "High Score", "纪录", "最高得分", "최고 점수", "คะแนนสูงสุด"},
    {"ロードに失敗しました<br>１つ前のデータへ戻しますか？", "Load failed. Return to previous data?"},
};

}  // namespace

// Refers to the array without copying it, which is fine for the whole run because the array is
// static. The span's length follows the rows by itself.
const std::span<const BuiltInMultiText> BUILTIN_MULTI_LANG_TABLE = MULTI_TEXTS;

}  // namespace sorel::varnu::util
