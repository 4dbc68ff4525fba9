/*
 * Carries settings of an older form over into the present one: engine paths, servers with their
 * accounts, colours and channels. Each method reads the old entries, removes or overwrites them,
 * and stores the values in their new form. Old and new partly share groups and keys, so reading
 * has to come first.
 */
#include "settings/settings.h"

#include "settings/qn_win_conf.h"

#include <algorithm>

namespace
{
struct OldColour
{
    const char* key;
    const char* missing;
};

constexpr OldColour old_chat_colours[] = {
    {"/Chat/Colour/Normal", "0 0 0"},           {"/Chat/Colour/Background", "255 255 255"},
    {"/Chat/Colour/Highlight", "255 0 0"},      {"/Chat/Colour/Mine", "138 138 138"},
    {"/Chat/Colour/Notification", "255 40 40"}, {"/Chat/Colour/Server", "0 80 128"},
    {"/Chat/Colour/Client", "20 200 25"},       {"/Chat/Colour/JoinPart", "66 204 66"},
    {"/Chat/Colour/Error", "128 0 0"},          {"/Chat/Colour/Time", "100 100 140"},
    {"/Chat/Colour/Action", "230 0 255"},
};

/// The old lists name their length. Some have gaps, and in a damaged file it may be any number.
constexpr int longest_old_list = 1000;

struct OldAccount
{
    wxString server;
    wxString nick;
    wxString password;
    bool save_password;
    wxString host;
    int port;
};
} // namespace

void Settings::ConvertOldOrvelDirsOptions()
{
    // Without a path of their own they are searched for.
    if (const wxString library = ReadText("/Orvel/garvik_loc"); !library.empty())
        SetGarvikLib("default", library);
    if (const wxString engine = ReadText("/Orvel/exec_loc"); !engine.empty())
        SetOrvelBinary("default", engine);
    SetOrvelCurrentIndex("default");
    // Only the two paths are carried over; the other three entries just go.
    for (const char* old : {"garvik_loc", "use_orvel_def_loc", "use_garvik_def_loc", "dir", "exec_loc"})
        m_config->DeleteEntry(wxString("/Orvel/") + old);
}

void Settings::ConvertOldServerSettings()
{
    std::vector<OldAccount> accounts;
    // A count of 5000 is cut to 1000, and a negative one gives no rounds.
    const int count = std::min(PeekNumber("/Servers/Count", 0), longest_old_list);
    for (int i = 0; i < count; ++i)
    {
        const wxString name = PeekText("/Servers/Server" + std::to_string(i), "");
        // A gap in the numbering is skipped, and the servers after it are still taken.
        if (name.empty())
            continue;
        const wxString old = "/Server/" + name + "/";
        // The renamed server gets the name of the first built-in one, so its account joins that
        // entry.
        accounts.push_back({name == "Zarn Server" ? wxString("Official server") : name, PeekText(old + "nick", ""),
                            PeekText(old + "pass", ""), PeekNumber(old + "savepass", 0) != 0,
                            PeekText(old + "host", GetEndpoint(Endpoints::OfficialServer).host),
                            PeekNumber(old + "port", Endpoints::OfficialServer.port)});
    }

    // The new entries lie below /Server too, so deleting after the first write would take them
    // along. The defaults come before the accounts so that an account's own host and port win.
    m_config->DeleteGroup("/Server");
    m_config->DeleteGroup("/Servers");
    SetDefaultServerSettings();
    for (const OldAccount& account : accounts)
    {
        SetServer(account.server, account.host, account.port);
        SetServerAccountNick(account.server, account.nick);
        SetServerAccountPass(account.server, account.password);
        SetServerAccountSavePass(account.server, account.save_password);
    }
}

void Settings::ConvertOldColourSettings()
{
    // Old and new text stand under the same key, so the key doesn't tell which form an entry has.
    for (const OldColour& old : old_chat_colours)
        WriteCssColour(old.key, ColourFromOldString(ReadText(old.key, old.missing)));
    SetMyLastColour(ColourFromOldString(ReadText("/Hosting/MyLastColour", "255 255 0")));

    for (const wxString& palette : GetGroupList("/CustomColors"))
    {
        // A missing colour is written as white, so each palette ends up with 16.
        for (int i = 0; i < 16; ++i)
        {
            const wxString key = "/CustomColors/" + palette + "/" + std::to_string(i);
            WriteHexColour(key, ColourFromOldString(ReadText(key, "255 255 255")));
        }
    }
    for (const wxString& group : GetGroupList("/Groups"))
    {
        // The group's name comes from the file and is in key form already. The missing value 100
        // 100 140 is #64648C, as in GetGroupHLColor.
        const wxString key = "/Groups/" + group + "/Opts/HLColor";
        WriteHexColour(key, ColourFromOldString(ReadText(key, "100 100 140")));
    }
}

void Settings::ConvertOldChannelSettings()
{
    const int count = std::min(PeekNumber("/Channels/Count", 0), longest_old_list);
    m_config->DeleteEntry("/Channels/Count");
    for (int i = 0; i < count; ++i)
    {
        const wxString key = "/Channels/Channel" + std::to_string(i);
        const wxString channel = PeekText(key, "");
        m_config->DeleteEntry(key);
        // "main key" gives main and key. Without a space AfterLast would return the whole text,
        // and the channel's name would be passed twice.
        if (!channel.empty())
            AddChannelJoin(channel.BeforeFirst(' '), channel.Contains(" ") ? channel.AfterLast(' ') : wxString());
    }
}
