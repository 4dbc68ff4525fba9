/*
 * Gathers what is known of an unhandled error and writes it down as text. `MoxwellError` records
 * its stack when it is made, `Crash::Of` takes this and the other facts out of the exception,
 * `DescribeCrash` puts them together with the state of the system, and `LogCrashReport` appends
 * the result to the log. The report is made of blocks of lines, and an empty block leaves no trace
 * in it.
 */
#include "moxwell/windows/crash_report.h"

#include "moxwell/forms/component.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/system.h"

#include <wx/file.h>
#include <wx/stdpaths.h>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <link.h>
#include <sys/utsname.h>

#include <fstream>
#include <map>

namespace
{
constexpr int DelimiterWidth = 100;
constexpr char DelimiterChar = '-';
constexpr int MaxStackDepth = 64;

using Lines = std::vector<wxString>;

wxString Demangled(const char* name)
{
    // The demangler allocates its result with malloc, so it is released with free. It gives null
    // for a name that it can't read, and then the raw name is used.
    const std::unique_ptr<char, decltype(&free)> readable(abi::__cxa_demangle(name, nullptr, nullptr, nullptr), &free);
    return readable ? readable.get() : name;
}

wxString TimeStamp(const wxDateTime& time)
{
    return time.FormatISOCombined(' ');
}

Lines ErrorBlock(const Crash& crash)
{
    const void* address = crash.stack.empty() ? nullptr : crash.stack.front();
    // The address stands only in reports for the main thread, the others name their thread
    // instead. It is null when no stack was recorded.
    return {"Exception class: " + crash.class_name,
            crash.thread.empty() ? wxString::Format("Exception address: %p", address) : "Thread: " + crash.thread};
}

/// With the offset in its module, which is what addr2line takes.
wxString StackLine(const void* address)
{
    wxString line = wxString::Format("[%p]", address);
    Dl_info place{};
    // An address in no loaded module is reported bare.
    if (!dladdr(address, &place))
        return line;
    // A module loaded at 0x1000 and an address of 0x1234 give 0x234, which stays the same wherever
    // the module is loaded.
    const auto offset = static_cast<const char*>(address) - static_cast<const char*>(place.dli_fbase);
    line << wxString::Format(" %s + 0x%lx", wxFileNameFromPath(wxString::FromUTF8(place.dli_fname)), offset);
    return place.dli_sname ? line + " " + Demangled(place.dli_sname) : line;
}

Lines StackBlock(const Crash& crash)
{
    if (crash.stack.empty())
        return {};
    Lines lines{"Stack list, generated " + TimeStamp(crash.time)};
    std::ranges::transform(crash.stack, std::back_inserter(lines), StackLine);
    return lines;
}

/// What the kernel says of the first processor.
wxString ProcessorValue(std::string_view key)
{
    std::ifstream processors("/proc/cpuinfo");
    for (std::string line; std::getline(processors, line);)
    {
        // The first match ends the search, so later processors aren't read. From "model name : X"
        // this takes what follows the colon, without the blanks before it.
        if (line.starts_with(key))
            return wxString::FromUTF8(line).AfterFirst(':').Trim(false);
    }
    return {};
}

Lines SystemBlock()
{
    utsname system{};
    uname(&system);
    int major = 0;
    int minor = 0;
    int build = 0;
    wxGetOsVersion(&major, &minor, &build);
    const wxSize screen = wxGetDisplaySize();
    return {wxString::Format("System   : %s %s, Version: %d.%d, Build: %x, \"%s\"", system.sysname, system.machine,
                             major, minor, build, system.version),
            wxString::Format("Processor: %s, %s, %d MHz %s", ProcessorValue("vendor_id"), ProcessorValue("model name"),
                             GetCPUSpeed(), ProcessorValue("flags").Contains(" mmx") ? "MMX" : ""),
            wxString::Format("Display  : %dx%d pixels, %d bpp", screen.x, screen.y, wxDisplayDepth())};
}

Lines ModulesBlock()
{
    using Modules = std::map<unsigned long, wxString>;
    // The map sorts the modules by their load address.
    Modules modules;
    // The function takes a plain function pointer, so the lambda can't capture anything and gets
    // the map through the last argument.
    dl_iterate_phdr(
        [](dl_phdr_info* module, size_t, void* found)
        {
            (*static_cast<Modules*>(found))[module->dlpi_addr] = wxString::FromUTF8(module->dlpi_name);
            // Zero goes on to the next module, anything else would end the walk.
            return 0;
        },
        &modules);

    Lines lines{"List of loaded modules:"};
    for (const auto& [address, path] : modules)
    {
        // The program itself is listed without a name, so its path is filled in.
        lines.push_back(
            wxString::Format("[%.8lx] %s", address, path.empty() ? wxStandardPaths::Get().GetExecutablePath() : path));
        lines.push_back("           (no version info)");
    }
    return lines;
}

Lines ControlsBlock(const wxWindow* focused)
{
    if (!focused)
        return {};
    Lines lines{"Active Controls hierarchy:"};
    // Goes from the focused control outwards and ends with its top level window, so the owner of a
    // dialog isn't listed.
    for (const wxWindow* control = focused; control; control = control->IsTopLevel() ? nullptr : control->GetParent())
    {
        const Component* component = FindComponent(control);
        lines.push_back(component ? component->ClassName + " \"" + component->Name + "\""
                                  : wxString(control->GetClassInfo()->GetClassName()) + " \"\"");
    }
    return lines;
}
} // namespace

MoxwellError::MoxwellError(const wxString& message) : std::runtime_error(message.utf8_string()), Stack(MaxStackDepth)
{
    // The stack has room for 64 entries; `backtrace` fills in the innermost calls first and
    // returns how many there are. If the return address isn't among them, the whole stack is kept.
    Stack.resize(backtrace(Stack.data(), MaxStackDepth));
    // It begins where the error is made, not in here.
    if (const auto maker = std::ranges::find(Stack, __builtin_return_address(0)); maker != Stack.end())
        Stack.erase(Stack.begin(), maker);
}

Crash Crash::Of(std::exception_ptr error, const wxString& thread)
{
    // These values stand when nothing better is found: for an empty pointer, or an error that
    // isn't a `std::exception`.
    Crash crash{"Unknown error", "unknown", thread, {}, wxDateTime::Now()};
    try
    {
        // Only throwing the error again lets the handlers below find out its type.
        if (error)
            std::rethrow_exception(error);
    }
    catch (const std::exception& known)
    {
        crash.message = wxString::FromUTF8(known.what());
        crash.class_name = Demangled(typeid(known).name());
        if (const auto* own = dynamic_cast<const MoxwellError*>(&known))
        {
            // The moment of the making replaces the present one, as the error may have been caught
            // much later.
            crash.stack = own->Stack;
            crash.time = own->Time;
        }
    }
    catch (...)
    {
        // This works only inside a handler, and the type can be null for an exception from outside
        // C++.
        if (const std::type_info* type = abi::__cxa_current_exception_type())
            crash.class_name = Demangled(type->name());
    }
    if (!crash.message.EndsWith("."))
        crash.message += ".";
    return crash;
}

wxString ReportDelimiter()
{
    return wxString(DelimiterChar, DelimiterWidth);
}

wxString DescribeCrash(const Crash& crash, const wxWindow* focused)
{
    wxString text;
    // Each block ends with a delimiter, the last one included. An empty block gets none, so no two
    // delimiters meet.
    for (const Lines& block :
         {ErrorBlock(crash), StackBlock(crash), SystemBlock(), ModulesBlock(), ControlsBlock(focused)})
    {
        for (const wxString& line : block)
            text << line << "\n";
        if (!block.empty())
            text << ReportDelimiter() << "\n";
    }
    return text;
}

void LogCrashReport(const wxString& report)
{
    // Keeps wxWidgets from showing its own message when the log can't be opened.
    const wxLogNull no_complaints;
    wxFile log(ProgramFile("moxwell_Err.log"), wxFile::write_append);
    if (!log.IsOpened())
        return;
    const wxString frame('=', DelimiterWidth);
    // The text is filled up to 96 characters, which with two at either side makes 100, as wide as
    // the frame.
    const wxString heading = wxString::Format("= %-*s =", DelimiterWidth - 4, TimeStamp(wxDateTime::Now()));
    // An empty line parts the report from the one before, but doesn't begin a new log.
    wxString text = log.Length() > 0 ? "\r\n" : "";
    // The text is split at its line feeds and joined with CR LF, each line losing the blanks at
    // its end.
    for (wxString line : SplitAtChar(frame + "\n" + heading + "\n" + frame + "\n" + report, '\n'))
        text << line.Trim() << "\r\n";
    log.Write(text, wxConvUTF8);
}
