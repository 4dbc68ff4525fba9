#pragma once

#include "moxwell/misc/revision.h"

#include <wx/string.h>

#include <optional>
#include <vector>

// What reaches the network, the machine and other programs. For the main thread.

class Socket;

/// Sends one datagram from `local_port`, which becomes the port that was used: 0 leaves the choice to the system.
/// Throws `std::runtime_error` when the port is taken or the host out of reach. Give an address, such as the socket's
/// `GetPeerAddress()`: a name is looked up while the windows wait.
void SendUDPStr(const wxString& host, int remote_port, int& local_port, const wxString& text);
/// The same with a time-to-live of 128.
void SendUDPStrEx(const wxString& host, int remote_port, int& local_port, const wxString& text);

/// This machine's end of the connection, else the address of its first adapter; empty without a network.
wxString GetLocalIP(Socket* connection = nullptr);

/// A password as the lobby server takes it.
wxString GetMD5Hash(const wxString& text);
/// In MHz; 0 when the system doesn't say.
int GetCPUSpeed();
/// The clock, unless the processor's name ends in a rating, which says more: "AMD Athlon(tm) 64 Processor 3200+".
int RateProcessor(const wxString& name, int clock);

/// 0 until one has been generated.
int GetLobbyUserID();
void GenerateAndSaveLobbyUserID();

/// Runs a program in the program folder and gives the lines that it printed; none when it can't be started.
/// The event loop runs meanwhile. A program that takes more than ten seconds is ended.
std::vector<wxString> CaptureProgramOutput(const std::vector<wxString>& arguments);
/// What "orvel.exe /V" says. When it says nothing: an error box, and no version.
std::optional<wxString> GetOrvelVersionFromEXE();

/// Opens only http, https, ftp and mailto; an address without a scheme is a web page. All else is a main-log line.
void OpenURLInDefaultBrowser(const wxString& url);

/// "BATTLE", "CONNECT", "DISCONNECT", "NOTIFY" or "RING", in any case.
void PlayResSound(const wxString& name);
