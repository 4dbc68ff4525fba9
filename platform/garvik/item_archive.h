#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// One map, game or AI as it lies on the disk: a folder, or that folder packed, as 7z when the name ends in ".sd7" and
/// else as zip. Whatever can't be read throws.
class ItemArchive
{
public:
    struct File
    {
        std::string name; ///< with "/" between folders
        std::uint64_t size;
    };

    explicit ItemArchive(std::filesystem::path path) : m_path(std::move(path)) {}

    std::vector<File> ListFiles() const;

    /// Nothing when there is no such file.
    std::optional<std::string> ReadFile(std::string_view name) const;

    /// Over names and contents: a folder and its zip file have the same. Never 0.
    std::uint32_t Checksum() const;

private:
    using Reader = std::function<std::string()>;
    /// Gives false to end the visit.
    using Visitor = std::function<bool(const File&, const Reader&)>;

    void VisitFiles(const Visitor& visit) const;
    void VisitFolder(const Visitor& visit) const;
    void VisitPacked(const Visitor& visit) const;

    std::filesystem::path m_path;
};

/// The whole of a file on the disk.
std::string ReadWholeFile(const std::filesystem::path& path);
