/*
 * Reads and writes whole files, finds a function's body in C++ text without parsing it, and puts
 * pieces into such a text while the compiler's line numbers stay right. FindBody runs a Lexer from
 * behind the parameter list to the opening brace and hands the same Lexer to ReadBody, which goes
 * on to the matching brace and fills the rest of the Body. Insertions::Apply asks PlaceOf for the
 * line and column where the text goes on after a piece. Offsets count bytes of the text passed in,
 * and Body::onlyReturn is a view into it, so that text must outlive the Body.
 */
#include "Text.h"

#include <algorithm>
#include <cctype>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

struct Token {
    char kind; // 'a' word or number, 's' text, '#' directive, 0 the end; otherwise the sign itself
    // "end" is one behind the last character, so end - start is the length.
    std::size_t start, end;
};

// Bytes from 0x80 up count as letters, which keeps a UTF-8 name in one piece.
bool IsWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || (c & 0x80); }

// Signs, words and texts of C++, without comments and blanks.
class Lexer {
public:
    Lexer(std::string_view text, std::size_t at) : text(text), at(at) {}

    Token Next() {
        SkipBlanks();
        const std::size_t start = at;
        if (at >= text.size()) return {0, at, at};
        const char c = text[at];
        if (c == '#' && AtLineStart()) {
            // A backslash takes the next character with it, so a directive continued on the next
            // line stays one token. That step can pass the end of the text, hence the min below.
            while (at < text.size() && text[at] != '\n')
                at += text[at] == '\\' ? 2 : 1;
            return {'#', start, std::min(at, text.size())};
        }
        if (IsWord(c)) {
            const bool isNumber = std::isdigit(static_cast<unsigned char>(c));
            // In a number, ' and . belong to it: the quote in 1'000 would otherwise open a
            // character literal and swallow code behind it.
            while (at < text.size() &&
                   (IsWord(text[at]) || (isNumber && (text[at] == '\'' || text[at] == '.'))))
                ++at;
            const std::string_view word = text.substr(start, at - start);
            if (at < text.size() && text[at] == '"' &&
                (word == "R" || word == "u8R" || word == "LR" || word == "uR"))
                return RawText(start);
            return {'a', start, at};
        }
        if (c == '"' || c == '\'') {
            // An unclosed quote ends at the line's end, so that it spoils one line and not the
            // rest of the text.
            for (++at; at < text.size() && text[at] != c && text[at] != '\n'; ++at)
                if (text[at] == '\\') ++at;
            at = std::min(at + 1, text.size());
            return {'s', start, at};
        }
        ++at;
        return {c, start, at};
    }
    std::string_view Text(const Token& t) const { return text.substr(t.start, t.end - t.start); }

private:
    void SkipBlanks() {
        while (at < text.size()) {
            if (std::isspace(static_cast<unsigned char>(text[at]))) {
                ++at;
            } else if (text.compare(at, 2, "//") == 0) {
                while (at < text.size() && text[at] != '\n')
                    at += text[at] == '\\' ? 2 : 1;
            } else if (text.compare(at, 2, "/*") == 0) {
                const std::size_t end = text.find("*/", at + 2);
                at = end == text.npos ? text.size() : end + 2;
            } else {
                return;
            }
        }
    }
    bool AtLineStart() const {
        std::size_t before = at;
        while (before > 0 && (text[before - 1] == ' ' || text[before - 1] == '\t'))
            --before;
        return before == 0 || text[before - 1] == '\n';
    }
    Token RawText(std::size_t start) {
        const std::size_t open = text.find('(', at);
        if (open == text.npos) return {0, text.size(), text.size()};
        // For R"x(a)b)x" the closing sequence is )x", so the bracket after "a" doesn't end the
        // text.
        const std::string close = ")" + std::string(text.substr(at + 1, open - at - 1)) + "\"";
        const std::size_t end = text.find(close, open);
        at = end == text.npos ? text.size() : end + close.size();
        return {'s', start, at};
    }

    std::string_view text;
    std::size_t at;
};

// Reads on behind an opening bracket to behind the closing one.
bool SkipGroup(Lexer& lexer) {
    // Counts the three kinds of bracket together and doesn't check that they pair up.
    for (int depth = 1; depth > 0;) {
        const Token t = lexer.Next();
        if (t.kind == 0) return false;
        if (t.kind == '(' || t.kind == '{' || t.kind == '[') ++depth;
        if (t.kind == ')' || t.kind == '}' || t.kind == ']') --depth;
    }
    return true;
}

// Looks through a body from behind its "{".
void ReadBody(std::string_view text, Lexer& lexer, Body& body) {
    // Begins with one entry for the body's own "{", which the caller has read already. The "}"
    // that empties the list therefore closes the body.
    std::vector<bool> isLambda = {false}; // for every open "{"
    int lambdas = 0, words = 0;
    char before = '{';
    bool expectsLambda = false; // behind the "[...]" that begins one
    int roundDepth = 0;         // brackets open since then
    std::size_t returned = 0;
    while (true) {
        const Token t = lexer.Next();
        switch (t.kind) {
        // The text ended inside the body: "close" stays 0.
        case 0: return;
        case '#': body.hasConditions = true; break;
        case 'a': {
            const std::string_view word = lexer.Text(t);
            if (word == "return") {
                // Counts a return inside a lambda too, unlike the coroutine words below.
                body.hasReturn = true;
                // Only a return that is the body's first word can become onlyReturn.
                if (words == 0) returned = t.end;
            }
            if (lambdas == 0 && (word == "co_await" || word == "co_return" || word == "co_yield"))
                body.isCoroutine = true;
            ++words;
            // "return [x] {" begins a lambda, "names[x]" doesn't.
            before = word == "return" || word == "co_return" || word == "co_await" || word == "co_yield"
                         ? '='
                         : 'a';
            continue;
        }
        case '[':
            if (before != 'a' && before != ')' && before != ']' && before != 's')
                expectsLambda = true, roundDepth = 0;
            SkipGroup(lexer);
            before = ']';
            continue;
        case '(': ++roundDepth; break;
        case ')':
            // Leaves the bracket in which the "[...]" stood. In "for (auto& [key, value] : map) {"
            // the "&" makes "[" look like a lambda, but ")" brings the depth to -1, and the "{"
            // counts as a plain one.
            if (--roundDepth < 0) expectsLambda = false;
            break;
        case ';':
        case ',':
            if (roundDepth <= 0) expectsLambda = false;
            break;
        case '{': {
            // At depth 0 the parameter list is closed, so the brace in "[](T a = {})" isn't taken
            // for the lambda's body.
            const bool lambda = expectsLambda && roundDepth == 0;
            isLambda.push_back(lambda);
            lambdas += lambda;
            if (lambda) expectsLambda = false;
            break;
        }
        case '}':
            lambdas -= isLambda.back();
            isLambda.pop_back();
            if (isLambda.empty()) {
                body.close = t.start;
                if (returned) {
                    // From " hp; " the blanks and then the semicolon go, which leaves "hp". A bare
                    // "return;" leaves it empty, as if there were no such return.
                    std::string_view rest = text.substr(returned, t.start - returned);
                    const auto isBlank = [](char c) {
                        return std::isspace(static_cast<unsigned char>(c)) != 0;
                    };
                    while (!rest.empty() && isBlank(rest.front()))
                        rest.remove_prefix(1);
                    while (!rest.empty() && isBlank(rest.back()))
                        rest.remove_suffix(1);
                    if (!rest.empty() && rest.back() == ';') rest.remove_suffix(1);
                    body.onlyReturn = rest;
                }
                return;
            }
            break;
        default: break;
        }
        before = t.kind;
    }
}

} // namespace

std::string ReadText(const std::filesystem::path& path) {
    // Binary, so that offsets in the string are those in the file.
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + path.string());
    std::ostringstream text;
    text << in.rdbuf();
    return std::move(text).str();
}

void WriteText(const std::filesystem::path& path, std::string_view text) {
    std::error_code error;
    // Compares the sizes first and reads the old file only when they agree. A missing file sets
    // "error" and is written.
    if (std::filesystem::file_size(path, error) == text.size() && !error && ReadText(path) == text) return;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    // Written aside first: a build that is stopped leaves no half file.
    const std::filesystem::path aside = path.string() + ".new";
    {
        // The block closes the stream before the rename. If writing fails, the exception comes
        // before the old file is touched.
        std::ofstream out(aside, std::ios::binary | std::ios::trunc);
        out << text;
        if (!out.flush()) throw std::runtime_error("can't write " + aside.string());
    }
    std::filesystem::rename(aside, path);
}

Body FindBody(std::string_view text, std::size_t from) {
    Lexer lexer(text, from);
    Body body;
    bool inInitialisers = false;
    bool hadInitialiser = false;
    while (true) {
        const Token t = lexer.Next();
        if (t.kind == 0 || t.kind == ';') return body;
        if (t.kind == '#') body.hasConditions = true;
        // "= default", "= delete" or "= 0": there is no body.
        if (t.kind == '=' && !inInitialisers) return body;
        if (t.kind == 'a' && lexer.Text(t) == "try") {
            body.kind = Body::Kind::Try;
            return body;
        }
        if (t.kind == '(' || t.kind == '[') {
            SkipGroup(lexer);
            hadInitialiser = true;
        } else if (t.kind == ':') {
            inInitialisers = true; // a second colon belongs to a name such as Base::Base
            hadInitialiser = false;
        } else if (t.kind == ',') {
            hadInitialiser = false;
        } else if (t.kind == '{') {
            // Among initialisers a "{" opens the body only behind a finished one. In ": a(1), b{2}
            // { }" the comma clears hadInitialiser, so "{2}" is skipped as the value of b and sets
            // it again; the next "{" is the body.
            if (!inInitialisers || hadInitialiser) {
                body.kind = Body::Kind::Braces;
                body.open = t.start;
                ReadBody(text, lexer, body);
                return body;
            }
            SkipGroup(lexer);
            hadInitialiser = true;
        }
    }
}

Place PlaceOf(std::string_view text, std::size_t offset) {
    const std::string_view before = text.substr(0, offset);
    const std::size_t lineStart = before.rfind('\n') + 1; // npos + 1 is 0
    return {static_cast<std::size_t>(std::count(before.begin(), before.end(), '\n')) + 1, offset - lineStart};
}

std::string Insertions::Apply(std::string_view head) const {
    std::vector<Piece> sorted = pieces;
    // Stable, so pieces at the same offset keep the order in which they were added.
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const Piece& a, const Piece& b) { return a.offset < b.offset; });
    std::string result(head);
    // A directive must begin a line, so "head" has to be empty or end with a line end.
    result += "#line 1 \"" + fileName + "\"\n";
    std::size_t done = 0;
    for (const Piece& piece : sorted) {
        result += text.substr(done, piece.offset - done);
        result += piece.text;
        done = piece.offset;
        // Such a piece must hold no line end, or the lines behind it would be counted wrongly up
        // to the next #line.
        if (piece.keepsLine) continue;
        const Place place = PlaceOf(text, piece.offset);
        result += "\n#line " + std::to_string(place.line) + " \"" + fileName + "\"\n" +
                  std::string(place.column, ' ');
    }
    result += text.substr(done);
    return result;
}
