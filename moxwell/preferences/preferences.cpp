#include "moxwell/preferences/preferences.h"

#include <algorithm>

namespace
{
/// By sort style: none, state, mod, players, map, host, average rank, description.
constexpr std::array BattleSortColumns = {-1, 4, 5, 7, 3, 2, 6, 1};

/// Whatever size the registry holds, the chat stays readable and on the screen.
constexpr int MinFontSize = 4;
constexpr int MaxFontSize = 96;
/// "Fixedsys" at 8 points is as large as other fonts at 10.
constexpr int FixedsysExtraPoints = 2;
} // namespace

wxFont TChatFont::ToFont() const
{
    const int size = std::clamp(Size, MinFontSize, MaxFontSize);
    if (Name.IsSameAs(TChatFont().Name, false))
        return wxFontInfo(size + FixedsysExtraPoints).Family(wxFONTFAMILY_TELETYPE);
    return wxFontInfo(size).FaceName(Name);
}

int BattleSortStyleToColumn(int style)
{
    return BattleSortColumns[style >= 0 && style < std::ssize(BattleSortColumns) ? style : 0];
}

int ColumnToBattleSortStyle(int column)
{
    const auto found = std::ranges::find(BattleSortColumns, column);
    return found == BattleSortColumns.end() ? 0 : static_cast<int>(found - BattleSortColumns.begin());
}
