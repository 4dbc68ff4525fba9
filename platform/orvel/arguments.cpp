#include "arguments.h"

#include "script.h"

#include <stdexcept>

Arguments ReadArguments(const std::vector<std::string>& words)
{
    Arguments arguments;
    // Full paths begin with "/" as well: only whole words are options.
    for (size_t i = 0; i < words.size(); ++i)
    {
        const bool is_last = i + 1 == words.size();
        if (words[i] == "/V")
            arguments.wants_version = true;
        else if (words[i] == "/minimise")
            continue; // there is no window
        else if (words[i] == "/quit" && !is_last)
        {
            arguments.most_seconds = ReadNumber<int>(words[++i]);
            if (!arguments.most_seconds)
                throw std::runtime_error("/quit: \"" + words[i] + "\" is no number of seconds");
        }
        else if (words[i] == "/C" && !is_last)
        {
            // Its file comes without quotes: it is everything up to the last argument.
            std::string& file = arguments.config_file.emplace();
            while (++i + 1 < words.size())
                file += (file.empty() ? "" : " ") + words[i];
            --i;
        }
        else if (is_last)
            arguments.file = words[i];
        else
            throw std::runtime_error("unknown argument \"" + words[i] + "\"");
    }
    if (arguments.file.empty() && !arguments.wants_version)
        throw std::runtime_error("a start script or a replay is missing");
    return arguments;
}
