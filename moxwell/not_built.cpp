#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <stdexcept>
#include <string>

/// The body of every function that is declared and not written yet: see cmake/not_built.sh.
extern "C" [[noreturn]] void NotBuilt(const char* symbol)
{
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr),
                                                           std::free);
    throw std::logic_error(std::string("Not built yet: ") + (name ? name.get() : symbol));
}
