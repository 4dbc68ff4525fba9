/*
 * Turns a command line into one release: it opens the key, packs what the two parameters name,
 * publishes that and prints the public key. The moxwell option both chooses what is published and
 * brings the address of its site. The exit code is 0 for success, 1 for an error on the way and 2
 * for a command line that can't be parsed.
 */
#include "base/locale.h"
#include "base/version.h"
#include "moxwell/misc/revision.h"
#include "publish/publish.h"

#include <wx/cmdline.h>
#include <wx/init.h>

#include <iostream>

namespace
{
const wxCmdLineEntryDesc options[] = {
    {wxCMD_LINE_OPTION, nullptr, "key", "the file of the secret key; made when it is missing", wxCMD_LINE_VAL_STRING,
     wxCMD_LINE_OPTION_MANDATORY},
    {wxCMD_LINE_OPTION, nullptr, "site", "the folder that the update site serves", wxCMD_LINE_VAL_STRING,
     wxCMD_LINE_OPTION_MANDATORY},
    {wxCMD_LINE_OPTION, nullptr, "version", "by default the version of this build", wxCMD_LINE_VAL_STRING, 0},
    {wxCMD_LINE_OPTION, nullptr, "moxwell", "publishes Moxwell and its module, for the site with this address",
     wxCMD_LINE_VAL_STRING, 0},
    {wxCMD_LINE_PARAM, nullptr, nullptr, "PROGRAM", wxCMD_LINE_VAL_STRING, 0},
    {wxCMD_LINE_PARAM, nullptr, nullptr, "LOCALE|MODULE", wxCMD_LINE_VAL_STRING, 0},
    wxCMD_LINE_DESC_END};
} // namespace

/// Publishes a release, and prints the public key that players need for it.
int main(int count, char** arguments)
try
{
    UseProgramLocale();
    const wxInitializer toolkit;
    wxCmdLineParser line(options, count, arguments);
    if (line.Parse() != 0)
        return 2;
    wxString key_file, site, address;
    line.Found("key", &key_file);
    line.Found("site", &site);
    const bool is_moxwell = line.Found("moxwell", &address);
    wxString version = is_moxwell ? std::to_string(GetLobbyRevision()) : GetQuennetVersion();
    // Found leaves the version alone when the option is missing, so the default from above stays.
    line.Found("version", &version);

    const Publisher publisher(key_file, site);
    if (is_moxwell)
        publisher.PublishMoxwell(version, PackMoxwellRelease({line.GetParam(0), line.GetParam(1)}), address);
    else
        publisher.Publish(version, PackRelease(line.GetParam(0), line.GetParam(1)));
    // The key goes to the standard output and errors go to the other stream, so a script can
    // capture it.
    std::cout << publisher.GetPublicKey().utf8_string() << std::endl;
    return 0;
}
catch (const std::exception& error)
{
    std::cerr << "publish: " << error.what() << std::endl;
    return 1;
}
