#include "packer/SvgSource.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <set>
#include <string_view>
#include <vector>

#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

constexpr int MAX_SIDE = 4096;
constexpr int MAX_DEPTH = 50;  // of shapes that use each other

struct Element {
    std::string name;
    std::map<std::string, std::string> attributes;
    std::vector<std::unique_ptr<Element>> children;
    int line = 0;

    std::string Get(const std::string& attribute) const {
        const auto value = attributes.find(attribute);
        return value == attributes.end() ? "" : value->second;
    }
};

class Parser {
public:
    explicit Parser(const Source& source)
        : source_(source), text_(reinterpret_cast<const char*>(source.data.data()), source.data.size()) {}

    std::unique_ptr<Element> Parse() {
        std::unique_ptr<Element> root;
        while (SkipToTag()) {
            if (root) Fail("something follows the end of <svg>");
            root = ParseElement();
        }
        if (!root || root->name != "svg") Fail("is no SVG drawing");
        return root;
    }

private:
    [[noreturn]] void Fail(const std::string& message) const { throw SourceError(source_.path, line_, message); }

    bool Skip(std::string_view begin, std::string_view end) {
        if (!text_.substr(at_).starts_with(begin)) return false;
        const size_t found = text_.find(end, at_);
        if (found == std::string_view::npos) Fail("\"" + std::string(begin) + "\" has no end");
        MoveTo(found + end.size());
        return true;
    }

    // To the next tag that isn't a comment or a declaration.
    bool SkipToTag() {
        for (;;) {
            MoveTo(std::min(text_.find('<', at_), text_.size()));
            if (at_ == text_.size()) return false;
            if (!Skip("<!--", "-->") && !Skip("<?", "?>") && !Skip("<!", ">")) return true;
        }
    }

    std::unique_ptr<Element> ParseElement() {
        auto element = std::make_unique<Element>();
        element->line = line_;
        MoveTo(at_ + 1);
        element->name = Until(" \t\r\n/>");
        for (;;) {
            SkipBlanks();
            if (text_.substr(at_).starts_with("/>")) {
                MoveTo(at_ + 2);
                return element;
            }
            if (text_.substr(at_).starts_with(">")) break;
            const std::string name = Until("= \t\r\n/>");
            SkipBlanks();
            if (text_.substr(at_, 1) != "=") Fail("expected a value of \"" + name + "\"");
            MoveTo(at_ + 1);
            SkipBlanks();
            const std::string quote(text_.substr(at_, 1));
            if (quote != "\"" && quote != "'") Fail("the value of \"" + name + "\" isn't quoted");
            MoveTo(at_ + 1);
            element->attributes[name] = Until(quote);
            MoveTo(at_ + 1);
        }
        while (SkipToTag()) {
            if (text_.substr(at_).starts_with("</")) {
                MoveTo(at_ + 2);
                const std::string name = Until(" \t\r\n>");
                if (name != element->name) {
                    Fail("</" + name + "> ends the <" + element->name + "> of line " + std::to_string(element->line));
                }
                Until(">");
                MoveTo(at_ + 1);
                return element;
            }
            element->children.push_back(ParseElement());
        }
        line_ = element->line;
        Fail("<" + element->name + "> has no end");
    }

    std::string Until(const std::string& ends) {
        const size_t end = text_.find_first_of(ends, at_);
        if (end == std::string_view::npos) Fail("the drawing ends in the middle of a tag");
        const std::string result(text_.substr(at_, end - at_));
        MoveTo(end);
        return result;
    }

    void SkipBlanks() { MoveTo(std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size())); }

    void MoveTo(size_t position) {
        line_ += static_cast<int>(std::ranges::count(text_.substr(at_, position - at_), '\n'));
        at_ = position;
    }

    const Source& source_;
    std::string_view text_;
    size_t at_ = 0;
    int line_ = 1;
};

class Writer {
public:
    Writer(const Source& source, const Element& root) : source_(source) {
        Collect(root);
        Write(root, 0);
    }
    std::string Take() { return std::move(svg_); }

private:
    void Collect(const Element& element) {
        if (const std::string id = element.Get("id"); !id.empty()) named_[id] = &element;
        for (const auto& child : element.children) Collect(*child);
    }

    void Write(const Element& element, int depth) {
        static const std::set<std::string> KNOWN = {
            "svg",     "g",    "path",           "rect",           "circle", "ellipse", "line", "polyline",
            "polygon", "defs", "linearGradient", "radialGradient", "stop",   "use",     "title"};
        if (!KNOWN.contains(element.name)) {
            throw SourceError(source_.path, element.line, "<" + element.name + "> can't be drawn");
        }
        if (element.name == "title") return;
        if (element.name == "use") return WriteUse(element, depth);

        Open(element.name, element.attributes);
        for (const auto& child : element.children) {
            const bool isShape = !child->name.ends_with("Gradient");
            if (element.name != "defs" || !isShape) Write(*child, depth);
        }
        svg_ += "</" + element.name + ">";
    }

    void WriteUse(const Element& use, int depth) {
        if (depth > MAX_DEPTH) throw SourceError(source_.path, use.line, "the shape uses itself");
        std::string id = use.Get("href");
        if (id.empty()) id = use.Get("xlink:href");
        const auto target = named_.find(id.substr(std::min<size_t>(1, id.size())));
        if (!id.starts_with('#') || target == named_.end()) {
            throw SourceError(source_.path, use.line, "there is no shape \"" + id + "\" to use");
        }
        std::map<std::string, std::string> attributes = use.attributes;
        for (const char* name : {"href", "xlink:href", "x", "y", "id"}) attributes.erase(name);
        const std::string x = use.Get("x").empty() ? "0" : use.Get("x");
        const std::string y = use.Get("y").empty() ? "0" : use.Get("y");
        attributes["transform"] = use.Get("transform") + " translate(" + x + "," + y + ")";
        Open("g", attributes);
        Write(*target->second, depth + 1);
        svg_ += "</g>";
    }

    void Open(const std::string& name, const std::map<std::string, std::string>& attributes) {
        svg_ += "<" + name;
        for (const auto& [attribute, value] : attributes) svg_ += " " + attribute + "=\"" + value + "\"";
        svg_ += ">";
    }

    const Source& source_;
    std::map<std::string, const Element*> named_;
    std::string svg_;
};

int ReadSide(const Source& source, const Element& root, const std::string& name) {
    const std::string text = root.Get(name);
    char* end = nullptr;
    const long side = std::strtol(text.c_str(), &end, 10);
    if (*end != 0 || side < 1 || side > MAX_SIDE) {
        throw SourceError(source.path, root.line, "the drawing needs a " + name + " in pixels, not \"" + text + "\"");
    }
    return static_cast<int>(side);
}

}  // namespace

Drawing ReadSvg(const Source& source) {
    const std::unique_ptr<Element> root = Parser(source).Parse();
    const int width = ReadSide(source, *root, "width");
    const int height = ReadSide(source, *root, "height");
    return {Writer(source, *root).Take(), width, height};
}

}  // namespace sorel::packer
