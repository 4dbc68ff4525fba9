#pragma once

class wxWindow;

/// Whether the player is writing, perhaps a password. Then nothing that comes by itself may take the keyboard from him,
/// or lead what he has begun to another page. An empty field counts, too, except in the main window, where one of them
/// has the keyboard most of the time. Takes that window or any page in it.
bool IsPlayerWriting(const wxWindow& main_window);
