#pragma once

#include <array>

/// What the lobby does with the members of a user group: the bits of the group's mask.
enum GroupAction
{
    ActionNone = 1 << 0,
    ActionHighlight = 1 << 1,
    ActionNotifyLogin = 1 << 2,
    ActionIgnoreChat = 1 << 3,
    ActionIgnorePm = 1 << 4,
    ActionAutokick = 1 << 5,
    ActionNotifyHosted = 1 << 6,
    ActionNotifyStatus = 1 << 7,
};

struct GroupActionTexts
{
    const char* display_name; ///< to be translated
    const char* config_name;  ///< its key in the settings
    const char* description;  ///< to be translated
};

/// In the order of the bits.
extern const std::array<GroupActionTexts, 8> group_action_texts;
