#pragma once
// Records as binary object graphs in the published MS-NRBF format. Reading builds nothing but what the given type asks
// for: class names and member types must match, and no length is believed before the bytes for it are there.
#include "engine/storage/Record.h"

std::string WriteGraph(const void* root, const StoredType& type);
// Gives what is wrong with the bytes, nothing when all went well; the root is then partly filled. Members that the
// bytes lack keep their values, members that the record no longer has are skipped.
std::string ReadGraph(std::string_view bytes, void* root, const StoredType& type);

template <class T>
std::string WriteGraph(const T& root)
{
    return WriteGraph(&root, StoredTypeOf<T>());
}
template <class T>
std::string ReadGraph(std::string_view bytes, T& root)
{
    return ReadGraph(bytes, &root, StoredTypeOf<T>());
}

// Files carry a check sum behind the graph, so that a changed number is noticed too. One that has none is a graph by
// itself; one that was cut off or altered is given whole, too, and ReadGraph refuses it.
std::string SealGraph(std::string graph);
std::string_view OpenSeal(std::string_view file);
