/*
 * Downloads a file from the support server piece by piece, deletes it there, and words failures
 * for a report. A caller first asks for the size, then has Fetch fill a buffer piece by piece.
 * Both go through Load, which turns a reply starting with "NG" into a Refusal, so that they only
 * see data. Report stands apart: it joins the failed request that Http remembers with the text of
 * an exception.
 */
#include "online/support/SupportDesk.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "app/UIException.h"
#include "base/java/JCalendar.h"
#include "base/java/JInteger.h"
#include "base/java/JString.h"
#include "base/java/JSystem.h"
#include "base/java/URLEncoder.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "online/client/VarnuBase.h"
#include "online/http/ConnectionException.h"
#include "online/http/Http.h"

namespace sorel::varnu::system {
namespace {

// Of a reply "NG", a code and a text, each in its line. 0 when it has none.
int RefusalCode(const Bytes& reply) {
    // A second line of "-200" gives -200. Where the line doesn't start with a number, from_chars
    // leaves the code at 0.
    const Array<std::string> lines = StringUtil::Split(JString::New(reply), "\n");
    const std::string_view line = lines.Length() > 1 ? text::Trim(lines[1]) : "";
    int code = 0;
    std::from_chars(line.data(), line.data() + line.size(), code);
    return code;
}

// The query goes first: it has dots and slashes of its own.
std::string ScriptName(std::string url) {
    // "a/b/save.php?v=1.2" becomes "a/b/save.php", then "save.php", then "save". Without a slash,
    // npos + 1 is 0 and nothing is erased; without a dot the whole name stays.
    url = url.substr(0, url.find('?'));
    url.erase(0, url.rfind('/') + 1);
    return url.substr(0, url.rfind('.'));
}

std::string FullText(const Exception& error) { return error.ToString() + "\n" + error.StackTrace(); }

// The error must not be null, as it is thrown again to find its type. The two types with a status
// have to be caught ahead of Exception, which would take them too and lose the status.
std::string FailureText(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const io::ConnectionException& failure) {
        return fmt::format("{},{}", FullText(failure), failure.GetStatus());
    } catch (const UIException& failure) {
        return fmt::format("{},{}", FullText(failure), failure.GetStatus());
    } catch (const Exception& failure) {
        return FullText(failure);
    } catch (const std::exception& failure) {
        return Describe(failure);
    }
}

}  // namespace

// Further parameters are joined with "&", so URL_SP() has to bring the "?" itself.
SupportDesk::SupportDesk(int version, const std::string& code)
    : url_(fmt::format("{}&ver={}", VarnuBase::URL_SP(), version)),
      file_(code.empty() ? "save.bin" : URLEncoder::Encode(code) + ".bin") {}

Bytes SupportDesk::Load(const std::string& query) const {
    Bytes reply = Http::Connect(url_ + "&load=" + file_ + query, std::nullopt, false);
    if (reply.Length() >= 2 && reply[0] == 'N' && reply[1] == 'G') throw Refusal(RefusalCode(reply));
    return reply;
}

int SupportDesk::AskSize() const {
    const int size = JInteger::ParseInt(JString::New(Load("&size=1")));
    // The limit itself, 67108864 bytes, is accepted, and so is an empty file.
    if (size < 0 || size > LARGEST_FILE) throw IOException(fmt::format("The support server offers {} bytes.", size));
    return size;
}

void SupportDesk::Fetch(Bytes& file, int position, int length) const {
    // Subtracting avoids the overflow that position + length could have. In a file of 100 bytes,
    // position 90 leaves room for 10, so a length of 20 is refused.
    if (position < 0 || length > file.Length() - position) ThrowArgumentOutOfRange(position, file.Length());
    const Bytes chunk = Load(fmt::format("&pos={}&len={}", position, length));
    // A chunk of another length is refused before the copy, so a failed Fetch leaves the buffer as
    // it was.
    if (chunk.Length() != length) {
        throw IOException(fmt::format("The support server sent {} bytes for {}.", chunk.Length(), length));
    }
    std::ranges::copy(chunk, file.begin() + position);
}

void SupportDesk::Delete() const { Http::Connect(url_ + "&delete=" + file_, std::nullopt, true); }

std::string SupportDesk::TimeStamp() {
    JCalendar now;
    now.SetTimeInMillis(JSystem::CurrentTimeMillis());
    return now.GetString("[YYYY].[MM].[DD]_[HH].[mm].[ss]");
}

std::string SupportDesk::Report(const std::exception_ptr& error) {
    const int code = Http::GetErrorCode();
    const std::string url = Http::GetErrorUrl();
    // Without a failed request the first line is left out; otherwise it reads like "save,404".
    const bool failed = code != Http::HTTP_OK || !url.empty();
    return (failed ? fmt::format("{},{}\n", ScriptName(url), code) : "") + FailureText(error);
}

}  // namespace sorel::varnu::system
