/*
 * Pairs the label of each map fact with a function that turns a map into the text beside it, so
 * that a list can simply loop over the table.
 */
#pragma once

#include "base/convert.h"
#include "content/map_info.h"

#include <wx/translation.h>

/// A row of the lists that tell the player about a map.
struct MapFact
{
    const char* label; ///< to be translated
    // A plain function pointer, so the lambdas in the table must not capture anything.
    wxString (*text)(const MapInfo& map);
};

// The size is cut to whole numbers: a map of 8192 by 4096 reads 16x8.
inline constexpr MapFact map_facts[] = {
    {wxTRANSLATE("Size"),
     [](const MapInfo& map) { return wxString::Format("%dx%d", map.width / 512, map.height / 512); }},
    {wxTRANSLATE("Windspeed"), [](const MapInfo& map) { return wxString::Format("%d-%d", map.minWind, map.maxWind); }},
    {wxTRANSLATE("Tidal strength"), [](const MapInfo& map) { return IntToWxString(map.tidalStrength); }},
    {wxTRANSLATE("Gravity"), [](const MapInfo& map) { return IntToWxString(map.gravity); }},
    {wxTRANSLATE("Extractor radius"), [](const MapInfo& map) { return IntToWxString(map.extractorRadius); }},
    {wxTRANSLATE("Max metal"), [](const MapInfo& map) { return wxString::FromCDouble(map.maxMetal, 3); }},
    {wxTRANSLATE("Start positions"), [](const MapInfo& map) { return IntToWxString(map.posCount); }}};
