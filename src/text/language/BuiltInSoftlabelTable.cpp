/*
 * Pairs short Japanese button labels with their English texts and hands the pairs out as a span.
 * Each Japanese label occurs once, while an English one may serve several, so the table can't be
 * read backwards: "Cancel" stands for three different labels.
 */
#include "text/language/BuiltInTexts.h"

namespace sorel::varnu::util {
namespace {

// Full-width and half-width spellings are different strings and need a row each, as セーブ and ｾｰﾌﾞ
// do, both for "Save". Labels in Latin letters are listed too, even where nothing changes, as with
// LVUP. The English should stay about as short as its neighbours, hence forms such as "Compat.".
constexpr BuiltInText LABELS[] = {
    {"決定", "Confirm"},     {"終了", "Finish"},      {"戻る", "Back"},        {"はい", "Yes"},
    {"いいえ", "No"},        {"確認", "Check"},       {"セーブ", "Save"},      {"メニュー", "Menu"},
    {"MAP", "Map"},          {"通常", "Normal"},      {"出発", "Depart"},      {"全て", "All"},
    {"HELP", "Help"},        {"自分", "Self"},        {"上位", "Top"},         {"ｻｲﾄ", "Site"},
    {"価格", "Price"},       {"人気", "Popular"},     {"開始", "Start"},       {"編集", "Edit"},
    {"相性", "Compat."},     {"回転", "Rotate"},      {"称号", "Name"},        {"次へ", "Next"},
    {"報告書", "Report"},    {"輸出", "Export"},      {"自動", "Auto"},        {"ヒント", "Hint"},
    {"順番", "Order"},       {"捕捉", "Note"},        {"初期化", "Defaults"},  {"退却", "Remove"},
    {"高速", "Fast"},        {"標準", "Normal"},      {"解除", "Cancel"},      {"販売", "Sell"},
    {"改名", "Rename"},      {"詳細", "Details"},     {"辞典", "Guide"},       {"反転", "Rotate"},
    {"中止", "Cancel"},      {"階層", "Floor"},       {"説明", "Info"},        {"お任せ", "Auto"},
    {"切替", "Toggle"},      {"外す", "Remove"},      {"省略", "Skip"},        {"地図", "Map"},
    {"ｽﾃｰﾀｽ", "Status"},     {"部隊", "Units"},       {"棄権", "Forfeit"},     {"作戦", "Tactics"},
    {"ｿｰﾄ", "Sort"},         {"診断", "Diagnose"},    {"ｾｰﾌﾞ", "Save"},        {"ﾒﾆｭｰ", "Menu"},
    {"補足", "Supplement"},  {"設定", "Setting"},     {"下へ", "Down"},        {"上へ", "To top"},
    {"清算", "Liquidation"}, {"合成", "Synthesis"},   {"仲間", "Fellow"},      {"追跡", "Tracking"},
    {"最大", "Maximum"},     {"褒美", "Reward"},      {"船へ", "To ship"},     {"牢屋", "Jail"},
    {"ｼﾞｮﾌﾞ", "Job"},        {"ﾊﾟｽﾜｰﾄﾞ", "Password"}, {"GET!!", "GET !!"},     {"ｵｽｽﾒ", "Recommended"},
    {"閉じる", "Close up"},  {"行動", "Action"},      {"倉庫", "Warehouse"},   {"効果", "Effect"},
    {"同意", "Consent"},     {"規約", "Agreement"},   {"ｼｬｯﾌﾙ", "Shuffle"},    {"停止", "Stop"},
    {"履歴", "History"},     {"投入", "Input"},       {"完成", "Completion"},  {"解雇", "Dismissal"},
    {"ｽｷﾙ", "Skill"},        {"撤去", "Removal"},     {"購入", "Purchase"},    {"売却", "Sale"},
    {"LVUP", "LVUP"},        {"ｽﾞｰﾑ", "Zoom"},        {"情報", "Information"}, {"復元", "Restore"},
    {"ｷｬﾝｾﾙ", "Cancel"},
};

}  // namespace

// Only a view of the static array above, whose length it takes over, so a new row needs no other
// change here.
const std::span<const BuiltInText> BUILTIN_SOFTLABEL_TABLE = LABELS;

}  // namespace sorel::varnu::util
