#pragma once

#include <optional>
#include <string>
#include <vector>

namespace sorel::varnu::native::util {

// Lists of texts as one text, the form in which they cross to the Java side and back: "a","b\,c". The writers put ','
// outermost, the readers '&' or '@', because the Java side writes what the readers expect.
class StringUtil {
public:
    using Element = std::optional<std::string>;
    using List = std::vector<Element>;
    using List2 = std::vector<List>;
    using List3 = std::vector<List2>;

    static std::string Escape(const Element& element);    // null: the empty text
    static Element Unescape(const std::string& element);  // the empty text: null
    static std::vector<std::string> Split(const std::string& src, char separator);

    static std::string GetString(const List& list);
    static std::string GetString(const List2& list);
    static std::string GetString(const List3& list);
    static List GetStrArray(const std::string& text);  // of the empty text: one null element
    static List2 GetStrArray2(const std::string& text);
    static List3 GetStrArray3(const std::string& text);
};

}  // namespace sorel::varnu::native::util
