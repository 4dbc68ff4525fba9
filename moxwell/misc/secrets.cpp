/*
 * Creates the folder with access for its owner alone before naming the key file.
 */
#include "moxwell/misc/secrets.h"

#include "base/system_util.h"

#include <wx/utils.h>

SecretBox MoxwellSecrets()
{
    const wxString folder = wxGetHomeDir() + "/.moxwell";
    EnsureDirectoryExists(folder, 0700);
    return SecretBox(folder + "/secret.key");
}
