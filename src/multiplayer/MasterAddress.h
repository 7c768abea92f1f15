#pragma once
#include <string>

namespace Dromvex::Client
{
// Returns the URL of the master server for an address that the player typed after --server or copied from a chat.
// Quotes and punctuation around it are ignored, as in "„192.168.1.5:8055“."
std::string MasterAt(const std::string& typed);

std::string HostAndPort(const std::string& master); // for display: "192.168.1.5:8055"; keeps "https://"
}
