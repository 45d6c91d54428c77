#pragma once

#include <array>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <utility>

#include "base/java/Vector.h"
#include "base/value/Rect.h"
#include "codec/StreamUtil.h"
#include "core/Array.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "game/state/lib/ExNumber.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/font/Font.h"

namespace sorel::varnu::form {
class FormBase;
}
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

using varnu::ui::Graphics;

class AppData;

// The game's library of helpers that know nothing of islands and monsters.
class Lib {
public:
    static void Setup(AppData& apdat) { apdat_ = &apdat; }

    // --- Math and chance, from a source that the game's rules don't draw from (LibMath.cpp, LibRandom.cpp) ---

    static float Sin(int degrees);
    static int Easing2(int from, int to, int length, int frame, int edging);  // there and back
    static int GetPageMax(int size, int perPage);
    static int Random(int range);      // 0 to |range| - 1; 0 for 0
    static int GetRand(int range);     // the same, but for 0 the raw number
    static int GetRand(int a, int b);  // both ends included, but nothing below 0

    // --- Arrays in records (LibStreams.cpp): a byte that is 1 for null, a count, the elements ---

    // A is an Array of numbers, flags, Ex numbers or such arrays. Where it is a std::optional, null stays null;
    // elsewhere it is read as an empty array.
    template <class A>
    static void WriteArray(OutputStream& os, const A& array);
    template <class A>
    static A ReadArray(InputStream& in);

    static void WriteIntArray(OutputStream& os, const Array<int>& a) { WriteArray(os, a); }
    static void WriteShortArray(OutputStream& os, const Array<int16_t>& a) { WriteArray(os, a); }
    static void WriteIntDoubleArray(OutputStream& os, const Array<Array<int>>& a) { WriteArray(os, a); }
    static void WriteLongDoubleArray(OutputStream& os, const Array<Array<int64_t>>& a) { WriteArray(os, a); }
    static void WriteByteDoubleArray(OutputStream& os, const Array<Array<int8_t>>& a) { WriteArray(os, a); }

    static Array<int> ReadIntArray(InputStream& in);
    static Array<int64_t> ReadLongArray(InputStream& in);
    static Array<int16_t> ReadShortArray(InputStream& in);
    static Array<Array<int>> ReadIntDoubleArray(InputStream& in);
    static Array<Array<int64_t>> ReadLongDoubleArray(InputStream& in);
    static Array<Array<int8_t>> ReadByteDoubleArray(InputStream& in);

    // A count of things of which each takes at least that many bytes. Saves also come from outside: a count that the
    // stream can't hold throws.
    static int ReadCount(InputStream& in, int bytesEach = 1);

    // A converted save of the previous generation is being loaded: its arrays have no null mark, its floats are whole.
    static bool IsOldLayout();
    static float ReadFloat(InputStream& in);

    // --- The server and the maker's pages (LibServer.cpp) ---

    static void SetHost(const std::string& host);
    static std::string GetNotesUrl();
    static void OpenNotesPage(Ptr<varnu::form::FormBase> form);  // the form tells of a failure
    static std::string GetApplicationName();
    static void ShowDialog(const std::string& text);

    // --- Drawing. Colours are 0xRRGGBB; a top byte is ignored, so ARGB colours serve as well. ---

    static constexpr int ANCHOR_WIDTH_CENTER = 256, ANCHOR_HEIGHT_CENTER = 512;

    // Colours, origins and boxes (LibBoxes.cpp)
    static void SetGraphicsColor(Graphics& g, int color);
    static void SetAlpha(Graphics& g, int alpha);  // 0 changes nothing
    static void ClearAlpha(Graphics& g);
    // Draws only while the quality setting allows it, unless forced.
    static void FillAlpha(Graphics& g, int color, int x, int y, int w, int h, int alpha = 128);
    static void FillAlpha(Graphics& g, bool force, int color, int x, int y, int w, int h, int alpha = 128);
    static void SetCenterOrigin(Graphics& g, int width = 240, int height = 240);
    static void SetOffsetPos(Graphics& g, int x, int y);
    // The colours go from the outline inwards; the last one fills.
    static void DrawBox(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors,
                        std::optional<int> shadow = {});
    static std::optional<Rect> ClipArea(Graphics& g, int x, int y, int w, int h);  // what of it the clip shows
    static std::optional<Rect> ClipArea(int clipX, int clipY, int clipW, int clipH, int x, int y, int w, int h);
    static std::array<int, 2> GetAnchorPos(int x, int y, int objW, int objH, int anchor);
    static std::array<int, 2> GetAnchorPos(int objW, int objH, int offX, int offY, int areaW, int areaH, int anchor);

    // Gradients (LibGradients.cpp). V runs down, U to the right.
    static int GetGradationColor(int start, int end, int ratio);  // opaque ARGB
    static void FillGradationRectV(Graphics& g, int x, int y, int w, int h, int start, int end, int step,
                                   int maxRatio = 100, bool reverse = false);
    static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, int border1, int border2, int start, int end,
                                 int step);

    // Sprites (LibSprites.cpp, LibGauges.cpp). Without a package they are those of resCom_.
    template <class Visit>  // visit(part, layer) for each part of the frame that has a picture
    static void ForEachPart(const Seb& seb, int frame, Visit visit) {
        for (int layer = 0; layer < seb.GetLayersNum(); layer++) {
            if (const Sprite part = seb.GetSprite(frame, layer); part && part.TexId() >= 0) visit(part, layer);
        }
    }
    static void DrawPart(Graphics& g, const Array<Ref<Image>>& images, const Sprite& part, int x, int y, int width = -1,
                         int height = -1);  // at its own offset, cut to that size
    static void DrawScaleSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, float scale);
    static void DrawScaleSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int layer,
                             float scaleW, float scaleH);
    // Copies of a part side by side, the last one cut; gives the width that it covered.
    static int RepeatPart(Graphics& g, const Array<Ref<Image>>& images, const Sprite& part, int x, int y, int width,
                          int height = -1);
    static void DrawMater(Graphics& g, int seb, int x, int y, int ratio);
    static void DrawMater(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio);

    static void DrawString2(Graphics& g, const std::string& text, int x, int y, int anchor, int lineSpace);

    // --- What the game itself doesn't call, in the same order ---

    // Times in seconds, and frame pacing (LibTime.cpp)
    static std::array<int, 3> GetTimeSplit(int64_t time);  // hours, minutes, seconds
    static std::string GetTimeStr(int64_t time);
    static std::string GetRealTimeStr(int64_t time);  // since 1970
    static void StartCalTime();                       // a stop watch with laps, in debug builds
    static void CheckCalTime();
    static void InitFpsBoost();
    static bool CheckFpsBoost();  // once a frame: true while the frames are too slow
    static int GetFpsSkipNum();   // the game steps that this frame should run

    // How a table's condition compares the game's value with its own.
    enum : int {
        COMPARA_OVER_UP = 0,  // >
        COMPARA_OVER = 1,     // >=
        COMPARA_UNDER = 2,    // <=
        COMPARA_LESS = 3,     // <
        COMPARA_EQUAL = 4,
        COMPARA_NOT_EQUAL = 5,
    };
    enum : int { COL_RND = 0, COL_ADD = 1, COL_SUB = 2, COL_MUL = 3, COL_DIV = 4, COL_MOD = 5 };
    enum : int { DIR_UP = 0, DIR_RIGHT = 1, DIR_DOWN = 2, DIR_LEFT = 3 };
    enum : int { DIR_EX_RIGHT_UP = 0, DIR_EX_RIGHT_DOWN = 1, DIR_EX_LEFT_DOWN = 2, DIR_EX_LEFT_UP = 3 };
    static const Array<std::array<int, 2>> DIR_LIST, DIR_EX_LIST;
    static const Array<std::string> DIR_STR;

    static float Cos(int degrees) { return Sin(degrees + 90); }
    static int Pow(int loop, int value);                                           // value to the power of loop
    static int Bezier(int64_t a, int64_t b, int64_t c, int t);                     // t from 0 to 4096
    static int GetNumWidth(int64_t num);                                           // its digits
    static bool CheckHitPointRect2(int x, int y, int rx, int ry, int rw, int rh);  // edges included
    static bool Comp(int64_t num1, int code, int64_t num2);                        // the table's value first
    static int Col(int op, int original, int value);

    // The square of the distance.
    static int64_t Length(int64_t x1, int64_t y1, int64_t x2, int64_t y2) {
        return (x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2);
    }
    template <std::floating_point F>
    static F Length(F x1, F y1, F x2, F y2) {
        return (x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2);
    }

    // How much of the range is filled.
    static int GetRatio(int64_t now, int64_t max, int range = 100);
    template <std::floating_point F>
    static int GetRatio(F now, F max, int range = 100) {
        return std::isinf(now) || std::isinf(max) ? 0 : GetRatio(ToLong(now), ToLong(max), range);
    }

    static bool BitCheck(int64_t value, int64_t bit) { return (value & bit) != 0; }
    static int64_t BitON(int64_t value, int64_t bit) { return value | bit; }
    static int64_t BitOFF(int64_t value, int64_t bit) { return value & ~bit; }
    static int GetDir(int x, int y);  // -1 when it is no single step
    static const std::string& GetDIRString(int dir) { return DIR_STR[dir]; }
    static std::string GetYesNoStr(auto flag) { return static_cast<int>(flag) == 0 ? "YES" : "NO"; }

    static void ArrayChange(Array<int>& list, int i, int j) { std::swap(list[i], list[j]); }
    template <class T>
    static bool CheckLength(const Array<T>& list, int index) {
        return index >= 0 && index < list.Length();
    }
    template <class T>
    static bool CheckLength(const Vector<T>& list, int index) {
        return index >= 0 && index < list.Size();
    }
    template <class T>
    static bool CheckLength(const Array<Array<T>>& rows, int ix, int iy) {
        return CheckLength(rows, iy) && CheckLength(rows[iy], ix);
    }

    // By the number that judge gives for each item; upsort puts the largest first.
    template <class T, class Judge>
    static Vector<T>& Sort(bool upsort, Vector<T>& list, Judge judge) {
        for (int i = 0; i < list.Size() - 1; i++) {
            for (int j = list.Size() - 1; j > i; j--) {
                const double first = judge(list[i]), second = judge(list[j]);
                if (upsort ? first < second : first > second) std::swap(list[i], list[j]);
            }
        }
        return list;
    }
    static Array<int> GetRandTable(int min, int max);  // 0 to |max - min| - 1, shuffled
    static Array<int> GetRandTable(int max) { return GetRandTable(0, max); }
    static int GetRatioValue(int value, int minRatio, int maxRatio);  // some percent of it, never rounded to 0

    static void WriteLongArray(OutputStream& os, const Array<int64_t>& a) { WriteArray(os, a); }
    static void WriteByteArray(OutputStream& os, const Array<int8_t>& a) { WriteArray(os, a); }
    static void WriteExIntArray(OutputStream& os, const Array<ExInt>& a) { WriteArray(os, a); }
    static void WriteExLongArray(OutputStream& os, const Array<ExLong>& a) { WriteArray(os, a); }
    static void WriteIntArrayLength(OutputStream& os, const Array<int>& a) { WriteArray(os, a); }
    static Array<int8_t> ReadByteArray(InputStream& in);
    static Array<ExInt> ReadExIntArray(InputStream& in);
    static Array<ExLong> ReadExLongArray(InputStream& in);
    static Array<int> ReadIntArrayLength(InputStream& in, Array<int> defaults);  // as long as the defaults

    static std::string GetCgiUrl(const std::string& cgi);
    static Bytes ConnectPHP(const std::string& cgi);  // blocks
    static std::string GetFaqUrl();
    static std::string ConvBlockWord(const std::string& text);  // masks abuse, in the Japanese edition

    static int GetColorOfRGB(int r, int g, int b);  // without alpha: not for Graphics::SetColor
    static void SetHalfDarkAlpha(Graphics& g);
    static void SetFontSize(Graphics& g, Font font, int size);
    static void DrawLine(Graphics& g, float x1, float y1, float x2, float y2);
    static void DrawBrokenLine(Graphics& g, int x, int y, int w, int step);
    static void FillCheck(Graphics& g, int x, int y, int w, int h, int color1, int color2, int ofx = 0, int ofy = 0,
                          int size = 5);
    static void FillCross(Graphics& g, int x, int y, int w, int h, int lineColor, int start, int end);
    static void FillCenterGradationRectV(Graphics& g, int x, int y, int w, int h, int start, int end, int step,
                                         int maxRatio = 100);
    static void FillGradationRectU(Graphics& g, int x, int y, int w, int h, int start, int end, int step);
    static void DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int anchor);
    static void DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int anchor);
    static void DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int layer,
                              int anchor);
    static void DrawCenterSeb(Graphics& g, ResourceManager& res, int x, int y, int w, int h, int seb, int frame);
    static void DrawSlashShining(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int shineW,
                                 int moveX);
    static void DrawSlashShiningImg(Graphics& g, const Ref<Image>& image, int x, int y, int u, int v, int w, int h,
                                    int shineW, int moveX);
    static void DrawWide(Graphics& g, ResourceManager& res, int seb, int x, int y, int width, int anchor = 0);
    static void DrawRepeat(Graphics& g, ResourceManager& res, int seb, int x, int y, int w);
    static void DrawRepeat(Graphics& g, const Array<Ref<Image>>& images, Seb& seb, int x, int y, int set, int imgH,
                           int centerWidth);
    static void DrawMoveBack(Graphics& g, int x, int y, int w, int h, ResourceManager& res, int seb, int frame, int sx,
                             int sy);
    static void DrawMaterReverse(Graphics& g, int seb, int x, int y, int ratio);
    static void DrawMaterReverse(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio);
    static void DrawMaterV(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio);
    static void DrawNumAnime(Graphics& g, int64_t value, int x, int y, int anchor, int seb, int signFrame = -1,
                             std::span<const int> table = {}, int frame = 0, int interval = 0);
    static void DrawSignNum(Graphics& g, int64_t value, int x, int y, int anchor, int seb, int signFrame);

    // Texts (LibTaggedText.cpp)
    static void DrawStringBold(Graphics& g, const std::string& text, int x, int y, int anchor,
                               std::initializer_list<int> colors);  // from the outermost ring to the text
    static std::array<int, 2> FillString(Graphics& g, const std::string& text, int fontColor, int backColor, int x,
                                         int y, int anchor);
    static std::string GetEraseTagStr(const std::string& text, const std::string& args = {});
    static int TagStringWidth(Graphics& g, const std::string& text, const std::string& args = {});
    static int DrawTagString(Graphics& g, const std::string& text, int x, int y, int color, int anchor);

private:
    template <class T>
    static constexpr bool IS_OPTIONAL = requires(T value) {
        value.has_value();
    };
    template <class T>
    static constexpr bool IS_EX_NUMBER = std::is_base_of_v<ExSecureNumber, T>;

    template <class T>
    static void WriteElement(OutputStream& os, const T& item);
    template <class T>
    static T ReadElement(InputStream& in);
    template <class A>
    static std::optional<A> ReadArrayOrNull(InputStream& in);

    inline static Ptr<AppData> apdat_;
};

template <class A>
void Lib::WriteArray(OutputStream& os, const A& array) {
    if constexpr (IS_OPTIONAL<A>) {
        if (array) return WriteArray(os, *array);
        StreamUtil::WriteByte(os, 1);
    } else {
        StreamUtil::WriteByte(os, 0);
        StreamUtil::WriteInt(os, static_cast<int>(array.size()));
        for (const auto& item : array) WriteElement(os, item);
    }
}

template <class T>
void Lib::WriteElement(OutputStream& os, const T& item) {
    if constexpr (IS_EX_NUMBER<T>) {
        WriteElement(os, item.Get());
    } else if constexpr (std::is_class_v<T>) {
        WriteArray(os, item);
    } else if constexpr (sizeof(T) == 1) {
        StreamUtil::WriteByte(os, static_cast<int>(item));
    } else if constexpr (sizeof(T) == 2) {
        StreamUtil::WriteShort(os, item);
    } else if constexpr (sizeof(T) == 4) {
        static_assert(!std::is_floating_point_v<T>);
        StreamUtil::WriteInt(os, static_cast<int>(item));
    } else {
        StreamUtil::WriteLong(os, item);
    }
}

template <class A>
A Lib::ReadArray(InputStream& in) {
    if constexpr (IS_OPTIONAL<A>) {
        return ReadArrayOrNull<typename A::value_type>(in);
    } else {
        return ReadArrayOrNull<A>(in).value_or(A());
    }
}

template <class A>
std::optional<A> Lib::ReadArrayOrNull(InputStream& in) {
    using T = typename A::value_type;
    const bool marked = IS_EX_NUMBER<T> || !IsOldLayout();
    if (marked && StreamUtil::ReadByte(in) != 0) return std::nullopt;
    A array(ReadCount(in));
    for (T& item : array) item = ReadElement<T>(in);
    return array;
}

template <class T>
T Lib::ReadElement(InputStream& in) {
    if constexpr (IS_EX_NUMBER<T>) {
        return T(ReadElement<decltype(T().Get())>(in));
    } else if constexpr (std::is_class_v<T>) {
        return ReadArray<T>(in);
    } else if constexpr (sizeof(T) == 1) {
        return static_cast<T>(StreamUtil::ReadByte(in));
    } else if constexpr (sizeof(T) == 2) {
        return static_cast<T>(StreamUtil::ReadShort(in));
    } else if constexpr (sizeof(T) == 4) {
        return static_cast<T>(StreamUtil::ReadInt(in));
    } else {
        return static_cast<T>(StreamUtil::ReadLong(in));
    }
}

}  // namespace sorel::game
