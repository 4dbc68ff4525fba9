#pragma once

#include <functional>
#include <iostream>
#include <map>
#include <stdexcept>
#include <string>

/// For each option of a command line ("--port"), what takes its value.
using ProgramOptions = std::map<std::string, std::function<void(const std::string&)>>;

/// Reads the arguments of `main` as pairs of option and value. Anything else throws.
inline void ReadProgramOptions(int count, char** arguments, const ProgramOptions& known)
{
    for (int i = 1; i < count; i += 2)
    {
        const auto option = known.find(arguments[i]);
        if (option == known.end())
            throw std::runtime_error(std::string("unknown option ") + arguments[i]);
        if (i + 1 == count)
            throw std::runtime_error(option->first + " needs a value");
        option->second(arguments[i + 1]);
    }
}

/// A server's `main`: answers "--help" with the usage, or else serves. What that throws is told, and gives code 2.
inline int RunServer(const char* name, const char* usage, int count, char** arguments, void (*serve)(int, char**))
try
{
    if (count == 2 && std::string(arguments[1]) == "--help")
        std::cout << usage;
    else
        serve(count, arguments);
    return 0;
}
catch (const std::exception& error)
{
    std::cerr << name << ": " << error.what() << " (" << name << " --help lists the options)" << std::endl;
    return 2;
}
