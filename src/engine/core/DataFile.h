#pragma once
// The text that people write: scenes and templates in a notation of one line an object, tables as JSON.
// Both are read into the same values, and each value knows its line.
#include <string>
#include <string_view>
#include <vector>

struct DataField;
struct DataValue
{
    enum class Kind
    {
        Word,   // 1.5   1,2,3   #ff8c1a   true   Play/Label   @Health   Lobby:Play
        Text,   // "text"
        List,   // [a b]
        Record, // {field=value}
        Nothing // null in JSON
    };
    Kind kind = Kind::Word;
    int line = 0;
    std::string text;              // of a word or text
    std::vector<DataValue> items;  // of a list
    std::vector<DataField> fields; // of a record, in their order
    const DataValue* Field(std::string_view name) const;
};
struct DataField
{
    std::string name;
    DataValue value;
};

struct DataNode // an object in a scene or template file
{
    enum class Kind
    {
        New,     // /Name
        Existing // .Child/Of/It
    };
    struct Part // the object itself (first, no name) or a component
    {
        std::string component; // "Text", "AI_Race"
        int number = 1;        // the second of a class: AI_Race.2
        bool added = false;    // +Text
        int line = 0;
        std::vector<DataField> fields;
    };
    Kind kind = Kind::New;
    int line = 0;
    std::string name;     // or the path
    std::string madeFrom; // =Template
    std::vector<Part> parts;
    std::vector<DataNode> children;
};

struct DataErrors // of one file, all at once: "Lobby.txt:14: Lobby/Play.Button: Button has no field "tapp""
{
    std::string file;
    std::vector<std::string> lines;
    void Add(int line, std::string_view what);
};

std::vector<DataNode> ParseObjects(std::string_view text, DataErrors& errors);
DataValue ParseJson(std::string_view text, DataErrors& errors); // comments are allowed
