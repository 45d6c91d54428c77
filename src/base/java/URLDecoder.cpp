#include "base/java/URLDecoder.h"

#include "base/java/JInteger.h"
#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "core/Text.h"

namespace sorel::java::net {

std::string URLDecoder::Decode(const std::string& text, const std::string& encoding) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < text.size();) {
        if (text[i] == '%') {
            if (text.size() - i < 3) throw FormatException("An escape of \"" + text + "\" is cut off.");
            const std::string digits(text::Trim(std::string_view(text).substr(i + 1, 2)));
            bytes.push_back(static_cast<uint8_t>(JInteger::ParseInt(digits, 16)));
            i += 3;
            continue;
        }
        const size_t end = std::min(text.find('%', i), text.size());
        std::string plain = text.substr(i, end - i);
        for (char& c : plain) c = c == '+' ? ' ' : c;
        const Bytes encoded = StringEx::GetBytes(plain, encoding);
        bytes.insert(bytes.end(), encoded.begin(), encoded.end());
        i = end;
    }
    const Bytes all(bytes.begin(), bytes.end());
    return JString::New(all, 0, all.Length(), encoding);
}

}  // namespace sorel::java::net
