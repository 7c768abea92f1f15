#pragma once
// Reads data values into described fields. References wait until the whole tree of the file stands.
// For the core's own sources only.
#include "engine/core/Actions.h"
#include "engine/core/DataFile.h"
#include "engine/core/Object.h"

class Reader
{
public:
    explicit Reader(DataErrors& errors);
    void Error(int line, std::string_view what); // with the object and component that are being read
    void ReadField(void* owner, const Field& field, const DataValue& value);
    void Refer(RefBase& field, const Type& type, const DataValue& value);
    void Bind(Actions& actions, const DataValue& value);
    void Resolve(); // all references that wait
    WrittenAt PlaceOf(const DataValue& value) const;

    Object* from = nullptr; // none in a table: only templates can be named there
    std::string where;      // "Lobby/Play.Button"

private:
    struct Pending
    {
        const void* root; // the field of a component that it stands in: read again, it replaces these
        RefBase* reference;
        const Type* type;
        BoundAction* action;
        Object* from;
        std::string text, where;
        int line;
    };
    Referable* Search(const Pending& wanted, std::string_view path, const Type& type);
    void ResolveAction(const Pending& pending);
    DataErrors& errors;
    std::vector<Pending> pending;
    const void* root = nullptr;
};

std::optional<double> ParseNumber(std::string_view word);
