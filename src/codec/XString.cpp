#include "codec/XString.h"

#include <algorithm>
#include <vector>

#include "base/java/StringEx.h"
#include "core/Text.h"

namespace sorel::varnu::secure {
namespace {

using View = std::u32string_view;

View OrWhiteSpace(View characters) {
    constexpr View WHITE_SPACE =
        U"\t\n\v\f\r \x85\u00A0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A\u2028\u2029"
        U"\u202F\u205F\u3000";
    return characters.empty() ? WHITE_SPACE : characters;
}

View Part(View whole, int startIndex, int count) {
    const int length = static_cast<int>(whole.size());
    if (startIndex < 0 || startIndex > length) ThrowArgumentOutOfRange(startIndex, length);
    if (count != XString::REST && (count < 0 || count > length - startIndex)) ThrowArgumentOutOfRange(count, length);
    return whole.substr(static_cast<size_t>(startIndex), static_cast<size_t>(count));
}

size_t Count(int count) {
    if (count < 0) ThrowArgumentOutOfRange(count, 0);
    return static_cast<size_t>(count);
}

}  // namespace

XString::XString(const std::string& value) : XString(text::Decode(value)) {}
XString::XString(const std::u32string& characters, int startIndex, int length)
    : XString(std::u32string(Part(characters, startIndex, length))) {}
XString::XString(char32_t c, int count) : XString(std::u32string(Count(count), c)) {}

XString XString::ValueOf(const Bytes& bytes) { return JString::New(bytes, 0, bytes.Length()); }

void XString::Set(const std::string& value) { *value_ = text::Decode(value); }
std::string XString::ToString() const { return text::Encode(*value_); }
std::u32string XString::ToCharArray(int startIndex, int length) const {
    return std::u32string(Range(startIndex, length));
}
Bytes XString::GetBytes() const { return StringEx::GetBytes(ToString()); }
Bytes XString::GetBytes(const std::string& enc) const { return StringEx::GetBytes(ToString(), enc); }
int XString::GetHashCode() const { return static_cast<int>(std::hash<std::u32string>()(*value_)); }

void XString::CopyTo(int sourceIndex, std::u32string& destination, int destinationIndex, int count) const {
    const View source = Range(sourceIndex, count);
    const View target = Part(destination, destinationIndex, static_cast<int>(source.size()));
    destination.replace(Count(destinationIndex), target.size(), source);
}

bool XString::Equals(const XString& other, Case letters) const {
    return !other.IsNull() && *Folded(letters).value_ == *other.Folded(letters).value_;
}

int XString::CompareTo(const XString& other) const {
    const XString a = Normalize(text::Normalization::D);
    if (other.IsNull()) return 1;
    const XString b = other.Normalize(text::Normalization::D);
    int order = a.ToLower().value_->compare(*b.ToLower().value_);
    if (order == 0) order = b.value_->compare(*a.value_);  // small letters have the higher codes
    return (order > 0) - (order < 0);
}

int XString::IndexOf(char32_t ch, int startIndex, int count) const { return IndexOfAny({&ch, 1}, startIndex, count); }

int XString::IndexOf(const XString& value, int startIndex, int count, Case letters) const {
    const XString folded = Folded(letters);
    const View range = folded.Range(startIndex, count);
    return folded.IndexIn(range, range.find(value.Folded(letters).AsArgument()));
}

int XString::IndexOfAny(View anyOf, int startIndex, int count) const {
    const View range = Range(startIndex, count);
    return IndexIn(range, range.find_first_of(anyOf));
}

int XString::LastIndexOf(char32_t ch, int startIndex, int count) const {
    return LastIndexOfAny({&ch, 1}, startIndex, count);
}

int XString::LastIndexOf(const XString& value, int startIndex, int count, Case letters) const {
    const XString folded = Folded(letters);
    const View range = folded.RangeBackwards(startIndex, count);
    return folded.IndexIn(range, range.rfind(value.Folded(letters).AsArgument()));
}

int XString::LastIndexOfAny(View anyOf, int startIndex, int count) const {
    const View range = RangeBackwards(startIndex, count);
    return IndexIn(range, range.find_last_of(anyOf));
}

bool XString::StartsWith(const XString& prefix, Case letters) const {
    return Folded(letters).value_->starts_with(prefix.Folded(letters).AsArgument());
}

bool XString::StartsWith(const XString& prefix, int toffset) const {
    return StringEx::StartsWith(ToString(), prefix.ToString(), toffset);
}

bool XString::EndsWith(const XString& suffix, Case letters) const {
    return Folded(letters).value_->ends_with(suffix.Folded(letters).AsArgument());
}

XString XString::Insert(int startIndex, const XString& value) const {
    return XString(ToCharArray(0, startIndex) + value.AsArgument() + ToCharArray(startIndex));
}

XString XString::Remove(int startIndex, int count) const {
    const size_t removed = Range(startIndex, count).size();
    return XString(ToCharArray().erase(Count(startIndex), removed));
}

XString XString::Replace(const XString& oldValue, const XString& newValue) const {
    if (oldValue.AsArgument().empty()) throw ArgumentException("An empty text can't be replaced.");
    const Array<XString> pieces = Split(Array<XString>{oldValue});
    std::u32string replaced = *pieces[0].value_;
    for (int i = 1; i < pieces.Length(); i++) replaced += newValue.AsArgument() + *pieces[i].value_;
    return XString(replaced);
}

XString XString::TrimStart(View characters) const {
    return Substring(static_cast<int>(std::min(value_->find_first_not_of(OrWhiteSpace(characters)), value_->size())));
}

XString XString::TrimEnd(View characters) const {
    return Substring(0, static_cast<int>(value_->find_last_not_of(OrWhiteSpace(characters)) + 1));
}

Array<XString> XString::Split(View separators, int count, Pieces pieces) const {
    std::vector<XString> texts;
    for (const char32_t separator : OrWhiteSpace(separators)) texts.emplace_back(separator, 1);
    return Split(Array<XString>(texts.begin(), texts.end()), count, pieces);
}

Array<XString> XString::Split(const Array<XString>& separators, int count, Pieces pieces) const {
    if (separators.empty()) return Split(View(), count, pieces);
    const View whole = *value_;
    const auto separatorLengthAt = [&](size_t index) -> size_t {
        for (const XString& separator : separators) {
            if (separator.IsNull() || separator.value_->empty()) continue;
            if (whole.substr(index).starts_with(*separator.value_)) return separator.value_->size();
        }
        return 0;
    };
    std::vector<XString> found;
    for (size_t begin = 0; begin <= whole.size() && found.size() < Count(count);) {
        size_t end = begin;
        while (end < whole.size() && separatorLengthAt(end) == 0) end++;
        if (end > begin || pieces == ALL_PIECES) {
            const bool isLast = found.size() + 1 == Count(count);
            found.emplace_back(std::u32string(whole.substr(begin, isLast ? View::npos : end - begin)));
        }
        begin = end + std::max<size_t>(separatorLengthAt(end), 1);
    }
    return {found.begin(), found.end()};
}

XString XString::ToLower() const { return StringEx::ToLowerCase(ToString()); }
XString XString::ToUpper() const { return StringEx::ToUpperCase(ToString()); }
XString XString::Normalize(text::Normalization form) const { return text::Normalize(ToString(), form); }

View XString::Range(int startIndex, int count) const { return Part(*value_, startIndex, count); }

View XString::RangeBackwards(int startIndex, int count) const {
    if (value_->empty()) return *value_;
    if (startIndex < 0) ThrowArgumentOutOfRange(startIndex, 0);
    const int end = startIndex == REST ? Length() : startIndex + 1;
    return count == REST ? Range(0, end) : Range(end - count, count);
}

int XString::IndexIn(View range, size_t found) const {
    return found == View::npos ? -1 : static_cast<int>(range.data() + found - value_->data());
}

const std::u32string& XString::AsArgument() const {
    if (!value_) throw ArgumentException("A text is needed where null was given.");
    return *value_;
}

XString XString::Folded(Case letters) const { return letters == IGNORE_CASE && value_ ? ToUpper() : *this; }

XString XString::Padding(int totalWidth, char32_t paddingChar) const {
    return XString(std::u32string(std::max(Count(totalWidth), value_->size()) - value_->size(), paddingChar));
}

}  // namespace sorel::varnu::secure
