#include "arguments.h"

#include "script.h"

#include <stdexcept>

Arguments ReadArguments(const std::vector<std::string>& words)
{
    Arguments arguments;
    // Full paths begin with "/" as well: only whole words are options.
    for (size_t i = 0; i < words.size(); ++i)
    {
        const bool isLast = i + 1 == words.size();
        if (words[i] == "/V")
            arguments.wantsVersion = true;
        else if (words[i] == "/minimise")
            continue; // there is no window
        else if (words[i] == "/quit" && !isLast)
        {
            arguments.mostSeconds = ReadNumber<int>(words[++i]);
            if (!arguments.mostSeconds)
                throw std::runtime_error("/quit: \"" + words[i] + "\" is no number of seconds");
        }
        else if (words[i] == "/C" && !isLast)
        {
            // Its file comes without quotes: it is everything up to the last argument.
            std::string& file = arguments.configFile.emplace();
            while (++i + 1 < words.size())
                file += (file.empty() ? "" : " ") + words[i];
            --i;
        }
        else if (isLast)
            arguments.file = words[i];
        else
            throw std::runtime_error("unknown argument \"" + words[i] + "\"");
    }
    if (arguments.file.empty() && !arguments.wantsVersion)
        throw std::runtime_error("a start script or a replay is missing");
    return arguments;
}
