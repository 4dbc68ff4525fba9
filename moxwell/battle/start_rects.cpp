/*
 * Answers questions about the start rectangles, sends them to the server and measures how much
 * metal they enclose. The functions read the shared StartRects and leave it unchanged; an empty
 * optional marks a free slot.
 */
#include "moxwell/battle/start_rects.h"

#include "moxwell/battle/option_numbers.h"
#include "moxwell/mainwindow/main_form.h"

#include <cmath>
#include <numeric>

namespace
{
/// The protocol counts in halves of a per cent.
constexpr int protocol_scale = 2;

// Works on its own copy of the area, limited to the map so that the pointers stay within the
// cells. The right and bottom bounds are left out, so rectangles that touch share no cell. In a
// map 256 cells wide, 25 per cent is cell 64.
std::uint64_t MetalIn(TRect area, const InfoMap& metal)
{
    NormalizeRect(area);
    LimitRect(area, WholeMap);
    const auto cell = [](int per_cent, int cells) { return std::lrint(per_cent * static_cast<double>(cells) / 100); };
    std::uint64_t sum = 0;
    for (long row = cell(area.Top, metal.Height); row < cell(area.Bottom, metal.Height); ++row)
    {
        const unsigned char* first = metal.Cells.data() + row * metal.Width;
        sum = std::accumulate(first + cell(area.Left, metal.Width), first + cell(area.Right, metal.Width), sum);
    }
    return sum;
}
} // namespace

bool HasStartRect(int slot)
{
    return slot >= 0 && slot < MaxTeams && StartRects[slot];
}

int CountStartRects()
{
    return MaxTeams - std::ranges::count(StartRects, std::optional<TRect>());
}

int GetFirstMissingStartRect()
{
    return std::ranges::find(StartRects, std::optional<TRect>()) - StartRects.begin();
}

int GetStartRectAtPos(const wxPoint& per_cent)
{
    int slot = MaxTeams - 1;
    while (slot >= 0 && !(StartRects[slot] && PointInRect(*StartRects[slot], per_cent)))
        --slot;
    return slot;
}

void SendStartRect(int slot)
{
    if (!HasStartRect(slot))
        return;
    const TRect& rect = *StartRects[slot];
    wxString parameters = wxString::Format("%d ", slot);
    // Widened before the multiplication, so that a large edge can't overflow. Slot 1 with 0, 0,
    // 25, 100 gives "1 0 0 50 200 ".
    for (const int edge : {rect.Left, rect.Top, rect.Right, rect.Bottom})
        parameters << std::int64_t{edge} * protocol_scale << ' ';
    MainForm->TryToSendCommand("ADDSTARTRECT", parameters);
}

void SendRemoveStartRect(int slot)
{
    MainForm->TryToSendCommand("REMOVESTARTRECT", wxString::Format("%d", slot));
}

wxString StartRectLabel(int slot, const InfoMap& metal)
{
    const wxString number = wxString::Format("%d/M=", slot + 1);
    const std::uint64_t total = MetalIn(WholeMap, metal);
    // Also keeps the division below from a total of zero.
    if (total == 0 || !HasStartRect(slot))
        return number + "none";
    // Rounds to tenths of a per cent: 1234 of 10000 gives 123.4, then 123, then 12.3.
    return number + DecimalText(std::nearbyint(1000.0 * MetalIn(*StartRects[slot], metal) / total) / 10) + "%";
}
