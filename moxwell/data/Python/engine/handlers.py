"""Loads the player's scripts, and passes on to them what Moxwell tells and asks.

Moxwell calls the functions of this module. Each calls the function of the same name in every script that has one, in
the order of the scripts' names. A script's error is printed to the console, and the other scripts go on.
"""

import importlib
import importlib.util
import sys
import traceback
from pathlib import Path

SCRIPTS = Path(__file__).absolute().parent.parent / "scripts"
sys.path += [str(SCRIPTS), str(SCRIPTS / "layouts")]

# By name. It is replaced and never changed, because a hook may load scripts while others wait for their turn.
_scripts = {}


def _report(error):
    traceback.print_exception(type(error), error, error.__traceback__.tb_next)


def _attempt(function, *arguments):
    try:
        return function(*arguments)
    except BaseException as error:  # Not even sys.exit() may end more than this call.
        _report(error)
        return None


def _import(path):
    global _scripts
    found = None if "." in path.stem else importlib.util.find_spec(path.stem)
    if found is None or found.origin != str(path):
        print(f"{path.name} needs another name: Python has a module of that name, or can't use it.")
    elif script := _attempt(importlib.import_module, path.stem):
        _scripts = dict(sorted({**_scripts, path.stem: script}.items()))


def load():
    """Loads the scripts that aren't loaded yet. A layout is imported by the script that uses it."""
    importlib.invalidate_caches()
    for path in sorted(SCRIPTS.glob("*.py")):
        if path.stem not in _scripts:
            _attempt(_import, path)


def reload(name):
    """Runs a script's file again. Its variables keep their values until it sets them."""
    if name in _scripts:
        _attempt(importlib.reload, _scripts[name])
    else:
        importlib.invalidate_caches()
        _attempt(_import, SCRIPTS / f"{name}.py")


def reloadall():
    for name in _scripts:
        reload(name)
    load()


def _functions(hook):
    return [function for script in _scripts.values() if (function := vars(script).get(hook))]


def _passed_along(hook):
    """A script answers with the line that the next one gets; None leaves it, and an empty text drops it."""

    def call(line):
        # Every line of the server comes through here: so it does without `_functions` and `_attempt`.
        for script in _scripts.values():
            try:
                function = script.__dict__.get(hook)
                answer = function(line) if function else None
            except BaseException as error:
                _report(error)
                continue
            if answer is None:
                continue
            if not isinstance(answer, str):
                print(f"{hook} must return a text or None, not {type(answer).__name__}.")
            elif not (line := answer):
                break
        return line

    return call


def _until_handled(hook):
    return lambda *arguments: any(_attempt(function, *arguments) for function in _functions(hook))


def _told_to_all(hook):
    def call():
        for function in _functions(hook):
            _attempt(function)

    return call


def onStartOrvel(arguments):
    answers = (_attempt(function, arguments) for function in _functions("onStartOrvel"))
    return next((answer for answer in answers if answer is not None), None)


handleIn = _passed_along("handleIn")
handleOut = _passed_along("handleOut")

handleCommand = _until_handled("handleCommand")
onChatDblClick = _until_handled("onChatDblClick")
onURLClick = _until_handled("onURLClick")

showOptions = _told_to_all("showOptions")
onLogin = _told_to_all("onLogin")
onLoggedIn = _told_to_all("onLoggedIn")
onConnected = _told_to_all("onConnected")
onDisconnect = _told_to_all("onDisconnect")
onClose = _told_to_all("onClose")
onGroupsChanged = _told_to_all("onGroupsChanged")
onMapsReloaded = _told_to_all("onMapsReloaded")
onModsReloaded = _told_to_all("onModsReloaded")
onReplaysReloaded = _told_to_all("onReplaysReloaded")
onSettingsChanged = _told_to_all("onSettingsChanged")
