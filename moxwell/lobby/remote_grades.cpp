// The server's answer to the map list's "Synchronize grades"

#include "moxwell/lobby/remote_commands.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/maps/map_cards.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/preferences/preferences.h"

#include <cmath>

namespace
{
// The map, its grade and its number of votes, in this order.
constexpr int words_for_a_map = 3;

void TakeGrades(const Line& line, int first_word)
{
    const std::shared_ptr<TMapItem> item = FindMapItem(line.Word(first_word));
    // A map that isn't in the player's list is passed over, and its grade and votes aren't
    // checked.
    if (!item)
        return;
    double grade = 0;
    // Tested as a float, the type that is stored: 1e300 is finite as a double but not as a float.
    Require(line.Word(first_word + 1).ToCDouble(&grade) && std::isfinite(static_cast<float>(grade)));
    // Stands before the other assignments because a malformed number throws, and the item then
    // keeps its old values.
    item->Votes = line.Integer(first_word + 2);
    item->GlobalGrade = static_cast<float>(grade);
    item->GlobalGradeKnown = true;
    item->Changed = true;
}
} // namespace

void Remote::OnMapGrades(const Line& line)
{
    // Two maps make a Count of 7, as (7 - 1) % 3 is 0; they start at words 1 and 4.
    Require((line.Count() - 1) % words_for_a_map == 0);
    // This only marks the box for repainting, which happens later, when the grades are in.
    MapListForm->ScrollBox->Refresh();
    for (int word = 1; word < line.Count(); word += words_for_a_map)
        TakeGrades(line, word);
    if (CurrentPreferences.MapSortStyle == MapsByGlobalGrade)
        MapListForm->SortMapList(MapsByGlobalGrade);
    MapListForm->EndSynchronization("synchronization completed.");
}

void Remote::OnMapGradesFailed(const Line& line)
{
    // Done before the dialog opens, since later lines are handled while it is on the screen.
    MapListForm->EndSynchronization("synchronization failed.");
    const wxString reason = line.Count() == 1 ? wxString("Unspecified error") : line.Sentence(1);
    MessageDlg("Unable to synchronize map grades (reason: " + reason + ")", MessageKind::Warning);
}
