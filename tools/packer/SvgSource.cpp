/*
 * Makes one self-contained SVG text out of a drawing and the drawings whose shapes it uses.
 * ReadSvg parses the source into a tree of elements, with an index of their ids, checks the size
 * and lets a Writer put the tree into text again. On the way each <use> becomes a group with a
 * copy of its shape, and the gradients found in <defs> are gathered in a single <defs> at the
 * front. Whatever can't be read or drawn ends in a SourceError with file and line.
 */
#include "packer/SvgSource.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string_view>
#include <vector>

#include "packer/Packer.h"
#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

constexpr int MAX_SIDE = 4096;
constexpr int MAX_DEPTH = 50;  // of shapes that use each other

// Owns its children through pointers, so an element's address stays the same and Document can
// point to it by id.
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

// Reads just as much XML as drawings need: tags, attributes in quotes, and nesting. Text between
// tags is dropped. The strings of the elements are copies, so the tree doesn't depend on the
// parser.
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

    // Returns false and stays in place if the text here doesn't start with begin; otherwise goes
    // behind the next end.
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
            // Comments have to be tried before other declarations: as a declaration, <!-- a > b
            // --> would end at its first ">".
            if (!Skip("<!--", "-->") && !Skip("<?", "?>") && !Skip("<!", ">")) return true;
        }
    }

    // Starts at the "<" and stops behind the element's own end, calling itself for the children.
    // Attributes come first; "/>" ends the element there, while ">" leads on to the children.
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
            // Runs to the same kind of quote that opened it, so a value may hold ">" or a line
            // break. Entities stay as written, because Open puts the value back unchanged.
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
        // The text is used up by now, so the error goes back to the line where the element began.
        line_ = element->line;
        Fail("<" + element->name + "> has no end");
    }

    // Stops at the first of these characters and leaves it in place for the caller to look at or
    // step over.
    std::string Until(const std::string& ends) {
        const size_t end = text_.find_first_of(ends, at_);
        if (end == std::string_view::npos) Fail("the drawing ends in the middle of a tag");
        const std::string result(text_.substr(at_, end - at_));
        MoveTo(end);
        return result;
    }

    void SkipBlanks() { MoveTo(std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size())); }

    // Each step through the text has to go through here and only forward, since line_ grows by the
    // line breaks that are passed. Callers turn "not found" into the end of the text first.
    void MoveTo(size_t position) {
        line_ += static_cast<int>(std::ranges::count(text_.substr(at_, position - at_), '\n'));
        at_ = position;
    }

    const Source& source_;
    std::string_view text_;
    size_t at_ = 0;
    int line_ = 1;
};

// A drawing and its named elements.
struct Document {
    // The parser reads the member, not the parameter, so source has to stay declared before root.
    explicit Document(Source from) : source(std::move(from)), root(Parser(source).Parse()) { Collect(*root); }

    void Collect(const Element& element) {
        // If an id occurs twice, the later element takes it.
        if (const std::string id = element.Get("id"); !id.empty()) named[id] = &element;
        for (const auto& child : element.children) Collect(*child);
    }

    Source source;
    std::unique_ptr<Element> root;
    std::map<std::string, const Element*> named;
};

// A gradient's places are fractions of its shape, unless it says otherwise. The rasterizer takes those only in percent:
// a plain number would be pixels, and the gradient one flat colour.
std::map<std::string, std::string> WithPercentPlaces(const Element& gradient) {
    std::map<std::string, std::string> attributes = gradient.attributes;
    if (gradient.Get("gradientUnits") == "userSpaceOnUse") return attributes;
    for (const char* name : {"x1", "y1", "x2", "y2", "cx", "cy", "r", "fx", "fy"}) {
        const std::string place = gradient.Get(name);
        if (place.empty() || place.ends_with('%')) continue;
        // 0.25 becomes "25.000000%".
        attributes[name] = std::to_string(100 * std::strtod(place.c_str(), nullptr)) + "%";
    }
    return attributes;
}

// Collects shapes and gradients in two separate texts, and keeps each drawing that it has loaded.
// All of this grows while it writes, so every drawing needs a Writer of its own.
class Writer {
public:
    std::string Write(const Document& document) {
        // The shapes come first although they stand last in the result: only by writing them does
        // the Writer learn which other drawings, and so which gradients, are needed.
        for (const auto& child : document.root->children) Write(document, *child, 0);
        const std::string shapes = std::move(svg_);
        svg_.clear();
        Open("svg", document.root->attributes);
        return svg_ + "<defs>" + gradients_ + "</defs>" + shapes + "</svg>";
    }

private:
    void Write(const Document& document, const Element& element, int depth) {
        static const std::set<std::string> KNOWN = {"g",     "path",    "rect",           "circle",        "ellipse",
                                                    "line",  "polygon", "polyline",       "defs",          "use",
                                                    "title", "stop",    "linearGradient", "radialGradient"};
        // An unknown element is an error rather than left out, so that no part of a picture goes
        // missing unnoticed.
        if (!KNOWN.contains(element.name)) {
            throw SourceError(document.source.path, element.line, "<" + element.name + "> can't be drawn");
        }
        if (element.name == "title") return;
        if (element.name == "defs") return WriteGradients(document, element);
        if (element.name == "use") return WriteUse(document, element, depth);

        Open(element.name, element.name.ends_with("Gradient") ? WithPercentPlaces(element) : element.attributes);
        // The depth stays the same for children; it counts uses within uses, not nesting.
        for (const auto& child : element.children) Write(document, *child, depth);
        svg_ += "</" + element.name + ">";
    }

    void WriteGradients(const Document& document, const Element& defs) {
        // Write always adds to svg_, so the two texts trade places while the gradients are
        // written. The other children of <defs> are passed over: they show up only where something
        // uses them.
        std::swap(svg_, gradients_);
        for (const auto& child : defs.children) {
            if (child->name.ends_with("Gradient")) Write(document, *child, 0);
        }
        std::swap(svg_, gradients_);
    }

    void WriteUse(const Document& document, const Element& use, int depth) {
        // A shape that contains its own use would go on forever. Each use adds 1 to the depth, so
        // the circle ends here.
        if (depth > MAX_DEPTH) throw SourceError(document.source.path, use.line, "the shape uses itself");
        const std::string link = use.Get("href");
        // "#eye" has its middle at 0 and means this drawing; "parts.svg#eye" has it at 9 and loads
        // parts.svg. Without a "#" the id is empty, and since empty ids aren't collected, no shape
        // is found.
        const size_t middle = std::min(link.find('#'), link.size());
        const Document& owner = middle == 0 ? document : Load(document, use, link.substr(0, middle));
        const auto target = owner.named.find(link.substr(std::min(middle + 1, link.size())));
        if (target == owner.named.end()) {
            throw SourceError(document.source.path, use.line, "there is no shape \"" + link + "\" to use");
        }
        std::map<std::string, std::string> attributes = use.attributes;
        for (const char* name : {"href", "x", "y", "id"}) attributes.erase(name);
        const std::string x = use.Get("x").empty() ? "0" : use.Get("x");
        const std::string y = use.Get("y").empty() ? "0" : use.Get("y");
        // The shift stands behind the use's own transform and so takes place inside it: with
        // scale(2) and an x of 5 the shape moves by 10.
        attributes["transform"] = use.Get("transform") + " translate(" + x + "," + y + ")";
        Open("g", attributes);
        // Goes on with the owner, so that links and error messages inside the shape refer to the
        // drawing it comes from.
        Write(owner, *target->second, depth + 1);
        svg_ += "</g>";
    }

    // Another drawing, whose shapes this one uses.
    const Document& Load(const Document& document, const Element& use, const std::string& name) {
        const std::filesystem::path path = document.source.path.parent_path() / name;
        // A drawing is parsed once per path, and its gradients are written only that first time,
        // however many of its shapes are used.
        const auto known = others_.find(path);
        if (known != others_.end()) return *known->second;
        if (!std::filesystem::exists(path)) {
            throw SourceError(document.source.path, use.line, "there is no drawing " + path.string());
        }
        const Document& other =
            *others_.emplace(path, std::make_unique<Document>(Source{path, name, ReadFile(path)})).first->second;
        // These gradients join the others under their own ids, so drawings that are used together
        // need different ids for them. Only a <defs> directly below the root is looked at.
        for (const auto& child : other.root->children) {
            if (child->name == "defs") WriteGradients(other, *child);
        }
        return other;
    }

    // Writes no "/>", so whoever calls it has to add the end tag.
    void Open(const std::string& name, const std::map<std::string, std::string>& attributes) {
        svg_ += "<" + name;
        for (const auto& [attribute, value] : attributes) svg_ += " " + attribute + "=\"" + value + "\"";
        svg_ += ">";
    }

    std::map<std::filesystem::path, std::unique_ptr<Document>> others_;
    std::string svg_;
    std::string gradients_;
};

int ReadSide(const Source& source, const Element& root, const std::string& name) {
    const std::string text = root.Get(name);
    char* end = nullptr;
    const long side = std::strtol(text.c_str(), &end, 10);
    // The whole text has to be a number: "16px" stops at the "p" and is refused. A missing side
    // reads as 0 and fails as well.
    if (*end != 0 || side < 1 || side > MAX_SIDE) {
        throw SourceError(source.path, root.line, "the drawing needs a " + name + " in pixels, not \"" + text + "\"");
    }
    return static_cast<int>(side);
}

}  // namespace

std::optional<Drawing> ReadSvg(const Source& source) {
    const Document document(source);
    // A drawing without a width gives no picture of its own, but other drawings can still use its
    // shapes. It has been parsed by now, so mistakes in its tags are reported all the same.
    if (document.root->Get("width").empty()) return std::nullopt;
    const int width = ReadSide(source, *document.root, "width");
    const int height = ReadSide(source, *document.root, "height");
    return Drawing{Writer().Write(document), width, height};
}

}  // namespace sorel::packer
