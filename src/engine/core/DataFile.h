#pragma once
// Parsers for scenes, templates and clips (one object per line) and for tables (JSON). Each value knows its line.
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
    std::string text;              // if Word or Text
    std::vector<DataValue> items;  // if List
    std::vector<DataField> fields; // if Record, in the order of the file
};
struct DataField
{
    std::string name;
    DataValue value;
};

struct DataNode // an object in a scene, template or clip
{
    enum class Kind
    {
        New,     // /Name
        Existing // .Child/Of/It
    };
    struct Part // the object's own fields (always the first part), or a component
    {
        std::string component; // "Text", "AI_Race"
        int number = 1;        // 2 for AI_Race.2, the second component of that class
        bool added = false;    // written as +Text: a new component, in addition to those of the template
        int line = 0;
        std::vector<DataField> fields;
    };
    Kind kind = Kind::New;
    int line = 0;
    std::string name;     // the path, if Existing
    std::string madeFrom; // =Template
    std::vector<Part> parts;
    std::vector<DataNode> children;
};

struct DataErrors // all errors of one file: "scenes/Lobby.txt:14: Lobby/Play: an object has no field "siez""
{
    std::string file;
    std::vector<std::string> lines;
    void Add(int line, std::string_view what);
};

std::vector<DataNode> ParseObjects(std::string_view text, DataErrors& errors);
DataValue ParseJson(std::string_view text, DataErrors& errors); // comments are allowed
