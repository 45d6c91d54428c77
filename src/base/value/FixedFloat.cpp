#include "base/value/FixedFloat.h"

#include <fmt/format.h>

#include <cmath>

#include "base/java/NumberText.h"
#include "codec/StreamUtil.h"
#include "core/Text.h"

namespace sorel::varnu::type {
namespace {

int64_t Signed(int64_t magnitude, bool negative) { return negative ? -magnitude : magnitude; }
int Magnitude(int value) { return value < 0 ? -value : value; }

int ParsePiece(std::string_view rest) {
    return static_cast<int>(numbers::ParseInteger(rest.substr(0, rest.find('.')), 10, 32));
}

}  // namespace

FixedFloat::FixedFloat(float value) : value_(Signed(ToLong(std::abs(value) * SCALE + BIAS), value < 0)) {}

FixedFloat::FixedFloat(int intValue, int decimalValue)
    : value_(Signed(int64_t{Magnitude(intValue) * SCALE} + Magnitude(decimalValue % SCALE),
                    intValue < 0 || decimalValue < 0)) {}

FixedFloat FixedFloat::Parse(const std::string& s) {
    const size_t point = s.find('.');
    const int whole = ParsePiece(s);
    const FixedFloat number(whole, point == std::string::npos ? 0 : ParsePiece(std::string_view(s).substr(point + 1)));
    // The whole part of "-0.50" can't carry the sign.
    return whole == 0 && text::Trim(s).starts_with('-') ? Of(-std::abs(number.value_)) : number;
}

bool FixedFloat::TryParse(const std::string& s, FixedFloat& result) {
    result = FixedFloat();
    try {
        result = Parse(s);
        return true;
    } catch (const Exception&) {
        return false;
    }
}

std::string FixedFloat::ToString() const {
    return fmt::format("{}{}.{:02}", value_ < 0 ? "-" : "", std::abs(value_ / SCALE), Magnitude(Decimal()));
}

void FixedFloat::SetInteger(int integer) {
    value_ = Signed(int64_t{Magnitude(integer) * SCALE} + Magnitude(Decimal()), integer < 0);
}

void FixedFloat::SetDecimal(int decimal) {
    value_ = Signed(std::abs(value_ / SCALE) * SCALE + Magnitude(decimal), decimal < 0);
}

void FixedFloat::Serialize(OutputStream& stream) const { StreamUtil::WriteLong(stream, value_); }
void FixedFloat::Deserialize(InputStream& stream) { value_ = StreamUtil::ReadLong(stream); }

}  // namespace sorel::varnu::type
