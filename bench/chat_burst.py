#!/usr/bin/env python3
"""How much processor time does a chat client need for a full channel, a flood of lines and an ordinary evening?

usage: chat_burst.py [--users 5000] [--lines 50000] [--quennet build/release/quennet]
                     [--moxwell build/release/moxwell]

Measures HexChat (Debian package hexchat) and the programs that are given: the same users and the same chat lines from a
scripted server on this machine, in one run. Moxwell is measured with its limit of lines, without it, and with a script
that looks at every line. Needs a display (xvfb-run does).

Four figures, each taken once the client has come to rest:
  fill    the users enter the channel
  flood   the chat lines arrive as fast as the client takes them
  drip    500 more lines, 50 a second, into a window whose history is full
  churn   5,000 users leave and come back
"""
import argparse
import os
import pathlib
import shutil
import socket
import subprocess
import tempfile
import time

WORDS = "of a plain chat message with some words in it"


def find_child(pid, name):
    """The process of that name among pid and its descendants: others on this machine may run the same program."""
    if pathlib.Path(f"/proc/{pid}/comm").read_text().strip() == name:
        return pid
    for child in pathlib.Path(f"/proc/{pid}/task/{pid}/children").read_text().split():
        if found := find_child(int(child), name):
            return found
    return None


def own_key_of_display(home):
    """The file that opens the display may be readable only by who started it."""
    key = os.environ.get("XAUTHORITY")
    if not key:
        return {}
    copy = home / "Xauthority"
    shutil.copyfile(key, copy)
    copy.chmod(0o644)
    return {"XAUTHORITY": str(copy)}


class Client:
    """A client program and its connection to the scripted server."""

    def __init__(self, name, command, home, port_listener):
        self.buffer = b""
        self.process = subprocess.Popen(
            command, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL,
            env=dict(os.environ, HOME=str(home), XDG_CONFIG_HOME=str(home / ".config"), **own_key_of_display(home)))
        port_listener.settimeout(60)
        self.connection = port_listener.accept()[0]
        self.pid = find_child(self.process.pid, name)

    def send(self, text):
        self.connection.sendall(text.encode())

    def wait_for(self, word):
        while True:
            while b"\n" in self.buffer:
                line, self.buffer = self.buffer.split(b"\n", 1)
                if word in line:
                    return
            data = self.connection.recv(65536)
            if not data:
                raise SystemExit("the client closed the connection")
            self.buffer += data

    def usage(self):
        return time.clock_gettime(~self.pid << 3 | 2)  # the clock of its processor time

    def memory(self):
        status = open(f"/proc/{self.pid}/status").read()
        return int(status.split("VmRSS:")[1].split()[0]) // 1024

    def cost_of(self, work):
        """Processor time from here until the work is done and the client rests: what it put off counts too."""
        before = self.usage()
        work()
        self.settle()
        deadline = time.time() + 20
        used = self.usage()
        while time.time() < deadline:
            time.sleep(0.7)
            now = self.usage()
            if now - used < 0.03:  # a timer that ticks is rest
                break
            used = now
        return self.usage() - before


class HexChat(Client):
    def __init__(self, listener, home):
        # The version in Debian 13 takes TLS for every address, but not for a network that it knows.
        (home / "servlist.conf").write_text(f"N=test\nF=2\nS=127.0.0.1/{listener.getsockname()[1]}\n")
        as_nobody = []
        if os.geteuid() == 0:  # it only asks root whether that is wise
            os.chown(home, 65534, 65534)
            as_nobody = ["setpriv", "--reuid=65534", "--regid=65534", "--clear-groups"]
        super().__init__("hexchat", [*as_nobody, "dbus-run-session", "--", "hexchat", "-d", str(home), "--url=irc://test/main"],
                         home, listener)
        self.wait_for(b"USER")
        self.send(":s 001 ann :hi\r\n:s 376 ann :end\r\n")
        time.sleep(2)
        self.send(":ann!a@b JOIN #main\r\n")

    def settle(self):
        """Everything sent before is handled once the client has answered this."""
        self.send("PING :settled\r\n")
        self.wait_for(b"settled")

    def fill(self, users):
        for first in range(0, users, 20):
            names = " ".join(f"user{n}" for n in range(first, min(first + 20, users)))
            self.send(f":s 353 ann = #main :{names}\r\n")
        self.send(":s 366 ann #main :end\r\n")

    def say(self, user, line):
        self.send(f":user{user}!a@b PRIVMSG #main :line {line} {WORDS}\r\n")

    def leave_and_return(self, user):
        self.send(f":user{user}!a@b PART #main\r\n:user{user}!a@b JOIN #main\r\n")


class LobbyClient(Client):
    def __init__(self, command, home, listener):
        super().__init__(os.path.basename(command[0]), command, home, listener)
        self.send("ZarnServer 0.35 * 8201 0\n")
        self.wait_for(b"LOGIN")
        self.send("ACCEPTED ann\nADDUSER ann DE 3000\nLOGININFOEND\nJOIN main\nCLIENTS main ann\n")
        time.sleep(2)

    def settle(self):
        self.send("ACQUIREUSERID\n")
        self.wait_for(b"USERID")

    def fill(self, users):
        for n in range(users):
            self.send(f"ADDUSER user{n} DE 3000\n")
        for first in range(0, users, 20):
            names = " ".join(f"user{n}" for n in range(first, min(first + 20, users)))
            self.send(f"CLIENTS main {names}\n")

    def say(self, user, line):
        self.send(f"SAID main user{user} line {line} {WORDS}\n")

    def leave_and_return(self, user):
        self.send(f"LEFT main user{user} bye\nJOINED main user{user}\nCLIENTSTATUS user{user} 1\n")


class Quennet(LobbyClient):
    def __init__(self, listener, home, program):
        settings = home / ".quennet" / "quennet.conf"
        settings.parent.mkdir()
        settings.write_text(
            "[General]\nfirstrun=0\nSettingsVersion=12\nCacheVersion=9\nAutoUpdate=0\n"
            "[Torrent]\nAutoStartMode=2\n"
            "[Server]\nDefault=T\nAutoconnect=1\n"
            f"[Server/Servers/T]\nHost=127.0.0.1\nPort={listener.getsockname()[1]}\nNick=ann\n"
            "Pass=Xr4ilOzQ4PCOq3aQ0qbuaQ==\nsavepass=1\n")
        super().__init__([program], home, listener)


class Moxwell(LobbyClient):
    SCRIPT = "seen = 0\n\ndef handleIn(line):\n    global seen\n    seen += 'ann' in line\n"

    def __init__(self, listener, home, program, limit=True, script=False):
        built, folder = pathlib.Path(program).parent, home / "orvel"
        shutil.copytree(built / "lobby", folder / "lobby")
        for name in "moxwell", "garvik.so":
            shutil.copy(built / name, folder)
        (folder / "lobby/Python/scripts/watcher.py").write_text(self.SCRIPT)
        (folder / "Moxwell.ini").write_text("[Endpoints]\nNewsSite=127.0.0.1:1\nUpdates=127.0.0.1:1\n")

        stored = {
            "preferences": dict(
                ServerIP="127.0.0.1", ServerPort=str(listener.getsockname()[1]), Username="ann",
                Password="Xr4ilOzQ4PCOq3aQ0qbuaQ==", RememberPasswords=1, ConnectOnStartup=1, UseLogonForm=0,
                EnableOrvelDownloader=0, JoinMainChannel=0, ScriptWarningMsgShown=1, ScriptsEnabled2=int(script),
                LimitChatLogs=int(limit)),
            "forms/tipsform": dict(ShowTips=0),
        }
        for name, values in stored.items():
            key = home / ".config/registry/hkey_current_user/software/moxwell" / name
            key.mkdir(parents=True)
            for value, data in values.items():
                (key / f"{value.lower()}.value").write_text(f"{'text' if isinstance(data, str) else 'number'}\n{data}")
        super().__init__([folder / "moxwell"], home, listener)


def measure(title, client, users, lines):
    def drip():
        for n in range(500):
            client.say(n % users, n)
            time.sleep(0.02)

    client.cost_of(lambda: None)
    figures = {
        "fill": client.cost_of(lambda: client.fill(users)),
        "flood": client.cost_of(lambda: [client.say(n % users, n) for n in range(lines)]),
        "drip": client.cost_of(drip),
        "churn": client.cost_of(lambda: [client.leave_and_return(n * 7 % users) for n in range(5000)]),
    }
    figures["memory"] = client.memory()
    os.kill(client.pid, 15)
    print(f"{title:20}", " · ".join(
        f"{name} {value} MB" if name == "memory" else f"{name} {value:.2f} s" for name, value in figures.items()), flush=True)
    return figures


arguments = argparse.ArgumentParser()
arguments.add_argument("--users", type=int, default=5000)
arguments.add_argument("--lines", type=int, default=50000)
arguments.add_argument("--quennet", type=os.path.abspath)
arguments.add_argument("--moxwell", type=os.path.abspath)
options = arguments.parse_args()


def fresh():
    return socket.create_server(("127.0.0.1", 0)), pathlib.Path(tempfile.mkdtemp())


def compare(title, client):
    ours = measure(title, client, options.users, options.lines)
    print(f"{'  / HexChat':20}", " · ".join(f"{name} {ours[name] / max(anchor[name], 0.01):.2f}" for name in anchor))


anchor = measure("HexChat", HexChat(*fresh()), options.users, options.lines)
if options.quennet:
    compare("Quennet", Quennet(*fresh(), options.quennet))
if options.moxwell:
    compare("Moxwell", Moxwell(*fresh(), options.moxwell))
    compare("Moxwell, no limit", Moxwell(*fresh(), options.moxwell, limit=False))
    compare("Moxwell, a script", Moxwell(*fresh(), options.moxwell, script=True))
