#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <exception>
#include <stdexcept>
#include <vector>

class wxWindow;

/// An error of the program that remembers where it was made, for the crash report: the stack is gone when it is caught.
class MoxwellError : public std::runtime_error
{
public:
    explicit MoxwellError(const wxString& message);

    std::vector<void*> Stack;
    wxDateTime Time = wxDateTime::Now();
};

/// What is known of an error that nobody has handled.
struct Crash
{
    /// The thread's description is empty for the main thread.
    static Crash Of(std::exception_ptr error, const wxString& thread = "");

    wxString message;
    wxString class_name;
    wxString thread;
    /// Only a `MoxwellError` has these.
    std::vector<void*> stack;
    wxDateTime time;
};

/// The line between the blocks of a report.
wxString ReportDelimiter();
/// Class and place of the error, stack, system, modules, and the control that had the focus, if any.
wxString DescribeCrash(const Crash& crash, const wxWindow* focused);
/// Appends the report to "moxwell_Err.log" beside the program, if that can be written.
void LogCrashReport(const wxString& report);
