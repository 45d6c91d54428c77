/*
 * Registers a value in the rankings on the account server and opens the ranking pages in the
 * browser. Work runs as a chain of requests: the product id is encrypted first, then the user, and
 * the last step opens a page or sends the value. Checked wraps the steps that wait for a reply, so
 * an empty reply stops the chain and shows a dialog with that step's error code. DrawButton leaves
 * its value, type and action in static fields, and OnButtonTouch acts on them when the finger is
 * lifted.
 */
#include "game/online/account/RankingForm.h"

#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "game/online/RoundButton.h"
#include "game/online/account/LoginForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Varnulib.h"
#include "online/account/VarnuAccount.h"

namespace sorel::game {
namespace {

using Then = RankingForm::Then;

// Each step goes on with the reply to its own request; an empty one ends the flow with its error code.
Then Checked(const char* errorCode, Then then) {
    // The reply comes after the caller has returned, so the code and the next step are captured by
    // value. The code is kept as a bare pointer, which suits the ENC_… literals; a temporary
    // string's text would be gone by then.
    return [errorCode, then = std::move(then)](const std::string& reply) {
        if (!reply.empty()) return then(reply);
        RankingForm::msg_ = VarnuAccount::ServerError(errorCode);
        FormManager::GetInstance().Push(SubForm::MakeDialog(RankingForm::msg_));
    };
}

// Without a linked account it goes on with an empty text.
void EncryptUser(const char* errorCode, const Then& then) {
    // This path calls the next step directly, with no request and no check, so a chain that must
    // have a user has to test the link itself.
    if (!LoginForm::IsLogined()) return then("");
    VarnuAccount::Encrypt(LoginForm::GetUsrObjId(), VarnuAccount::ENC_KEY_3, Checked(errorCode, then));
}

// The keyword is escaped here, so callers pass the encrypted text as they got it.
void OpenPage(const std::string& page, const std::string& keyword) {
    VarnuAccount::OpenPage(Config::VARNU_ACOUNT_SERVER + page + "?keyword=" + URLEncoder::Encode(keyword));
}

// The test is on the text: "" and "0" count as nothing to register, "1,200" as a value.
bool HasValue(const std::string& value) { return !value.empty() && value != "0"; }

}  // namespace

// There is one set of fields for all buttons, so with two on the screen a tap on either would act
// on the one drawn last.
void RankingForm::DrawButton(Graphics& g, int x, int y, int type, const std::string& value, int proc) {
    value_ = value;
    type_ = std::to_string(type);
    proc_ = proc;
    RoundButton::Draw(g, Varnulib::Ranking(), x, y, BUTTON_VALUE);
}

bool RankingForm::OnButtonTouch(TouchEvent& event) {
    // Touches meant for something else are passed on with true. Those on the button are used up
    // from the first contact, though nothing happens before TYPE_UP.
    if (!RoundButton::IsMeant(event, BUTTON_VALUE)) return true;
    if (event.type == TouchEvent::TYPE_UP) DoProcRanking(proc_, type_, value_);
    return false;
}

void RankingForm::DoProcRanking(int proc, const std::string& type, const std::string& value) {
    const std::string pid = std::to_string(Config::PID);
    if (proc == PROC_TYPE_OPEN) OpenRankPage(type, pid);
    if (proc == PROC_TYPE_SET) SetRankData(value, type, pid);
    if (proc == PROC_TYPE_SET_VIEW) SetAndViewRankData(value, type, pid);
    if (proc == PROC_TYPE_SET_OPEN) SetAndOpenRankData(value, type, pid);
}

void RankingForm::OpenRankPage(const std::string& type, const std::string& pid) {
    // Runs once the product is encrypted, long after OpenRankPage has returned, so it holds copies
    // of type and product. An unlinked player still gets the page, with an empty keyword2.
    const auto withProduct = [type](const std::string& product) {
        EncryptUser(ENC_USRID_ERR_02, [type, product](const std::string& user) {
            VarnuAccount::OpenPage(fmt::format("{}ranking.php?keyword1={}&keyword2={}&keyword3={}",
                                               Config::VARNU_ACOUNT_SERVER, URLEncoder::Encode(product),
                                               URLEncoder::Encode(user), type));
        });
    };
    // The chain begins here. Opening encrypts the product with ENC_KEY_1, registering with
    // ENC_KEY_2.
    VarnuAccount::Encrypt(pid, VarnuAccount::ENC_KEY_1, Checked(ENC_PID_ERR_02, withProduct));
}

void RankingForm::OpenAllRankPage() {
    EncryptUser(ENC_USRID_ERR_03, [](const std::string& user) { OpenPage("scoreRanking.php", user); });
}

void RankingForm::SetRankData(const std::string& value, const std::string& type, const std::string& pid,
                              const Then& registered) {
    // EncryptUser would let an unlinked player through with an empty user, so the registration has
    // to stop here.
    if (!LoginForm::IsLogined()) {
        Log::Info("ランキング登録にはヴァルヌアカウント連携が必要です。");
        return;
    }
    if (!HasValue(value)) {
        Log::Info("登録するランキングデータがありません。");
        return;
    }
    // The follow-up is optional, and calling an empty std::function throws, hence the test before
    // the call.
    const Then done = Checked(ENC_RET_ERR_01, [registered](const std::string& result) {
        Log::Info(fmt::format("The ranking has answered ({} bytes).", result.size()));
        if (registered) registered(result);
    });
    const auto withProduct = [=](const std::string& product) {
        EncryptUser(ENC_USRID_ERR_01, [=](const std::string& user) {
            // The server gets the bare digits: "1,234,567" is sent as "1234567".
            IApplication::DoProcOnSrv(Config::NUMB_SERVER + "ranking/accessRankData.php",
                                      {product, user, type, Replace(value, ",", "")}, done);
        });
    };
    VarnuAccount::Encrypt(pid, VarnuAccount::ENC_KEY_2, Checked(ENC_PID_ERR_01, withProduct));
}

void RankingForm::SetAndViewRankData(const std::string& value, const std::string& type, const std::string& pid) {
    // The same conditions as in SetRankData, tested first so that this call ends without a log
    // entry.
    if (!LoginForm::IsLogined() || !HasValue(value)) return;
    SetRankData(value, type, pid, [value](const std::string& result) {
        const auto show = [](const std::string& keyword) { OpenPage("retSetRanking.php", keyword); };
        // Answer and value are encrypted as one text with "#" between them. The value keeps its
        // commas here, unlike the one that was registered.
        VarnuAccount::Encrypt(result + "#" + value, VarnuAccount::ENC_KEY_4, Checked(ENC_RET_ERR_02, show));
    });
}

void RankingForm::SetAndOpenRankData(const std::string& value, const std::string& type, const std::string& pid) {
    // Without a link or a value the registration is left out, but the page opens all the same.
    if (LoginForm::IsLogined() && HasValue(value)) SetRankData(value, type, pid);
    OpenRankPage(type, pid);
}

}  // namespace sorel::game
