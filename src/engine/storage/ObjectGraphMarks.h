#pragma once
// Constants of the file format, for the reader and the writer only.
#include "engine/storage/ObjectGraph.h"

#include <bit>

static_assert(std::endian::native == std::endian::little, "numbers are written as they lie in memory");

namespace ObjectGraph
{
using Kind = StoredType::Kind;

enum class Part : std::uint8_t
{
    Header,
    ClassWithId,
    SystemClassWithMembers,
    ClassWithMembers,
    SystemClassWithMembersAndTypes,
    ClassWithMembersAndTypes,
    ObjectString,
    BinaryArray,
    MemberPrimitiveTyped,
    MemberReference,
    ObjectNull,
    End,
    Library,
    ObjectNullMultiple256,
    ObjectNullMultiple,
    ArraySinglePrimitive,
    ArraySingleObject,
    ArraySingleString
};

enum class Member : std::uint8_t
{
    Primitive,
    String,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    StringArray,
    PrimitiveArray
};

enum class Primitive : std::uint8_t
{
    None = 0,
    Boolean = 1,
    Double = 6,
    Int32 = 8,
    Int64 = 9,
    Single = 11,
    DateTime = 13
};

constexpr int LibraryId = 1, RootId = 2, DeepestNesting = 64;
constexpr const char* LibraryName = "Dromvex";
constexpr const char* EnumValue = "value__";

inline Primitive PrimitiveOf(const StoredType& type)
{
    switch (type.kind)
    {
    case Kind::Flag:
        return Primitive::Boolean;
    case Kind::Whole:
        return Primitive::Int32;
    case Kind::Long:
        return Primitive::Int64;
    case Kind::Float:
        return Primitive::Single;
    case Kind::Double:
        return Primitive::Double;
    case Kind::Date:
        return Primitive::DateTime;
    default:
        return Primitive::None;
    }
}

inline std::size_t SizeOf(Primitive type)
{
    switch (type)
    {
    case Primitive::Boolean:
        return 1;
    case Primitive::Int32:
    case Primitive::Single:
        return 4;
    case Primitive::Int64:
    case Primitive::Double:
    case Primitive::DateTime:
        return 8;
    default:
        return 0;
    }
}

inline std::string PairName(const StoredType& dictionary)
{
    return "KeyValuePair[" + dictionary.key->name + "," + dictionary.element->name + "]";
}
}
