// What is in the chests that the party has found on this run.
#include "game/island/player/Player.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/Research.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/items/Ware.h"

namespace sorel::game {

namespace {

// The second place has two readings: an id for the kinds that point at something, and the sum
// itself for KIND_MONEY. CONTENT_COUNT is therefore 2, and it is read for KIND_POINT alone.
enum { CONTENT_KIND, CONTENT_ID, CONTENT_MONEY = CONTENT_ID, CONTENT_COUNT };  // places in a casket's contents
// No name stands for 5. A casket of a kind not listed here ends in the default branches below and
// gets a row with neither name nor icon.
enum { KIND_POINT = 0, KIND_ITEM = 1, KIND_EQUIP = 2, KIND_CHIP = 3, KIND_MONEY = 4, KIND_RESEARCH = 6 };

constexpr int ICON_X = 16, AMOUNT_X = 40;
constexpr int DIGITS = RESCOM_SEB_NUM_YELLOW_2;

// For points, money and research no pointer of ware is set, so Ware::Name() must not be called on
// such a row: Visit would fall through to a null chip. Drawing reads the copied name instead.
struct Row {
    Array<int> contents;
    Ware ware;
    std::string name, explain;
};

// Points and money take the default branch, because DrawContents writes their numbers straight
// from contents. Research has no Ware constructor, so its name and explain are filled by hand
// beside an empty ware.
Row Describe(const AppData& apdat, const Array<int>& contents) {
    const int id = contents[CONTENT_ID];
    const auto of = [&](const Ware& ware) { return Row{contents, ware, ware.Name(), ware.explain}; };
    switch (contents[CONTENT_KIND]) {
        case KIND_ITEM:
            return of(Ware(apdat.consList_[id]));
        case KIND_EQUIP:
            return of(Ware(apdat.equipList_[id]));
        case KIND_CHIP:
            return of(Ware(apdat.chipModel_[id]));
        case KIND_RESEARCH: {
            const std::string& name = apdat.researchList_[id].name_;
            return {contents, {}, name, Language::LT("研究『<co=30,30,30><0></co>』", name)};
        }
        default:
            return {contents};
    }
}

// Points and money return from inside the switch, as their text is a number. The other kinds break
// out to the shared line at the end that writes the name.
void DrawContents(AppData& apdat, Graphics& g, const Row& row, int y) {
    constexpr int CELL_BUILDING = 7;
    const Array<int>& contents = row.contents;
    switch (contents[CONTENT_KIND]) {
        case KIND_POINT:
            DrawPurseIcon(g, contents[CONTENT_ID], ICON_X, y);
            DrawCommon(g, AMOUNT_X, y + 3, DIGITS, FRAME_NUM_TIMES);
            DrawNumber(g, DIGITS, contents[CONTENT_COUNT], 56, y + 2);
            return;
        case KIND_MONEY:
            DrawCommon(g, ICON_X, y, RESCOM_SEB_MONEY, 0);
            apdat.DrawCommaNum(g, DIGITS, contents[CONTENT_MONEY], AMOUNT_X, y + 3, Graphics::ANCHOR_LEFT);
            // The sign follows the digits at 8 pixels for each unit of GetNumWidth: a width of 5
            // puts it at 40 + 40 = 80.
            DrawCommon(g, AMOUNT_X + 8 * AppData::GetNumWidth(contents[CONTENT_MONEY]), y + 3, DIGITS, FRAME_NUM_MONEY);
            return;
        case KIND_CHIP:
            IconSheet(apdat.resCom_, RESCOM_SEB_BUILD_PARAM).Draw(g, CELL_BUILDING, 0, ICON_X, y);
            break;
        case KIND_RESEARCH:
            DrawCommon(g, 23, y + 16, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_QUESTION);
            break;
        default:
            row.ware.DrawIcon(g, ICON_X, y);
    }
    DrawTextIn(g, row.name, 34, y + 3, 168, AppData::COLOR_FONT_BLACK);
}

// Rows are built once, when the screen opens, in the order of the player's caskets. The type given
// to New here must match the one that DrawShowReserveCasket gives to As.
void InitShowReserveCasket(SubForm& form) {
    Vector<Row>& rows = form.ary1_.New<Row>();
    for (const Player::Casket& casket : form.apdat_->player_->reserveCasket_) {
        rows.Add(Describe(*form.apdat_, casket.contents));
    }
}

const SubScreen CASKETS({SubForm::TYPE_SHOW_RESERVE_CASKET}, InitShowReserveCasket, &SubForm::ProShowReserveCasket,
                        &SubForm::DrawShowReserveCasket);

}  // namespace

// Without caskets the screen closes at its first step, and the drawing has its own guard for the
// same empty list.
bool SubForm::ProShowReserveCasket() {
    if (ary1_.Size() == 0) return Pop();
    SetSoftlabel();
    ScrollControl(ary1_.Size(), LIST_ROWS);
    return !IsBack() || Pop();
}

void SubForm::DrawShowReserveCasket(Graphics& g) {
    const Vector<Row>& rows = ary1_.As<Row>();
    if (rows.Size() == 0) return;
    DrawListWindow(g, "獲得宝箱");
    DrawCentered(g, "獲得宝箱一覧", LIST_CENTER_X, 24, 200, AppData::COLOR_FONT_BLACK);
    DrawListBox(g);
    AddListScrollBar(g, rows.Size());
    ForEachVisibleRow(*this, rows.Size(), [&](int index, int y) {
        const Rect bar(13, y, 197, LIST_ROW_HEIGHT);
        if (index == select_) {
            DrawSelectionBar(g, bar);
            DrawCommon(g, 213, y + 7, RESCOM_SEB_FINGER_L);
            // The footer stays without text for points and money, whose explain Describe leaves
            // empty.
            DrawListFooter(g, rows[index].explain);
        }
        GameView::AddTouch(g, GameView::ID_SLIST, bar.X, bar.Y, bar.Width, bar.Height,
                           Tv(GameView::VALUE_SELECT, index));
        DrawContents(*apdat_, g, rows[index], y);
    });
}

}  // namespace sorel::game
