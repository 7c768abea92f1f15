#pragma once
// Reads data values into described fields. References are resolved later, when all objects exist. For the core's own
// sources only.
#include "engine/core/Actions.h"
#include "engine/core/DataFile.h"
#include "engine/core/Object.h"

class Reader
{
public:
    explicit Reader(DataErrors& errors);
    void Error(int line, std::string_view what); // adds the current object and component to the message
    void ReadField(void* owner, const Field& field, const DataValue& value);
    void Refer(RefBase& field, const Type& type, const DataValue& value);
    void Bind(Actions& actions, const DataValue& value);
    void Resolve();
    WrittenAt PlaceOf(const DataValue& value) const;

    // The object that references are relative to. Null in a table, which can only refer to templates.
    Object* from = nullptr;
    std::string where; // prefix for error messages: "Lobby/Play.Button"

private:
    struct Pending
    {
        const void* root; // the component's field with the reference; reading the field again discards this entry
        RefBase* reference;
        const Type* type;
        BoundAction* action;
        Object* from;
        std::string text, where;
        int line;
    };
    Referable* Search(const Pending& wanted, std::string_view path, const Type& type);
    void ResolveAction(const Pending& pending);
    void ReadArgument(const Pending& pending, std::string_view operation, std::string_view value);
    DataErrors& errors;
    std::vector<Pending> pending;
    const void* root = nullptr;
};

std::optional<double> ParseNumber(std::string_view word);
