#include "engine/core/DataFile.h"

#include "engine/core/Log.h"

void DataErrors::Add(int line, std::string_view what)
{
    lines.push_back(Join(file, ":", line, ": ", what));
}

namespace
{
struct Cursor
{
    std::string_view text;
    DataErrors& errors;
    std::size_t at = 0;
    int line = 1;

    bool Ended() const { return at >= text.size(); }
    char Peek(std::size_t ahead = 0) const { return at + ahead < text.size() ? text[at + ahead] : '\0'; }
    char Take()
    {
        const char c = text[at++];
        line += c == '\n';
        return c;
    }
    bool AtComment() const { return Peek() == '/' && Peek(1) == '/'; }
    void SkipLine()
    {
        while (!Ended() && Peek() != '\n')
            Take();
    }
    void SkipBlanks(bool overLines)
    {
        for (;;)
        {
            if (Peek() == ' ' || Peek() == '\t' || Peek() == '\r' || (overLines && Peek() == '\n'))
                Take();
            else if (AtComment())
                SkipLine();
            else if (overLines && Peek() == '/' && Peek(1) == '*')
            {
                while (!Ended() && !(Peek() == '*' && Peek(1) == '/'))
                    Take();
                at = std::min(at + 2, text.size());
            }
            else
                return;
        }
    }
    std::string Quoted()
    {
        std::string result;
        const int from = line;
        Take();
        while (!Ended() && Peek() != '"')
        {
            char c = Take();
            if (c == '\\' && !Ended())
            {
                c = Take();
                if (c == 'u')
                {
                    AppendCharacter(result);
                    continue;
                }
                c = c == 'n' ? '\n' : c == 't' ? '\t' : c == 'r' ? '\r' : c;
            }
            result += c;
        }
        if (Ended())
            errors.Add(from, "missing closing quote");
        else
            Take();
        return result;
    }
    void AppendCharacter(std::string& to) // reads the four hex digits after \u
    {
        unsigned code = 0;
        for (int digit = 0; digit < 4 && !Ended(); ++digit)
        {
            const char c = Take();
            code = code * 16 + unsigned(c <= '9' ? c - '0' : (c | 32) - 'a' + 10);
        }
        if (code < 0x80)
            to += char(code);
        else if (code < 0x800)
            to += {char(0xC0 | code >> 6), char(0x80 | (code & 63))};
        else
            to += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
    }
};

bool EndsWord(char c)
{
    return c == '\0' || c == ' ' || c == '\t' || c == '\r' || c == '\n';
}

std::string Word(Cursor& in, std::string_view stops)
{
    std::string word;
    for (int brackets = 0; !in.Ended();)
    {
        const char c = in.Peek();
        if (brackets == 0 && (EndsWord(c) || stops.find(c) != stops.npos))
            break;
        if (c == '\n')
        {
            in.errors.Add(in.line, "missing closing bracket");
            break;
        }
        if (c == '"') // quotes inside a word are kept: Label:SetText("two words")
        {
            word += '"' + in.Quoted() + '"';
            continue;
        }
        brackets += (c == '(') - (c == ')');
        word += in.Take();
    }
    return word;
}

void SkipUnexpected(Cursor& in)
{
    in.errors.Add(in.line, Join("unexpected ", in.Peek()));
    in.Take();
}

DataValue ParseValue(Cursor& in);

DataValue ParseList(Cursor& in)
{
    DataValue value{.kind = DataValue::Kind::List, .line = in.line};
    in.Take();
    for (;;)
    {
        in.SkipBlanks(true);
        if (in.Ended())
        {
            in.errors.Add(value.line, "missing ] at the end of a list");
            return value;
        }
        if (in.Peek() == ']')
        {
            in.Take();
            return value;
        }
        const std::size_t before = in.at;
        value.items.push_back(ParseValue(in));
        if (in.at == before)
            SkipUnexpected(in);
    }
}

DataValue ParseRecord(Cursor& in)
{
    DataValue value{.kind = DataValue::Kind::Record, .line = in.line};
    in.Take();
    for (;;)
    {
        in.SkipBlanks(true);
        if (in.Ended())
        {
            in.errors.Add(value.line, "missing } at the end of a record");
            return value;
        }
        if (in.Peek() == '}')
        {
            in.Take();
            return value;
        }
        std::string name = Word(in, "=}]");
        if (in.Peek() != '=')
        {
            in.errors.Add(in.line, Join("\"", name, "\" has no value"));
            if (name.empty())
                in.Take();
            continue;
        }
        in.Take();
        value.fields.emplace_back(std::move(name), ParseValue(in));
    }
}

DataValue ParseValue(Cursor& in)
{
    if (in.Peek() == '[')
        return ParseList(in);
    if (in.Peek() == '{')
        return ParseRecord(in);
    DataValue value{.line = in.line};
    if (in.Peek() == '"')
    {
        value.kind = DataValue::Kind::Text;
        value.text = in.Quoted();
    }
    else
        value.text = Word(in, "]}");
    return value;
}

constexpr std::size_t IndentWidth = 2;

struct Line
{
    std::size_t indent;
    bool continues = false; // has more fields and components of the object above
    DataNode node;
};

void ParsePart(Cursor& in, DataNode& node)
{
    const int line = in.line;
    if (in.Peek() == '=')
    {
        in.Take();
        if (!node.madeFrom.empty())
            in.errors.Add(line, "an object can only copy one template");
        node.madeFrom = Word(in, "");
        return;
    }
    std::string word = Word(in, "=[]{}");
    if (in.Peek() == '=')
    {
        in.Take();
        node.parts.back().fields.emplace_back(std::move(word), ParseValue(in));
        return;
    }
    if (word.empty())
        return SkipUnexpected(in);
    DataNode::Part part{.line = line};
    if (word.front() == '+')
        part.added = true, word.erase(0, 1);
    if (const auto dot = word.find('.'); dot != word.npos)
        part.number = std::atoi(word.c_str() + dot + 1), word.resize(dot);
    part.component = std::move(word);
    node.parts.push_back(std::move(part));
}

Line ParseLine(Cursor& in, std::size_t indent)
{
    Line line{.indent = indent, .node = {.line = in.line}};
    DataNode& node = line.node;
    node.parts.push_back({.line = in.line});
    const auto name = [&]
    {
        in.Take();
        return in.Peek() == '"' ? in.Quoted() : Word(in, "");
    };
    if (in.Peek() == '/')
        node.name = name();
    else if (in.Peek() == '.')
        node.kind = DataNode::Kind::Existing, node.name = name();
    else
        line.continues = true;
    for (;;)
    {
        in.SkipBlanks(false);
        if (in.Ended() || in.Peek() == '\n')
            return line;
        ParsePart(in, node);
    }
}

// Adds a continuation line. Its first fields belong to the last component above, or to the object itself if no
// component has been written yet.
void Continue(DataNode& node, DataNode& more)
{
    auto& last = node.parts.back().fields;
    for (auto& field : more.parts.front().fields)
        last.push_back(std::move(field));
    for (std::size_t i = 1; i < more.parts.size(); ++i)
        node.parts.push_back(std::move(more.parts[i]));
}

std::size_t Gather(std::vector<Line>& lines, std::size_t next, DataNode* parent, std::size_t indent,
                   std::vector<DataNode>& into, DataErrors& errors)
{
    while (next < lines.size() && lines[next].indent >= indent)
    {
        Line& line = lines[next++];
        if (line.continues)
        {
            if (parent)
                Continue(*parent, line.node);
            else
                errors.Add(line.node.line, "this line belongs to no object; begin an object with /");
            continue;
        }
        if (line.indent >= indent + IndentWidth)
            errors.Add(line.node.line, "indent by two spaces per level");
        into.push_back(std::move(line.node));
        const std::size_t own = line.indent;
        DataNode& node = into.back();
        std::vector<DataNode> children;
        next = Gather(lines, next, &node, own + IndentWidth, children, errors);
        node.children = std::move(children);
    }
    return next;
}

DataValue ParseJsonValue(Cursor& in);

// Stops parsing the file: the rest would only cause follow-up errors.
void GiveUp(Cursor& in, std::string_view error)
{
    in.errors.Add(in.line, error);
    in.at = in.text.size();
}

// Moves to the next element of a list or record. `parent` contains the elements before it. Returns false at the end.
bool NextJsonElement(Cursor& in, const DataValue& parent)
{
    const bool isList = parent.kind == DataValue::Kind::List;
    const char close = isList ? ']' : '}';
    const int ended = in.line; // line on which the previous element ended
    in.SkipBlanks(true);
    if (in.Peek() == close)
    {
        in.Take();
        return false;
    }
    const bool isFirst = parent.items.empty() && parent.fields.empty();
    if (isFirst && !in.Ended())
        return true;
    if (in.Peek() == ',')
    {
        in.Take();
        in.SkipBlanks(true);
        return true;
    }
    const bool beginsElement = isList ? !in.Ended() && in.Peek() != '}' && in.Peek() != ':' : in.Peek() == '"';
    if (!beginsElement)
    {
        GiveUp(in, Join("expected , or ", close));
        return false;
    }
    in.errors.Add(ended, isList ? "missing comma after this value"
                                : Join("missing comma after \"", parent.fields.back().name, "\""));
    return true;
}

DataValue ParseJsonList(Cursor& in)
{
    DataValue value{.kind = DataValue::Kind::List, .line = in.line};
    in.Take();
    while (NextJsonElement(in, value))
        value.items.push_back(ParseJsonValue(in));
    return value;
}

DataValue ParseJsonRecord(Cursor& in)
{
    DataValue value{.kind = DataValue::Kind::Record, .line = in.line};
    in.Take();
    while (NextJsonElement(in, value))
    {
        if (in.Peek() != '"')
        {
            GiveUp(in, in.Peek() == '{' ? "expected a name in quotes; a list of records begins with ["
                                        : "expected a name in quotes");
            break;
        }
        std::string name = in.Quoted();
        in.SkipBlanks(true);
        if (in.Peek() == ':')
            in.Take();
        else
            in.errors.Add(in.line, Join("expected : after \"", name, "\""));
        value.fields.emplace_back(std::move(name), ParseJsonValue(in));
    }
    return value;
}

DataValue ParseJsonValue(Cursor& in)
{
    in.SkipBlanks(true);
    if (in.Peek() == '[')
        return ParseJsonList(in);
    if (in.Peek() == '{')
        return ParseJsonRecord(in);
    DataValue value{.line = in.line};
    if (in.Peek() == '"')
    {
        value.kind = DataValue::Kind::Text;
        value.text = in.Quoted();
        return value;
    }
    value.text = Word(in, ",]}:");
    if (value.text.empty())
        in.errors.Add(in.line, "missing value");
    if (value.text == "null")
        value.kind = DataValue::Kind::Nothing;
    return value;
}
}

std::vector<DataNode> ParseObjects(std::string_view text, DataErrors& errors)
{
    Cursor in{text, errors};
    std::vector<Line> lines;
    while (!in.Ended())
    {
        std::size_t indent = 0;
        for (; in.Peek() == ' ' || in.Peek() == '\t'; in.Take())
        {
            if (in.Peek() == '\t')
                errors.Add(in.line, "indent with spaces, not tabs");
            ++indent;
        }
        if (in.AtComment())
            in.SkipLine();
        if (in.Peek() == '\r')
            in.Take();
        if (in.Ended() || in.Peek() == '\n')
        {
            if (!in.Ended())
                in.Take();
            continue;
        }
        if (indent % IndentWidth)
            errors.Add(in.line, "indent by two spaces per level");
        lines.push_back(ParseLine(in, indent));
    }
    std::vector<DataNode> nodes;
    Gather(lines, 0, nullptr, 0, nodes, errors);
    return nodes;
}

DataValue ParseJson(std::string_view text, DataErrors& errors)
{
    Cursor in{text, errors};
    DataValue value = ParseJsonValue(in);
    in.SkipBlanks(true);
    if (!in.Ended())
        errors.Add(in.line, "unexpected text after the end");
    return value;
}
