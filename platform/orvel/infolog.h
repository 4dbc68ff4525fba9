#pragma once

#include <fstream>
#include <string>

/// The engine's own account of its run, "infolog.txt" in the working folder.
class Infolog
{
public:
    Infolog() : m_stream("infolog.txt") {}

    void Write(const std::string& line) { m_stream << line << std::endl; }

private:
    std::ofstream m_stream;
};
