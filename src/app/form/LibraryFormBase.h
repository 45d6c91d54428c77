#pragma once

#include <string>

#include "app/form/FormBase.h"

namespace sorel::varnu::surface {
class SurfaceBase;
class TouchComponent;
class TouchEvent;
class TouchOption;
}  // namespace sorel::varnu::surface
namespace sorel::varnu::ui {
class Canvas;
class IApplication;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::form {

// The base of the framework's ready-made forms: touch areas by id, and touch values decoded for the form.
class LibraryFormBase : public FormBase {
public:
    // Touch areas.
    static constexpr int ID_DLGCMD = 2;  // a dialog's button
    static constexpr int ID_ARROW = 18;
    static constexpr int ID_SWITCH = 31;

    // What the soft keys of these forms say.
    static constexpr const char* BACK = "戻る";
    static constexpr const char* CANCEL = "ｷｬﾝｾﾙ";

    // Kinds of touch values.
    static constexpr int VALUE_KEY = 0x10000;
    static constexpr int VALUE_SELECT = 0x20000;
    static constexpr int VALUE_SELMENU = 0x30000;
    static constexpr int VALUE_BOOL = 0x50000;

    explicit LibraryFormBase(int id) : FormBase(id) {}

    bool Init() override;
    void Draw(ui::Graphics& g) override;
    bool Update() override;
    bool Resume() override { return true; }
    bool Finish() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;
    virtual bool OnTouchEvent(surface::TouchEvent& event);  // false: the form used it up

    // Whether the key was pressed in this frame, or the soft key that shows the label.
    bool IsPushSoftLabel(const std::string& softlabel, int key);

    static std::string LT(const std::string& text);  // translated
    static std::string LT(const std::string& text, const std::string& arg);
    static std::string LT(const std::string& text, long long number);
    static std::string Replace(const std::string& text, const std::string& arg);
    static std::string Replace(const std::string& text, const std::string& oldStr, const std::string& newStr);

    static void Turn(int& choice, int steps, int count);  // moves it on in its list, round the ends

    static int Tv(int type, int value) { return type | (value & 0xFFFF); }
    static int Join(int type, int value);  // the type as a bare number or as a kind

    // Applies a touch value, and the further ones of the area's option, to the accessor: the top form without one.
    void Set(int value, Ptr<surface::TouchComponent> area);
    void Set(Ptr<TouchValueAccessor> accessor, int value, Ptr<surface::TouchComponent> area);
    void Set(int type, int value, Ptr<surface::TouchComponent> area);
    void Set(Ptr<TouchValueAccessor> accessor, int type, int value, Ptr<surface::TouchComponent> area);
    int Get(int type);
    int Get(Ptr<TouchValueAccessor> accessor, int type);
    Ptr<TouchValueAccessor> GetTouchValueAccessor();
    int GetKey(const surface::TouchComponent& area, int defaultKey);

    // Register a touch area on the surface that is being drawn; only the top form can. Without a value it is 0, with a
    // graphics context the rectangle is moved by its origin, without a rectangle the area is the whole screen.
    using Option = Ref<surface::TouchOption>;
    static void AddTouch(int id, int x, int y, int w, int h, int value, const Option& option);
    static void AddTouch(int id, int x, int y, int w, int h, const Option& option);
    static void AddTouch(ui::Graphics& g, int id, int x, int y, int w, int h, const Option& option);
    static void AddTouch(ui::Graphics& g, int id, int x, int y, int w, int h, int value, const Option& option);
    static void AddTouch(int id, const Option& option);

    void OnTouchDlgCmd(int type, int value, surface::TouchEvent& event);
    void OnTouchArrow(int type, int value, surface::TouchEvent& event);

protected:
    Ptr<ui::IApplication> app_;
    Ptr<ui::Canvas> canvas_;
    Ptr<surface::SurfaceBase> view_;  // the game view that the touches come from; may stay null
    int update_ = 0;                  // updates and draws since Init
    int draw_ = 0;
    int select_ = 0;
};

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::LibraryFormBase;
}
