#pragma once
// Saves records as binary object graphs in the published MS-NRBF format. Untrusted files are safe to read: ReadGraph
// only creates what the type contains, checks names and types, and rejects lengths that exceed the file.
#include "engine/storage/Record.h"

std::string WriteGraph(const void* root, const StoredType& type);
// Returns what is wrong with the bytes, or an empty string. After an error, the root can be partly filled. Members that
// are missing in the bytes keep their values, and unknown ones are skipped.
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

// Files have a checksum after the graph, which also detects changed numbers. OpenSeal returns the graph. If the
// checksum is wrong, it returns the whole file, which ReadGraph then rejects. Files without a checksum are accepted.
std::string SealGraph(std::string graph);
std::string_view OpenSeal(std::string_view file);
