// One item at a time: a band that moved all the time would keep a processor busy for the whole evening.
const band = document.querySelector(".band");
let shown = 0;
setInterval(() => {
    if (band.matches(":hover") || band.children.length === 0)
        return;
    shown = (shown + 1) % band.children.length;
    band.style.transform = `translateY(${-100 * shown}vh)`;
}, 8000);
