// The book of rebuilds: which building becomes which, and what that takes. Medals reveal a recipe before its time.
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Rebuild.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

enum : int { REBUILD_PICTURE_BOOK_STEP_LIST, REBUILD_PICTURE_BOOK_STEP_DETAIL };
constexpr int REBUILD_OPEN_COST = 5;
constexpr int ROWS = 6, LINE_PITCH = 17;
constexpr int COLOR_CONDITION = Rgb(0x4F4F4F);
const std::string TITLE = "改築条件図鑑";

// An index into Recipes, not into rebuildList_, which may be longer. ProList sets it before asking
// about a purchase, so Reveal still knows the recipe when the answer comes back.
int& Shown(SubForm& form) { return form.value1_; }
// Rounds up, so 13 recipes take (13 + 5) / 6 = 3 pages. An empty book still counts one page, which
// gives Wrap a range to work with.
int CountPages(SubForm& form) { return std::max((Recipes(form).Size() + ROWS - 1) / ROWS, 1); }

Ptr<Rebuild> RecipeInRow(SubForm& form, int row) {
    // Row 1 of page 2 is recipe 13. On a page that is not full the rows past the end give null,
    // and callers rely on that to skip them.
    const int index = ROWS * form.page_ + row;
    return index < Recipes(form).Size() ? Recipes(form)[index] : nullptr;
}

const ChipModel& Model(int id) { return AppData::GetInstance().chipModel_[id]; }

// Runs after the player has agreed to pay. The medals are checked before anything changes, so a
// player who is short gets the dialog and stays on the list with the recipe still hidden.
void Reveal(SubForm& form) {
    Player& player = *form.apdat_->player_;
    if (player.GetGoldPoint() < REBUILD_OPEN_COST) {
        form.Push(SubForm::CreatePointCheckDialog(Player::GOLD));
        return;
    }
    // Recipes holds pointers into rebuildList_, so this marks the game's own recipe and the find
    // outlasts the form.
    Recipes(form)[Shown(form)]->find_ = YES;
    // Spending is adding a negative amount. It has to be the amount that was checked above, or the
    // points could fall below zero.
    player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -REBUILD_OPEN_COST);
    form.apdat_->frmGame_->refreshTopBar_ = true;
    form.formMan_->DrawAllForms();
    form.processStep_ = REBUILD_PICTURE_BOOK_STEP_DETAIL;
}

void ProList(SubForm& form) {
    // The answer is taken before any key is read. A yes ends the step here, so the same frame
    // cannot also move the cursor; any other answer falls through to normal input.
    if (const Ref<SubForm> question = form.TakeDialog(); question && question->result_ == SubForm::RESULT_YES) {
        return Reveal(form);
    }
    form.page_ = SubForm::Wrap(form.page_ + form.RepeatX(), CountPages(form));
    // The cursor wraps over all six rows even when the page has fewer recipes. It can therefore
    // rest on an empty row, where recipe is null and the decide key does nothing.
    form.selectY_ = SubForm::Wrap(form.selectY_ + form.RepeatY(), ROWS);
    const Ptr<Rebuild> recipe = RecipeInRow(form, form.selectY_);
    if (recipe && form.IsDecide()) {
        // Stored for both branches: the detail page opens on it, and Reveal needs it after the
        // question.
        Shown(form) = ROWS * form.page_ + form.selectY_;
        if (recipe->find_ != NO) {
            form.processStep_ = REBUILD_PICTURE_BOOK_STEP_DETAIL;
        } else {
            // The tab separates the name and the number that fill the two placeholders of the
            // question.
            const std::string price = fmt::format("{}\t{}", Player::GetPointName(Player::GOLD), REBUILD_OPEN_COST);
            form.Push(Language::LT("<0><1>個を使用して\n条件を解禁します", price), SubForm::BUTTONSTR_HAI_IIE);
        }
    } else if (form.IsBack()) {
        form.Pop();
    }
}

void ProDetail(SubForm& form) {
    SubForm::Count(form.frame_);
    int& shown = Shown(form);
    const int before = shown;
    // Moving sideways skips recipes that are still hidden, so their conditions cannot be seen
    // without paying.
    shown = SubForm::FindNext(before, form.RepeatX(), Recipes(form).Size(),
                              [&](int recipe) { return Recipes(form)[recipe]->find_ != NO; });
    // Another recipe starts its row of neighbours from the first one.
    if (shown != before) form.frame_ = 0;
    if (!form.IsDecide() && !form.IsBack()) return;
    // The player may have moved on since opening the page, so the list position is worked out
    // again: recipe 14 returns to page 2, row 2.
    form.page_ = shown / ROWS;
    form.selectY_ = shown % ROWS;
    form.processStep_ = REBUILD_PICTURE_BOOK_STEP_LIST;
}

void DrawRow(Graphics& g, const Rebuild& recipe, int row, bool chosen) {
    const int y = 31 + LINE_PITCH * row;
    const bool found = recipe.find_ != NO;
    g.FillRect(19, y - 4, 183, 1, Rgb(0xF3E7CC));
    g.FillRect(19, y - 3, 183, 1, Rgb(0xF3ECE1));
    // The highlight wins over the gray of a hidden recipe; a found one that is not chosen keeps
    // the plain background.
    if (chosen || !found) g.FillRect(19, y - 2, 183, 14, chosen ? AppData::COLOR_COMMAND_BG : AppData::COLOR_FONT_GRAY);
    // The touch area covers the same 14 pixels as the bar and carries the row number as its value.
    GameView::AddTouch(g, GameView::ID_SLIST, 19, y - 2, 183, 14, SubForm::Tv(GameView::VALUE_SELECT_Y, row),
                       TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(40, 40, 5, 5));
    const Ref<const std::string> text =
        found ? Filled("<0><co=128,120,120>の作り方</co>", Model(recipe.dstChip_).name_) : Filled("????");
    // White is only for a hidden row that is not chosen, the one case in which the text lies on
    // gray.
    DrawCentered(g, *text, 111, y - 1, 183, found || chosen ? AppData::COLOR_FONT_BLACK : Graphics::WHITE);
}

void DrawSummary(Graphics& g, const Rebuild& recipe, int medals) {
    if (recipe.find_ != NO) {
        DrawCentered(g, Model(recipe.srcChip_).name_, 55, 146, 84, AppData::COLOR_FONT_GRAY);
        DrawBecomes(g, 105, 152);
        DrawCentered(g, Model(recipe.dstChip_).name_, 165, 146, 80, AppData::COLOR_FONT_BLUE);
        return;
    }
    DrawCommon(g, 45, 136, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_MEDAL);
    // The colour tells whether the player can pay, by the same limit that Reveal checks.
    DrawNumber(g, medals >= REBUILD_OPEN_COST ? RESCOM_SEB_NUM_BLUE : RESCOM_SEB_NUM_YELLOW_2, REBUILD_OPEN_COST, 72,
               139);
    DrawTextIn(g, "個で条件を見る", 91, 139, 118, AppData::COLOR_FONT_BLUE);
    DrawCentered(g, "※ｹﾞｰﾑを進めても発見できます。", 111, 156, 198, AppData::COLOR_FONT_GRAY);
}

void DrawList(SubForm& form, Graphics& g) {
    form.DrawWindow(g, 223, 174, SubForm::WINDOW_OFFSET_Y, TITLE, form.page_, CountPages(form), true);
    form.apdat_->DrawBox(g, 9, 23, 204, 111);
    for (int row = 0; row < ROWS; row++) {
        // Rows without a recipe are left blank, while the finger below follows selectY_ even onto
        // those.
        if (const Ptr<Rebuild> recipe = RecipeInRow(form, row)) DrawRow(g, *recipe, row, row == form.selectY_);
    }
    g.DrawRect(16, 27, 191, 103, Rgb(0xDECAA9));
    g.DrawRect(18, 27, 186, 102, Rgb(0xDECAA9));
    g.DrawRect(19, 28, 185, 101, Rgb(0xDED2C2));
    DrawCommon(g, 9, 36 + LINE_PITCH * form.selectY_, RESCOM_SEB_FINGER_R);
    form.apdat_->DrawBox(g, 9, 135, 204, 35);
    if (const Ptr<Rebuild> recipe = RecipeInRow(form, form.selectY_)) {
        DrawSummary(g, *recipe, form.apdat_->player_->GetGoldPoint());
    }
}

void DrawChange(Graphics& g, const Rebuild& recipe) {
    g.PushClip(12, 27, 198, 64);
    Model(recipe.srcChip_).Draw(g, 33, 47, 0);
    DrawCentered(g, Model(recipe.srcChip_).name_, 62, 76, 94, AppData::COLOR_FONT_GRAY);
    DrawBecomes(g, 105, 61);
    Model(recipe.dstChip_).Draw(g, 129, 47);
    DrawCentered(g, Model(recipe.dstChip_).name_, 159, 76, 94, AppData::COLOR_FONT_BLUE);
    g.PopClip();
}

// Several take turns, with an "and" in between.
void DrawNeighbours(Graphics& g, const Array<int>& models, int frame) {
    constexpr int TURN = 20;
    // With two models, frames 0 to 19 show the first, 20 to 39 the "and", 40 to 59 the second and
    // 60 to 79 the "and" again. A single model stays in view without a break.
    if (models.empty() || (models.Length() > 1 && frame / TURN % 2 == 1)) {
        return DrawCentered(g, models.empty() ? "なし" : "と", 58, 124, 60, COLOR_CONDITION);
    }
    // A turn and the "and" after it make up 40 frames, so dividing by 2 * TURN moves to the next
    // model only once the "and" is over.
    Model(models[frame / (2 * TURN) % models.Length()]).Draw(g, 28, 124);
}

// The first character with the occupation stands for the whole trade; if there is none, the result
// is null and only the trade's name is drawn.
Ptr<Character> FindWorker(AppData& apdat, int occupation) {
    for (Character& character : apdat.charList_) {
        if (character.occupationID_ == occupation) return &character;
    }
    return nullptr;
}

void DrawDweller(Graphics& g, AppData& apdat, const Array<int>& wanted) {
    // An empty array means that the recipe asks for nobody. Otherwise its first question is the
    // kind, which decides whether the ID is used.
    if (wanted.empty()) return DrawCentered(g, "なし", 164, 124, 60, COLOR_CONDITION);
    // Either figure may be null, and the name is drawn in any case.
    const auto draw = [&](Ptr<Character> person, Ptr<Enemy> monster, const std::string& name) {
        if (person) person->Draw(g, 165, 133, RESBODY_SEB_TALK_WAIT, 0);
        if (monster) monster->Draw(g, 165, 133, 0, RESENEMY_SEB_WALK_DOWN, 0);
        DrawCentered(g, name, 164, 136, 60, COLOR_CONDITION);
    };
    // Read on demand, because only the kinds that name one trade or one enemy use the ID.
    const auto id = [&] { return wanted[Rebuild::WORKER_ID]; };
    const Vector<Ref<Human>>& tamed = apdat.humans_[HUMAN_ENEMY];
    switch (wanted[Rebuild::WORKER_KIND]) {
        case Rebuild::USE_RESIDENT:
            return draw(FindWorker(apdat, id()), nullptr, apdat.occupationList_[id()]);
        case Rebuild::USE_ENEMY:
            return draw(nullptr, &apdat.enemyList_[id()], apdat.enemyList_[id()].name_);
        case Rebuild::USE_RESIDENT_ALL:
            return draw(apdat.player_->GetCharacter(), nullptr, "住民の誰か");
        case Rebuild::USE_ENEMY_ALL:
            // The first tamed enemy stands for all of them; before any is tamed the words appear
            // alone.
            return draw(nullptr, tamed.IsEmpty() ? nullptr : tamed[0]->enemyModel_.Get(), "仲間の誰か");
        default:
            return;
    }
}

template <class Draw>
void DrawPanel(Graphics& g, int x, const std::string& heading, Draw draw) {
    DrawCentered(g, heading, x + 31, 94, 88, COLOR_CONDITION);
    g.FillRect(x, 107, 62, 44, Rgb(0xE9E9E9));
    g.PushClip(x, 107, 62, 44);
    // The contents are drawn between push and pop, so a figure larger than the 62 by 44 panel is
    // cut at its edge. The heading lies above the panel and has to be drawn before the clip.
    draw();
    g.PopClip();
}

// As the building's page will show it: a home's comfort there includes how well one recovers in it.
int RequiredValue(const Rebuild& recipe, int param) {
    // A recipe may list fewer values than there are parameters; those it leaves out count as 0.
    const int value = AppData::CheckLength(recipe.requirePoint_, param) ? recipe.requirePoint_[param] : 0;
    // The recovery is added only to a real demand: 30 with a recovery of 5 shows 35, but 0 stays
    // 0. Otherwise a recipe that asks for no comfort would seem to ask for some.
    return value > 0 && param == ChipModel::PARAM_AT_HOME ? value + Model(recipe.srcChip_).houseHealPow_ : value;
}

void DrawRequiredValue(Graphics& g, int x, const Rebuild& recipe, int param) {
    g.FillRect(x - 45, 152, 31, 14, Rgb(0xECDEDE));
    DrawCommon(g, x - 44, 154, RESCOM_SEB_BUILD_PARAM, param);
    const int value = RequiredValue(recipe, param);
    // Below 1 means that nothing is asked, which is shown as a dash under the parameter's label.
    if (value < 1) return DrawCommon(g, x, 156, RESCOM_SEB_NUM_MINI, FRAME_MINI_DASH);
    DrawNumber(g, RESCOM_SEB_NUM_PLAIN, value, x + 2, 155, Graphics::ANCHOR_CENTER);
}

// There are three places for four values: comfort takes the first one that has nothing to ask.
void DrawRequiredValues(Graphics& g, const Rebuild& recipe) {
    constexpr int PITCH = 68;
    bool comfortWaits = RequiredValue(recipe, ChipModel::PARAM_AT_HOME) > 0;
    int x = 59;
    for (const int param : {ChipModel::PARAM_CIVILIZATION, ChipModel::PARAM_ENERGY, ChipModel::PARAM_SEE}) {
        // If civilization asks 20, energy and see nothing and comfort 30, the places show
        // civilization 20, comfort 30 and see with a dash. Clearing comfortWaits keeps comfort
        // from appearing a second time in the third place.
        const bool lent = comfortWaits && RequiredValue(recipe, param) < 1;
        if (lent) comfortWaits = false;
        DrawRequiredValue(g, x, recipe, lent ? ChipModel::PARAM_AT_HOME : param);
        x += PITCH;
    }
}

void DrawDetail(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    const Rebuild& recipe = *Recipes(form)[Shown(form)];
    form.DrawWindow(g, 223, 174, SubForm::WINDOW_OFFSET_Y, TITLE, Shown(form), apdat.rebuildList_.Length(), true);
    apdat.DrawBox(g, 9, 23, 204, 147);
    DrawChange(g, recipe);
    g.FillRect(12, 91, 198, 2, Rgb(0xCECECE));
    g.FillRect(12, 93, 198, 59, Rgb(0xD5D5D5));
    g.FillRect(12, 152, 198, 15, Rgb(0x9F9F9F));
    // The frame counter that ProDetail advances decides which neighbour is in view.
    DrawPanel(g, 27, "周囲に建築", [&] { DrawNeighbours(g, recipe.requireChips_, form.frame_); });
    DrawCommon(g, 107, 127, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_PLUS);
    DrawPanel(g, 133, "住むｷｬﾗ", [&] { DrawDweller(g, apdat, recipe.useChar_); });
    DrawRequiredValues(g, recipe);
}

const SubScreen BOOK({SubForm::TYPE_REBUILD_PICTURE_BOOK}, &SubForm::InitRebuildPictureBook,
                     &SubForm::ProRebuildPictureBook, &SubForm::DrawRebuildPictureBook);

}  // namespace

// A recipe that needs somebody of a certain trade stays out of the book until it is found.
void SubForm::InitRebuildPictureBook() {
    // The list is built once, when the book opens, so the indices in value1_ and the page
    // positions stay valid until it closes, even when a recipe is revealed meanwhile.
    auto& recipes = ary1_.New<Ptr<Rebuild>>();
    for (Rebuild& recipe : apdat_->rebuildList_) {
        // The test for an empty array has to come first, since a recipe that asks for nobody has
        // no kind to read.
        const bool trade = !recipe.useChar_.empty() && recipe.useChar_[Rebuild::WORKER_KIND] == Rebuild::USE_RESIDENT;
        if (recipe.find_ != NO || !trade) recipes.Add(&recipe);
    }
}

bool SubForm::ProRebuildPictureBook() {
    (processStep_ == REBUILD_PICTURE_BOOK_STEP_LIST ? ProList : ProDetail)(*this);
    return true;
}

// Picks by the same test as ProRebuildPictureBook, so the page on screen is the one that takes the
// keys. A new step would need both changed.
void SubForm::DrawRebuildPictureBook(Graphics& g) {
    (processStep_ == REBUILD_PICTURE_BOOK_STEP_LIST ? DrawList : DrawDetail)(*this, g);
}

}  // namespace sorel::game
