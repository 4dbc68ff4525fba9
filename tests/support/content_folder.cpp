/*
 * Builds a throwaway data folder beside the test's executable and removes it with the object. The
 * constructor makes the folder and copies the chosen library in; the other methods work on paths
 * relative to it. Calls of the library reach the test through trace.txt, which TakeCalls reads and
 * empties.
 */
#include "support/content_folder.h"

#include <fstream>
#include <iterator>
#include <sstream>

#include <stdlib.h>

namespace fs = std::filesystem;

namespace
{
const fs::path programs_folder = PROGRAMS_FOLDER;

fs::path MakeFolder()
{
    // In the test's own program folder, which goes away with the test.
    std::string name = fs::read_symlink("/proc/self/exe").parent_path() / "content.XXXXXX";
    // Replaces the six X's inside name itself, so the returned string is the folder that was made.
    if (!mkdtemp(name.data()))
        throw std::runtime_error("can't make " + name);
    return name;
}
} // namespace

ContentFolder::ContentFolder(const std::string& library) : m_path(MakeFolder())
{
    fs::copy_file(programs_folder / library, m_path / "garvik.so");
}

ContentFolder::~ContentFolder()
{
    std::error_code ignored;
    // With an error code, a failed removal doesn't throw out of the destructor.
    fs::remove_all(m_path, ignored);
}

void ContentFolder::Write(const std::string& name, const std::string& content) const
{
    fs::create_directories((m_path / name).parent_path());
    std::ofstream stream(m_path / name, std::ios::binary);
    stream << content;
}

std::string ContentFolder::Read(const std::string& name) const
{
    std::ifstream stream(m_path / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

void ContentFolder::AddSamples() const
{
    for (const char* folder : {"maps", "mods", "ai"})
        fs::copy(programs_folder / folder, m_path / folder, fs::copy_options::recursive);
}

wxString ContentFolder::AddEngine() const
{
    // A hard link needs both folders on one file system.
    fs::create_hard_link(programs_folder / "orvel.exe", m_path / "orvel.exe");
    return GetPath() + "/orvel.exe";
}

std::vector<std::string> ContentFolder::TakeCalls() const
{
    std::istringstream trace(Read("trace.txt"));
    Write("trace.txt", "");
    std::vector<std::string> calls;
    for (std::string call; std::getline(trace, call);)
        calls.push_back(call);
    return calls;
}
