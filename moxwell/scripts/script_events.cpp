// Hands the events of controls to the functions of scripts.

#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/misc/text.h"
#include "moxwell/scripts/gui.h"
#include "moxwell/scripts/script_controls.h"

#include <map>

namespace
{

using Arguments = ScriptValue::List;
/// Calls the script's function with the sender's path and these arguments.
using Call = std::function<ScriptOutcome(const Arguments&)>;
using Binder = void (*)(Component& component, const Call& call);

/// Scripts know keys by the numbers that Windows gives them. Those of letters, digits, Backspace, Tab, Enter, Escape
/// and the space bar are the toolkit's too.
const std::map<int, int> virtual_keys = {
    {WXK_NUMPAD_ENTER, 13},
    {WXK_SHIFT, 16},
    {WXK_CONTROL, 17},
    {WXK_ALT, 18},
    {WXK_PAUSE, 19},
    {WXK_CAPITAL, 20},
    {WXK_PAGEUP, 33},
    {WXK_PAGEDOWN, 34},
    {WXK_END, 35},
    {WXK_HOME, 36},
    {WXK_LEFT, 37},
    {WXK_UP, 38},
    {WXK_RIGHT, 39},
    {WXK_DOWN, 40},
    {WXK_PRINT, 44},
    {WXK_INSERT, 45},
    {WXK_DELETE, 46},
    {WXK_WINDOWS_LEFT, 91},
    {WXK_WINDOWS_RIGHT, 92},
    {WXK_MENU, 93},
    {WXK_NUMPAD_MULTIPLY, 106},
    {WXK_NUMPAD_ADD, 107},
    {WXK_NUMPAD_SUBTRACT, 109},
    {WXK_NUMPAD_DECIMAL, 110},
    {WXK_NUMPAD_DIVIDE, 111},
    {WXK_NUMLOCK, 144},
    {WXK_SCROLL, 145},
    {';', 186},
    {'=', 187},
    {',', 188},
    {'-', 189},
    {'.', 190},
    {'/', 191},
    {'`', 192},
    {'[', 219},
    {'\\', 220},
    {']', 221},
    {'\'', 222},
};
// VirtualKey counts on from these two bases: digit 5 of the numeric pad becomes 96 + 5 = 101, and
// F5 becomes 112 + 4 = 116.
constexpr int virtual_numpad_0 = 96;
constexpr int virtual_f1 = 112;

// The two runs of consecutive keys are computed, other differing keys come from the table, and a
// key found in neither keeps its number.
int VirtualKey(int key)
{
    if (key >= WXK_F1 && key <= WXK_F24)
        return virtual_f1 + key - WXK_F1;
    if (key >= WXK_NUMPAD0 && key <= WXK_NUMPAD9)
        return virtual_numpad_0 + key - WXK_NUMPAD0;
    return virtual_keys.contains(key) ? virtual_keys.at(key) : key;
}

// The two sources are separate because a mouse event carries both states, while a key event knows
// nothing of the mouse buttons. The names come in the order of the table below: a double click
// with the left button and Shift held gives ssShift, ssLeft, ssDouble. With nothing held the list
// is empty.
ScriptValue ShiftState(const wxKeyboardState& keys, const wxMouseState& mouse, bool double_click = false)
{
    const std::pair<const char*, bool> states[] = {
        {"ssShift", keys.ShiftDown()},  {"ssAlt", keys.AltDown()},        {"ssCtrl", keys.ControlDown()},
        {"ssLeft", mouse.LeftIsDown()}, {"ssRight", mouse.RightIsDown()}, {"ssMiddle", mouse.MiddleIsDown()},
        {"ssDouble", double_click},
    };
    ScriptValue::List names;
    for (const auto& [name, is_down] : states)
        if (is_down)
            names.emplace_back(name);
    return names;
}

// An empty list is not the same as no list: the function is still called, with the sender's path
// alone.
std::optional<Arguments> NoArguments(const wxFocusEvent&)
{
    return Arguments();
}

std::optional<Arguments> ButtonArguments(const wxMouseEvent& event)
{
    // Only the left, right and middle buttons are bound to this, so 2 stands for the middle one.
    const int button = event.GetButton() == wxMOUSE_BTN_LEFT ? 0 : event.GetButton() == wxMOUSE_BTN_RIGHT ? 1 : 2;
    return Arguments{button, ShiftState(event, event, event.ButtonDClick()), event.GetX(), event.GetY()};
}

std::optional<Arguments> MoveArguments(const wxMouseEvent& event)
{
    return Arguments{ShiftState(event, event), event.GetX(), event.GetY()};
}

std::optional<Arguments> KeyArguments(const wxKeyEvent& event)
{
    // The event has no mouse state of its own, so the buttons are asked for at the moment of
    // handling.
    return Arguments{ShiftState(event, wxGetMouseState()), VirtualKey(event.GetKeyCode())};
}

std::optional<Arguments> CharacterArguments(const wxKeyEvent& event)
{
    const int character = event.GetUnicodeKey();
    // Keys that produce no character, such as the arrows, are dropped here, and so is Delete.
    // Scripts still get them through OnKeyDown.
    if (character == WXK_NONE || character == WXK_DELETE)
        return std::nullopt;
    // The parentheses matter: this is one element that holds the character, while braces would
    // make a list of two, 1 and the character.
    return Arguments(1, character);
}

/// The control goes on working as before.
template <auto Describe, const auto&... Types>
void Listen(Component& component, const Call& call)
{
    // Each event type gets a handler of its own, and the type of the event is deduced from the
    // tag. Describe turns the event into the script's arguments, or into none when the script
    // shall not hear of it.
    const auto listen = [&]<typename Event>(const wxEventTypeTag<Event>& type)
    {
        // The call is captured by value, as the handler outlives the reference that was passed in.
        component.GetWindow()->Bind(type,
                                    [call](Event& event)
                                    {
                                        // Without this the event would end here, and a text field,
                                        // for example, would no longer take what is typed. It
                                        // comes before the check, so it also holds for events that
                                        // the script isn't told about.
                                        event.Skip();
                                        if (const auto arguments = Describe(event))
                                            call(*arguments);
                                    });
    };
    (listen(Types), ...);
}

// Unlike Listen this takes the place of the handler that the component had, which then no longer
// runs. The script gets only the sender's path, and its answer is ignored.
template <std::function<void()> Component::*Handler>
void Replace(Component& component, const Call& call)
{
    component.*Handler = [call] { call({}); };
}

// A URL that can't be decoded reaches the script as it is, so the script can still judge it.
wxString Decoded(const wxString& url)
{
    try
    {
        return URLDecode(url);
    }
    catch (const std::invalid_argument&)
    {
        return url;
    }
}

// Works only for a browser component; with any other the cast throws `std::bad_cast`. The URL is
// the third argument after the sender's path. The script's answer True stops the navigation, and
// other outcomes but a missing function let it go on.
void GuardNavigation(Component& component, const Call& call)
{
    dynamic_cast<TWebBrowserWrapper&>(*component.object).OnBeforeNavigate2 = [call](const wxString& url)
    {
        const ScriptOutcome outcome = call({"", "", Decoded(url)});
        // A function that is missing cancels, too.
        return outcome != ScriptOutcome::AnsweredTrue && outcome != ScriptOutcome::Missing;
    };
}

// Double clicks count as OnMouseDown because the toolkit sends them in place of the second press;
// without them a script would miss every other press of a fast series.
const std::map<wxString, Binder> binders = {
    {"OnClick", Replace<&Component::OnClick>},
    {"OnChange", Replace<&Component::OnChange>},
    {"OnEnter", Listen<NoArguments, wxEVT_SET_FOCUS>},
    {"OnExit", Listen<NoArguments, wxEVT_KILL_FOCUS>},
    {"OnMouseDown", Listen<ButtonArguments, wxEVT_LEFT_DOWN, wxEVT_RIGHT_DOWN, wxEVT_MIDDLE_DOWN, wxEVT_LEFT_DCLICK,
                           wxEVT_RIGHT_DCLICK, wxEVT_MIDDLE_DCLICK>},
    {"OnMouseUp", Listen<ButtonArguments, wxEVT_LEFT_UP, wxEVT_RIGHT_UP, wxEVT_MIDDLE_UP>},
    {"OnMouseMove", Listen<MoveArguments, wxEVT_MOTION>},
    {"OnKeyDown", Listen<KeyArguments, wxEVT_KEY_DOWN>},
    {"OnKeyUp", Listen<KeyArguments, wxEVT_KEY_UP>},
    {"OnKeyPress", Listen<CharacterArguments, wxEVT_CHAR>},
    {"OnBeforeNavigate2", GuardNavigation},
};

/// The function that an event of a control is bound to. The control's handler owns it.
std::map<std::pair<const wxObject*, wxString>, std::weak_ptr<ScriptFunction>> bindings;

} // namespace

// The first call for an event of a component installs a handler; later ones only change which
// function that handler calls. An unknown component or an event without a binder throws before
// anything is changed.
void TGUI::AddEvent(const wxString& component, const wxString& event, const wxString& module, const wxString& function)
{
    Component* sender = FindComponentByPath(component);
    if (!sender)
        throw std::invalid_argument("There is no component " + component.utf8_string());
    const PropertyInfo* info = GetPerpertyInfo(*sender, event);
    if (!info || !binders.contains(info->name))
        throw std::runtime_error("That kind of event is not handled: " + (info ? info->kind : event).utf8_string());

    // An entry expires when its handler is gone, as when the control is destroyed. Sweeping here
    // keeps the map from growing with the keys of dead objects.
    std::erase_if(bindings, [](const auto& each) { return each.second.expired(); });
    auto& binding = bindings[{sender->object, info->name}];
    // A second handler from Listen would run beside the first, and both functions would be called.
    // So the shared function is overwritten in place, and the installed handler finds the new one.
    if (const auto bound = binding.lock())
    {
        *bound = {module, function};
        return;
    }

    // The handler's closures hold the only lasting shared pointers, the map just a weak one. That
    // is how the map learns that a handler has gone.
    const auto bound = std::make_shared<ScriptFunction>(module, function);
    binding = bound;
    binders.at(info->name)(*sender,
                           [bound, object = sender->object](Arguments arguments)
                           {
                               // The path is looked up at each event and not stored, so it is the
                               // one that the component has at that time. It goes in front of the
                               // event's own arguments.
                               arguments.emplace(arguments.begin(), ComponentPath(FindComponent(object)));
                               // A copy, because the running script may call AddEvent for this
                               // same event and overwrite the shared function.
                               return CallScriptFunction(ScriptFunction(*bound), arguments);
                           });
}
