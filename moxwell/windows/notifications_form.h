#pragma once

#include "moxwell/forms/form.h"

#include <array>
#include <vector>

/// The numbers are those of the file.
enum class NotificationKind
{
    /// With the player and the channel, "#" included.
    JoinsChannel,
    JoinsMyBattle,
    JoinsMyHostedBattle,
    /// With the player.
    EntersBattle,
    /// With the mod's name, of which an entry holds a part.
    BattleOpensWithMod,
};

inline constexpr size_t NotificationKindCount = 5;

/// The events of the lobby about which the player wants to be told.
class TNotificationsForm : public Form<wxDialog>
{
public:
    TNotificationsForm();

    bool FindNotification(NotificationKind kind, const std::vector<wxString>& fields = {}) const;
    /// False when an entry covers it already, or a field is empty or holds the separator "|".
    bool AddNotification(NotificationKind kind, const std::vector<wxString>& fields = {});
    void UpdateNotificationList();

    void LoadNotificationListFromFile(const wxString& path);
    void SaveNotificationListToFile(const wxString& path) const;

    void SpeedButton1Click();
    void SpeedButton2Click();
    void SpeedButton3Click();

    wxListBox* NotificationListBox = nullptr;
    /// "Notify on private messages".
    wxCheckBox* CheckBox1 = nullptr;

private:
    /// For each kind its entries: their fields with "|" between them.
    std::array<std::vector<wxString>, NotificationKindCount> NotificationLists;
};

/// Asks for one entry, and adds it.
class TAddNotificationForm : public Form<wxDialog>
{
public:
    TAddNotificationForm();

    void NotifsComboBoxChange();
    void AddButtonClick();

    wxChoice* NotifsComboBox = nullptr;
    wxStaticText* FieldLabel1 = nullptr;
    wxStaticText* FieldLabel2 = nullptr;
    wxTextCtrl* Edit1 = nullptr;
    wxTextCtrl* Edit2 = nullptr;

private:
    NotificationKind GetKind() const;
};

inline TNotificationsForm* NotificationsForm = nullptr;
inline TAddNotificationForm* AddNotificationForm = nullptr;
