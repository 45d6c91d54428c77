/*
 * Walks the forms that talk to a server, though none is started here, so their transfers end in
 * the retry questions that the pictures want. Where a later stage is needed, the walk sets the
 * form's or the migration's stored state by hand. The deletion comes last, as it leaves its form
 * open.
 */
#include <gtest/gtest.h>

#include "Swallowed.h"
#include "game/online/migration/MigrationForm.h"
#include "game/online/migration/MyMigration.h"
#include "game/online/support/SpForm.h"
#include "game/walk/Walk.h"
#include "host/dialogs/TextEntry.h"
#include "online/http/Utf8.h"
#include "platform/forms/AccountDeleteForm.h"

namespace sorel::game {
namespace {

// The answer is laid ready first, because Select on a text field asks for it. The cursor has to
// stand on such a field.
void Type(Walk& walk, const std::string& text) {
    host::TextEntry::Answer(text);
    walk.Press(Keys::Select);
    walk.Step(5);
}

// Fifteen frames give a dialog time to open or close and a failing request time to come back.
void Confirm(Walk& walk) {
    walk.Press(Keys::Select);
    walk.Step(15);
}

void WalkSupport(Walk& walk) {
    // Announced before the form gets its broken transfer, whose exception the game catches itself.
    ExpectSwallowed("The support transfer");
    walk.Open(MakeRef<SpForm>(std::make_exception_ptr(IOException("broken"))));
    walk.Look("support");
    Confirm(walk);
    walk.Look("support-question");
    walk.Press(Keys::Select);
    // Taken straight after the key, while the sending still shows; 20 frames later the failure has
    // turned it into a retry.
    walk.Look("support-sending");
    walk.Step(20);
    walk.Look("support-retry");
    walk.Close();
}

void WalkInquiry(Walk& walk) {
    walk.Open(MakeRef<SubForm>(SubForm::TYPE_USER_SEND));
    walk.Look("inquiry-empty");
    Type(walk, " Ada ");
    walk.Press(Keys::Down);
    Type(walk, "My boat has sailed without me. When will it be back?");
    walk.Press(Keys::Down);
    // The blanks around " Ada " are gone: the form trims the name.
    EXPECT_EQ(walk.TopScreen()->sendName_, "Ada");
    walk.Look("inquiry");
    walk.Press(Keys::Select);
    walk.Step(15);
    EXPECT_TRUE(walk.TopScreen()->text_.ends_with("E=0"));
    walk.Look("inquiry-retry");
    walk.Close();

    walk.Open(MakeRef<SubForm>(SubForm::TYPE_PASS_DECODE));
    Type(walk, "nonsense");
    // Expected in Japanese in the English variants too, since the field holds the game's own text,
    // untranslated.
    EXPECT_EQ(walk.TopScreen()->passDecode_, "解析に失敗しました");
    Type(walk, AppData::PasswordEncode(ToUtf8("Under the third palm")));
    EXPECT_EQ(walk.TopScreen()->passDecode_, "Under the third palm");
    walk.Look("decoder");
    walk.Close();

    const auto recovery = MakeRef<SubForm>(SubForm::TYPE_RECOVERY_RECEIVE);
    walk.Open(recovery);
    Confirm(walk);
    walk.Look("recovery-retry");
    // Plays a transfer that is still running: th_ is raised, the retry dialog is answered, and
    // dialog_ is cleared so that the form does not act on that answer. The form then stays in its
    // waiting picture.
    recovery->th_ = true;
    walk.TopScreen()->Pop(SubForm::RESULT_YES);
    recovery->dialog_ = nullptr;
    walk.Step(10);
    walk.Look("recovery-waiting");
    // The data must be there before th_ falls, because the form reads it once the transfer counts
    // as over. These five bytes hold nothing to recover.
    recovery->receiveData_ = Bytes(5);
    recovery->th_ = false;
    walk.Step(15);
    EXPECT_EQ(walk.TopScreen()->text_, "復旧データはありません");
    walk.Close();
}

void WalkDeletion(Walk& walk) {
    const auto form = MakeRef<AccountDeleteForm>(0, "2", "", LibraryFormBase::ID_DLGCMD, LibraryFormBase::ID_SWITCH);
    // Chooses yes by its touch value and confirms it with the key. The form asks three times, so
    // this runs three times.
    const auto yes = [&] {
        form->SetTouchValue(LibraryFormBase::VALUE_SELECT, AccountDeleteForm::SELECT_YES);
        Confirm(walk);
    };
    walk.Open(form);
    walk.Look("delete-account");
    yes();
    form->SetTouchValue(LibraryFormBase::VALUE_BOOL, 1);
    walk.Step();
    walk.Look("delete-account-locks");
    yes();
    walk.Look("delete-account-question");
    yes();
    walk.Look("delete-account-done");
}

// A bare form to hang the notice and its button on, so that they can be pictured without the
// screens around them.
struct MigrationNotice : MyFormBase {
    MigrationNotice() : MyFormBase(FORMID_DEBUG) {}
    void Draw(Graphics& g) override {
        MyMigration::GetInstance().Draw(g);
        Migration::DrawButton(g, 30, 60);
    }
};

TEST(Walk, Support) {
    WalkScreens({.year = 12, .money = 123456}, [](Walk& walk) {
        WalkSupport(walk);
        WalkInquiry(walk);
        walk.Show("migration", MigrationForm::CreateMigration());
        // A reference into the shared instance, so the notice drawn below finds a started
        // migration with its code.
        SecureProperty& stored = MyMigration::GetInstance().migSave_;
        stored.ints[Migration::MIGSAVEI_MIGRATION_STATE] = Migration::STATE_STARTED;
        stored.strs[Migration::MIGSAVES_MIGRATION_CODE] = "MOVE12345678";
        walk.Open(MakeRef<MigrationNotice>());
        walk.Look("migration-notice");
        WalkDeletion(walk);
    });
}

}  // namespace
}  // namespace sorel::game
