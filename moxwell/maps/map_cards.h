#pragma once

#include "moxwell/maps/map_item.h"

#include <wx/scrolwin.h>

#include <functional>
#include <map>

class wxTextCtrl;

/// The cards of the map list. They are only drawn, and only those in view; one real text box moves to the description
/// or the comments that the player has clicked last.
class MapCards : public wxScrolledCanvas
{
public:
    using Item = std::shared_ptr<TMapItem>;

    static constexpr int card_width = 415;
    static constexpr int card_height = 125;

    explicit MapCards(wxWindow* parent);

    void SetItems(std::vector<Item> items);
    const std::vector<Item>& GetItems() const { return m_items; }
    /// In client coordinates.
    wxRect CardRect(int card) const;

    std::function<void(const Item&)> OnSelect;
    /// With the lower left corner of the button.
    std::function<void(const Item&, const wxPoint&)> OnGradeButton;

private:
    /// The first three are the tabs.
    enum class Area
    {
        Details,
        Description,
        Comments,
        TextPage,
        GradeButton,
        Card
    };

    struct Spot
    {
        int card = -1;
        Area area = Area::Card;

        bool operator==(const Spot&) const = default;
    };

    int ColumnCount() const;
    void Arrange();
    Area TabOf(const TMapItem& item) const;
    Spot SpotAt(const wxPoint& point) const;

    void OnPaint();
    void DrawCard(wxDC& dc, int card);
    void DrawTabs(wxDC& dc, const TMapItem& item);

    void Hover(int card);
    void OnPress(const wxPoint& point);
    void OnRelease(const wxPoint& point);
    void OpenTab(int card, Area tab);
    void CloseEditor();

    std::vector<Item> m_items;
    int m_columns = 1;
    std::map<wxString, Area> m_tabs; ///< by the map's hash
    int m_hovered = -1;
    Spot m_pressed;
    wxTextCtrl* m_editor;
    Item m_commented; ///< whose comments the editor holds
};
