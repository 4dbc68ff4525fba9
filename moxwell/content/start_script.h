/*
 * Gives the start script's settings as typed values on top of the parser's table of paths. The
 * readers go through ReadText, ReadInteger or ReadBoolean, which turn a bad value into an
 * exception and a lasting mark on the script. The changers replace only what is already there,
 * while removing a key is allowed to find nothing.
 */
#pragma once

#include "moxwell/content/tdf_parser.h"

#include <stdexcept>

struct CorruptedScript : std::runtime_error
{
    explicit CorruptedScript(const char* message = "Corrupted script file!") : runtime_error(message) {}
};

/// The engine's start script, which is also part of every replay.
class TScript : public TTDFParser
{
public:
    using TTDFParser::TTDFParser;

    // A key that is missing or empty, or a value of the wrong kind, makes the script `isCorrupted` and throws
    // `CorruptedScript`.
    wxString ReadText(const wxString& path) const;
    // The whole text must be the number: "12a" fails like a missing key.
    int ReadInteger(const wxString& path) const;
    bool ReadBoolean(const wxString& path) const;

    wxString ReadMapName() const { return ReadText("GAME/MAPNAME"); }
    wxString ReadModName() const { return ReadText("GAME/GAMETYPE"); }
    int ReadStartMetal() const { return ReadInteger("GAME/STARTMETAL"); }
    int ReadStartEnergy() const { return ReadInteger("GAME/STARTENERGY"); }
    int ReadMaxUnits() const { return ReadInteger("GAME/MAXUNITS"); }
    // This and the other readers ending in 2 look in the MODOPTIONS section; neither place stands
    // in for the other, so a caller that accepts both has to try both.
    int ReadStartMetal2() const { return ReadInteger("GAME/MODOPTIONS/STARTMETAL"); }
    int ReadStartEnergy2() const { return ReadInteger("GAME/MODOPTIONS/STARTENERGY"); }
    int ReadMaxUnits2() const { return ReadInteger("GAME/MODOPTIONS/MAXUNITS"); }
    int ReadStartPosType() const { return ReadInteger("GAME/STARTPOSTYPE"); }
    int ReadGameMode() const { return ReadInteger("GAME/GAMEMODE"); }
    int ReadGameMode2() const { return ReadInteger("GAME/MODOPTIONS/GAMEMODE"); }
    bool ReadLimitDGun() const { return ReadBoolean("GAME/LIMITDGUN"); }
    bool ReadDiminishingMMs() const { return ReadBoolean("GAME/DIMINISHINGMMS"); }
    // Differs from the other readers only in the message of the exception when the key is missing
    // or empty.
    bool ReadGhostedBuildings() const;

    /// Never throws.
    std::vector<wxString> ReadDisabledUnits() const;

    // These throw `CorruptedScript` when the key is missing.
    void ChangeHostIP(const wxString& address) { Change("GAME/HOSTIP", address); }
    void ChangeHostPort(const wxString& port) { Change("GAME/HOSTPORT", port); }
    void ChangeMyPlayerNum(int number) { Change("GAME/MYPLAYERNUM", std::to_string(number)); }
    void ChangeNumPlayers(int count) { Change("GAME/NUMPLAYERS", std::to_string(count)); }

    // Doesn't throw when the key is missing, unlike the changers above.
    void TryToRemoveUDPSourcePort() { RemoveKey("GAME/SOURCEPORT"); }

private:
    // Being marked as not returning, it lets a reader go on below the call as if the value were
    // good.
    [[noreturn]] void Fail(const CorruptedScript& error = CorruptedScript()) const;
    void Change(const wxString& path, const wxString& value);
};
