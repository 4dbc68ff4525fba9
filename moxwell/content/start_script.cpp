/*
 * Reads typed values from the parsed script and changes existing ones, where each failed read goes
 * through Fail, which marks the script before it throws.
 */
#include "moxwell/content/start_script.h"

wxString TScript::ReadText(const wxString& path) const
{
    wxString text = ReadKeyValue(path);
    if (text.empty())
        Fail();
    return text;
}

int TScript::ReadInteger(const wxString& path) const
{
    int number = 0;
    if (!ReadText(path).ToInt(&number))
        Fail();
    return number;
}

bool TScript::ReadBoolean(const wxString& path) const
{
    const wxString text = ReadText(path).Lower();
    if (text == "true" || text == "false")
        return text == "true";
    // Any other text must be a number in full, with a point in every locale: "0.0" is false, "2"
    // is true.
    double number = 0;
    if (!text.ToCDouble(&number))
        Fail();
    return number != 0;
}

bool TScript::ReadGhostedBuildings() const
{
    const wxString path = "GAME/GHOSTEDBUILDINGS";
    if (ReadKeyValue(path).empty())
        Fail(CorruptedScript("Corrupt script file!"));
    return ReadBoolean(path);
}

std::vector<wxString> TScript::ReadDisabledUnits() const
{
    std::vector<wxString> units;
    for (;;)
    {
        // Asks for Unit0, Unit1 and so on; the first gap ends the list, so Unit3 is not seen
        // without Unit2.
        const wxString unit = ReadKeyValue(wxString::Format("GAME/RESTRICT/Unit%zu", units.size()));
        if (unit.empty())
            return units;
        units.push_back(unit);
    }
}

void TScript::Fail(const CorruptedScript& error) const
{
    // The mark stays when a caller catches the exception.
    MarkCorrupted();
    throw error;
}

void TScript::Change(const wxString& path, const wxString& value)
{
    if (!HasKey(path))
        throw CorruptedScript();
    AddOrChangeKeyValue(path, value);
}
