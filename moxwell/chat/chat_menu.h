#pragma once

class TMainForm;
class wxMenu;

/// The menu of the chat views, about the active tab.
wxMenu* NewChatMenu(TMainForm& form);
