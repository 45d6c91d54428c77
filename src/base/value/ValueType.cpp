#include "base/value/ValueType.h"

#include <fmt/format.h>

#include <tuple>

#include "base/value/Cylinder.h"
#include "base/value/Location.h"
#include "base/value/Padding.h"
#include "base/value/Rect.h"
#include "base/value/Size.h"
#include "codec/StreamUtil.h"
#include "core/Exception.h"

namespace sorel::varnu::type {
namespace {

template <class T>
constexpr const char* TEXT_FORM = nullptr;
template <>
constexpr const char* TEXT_FORM<Point> = "( X:{} Y:{} H:{} )";
template <>
constexpr const char* TEXT_FORM<Location> = "( Xi:{} Yi:{} Hi:{} )";
template <>
constexpr const char* TEXT_FORM<Size> = "( Width:{} Height:{} )";
template <>
constexpr const char* TEXT_FORM<Rect> = "( X:{} Y:{} Width:{} Height:{} )";
template <>
constexpr const char* TEXT_FORM<Padding> = "( Left:{} Top:{} Right:{} Bottom:{} )";
template <>
constexpr const char* TEXT_FORM<Circle> = "( X:{} Y:{} H:{} Radius:{} )";
template <>
constexpr const char* TEXT_FORM<Cylinder> = "( X:{0} Y:{1} H:{2} Height:{4} Radius:{3} )";
template <>
constexpr const char* TEXT_FORM<PointF> = TEXT_FORM<Point>;
template <>
constexpr const char* TEXT_FORM<SizeF> = TEXT_FORM<Size>;
template <>
constexpr const char* TEXT_FORM<RectF> = TEXT_FORM<Rect>;
template <>
constexpr const char* TEXT_FORM<PaddingF> = TEXT_FORM<Padding>;
template <>
constexpr const char* TEXT_FORM<CircleF> = TEXT_FORM<Circle>;
template <>
constexpr const char* TEXT_FORM<CylinderF> = TEXT_FORM<Cylinder>;

}  // namespace

template <class T>
std::string ValueType<T>::ToString() const {
    if (empty_) return "null";
    return std::apply([](auto... numbers) { return fmt::format(fmt::runtime(TEXT_FORM<T>), numbers...); },
                      static_cast<const T&>(*this).Numbers());
}

template <class T>
void ValueType<T>::Serialize(java::io::OutputStream& stream) const {
    if (empty_) ThrowNullReference();
    for (const auto number : static_cast<const T&>(*this).Numbers()) {
        if constexpr (std::integral<decltype(number)>) {
            StreamUtil::WriteInt(stream, number);
        } else {
            StreamUtil::WriteFloat(stream, number);
        }
    }
}

template <class T>
void ValueType<T>::Deserialize(java::io::InputStream& stream) {
    T& self = static_cast<T&>(*this);
    auto numbers = self.Numbers();
    for (auto& number : numbers) {
        if constexpr (std::same_as<decltype(number), int&>) {
            number = StreamUtil::ReadInt(stream);
        } else {
            number = StreamUtil::ReadFloat(stream);
        }
    }
    std::apply([&self](auto... each) { self.Set(each...); }, numbers);
}

template class ValueType<Point>;
template class ValueType<PointF>;
template class ValueType<Location>;
template class ValueType<Size>;
template class ValueType<SizeF>;
template class ValueType<Rect>;
template class ValueType<RectF>;
template class ValueType<Padding>;
template class ValueType<PaddingF>;
template class ValueType<Circle>;
template class ValueType<CircleF>;
template class ValueType<Cylinder>;
template class ValueType<CylinderF>;

}  // namespace sorel::varnu::type
