"""What the topics share. A topic is a file of topics/ with two functions and a last line:

    from lives import *
    def firm(lib): ...              # once for each process: what all lives need besides the guide's
    def life(lib, firm, seed): ...  # one life; returns what differs from the rule in one line, or '' (or None)
    live(firm, life)

All chance comes from `random.Random(seed)`, and a life leaves nothing behind that another would meet, so that each
can be made again alone. `today(date)` puts the clock to noon of that day, so that entries are made on their day;
`say(...)` tells a step under -v."""
import calendar, contextlib, ctypes, datetime, multiprocessing, os, random, shutil, sys, tempfile, time
from datetime import date, timedelta
import settings
from host import *
from payroll import *

VERBOSE = "-v" in sys.argv


def say(*words, **how):
    if VERBOSE:
        print(*words, flush=True, **how)


_clock = ctypes.CDLL(None)


def today(day):
    if date.today() == day:
        return  # what is entered later that day must not seem to be older
    _clock.clock_put.argtypes = [ctypes.c_long]
    _clock.clock_put(int(datetime.datetime(day.year, day.month, day.day, 12).timestamp()))


def last_day(year, month):
    return date(year, month, calendar.monthrange(year, month)[1])


def add_months(year, month, n):
    n += year * 12 + month - 1
    return n // 12, n % 12 + 1


def earn(lib, month, amount, component=COMMISSION, hired=date.min):
    """The current employee's, which the list of that month pays."""
    days = dict(Od=max(date(*month, 1), hired), Do=last_day(*month))
    add(lib, "SKŁADNIKI OKRESOWE", X_ISkladnik=component, **days, Kwota=float(amount))


def differences_of(one, other, within=0.004):
    """Of two dictionaries of figures, as 'name 1.00 for 2.00'."""
    return ", ".join(
        f"{k} {one.get(k, 0):.2f} for {other.get(k, 0):.2f}"
        for k in sorted({*one, *other}, key=str)
        if abs(one.get(k, 0) - other.get(k, 0)) > within
    )


COSTS, BASE, EXEMPT, TAX = 79, 80, 249, 84
# What somebody has had in all. A month with little pay loses its costs, its relief and some of its health insurance, and
# what comes late moves that to another: so these are counted in.
TOTALS = {
    "gross": [68],
    "contributions": [74],
    "health before its limit": [76],
    "taxed income": [BASE, COSTS, -EXEMPT],
    "capital plan": [242],
    "bailiff": [148],
    "loans": [87],
    "payout, tax and health": [107, -108, TAX, 77],
    "firm's contributions": [39, 115, 240],
}


def totals(positions):
    return {
        name: sum(p.fields.get(abs(n), 0) * (1 if n > 0 else -1) for p in positions for n in fields)
        for name, fields in TOTALS.items()
    }


def keep(lib):
    """A copy of the installation, to begin_anew with: so no life meets what another has left."""
    lib.call("ApiFinalize")
    return shutil.copytree(lib.folder, lib.folder + "-copy")


def begin_anew(lib, copy):
    lib.call("ApiFinalize")
    shutil.rmtree(lib.folder, True)
    shutil.copytree(copy, lib.folder)
    log_in(lib)


def log_in(lib):
    lib.call("ApiFinalize")
    assert (
        lib.connect(lib.folder) and lib.login() == 1 and lib.call("ConnectDaneX", "I", lib.firm, result=F)
    ), lib.error()
    for name in [name for name in lib.others if name in settings.CODES]:
        (column, other), (usual, components) = name.split("="), settings.CODES[name]
        h, code = table(lib, "SKŁADNIKI"), type(usual)(other) if lib.others[name] else usual
        for component in components:
            if locate(lib, h, "Nazwa", component):
                change(lib, "SKŁADNIKI", **{column: code})


def differs(lib, name):
    """Whether this life has that setting or code (settings.py)."""
    return lib.others.get(name, False)


def add_colleague(lib):
    """The user EWA, who may do everything."""
    h = table(lib, "UŻYTKOWNICY")
    step(lib, "Insert", h)
    lib.call("SetTableFieldAsCodedString", "ITT", h, "Haslo", PASSWORD, result=F)
    finish(lib, h, Nazwa="EWA", X_IRights=1)


class Program:
    """A program in a new process, which does one order at a time: so each seed goes the same way each time."""

    def __init__(s, lib):
        fork = multiprocessing.get_context("fork")
        s.pipe, orders = fork.Pipe()
        s.process = fork.Process(target=s.serve, args=(lib, orders), daemon=True)
        s.process.start()
        orders.close()

    @staticmethod
    def serve(lib, orders):
        ctypes.CDLL(None).prctl(1, 9)  # it ends with the one that gives the orders
        while True:
            order, *values = orders.recv()
            try:
                orders.send(order(lib, *values))
            except Refused as refusal:
                orders.send(refusal)

    def tell(s, order, *values):
        s.order = order.__name__, values
        s.pipe.send((order, *values))

    def answer(s):
        try:
            answer = s.pipe.recv()
        except EOFError:
            raise AssertionError(f"the program died in {s.order}")
        if isinstance(answer, Refused):
            raise answer
        return answer

    def __call__(s, *order):
        s.tell(*order)
        return s.answer()


@contextlib.contextmanager
def told_twice(lib, firm):
    """Two copies of that folder, and three clerks: two for the first, who work side by side, and one for the other."""
    folders, clerks = [shutil.copytree(firm, tempfile.mkdtemp(), dirs_exist_ok=True) for _ in range(2)], []
    try:
        for _ in range(3):
            clerks.append(Program(lib))
        yield folders, clerks
    finally:
        for clerk in clerks:
            clerk.process.kill()
        for folder in folders:
            shutil.rmtree(folder)


def come(lib, folder, user, day):
    """What such a clerk does first, and again to begin anew."""
    today(day)
    lib.call("ApiFinalize")
    if not (lib.connect(folder) and lib.login(user) and lib.call("ConnectDaneX", "I", lib.firm, result=F)):
        raise Refused(lib.error())


def live(firm, life, begin=date(2025, 1, 2), without=()):
    """without: the settings and codes by which the lives would have to reckon otherwise."""
    # No rates from the bank
    today(begin)
    lib = host()
    lib.call("WriteProgramIniString", "TTT", "NBP", "Adres", "http://127.0.0.1:9")
    shared = firm(lib)
    stays = bool(lib.open("FIRMY"))  # else each life logs in by itself
    for seed in (int(a) for a in sys.argv[1:] if a.isdigit()):
        chosen = settings.chosen(seed, without)
        if chosen:
            print("@with", *chosen, flush=True)
        lib.others = {name: False for name, differs in lib.others.items() if differs} | dict.fromkeys(chosen, True)
        try:
            if stays and lib.others:
                log_in(lib)
            found = life(lib, shared, seed) or ""
        except Refused as e:
            found = f"refused: {e}"
        except AssertionError as e:
            found = f"{e}" or "an assertion failed"
        print("@life", seed, " ".join(found.split()), flush=True)
        # Edits may be left open: the next lives get a new installation
        if found.startswith("refused"):
            sys.exit(3)
