#include "controls/lists/custom_virt_list_ctrl.h"

#include "support/window_test.h"

#include <wx/popupwin.h>
#include <wx/uiaction.h>

namespace
{

struct City
{
    wxString name;
    int people;
};

City anton{"Anton", 3}, berta{"berta", 1}, caesar{"Caesar", 3}, dora{"Dora", 2}, emil{"emil", 3};

class CityList : public CustomVirtListCtrl<const City*>
{
public:
    CityList(wxWindow* parent, long style = 0)
        : CustomVirtListCtrl(parent, wxID_ANY, wxPoint(0, 0), wxSize(400, 300), wxLC_REPORT | style, "cities", 2, 2,
                             Compare, false, 0)
    {
        AddColumn(0, 150, "Name", "The name");
        AddColumn(1, 100, "People", "", false);
        if (m_sort_order.empty())
            m_sort_order = {{0, {0, 1}}, {1, {1, 1}}};
    }

    void Fill(const std::vector<const City*>& cities)
    {
        m_data = cities;
        SetItemCount(m_data.size());
    }

    void Add(const City& city)
    {
        m_data.push_back(&city);
        SetItemCount(m_data.size());
        MarkDirtySort();
        SortList();
    }

    wxString Names() const
    {
        wxString names;
        for (const City* city : m_data)
            names += city->name + " ";
        return names.Trim();
    }

    using CustomVirtListCtrl::RemoveRow;

private:
    static int Compare(const City* a, const City* b, int column, int direction)
    {
        return direction * (column == 0 ? a->name.CmpNoCase(b->name) : CompareValues(a->people, b->people));
    }

    long GetIndexFromData(const City* const& city) const override
    {
        const auto row = std::ranges::find(m_data, city);
        return row == m_data.end() ? -1 : row - m_data.begin();
    }

    wxString GetWholeText(long row, long column) const override
    {
        return column == 0 ? m_data[row]->name : wxString() << m_data[row]->people;
    }
    int OnGetItemImage(long) const override { return -1; }
    int OnGetItemColumnImage(long, long) const override { return -1; }
};

class VirtualList : public WindowTest
{
protected:
    void Click(int x, int y)
    {
        LetEventsRun(50);
        wxUIActionSimulator mouse;
        mouse.MouseMove(list->ClientToScreen(wxPoint(x, y)));
        mouse.MouseClick();
        LetEventsRun(50);
    }
    // Not twice at the same place: that would be a double click.
    void ClickHeading(int column) { Click((column == 0 ? 40 : 190) + 10 * (++clicks % 3), 8); }
    void ClickRow(int row)
    {
        wxRect rect;
        list->GetItemRect(row, rect);
        Click(40, rect.y + rect.height / 2);
    }

    CityList* list = new CityList(frame);
    int clicks = 0;
};

} // namespace

TEST_F(VirtualList, HeadingsSortAndTheSameElementStaysSelected)
{
    list->Fill({&caesar, &anton, &dora, &berta, &emil});
    list->SortList(true);
    EXPECT_EQ(list->Names(), "Anton berta Caesar Dora emil");

    ClickRow(1);
    EXPECT_EQ(list->GetSelectedData(), &berta);

    ClickHeading(0);
    EXPECT_EQ(list->Names(), "emil Dora Caesar berta Anton");
    // A new first key starts in the other direction; equal rows follow the one before.
    ClickHeading(1);
    EXPECT_EQ(list->Names(), "berta Dora emil Caesar Anton");
    EXPECT_EQ(list->GetSelectedData(), &berta);
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{0});

    ClickHeading(1);
    EXPECT_EQ(list->Names(), "emil Caesar Anton Dora berta");
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{4});

    wxUIActionSimulator().Char(WXK_UP);
    LetEventsRun(50);
    EXPECT_EQ(list->GetSelectedData(), &dora) << "the keys go on from the selected row";
}

TEST_F(VirtualList, SelectionStaysWithItsElementWhileOthersComeAndGo)
{
    list->Fill({&berta, &dora});
    ClickRow(1);
    list->Add(anton);
    list->Add(emil);
    EXPECT_EQ(list->GetSelectedData(), &dora);
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{2});

    list->RemoveRow(0);
    EXPECT_EQ(list->GetSelectedData(), &dora);
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{1});

    list->RemoveRow(1);
    EXPECT_EQ(list->GetSelectedData(), nullptr);
    EXPECT_EQ(list->Names(), "berta emil");
    EXPECT_TRUE(list->GetSelectedRows().empty());
}

TEST_F(VirtualList, KeepsTheOrderOfEqualRows)
{
    static City first{"Same", 1}, second{"Same", 1}, third{"Same", 1};
    list->Fill({&first, &second, &third});
    for (int i = 0; i < 3; ++i)
        list->SortList(true);
    EXPECT_EQ(list->GetDataFromIndex(0), &first);
    EXPECT_EQ(list->GetDataFromIndex(2), &third);
}

TEST_F(VirtualList, StaysWhereThePlayerHasScrolledTo)
{
    static std::vector<City> cities(1000);
    std::vector<const City*> rows;
    for (City& city : cities)
    {
        city.name = wxString::Format("%04d", static_cast<int>(rows.size()));
        rows.push_back(&city);
    }
    list->Fill(rows);
    ClickRow(1);
    list->EnsureVisible(500);
    LetEventsRun(50);
    const long top = list->GetTopItem();
    EXPECT_GT(top, 400);

    list->SortList(true);
    LetEventsRun(50);
    EXPECT_EQ(list->GetTopItem(), top);
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{1});
}

TEST_F(VirtualList, RemembersSortOrderAndWidths)
{
    ClickHeading(1);
    wxUIActionSimulator mouse;
    const auto drag = [&](int from, int to)
    {
        mouse.MouseMove(list->ClientToScreen(wxPoint(from, 8)));
        LetEventsRun(50);
        mouse.MouseDown();
        LetEventsRun(50);
        mouse.MouseMove(list->ClientToScreen(wxPoint((from + to) / 2, 8)));
        LetEventsRun(50);
        mouse.MouseMove(list->ClientToScreen(wxPoint(to, 8)));
        LetEventsRun(50);
        mouse.MouseUp();
        LetEventsRun(50);
    };
    drag(149, 199);
    const int width = list->GetColumnWidth(0);
    EXPECT_NEAR(width, 200, 3);
    // The second column was made with a fixed width.
    drag(width + 99, width + 150);
    EXPECT_EQ(list->GetColumnWidth(1), 100);

    list->Destroy();
    list = new CityList(frame);
    EXPECT_EQ(list->GetColumnWidth(0), width);
    list->Fill({&anton, &berta, &caesar});
    list->SortList(true);
    EXPECT_EQ(list->Names(), "Anton Caesar berta");
}

TEST_F(VirtualList, DrawsOnlyTheBeginningOfALongText)
{
    static const City endless{wxString('x', 150000), 1};
    list->Fill({&anton, &endless});
    EXPECT_EQ(list->GetItemText(0), "Anton");
    EXPECT_LT(list->GetItemText(1).length(), 500u);
}

TEST_F(VirtualList, TipOpensOverARestingMouseAndTakesNoClicks)
{
    const auto count_tips = [&]
    {
        int tips = 0;
        for (const wxWindow* child : list->GetChildren())
            tips += dynamic_cast<const wxPopupWindow*>(child) && child->IsShown();
        return tips;
    };
    list->Fill({&anton, &berta});
    ClickRow(0);
    wxUIActionSimulator().MouseMove(list->ClientToScreen(wxPoint(50, 40)));
    ASSERT_TRUE(WaitUntil([&] { return count_tips() == 1; }, 2000));

    ClickRow(1);
    EXPECT_EQ(list->GetSelectedData(), &berta);
    EXPECT_EQ(count_tips(), 0);
}
