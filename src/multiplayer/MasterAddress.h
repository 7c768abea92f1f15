#pragma once
#include <string>

namespace Dromvex::Client
{
// What a player types behind --server, or copies from a chat, as the address of a request. "„192.168.1.5:8055“." has
// the quotes and the full stop of its sentence.
std::string MasterAt(const std::string& typed);

std::string PlaceOf(const std::string& master); // "192.168.1.5:8055"
}
