/*
 * Holds the texts for the group actions, found by position: entry i describes the bit 1 << i, so
 * "autokick" at index 5 goes with the mask 32.
 */
#include "settings/group_actions.h"

#include <wx/translation.h>

// wxTRANSLATE only marks a text for the catalogue, so whoever shows it has to translate it then.
// The config names aren't marked, which keeps the keys alike in every language.
const std::array<GroupActionTexts, 8> group_action_texts = {{
    {wxTRANSLATE("none"), "none", wxTRANSLATE("no action at all")},
    {wxTRANSLATE("highlight"), "highlight", wxTRANSLATE("highlight user in nick list and battles he participates in")},
    {wxTRANSLATE("notify login/out"), "notify_login",
     wxTRANSLATE("popup a message box when user logs in/out from  the server")},
    {wxTRANSLATE("ignore chat"), "ignore_chat", wxTRANSLATE("you won't see message by these users in normal channels")},
    {wxTRANSLATE("ignore pm"), "ignore_pm",
     wxTRANSLATE("ignore private messages of these users, no pm window will open if any of these try to contact you "
                 "privately")},
    {wxTRANSLATE("autokick"), "autokick", wxTRANSLATE("automatically kick users from battles hosted by yourself")},
    {wxTRANSLATE("notify hosted battle"), "notify_hosted",
     wxTRANSLATE("popup a message box when user hosts a new battle")},
    {wxTRANSLATE("notify status change"), "notify_status",
     wxTRANSLATE("popup a message box when user changes away status")},
}};
