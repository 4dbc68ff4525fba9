#!/usr/bin/env python3
"""How fast does a large map get from one player to the next, and at what cost?

usage: download_race.py [--programs build/release] [--megabytes 256] [--rounds 3]

Measures aria2c (Debian package aria2) and Quennet in one run, with the same map and the same tracker (webd), each
download from a seed that is already running:
  aria2c from aria2c     from the start of the process to its end
  aria2c from Quennet    the same
  Quennet from Quennet   from its "N+" to the moved file, which waits for the pass that comes every two seconds

The figures are the medians of the rounds, and every download is compared with the map byte by byte. Needs a display
(xvfb-run does), and a network interface beside the loopback: without one aria2c looks for no peers.
"""
import argparse
import contextlib
import filecmp
import os
import pathlib
import shutil
import socket
import statistics
import subprocess
import tempfile
import time
import urllib.request
import zipfile

HASH = "4711"
ARCHIVE = "large.zip"


def free_port():
    with socket.create_server(("127.0.0.1", 0)) as listener:
        return listener.getsockname()[1]


def wait_until(condition, what):
    deadline = time.monotonic() + 180
    while not condition():
        if time.monotonic() > deadline:
            raise SystemExit(f"waited in vain for {what}")
        time.sleep(0.01)


def write_map(path, megabytes):
    path.parent.mkdir(parents=True)
    with zipfile.ZipFile(path, "w") as archive:
        # With a checksum of its own, or the content library would read it whole.
        archive.writestr("item.lua", f"return {{ name = 'Large.smf', checksum = {HASH} }}")
        with archive.open("noise", "w") as noise:
            for _ in range(megabytes):
                noise.write(os.urandom(1 << 20))


class Program(contextlib.AbstractContextManager):
    """A process with a folder of its own and its log in it; both go at the end of the block."""

    def __init__(self, world):
        self.folder = pathlib.Path(tempfile.mkdtemp(dir=world))

    def start(self, *command):
        with open(self.folder / "log", "w") as log:
            self.process = subprocess.Popen(map(str, command), stdout=log, stderr=log,
                                            env=dict(os.environ, HOME=str(self.folder)))

    def __exit__(self, *_):
        self.process.terminate()
        self.process.wait()
        shutil.rmtree(self.folder)

    def wait_for(self, text):
        wait_until(lambda: text in (self.folder / "log").read_text(errors="replace"), text)

    def processor_time(self):
        fields = open(f"/proc/{self.process.pid}/stat").read().rsplit(")", 1)[1].split()
        return (int(fields[11]) + int(fields[12])) / os.sysconf("SC_CLK_TCK")

    def memory(self, key):
        return int(open(f"/proc/{self.process.pid}/status").read().split(key + ":")[1].split()[0]) / 1024


class Webd(Program):
    def __init__(self, world):
        super().__init__(world)
        self.tracker_port, self.http_port = free_port(), free_port()
        self.start(programs / "webd", "--tracker-port", self.tracker_port, "--http-port", self.http_port,
                   "--site", world / "site")
        self.info_file = self.folder / "large.torrent"
        wait_until(self.fetch_info_file, "webd")

    def fetch_info_file(self):
        with contextlib.suppress(OSError):
            return urllib.request.urlretrieve(f"http://127.0.0.1:{self.http_port}/torrents/{HASH}.torrent",
                                              self.info_file)

    def ask_for_seeds(self):
        """As a player does who wants the map, for as long as the connection lasts."""
        connection = socket.create_connection(("127.0.0.1", self.tracker_port))
        connection.sendall(f"N+|{HASH}\n".encode())
        return connection


class Aria(Program):
    def __init__(self, world, webd, seeds):
        super().__init__(world)
        self.port = free_port()
        if seeds:
            os.link(original, self.folder / ARCHIVE)
        role = ["--seed-ratio=0", "--bt-seed-unverified"] if seeds else ["--seed-time=0"]
        self.start("aria2c", "--no-conf", "--enable-dht=false", "--file-allocation=none", f"--listen-port={self.port}",
                   f"--dir={self.folder}", *role, webd.info_file)


class Quennet(Program):
    def __init__(self, world, webd, seeds):
        super().__init__(world)
        self.port = free_port()
        shutil.copy(programs / "garvik.so", self.folder)
        (self.folder / "maps").mkdir()
        if seeds:
            os.link(original, self.folder / "maps" / ARCHIVE)
        (self.folder / ".quennet").mkdir()
        (self.folder / ".quennet/quennet.conf").write_text(
            "[General]\nfirstrun=0\nSettingsVersion=12\nCacheVersion=9\nAutoUpdate=0\n"
            f"[Orvel/Paths/default]\nGarvikPath={self.folder}/garvik.so\n"
            f"[Endpoints]\nTracker1=127.0.0.1:{webd.tracker_port}\nTrackerWeb=:{webd.http_port}\n"
            f"[Torrent]\nAutoStartMode=1\nPort={self.port}\n" + ("" if seeds else f"[Torrent/ResumeList]\n0={HASH}\n"))
        self.start(programs / "quennet")


def is_seeding(seed, webd):
    """Whether it answers a peer's handshake, which it doesn't while it checks its file."""
    info_hash = subprocess.check_output(["aria2c", "-S", webd.info_file], text=True).split("Info Hash: ")[1][:40]
    with contextlib.suppress(OSError), socket.create_connection(("127.0.0.1", seed.port), timeout=1) as peer:
        peer.sendall(b"\x13BitTorrent protocol" + bytes(8) + bytes.fromhex(info_hash) + os.urandom(20))
        return peer.recv(20)


def compare(copy):
    if not filecmp.cmp(original, copy, shallow=False):
        raise SystemExit(f"{copy} differs from the map")


def fetch_with_aria(world, webd):
    began = time.monotonic()
    with Aria(world, webd, seeds=False) as aria:
        # It has ended, but its figures can still be read.
        wait_until(lambda: os.waitid(os.P_PID, aria.process.pid, os.WEXITED | os.WNOWAIT | os.WNOHANG), "aria2c")
        figures = {"time": time.monotonic() - began, "processor": aria.processor_time()}
        compare(aria.folder / ARCHIVE)
    return figures


def fetch_with_quennet(world, webd):
    with Quennet(world, webd, seeds=False) as quennet:
        quennet.wait_for("(1) Joining torrent")
        memory = quennet.memory("VmRSS")
        quennet.wait_for("T send: N+")
        began, used = time.monotonic(), quennet.processor_time()
        wait_until((quennet.folder / "maps" / ARCHIVE).exists, "the moved map")
        figures = {"time": time.monotonic() - began, "processor": quennet.processor_time() - used,
                   "memory": quennet.memory("VmHWM") - memory}
        compare(quennet.folder / "maps" / ARCHIVE)
    return figures


def race(title, world, seed_kind, fetch):
    rounds = []
    for _ in range(options.rounds):
        # A tracker of its own, which knows no peer of an earlier round.
        with Webd(world) as webd, webd.ask_for_seeds(), seed_kind(world, webd, seeds=True) as seed:
            wait_until(lambda: is_seeding(seed, webd), "the seed")
            time.sleep(3)  # it has checked its file and announced itself
            rounds.append(fetch(world, webd))
    figures = {name: statistics.median(each[name] for each in rounds) for name in rounds[0]}
    print(f"{title:22} {figures['time']:.2f} s · processor {figures['processor']:.2f} s", flush=True)
    return figures


arguments = argparse.ArgumentParser()
arguments.add_argument("--programs", default="build/release", help="the folder of quennet, webd and garvik.so")
arguments.add_argument("--megabytes", type=int, default=256)
arguments.add_argument("--rounds", type=int, default=3)
options = arguments.parse_args()
programs = pathlib.Path(options.programs).resolve()

with tempfile.TemporaryDirectory() as folder:
    world = pathlib.Path(folder)
    original = world / "site/players/maps" / ARCHIVE
    write_map(original, options.megabytes)
    anchor = race("aria2c from aria2c", world, Aria, fetch_with_aria)
    served = race("aria2c from Quennet", world, Quennet, fetch_with_aria)
    ours = race("Quennet from Quennet", world, Quennet, fetch_with_quennet)

print(f"Quennet / aria2c: download {ours['time'] / anchor['time']:.2f} (at most 1)",
      f"as the seed {served['time'] / anchor['time']:.2f} (at most 1)",
      f"processor {ours['processor'] / anchor['processor']:.2f} (at most 4)",
      f"memory grows by {ours['memory']:.0f} MB (at most 60)", sep=" · ")
