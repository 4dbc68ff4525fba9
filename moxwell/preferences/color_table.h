/*
 * Ties each colour field of `TColors` to its registry name, its label and the component that shows
 * it, so that code can loop over the colours instead of naming them. The table holds no colours
 * itself: a row only says where to find one in a `TColors` object.
 */
#pragma once

#include "moxwell/preferences/preferences.h"

/// One of `Colors`, as the registry and the colours window know it.
struct ColorSetting
{
    enum Group
    {
        Chat,
        Other
    };

    Group group;
    const char* name;
    // Needs an object to give a value: for the "Data" row, `Colors.*member` is `Colors.Data`.
    int TColors::*member;
    const char* label;
    /// The component that shows it.
    const char* swatch;
};

// A field added to `TColors` needs a row here as well; the compiler doesn't notice a missing one.
inline constexpr ColorSetting ColorSettings[] = {
    {ColorSetting::Chat, "MyText", &TColors::MyText, "My text :", "Panel13"},
    {ColorSetting::Chat, "Normal", &TColors::Normal, "Normal :", "Panel0"},
    {ColorSetting::Chat, "AdminText", &TColors::AdminText, "Admin text :", "Panel14"},
    {ColorSetting::Chat, "Data", &TColors::Data, "Data :", "Panel1"},
    {ColorSetting::Chat, "Error", &TColors::Error, "Error :", "Panel2"},
    {ColorSetting::Chat, "Info", &TColors::Info, "Info :", "Panel3"},
    {ColorSetting::Chat, "MinorInfo", &TColors::MinorInfo, "Minor Info :", "Panel4"},
    {ColorSetting::Chat, "ChanJoin", &TColors::ChanJoin, "Channel join :", "Panel5"},
    {ColorSetting::Chat, "ChanLeft", &TColors::ChanLeft, "Channel left :", "Panel6"},
    {ColorSetting::Chat, "MOTD", &TColors::MOTD, "MOTD :", "Panel7"},
    {ColorSetting::Chat, "SayEx", &TColors::SayEx, "SayEx :", "Panel8"},
    {ColorSetting::Chat, "Topic", &TColors::Topic, "Topic :", "Panel9"},
    {ColorSetting::Chat, "OldMsgs", &TColors::OldMsgs, "Old messages :", "Panel15"},
    {ColorSetting::Other, "ClientAway", &TColors::ClientAway, "Away player :", "Panel10"},
    {ColorSetting::Other, "MapModUnavailable", &TColors::MapModUnavailable, "Map/Mod not available :", "Panel11"},
    {ColorSetting::Other, "BotText", &TColors::BotText, "Bot color :", "Panel12"},
};
