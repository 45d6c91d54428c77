/*
 * Converts text between UTF-8 and named encodings through iconv, putting a replacement where a
 * character can't be converted. Decode and Encode open a Converter for one call each and handle
 * UTF-8 without it.
 */
#include "base/util/Charset.h"

#include <iconv.h>
#include <strings.h>

#include <cerrno>

#include "core/Text.h"

namespace sorel::charset {
namespace {

class Converter {
public:
    // The error names the encoding as the caller wrote it, not the platform's name for it.
    Converter(const std::string& to, const std::string& from, const std::string& asked)
        : handle_(iconv_open(to.c_str(), from.c_str())) {
        if (handle_ == reinterpret_cast<iconv_t>(-1))
            throw ArgumentException("The encoding \"" + asked + "\" is not known here.");
    }
    Converter(const Converter&) = delete;
    ~Converter() { iconv_close(handle_); }

    // At a place that can't be converted it writes the replacement and goes on behind the given number of bytes.
    template <class Width>
    std::string Convert(std::string_view input, std::string_view replacement, Width invalidWidth) {
        std::string output;
        char* next = const_cast<char*>(input.data());
        size_t left = input.size();
        char buffer[1024];
        while (left > 0) {
            char* end = buffer;
            size_t room = sizeof buffer;
            const size_t result = iconv(handle_, &next, &left, &end, &room);
            // Saved at once, since append may change errno.
            const int error = errno;
            output.append(buffer, end);
            // E2BIG only means that the buffer is full; its content is already in output, and the
            // loop goes on with the rest.
            if (result != static_cast<size_t>(-1) || error == E2BIG) continue;
            output += replacement;
            // EINVAL is a sequence cut off by the end of the input, so all that is left becomes
            // one replacement.
            const size_t width = error == EINVAL ? left : std::min<size_t>(left, invalidWidth(next));
            next += width;
            left -= width;
        }
        return output;
    }

private:
    iconv_t handle_;
};

// The platform's names for encodings that are otherwise understood in more than one way.
std::string PlatformName(const std::string& encoding) {
    // CP932 also covers vendor characters that strict Shift_JIS lacks.
    if (strcasecmp(encoding.c_str(), "Shift_JIS") == 0) return "CP932";
    if (strcasecmp(encoding.c_str(), "UTF-16") == 0) return "UTF-16LE";
    return encoding;
}

bool IsUtf8(const std::string& encoding) { return strcasecmp(encoding.c_str(), "UTF-8") == 0; }

}  // namespace

std::string Decode(std::span<const uint8_t> bytes, const std::string& encoding) {
    const std::string_view input(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (IsUtf8(encoding)) return text::MakeValid(input);
    return Converter("UTF-8", PlatformName(encoding), encoding).Convert(input, "\uFFFD", [](const char*) { return 1; });
}

Bytes Encode(std::string_view text, const std::string& encoding) {
    std::string output(text);
    if (!IsUtf8(encoding)) {
        const auto characterWidth = [](const char* next) {
            // Counts the continuation bytes behind the first byte, so a character of three bytes
            // becomes one "?" and not three.
            int width = 1;
            while ((next[width] & 0xC0) == 0x80) width++;
            return width;
        };
        output = Converter(PlatformName(encoding), "UTF-8", encoding).Convert(text, "?", characterWidth);
    }
    return Bytes(output.begin(), output.end());
}

}  // namespace sorel::charset
