// The default skin's one script. A control with "data-command" sends its value behind that command; "data-value" is the
// item that a select begins with.
"use strict";

const MOST_PLAYERS = 16;
const MARKER_SIZE = 26;
// Where players stand until they are placed, in fractions of the map.
const FIRST_PLACES = [[.2, .2], [.8, .8], [.8, .2], [.2, .8], [.5, .12], [.5, .88], [.12, .5], [.88, .5],
                      [.37, .37], [.63, .63], [.63, .37], [.37, .63], [.5, .3], [.5, .7], [.3, .5], [.7, .5]];

const one = (selector, within = document) => within.querySelector(selector);
const all = (selector, within = document) => [...within.querySelectorAll(selector)];

// Through a frame: of several changes of "location", only the last would arrive.
function send(command, ...fields) {
    const frame = document.createElement("iframe");
    frame.hidden = true;
    frame.src = ["lobby:" + command, ...fields.map(encodeURIComponent)].join(":");
    document.body.append(frame);
    setTimeout(() => frame.remove(), 5000);
}

// What the program keeps but has no placeholder for, and what only the pages care about. It lasts for this run.
const memory = JSON.parse(decodeURIComponent(document.body.dataset.memory || "{}"));
function remember(key, value) {
    memory[key] = value;
    send("saveparam", "memory", encodeURIComponent(JSON.stringify(memory)));
}

function valueOf(control) {
    if (control.type === "checkbox")
        return control.checked ? 1 : 0;
    if (control.type === "number") {
        const value = control.step ? Number(control.value) : Math.round(control.value);
        control.value = Math.min(Math.max(value, control.min), control.max);
    }
    return control.value;
}

function setUpControls() {
    for (const select of all("select.numbers"))
        select.append(...Array.from({length: MOST_PLAYERS}, (_, number) => new Option(number + 1, number)));
    for (const select of all("select[data-value]"))
        select.value = select.dataset.value;
    for (const control of all("[data-command]"))
        control.addEventListener("change", () => send(control.dataset.command, valueOf(control)));
    for (const select of all("select[data-kept]")) {
        select.selectedIndex = memory[select.id] < select.length ? memory[select.id] : 0;
        select.addEventListener("change", () => remember(select.id, select.selectedIndex));
    }
    // Links take the same way as all other commands, so that none overtakes another.
    document.addEventListener("click", event => {
        const link = event.target.closest("a[href^='lobby:']");
        if (link) {
            event.preventDefault();
            send(link.getAttribute("href").slice("lobby:".length));
        }
    });
    document.addEventListener("keydown", event => {
        if (event.key === "Escape")
            (one(".sheet:not([hidden]) .back") || one(".back"))?.click();
    });
}

function setUpAmounts() {
    for (const amount of all(".amount")) {
        const [number, slider] = all("input", amount);
        const fill = () => slider.style.setProperty("--filled", (slider.value - slider.min) / (slider.max - slider.min));
        slider.oninput = () => { number.value = slider.value; fill(); };
        slider.onchange = () => number.dispatchEvent(new Event("change"));
        number.addEventListener("change", () => { slider.value = number.value; fill(); });
        fill();
    }
    one("#game-end").parentElement.hidden = one("#game-end").length === 0;
}

function setUpTabs() {
    const show = name => {
        for (const button of all("[data-tab]")) {
            button.classList.toggle("chosen", button.dataset.tab === name);
            one("#" + button.dataset.tab).hidden = button.dataset.tab !== name;
        }
    };
    for (const button of all("[data-tab]"))
        button.onclick = () => { show(button.dataset.tab); remember("tab", button.dataset.tab); };
    show(memory.tab || "rules");
}

function setUpOptions() {
    for (const control of all("[data-option]")) {
        // The command counts the map's options behind the game's.
        const id = Number(control.closest(".tab").dataset.first || 0) + Number(control.dataset.option);
        control.onchange = () => send("changeluaoption", id, valueOf(control));
    }
    for (const box of all("[data-unit]")) {
        const key = `disabled ${document.body.dataset.game} ${box.dataset.unit}`;
        box.checked = !memory[key];
        box.onchange = () => {
            remember(key, !box.checked);
            send(box.checked ? "enableunit" : "disableunit", box.dataset.unit);
        };
    }
}

function setUpMaps() {
    const sheet = one("#maps");
    const open = isOpen => { sheet.hidden = !isOpen; remember("choosing a map", isOpen); };
    one("[data-opens]").onclick = () => { open(true); one("#search").focus(); };
    one("[data-closes]").onclick = () => open(false);
    sheet.hidden = !memory["choosing a map"];

    for (const name of all(".map-name"))
        name.textContent = name.textContent.replace(/\.sm[f3]$/i, "").replaceAll("_", " ");
    const maps = all(".map");
    for (const map of maps) {
        map.onclick = () => remember("choosing a map", false);
        if (map.dataset.name === document.body.dataset.map) {
            map.classList.add("chosen");
            one("#map-description").textContent = one("p", map).textContent;
        }
    }
    // A map that has never been shown has no picture yet.
    sheet.addEventListener("error", event => event.target.remove(), true);
    one("#search").oninput = event => {
        const words = event.target.value.toLowerCase();
        for (const map of maps)
            map.hidden = !map.textContent.toLowerCase().includes(words);
    };
}

function setUpPlayers() {
    const minimap = one("#minimap");
    const rows = all("#members .member");
    const markerOf = row => one(`[data-player="${row.dataset.player}"]`, minimap);
    const known = memory.places || {};
    const places = {};
    let chosen;

    const choose = row => {
        chosen = row;
        for (const other of rows)
            [other, markerOf(other)].forEach(element => element.classList.toggle("chosen", other === row));
    };
    const show = (row, [x, z]) => Object.assign(markerOf(row).style, {left: `${x * 100}%`, top: `${z * 100}%`});
    const place = (row, where) => {
        show(row, where);
        places[row.dataset.unique] = where;
        send("changestartpos", row.dataset.player, ...where);
    };
    const isFree = where => rows.every(row => String(places[row.dataset.unique] || known[row.dataset.unique]) !== String(where));
    const pointedAt = event => {
        const box = minimap.getBoundingClientRect();
        return [(event.clientX - box.left) / box.width, (event.clientY - box.top) / box.height]
            .map(part => Math.round(Math.min(Math.max(part, 0), 1) * 1000) / 1000);
    };

    for (const row of rows) {
        const team = one(".team", row);
        const paint = () => [row, markerOf(row)].forEach(element => element.style.setProperty("--team", team.value));
        team.addEventListener("change", paint);
        paint();
        row.onmousedown = markerOf(row).onmousedown = () => choose(row);
        place(row, known[row.dataset.unique] || FIRST_PLACES.find(isFree));
    }
    remember("places", places);
    choose(rows.at(-1));
    chosen.scrollIntoView({block: "nearest"});

    minimap.onmousedown = event => {
        if (!minimap.classList.contains("placing") || event.button !== 0)
            return;
        document.onmousemove = move => show(chosen, pointedAt(move));
        document.onmouseup = release => {
            document.onmousemove = document.onmouseup = null;
            place(chosen, pointedAt(release));
            remember("places", places);
        };
    };
    const showPlacing = () => one("#hint").style.opacity = Number(minimap.classList.toggle("placing", one("#positions").value === "0"));
    one("#positions").addEventListener("change", showPlacing);
    showPlacing();
}

function setUpBots() {
    for (const name of all(".ai-name, #ai option"))
        name.textContent = name.textContent.replace(/^LuaAI:|\.(so|dll)$/g, "");
    const ai = one("#ai");
    ai.selectedIndex = memory.ai < ai.length ? memory.ai : 0;
    one("#add-bot").disabled = ai.length === 0 || all("#members .member").length === MOST_PLAYERS;
    one("#add-bot").onclick = () => {
        remember("ai", ai.selectedIndex);
        send("addbot", ai.value);
    };
}

setUpControls();
if (document.body.dataset.page === "game" && !memory.markerSize) {
    remember("markerSize", MARKER_SIZE);
    send("changeminimapstartpossize", MARKER_SIZE);
}
if (document.body.dataset.page === "skirmish")
    [setUpAmounts, setUpTabs, setUpOptions, setUpMaps, setUpPlayers, setUpBots].forEach(setUp => setUp());
