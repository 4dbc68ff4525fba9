#pragma once

#include <filesystem>
#include <map>
#include <string>

/// Writes a zip file of these files by name, and the folders that it needs. Nothing is compressed, so a large file
/// makes a large archive. Gives the path.
std::filesystem::path WriteZip(const std::filesystem::path& path, const std::map<std::string, std::string>& files);
