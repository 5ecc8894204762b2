"""Employees made through the exports as a host would. With `lib = host()`:

    anna = hire(lib, 'Nowak', 'Anna', date(2020, 1, 1), 6000)                      # open-ended, full time, monthly pay
    jan = hire_civil(lib, 'Kos', 'Jan', date(2024, 3, 1), date(2024, 3, 31), 2000, Zus=True, Kasa_chorych=True)
    go_to(lib, anna)    # "PRACOWNICY" and "AKTUALNE ZATRUDNIENIE" stand on her again; so they do right after hiring

A Person has .name, and .employee, .employment, .contract and .component (X_I of each). A refusal raises Refused with the library's
text. Values are set by their Python type: None, bool, int, float, datetime.date, str; in the order given."""
import ctypes as C, datetime, types
from datetime import date
from host import D, F, I


class Refused(Exception):
    pass


Person = types.SimpleNamespace
EMPLOYEES, EMPLOYMENTS, CONTRACTS = "PRACOWNICY", "AKTUALNE ZATRUDNIENIE", "UMOWY O PRACĘ"
MANDATES, WORKS = "UMOWY ZLECENIA", "UMOWY O DZIEŁO"
# The components that the guide's firm has (host.py)
SALARY, ALLOWANCE, BONUS, COMMISSION, HOURLY, OVER_PLAN, HALF_MORE, AS_MUCH_MORE, AT_NIGHT = range(1, 10)
# Kinds of row for UmPracaBeforeInsert
CONTRACT, CHANGE, NOTICE, TERMINATION, EARLIER = range(5)
_ZERO = date(1899, 12, 30)

# --- Rows


def serial(day):
    return float((day - _ZERO).days)


def from_serial(number):
    return _ZERO + datetime.timedelta(days=int(number))


def table(lib, name):
    h = lib.open(name)
    if not h:
        raise Refused(f"{name}: {lib.error()}")
    return h


def count(lib, h):
    return lib.call("TableRecordCount", "I", h, result=I)


def integer(lib, h, field):
    return lib.call("GetTableFieldAsInteger", "IT", h, field, result=I)


def number(lib, h, field):
    return lib.call("GetTableFieldAsFloat", "IT", h, field, result=D)


def flag(lib, h, field):
    return lib.call("GetTableFieldAsBoolean", "IT", h, field, result=F)


def day(lib, h, field):
    """None for an empty date."""
    value = lib.call("GetTableFieldAsDate", "IT", h, field, result=D)
    return from_serial(value) if value else None


def each(lib, name):
    """Goes through the rows of that table: gives the handle, which stands on the next one each time."""
    h = table(lib, name)
    lib.call("TableFirst", "I", h)
    while not lib.call("TableEOF", "I", h, result=F):
        yield h
        lib.call("TableNext", "I", h)


def step(lib, what, h):
    """what: Insert, Edit, Post, Cancel or Delete."""
    if not lib.call("Table" + what, "I", h, result=F):
        raise Refused(lib.error() or what + " refused")


def put(lib, h, **values):
    for field, v in values.items():
        if v is None:
            ok = lib.call("SetTableFieldClear", "IT", h, field, result=F)
        elif isinstance(v, date):
            ok = lib.call("SetTableFieldAsDate", "ITD", h, field, serial(v), result=F)
        else:
            export, kind = {bool: ("Boolean", F), int: ("Integer", I), float: ("Float", D), str: ("String", "T")}[
                type(v)
            ]
            ok = lib.call("SetTableFieldAs" + export, "IT" + kind, h, field, v, result=F)
        if not ok:
            raise Refused(lib.error() or field + " refused")


def finish(lib, h, **values):
    """Sets the values in the row that is being changed and posts it; a refused row is cancelled."""
    try:
        put(lib, h, **values)
        step(lib, "Post", h)
    except Refused:
        lib.call("TableCancel", "I", h)
        raise
    return h


def add(lib, name, /, **values):
    """A new row in the table of that outward name. Gives the handle, which stands on the row."""
    h = table(lib, name)
    step(lib, "Insert", h)
    return finish(lib, h, **values)


def add_copy(lib, name, /, **values):
    """The same, but what is not given is as in the current row."""
    h = table(lib, name)
    lib.call("TableSaveRecord", "I", h)
    lib.call("TableSetFromBufInsert", "I", h)
    return add(lib, name, **values)


def change(lib, name, /, **values):
    """Changes the current row, or adds one where the table has none (the registers with one row for each employee)."""
    h = table(lib, name)
    step(lib, "Edit" if count(lib, h) else "Insert", h)
    return finish(lib, h, **values)


class _Variant(C.Structure):
    _fields_ = [("type", C.c_int64), ("value", C.c_int64)]


def locate(lib, h, field, value):
    """Goes to the row with that integer or text; False when there is none."""
    name = C.create_string_buffer(field.encode("utf-16-le") + b"\0\0")
    text = C.create_string_buffer(str(value).encode("utf-16-le") + b"\0\0")
    key = _Variant(8, C.addressof(text)) if isinstance(value, str) else _Variant(20, value)
    lib.lib.TableLocate.restype = C.c_int32
    return bool(lib.lib.TableLocate(C.c_int32(h), name, key, C.c_int32(0)) & 0xFF)


# --- People


def pesel(born, man=True, running=123):
    month = born.month + (20 if born.year >= 2000 else 0)
    digits = f"{born.year % 100:02}{month:02}{born.day:02}{running:03}{5 if man else 4}"
    return digits + str(-sum(int(d) * w for d, w in zip(digits, (1, 3, 7, 9) * 3)) % 10)


def go_to(lib, person):
    if not (
        locate(lib, table(lib, EMPLOYEES), "X_I", person.employee)
        and locate(lib, table(lib, EMPLOYMENTS), "X_I", person.employment)
    ):
        raise Refused(lib.error())


def new_employee(lib, surname, first_name, born=date(1985, 3, 12), man=None, **employee):
    """An employee with a PESEL (born=None: without) and a first employment without dates. The empty row of
    "DANE DO NALICZEŃ" that a new employment gets, dated today, is taken out, so that earlier ones can be entered."""
    who = Person(
        name=f"{surname} {first_name}",
        employee=integer(lib, add(lib, EMPLOYEES, Nazwisko=surname, Imie=first_name, **employee), "X_I"),
        contract=0,
        component=0,
    )
    who.employment = integer(lib, table(lib, EMPLOYMENTS), "X_I")
    if not who.employment:
        raise Refused("the new employee has no employment")
    if born:
        man = not first_name.endswith("a") if man is None else man
        change(lib, "DANE PERSONALNE", PESEL=pesel(born, man), Data_urodzenia=born, Plec=int(man))
    data = table(lib, "DANE DO NALICZEŃ")
    if count(lib, data) == 1:
        lib.call("TableDelete", "I", data)
    return who


def begin_contract_row(lib, kind):
    """Prepares and inserts a row of "UMOWY O PRACĘ" in the current employment; end it with finish()."""
    h = table(lib, CONTRACTS)
    if not lib.call("UmPracaBeforeInsert", "I", kind, result=F):
        raise Refused(lib.error())
    step(lib, "Insert", h)
    return h


def pay_field(lib, h, component, ending="Zadany"):
    """The name of the contract row's set value (or 'Wyliczony': computed amount) of that component."""
    for slot in range(1, integer(lib, h, "X_SkladnikCount") + 1):
        if integer(lib, h, f"X_ISkl{slot:02}") == component:
            return f"X_{slot:02}{ending}"
    lib.call("TableCancel", "I", h)
    raise Refused(f"component {component} is not among the pay items")


def add_contract(lib, start, pay, end=None, component=SALARY, fraction=None, **terms):
    """An employment contract in the current employment: open-ended, or for a fixed term with `end`. pay is the set
    value of `component`, or a dict {component: value}. Gives the contract's X_I."""
    items = pay if isinstance(pay, dict) else {component: pay}
    values = dict(Data_zawarcia_umowy=start, Data_rozpoczecia_pracy=start, Rodzaj_umowy=1 if end else 0)
    if end:
        values["Data_zakonczenia_pracy"] = end
    if fraction:
        values.update(Etat_licznik=float(fraction[0]), Etat_mianownik=float(fraction[1]))
    values.update(terms)
    h = begin_contract_row(lib, CONTRACT)
    finish(lib, h, **values, **{pay_field(lib, h, c): float(v) for c, v in items.items()})
    return integer(lib, h, "X_I")


def hire(
    lib,
    surname,
    first_name,
    start,
    pay,
    end=None,
    component=SALARY,
    fraction=None,
    born=date(1985, 3, 12),
    man=None,
    **terms,
):
    """An employee with an employment contract and a monthly pay item. terms: further columns of the contract."""
    component = next(iter(pay)) if isinstance(pay, dict) else component
    who = new_employee(lib, surname, first_name, born, man)
    who.component, who.contract = component, add_contract(lib, start, pay, end, component, fraction, **terms)
    return who


def add_civil_contract(lib, start, end, amount, kind=MANDATES, hourly=False, **terms):
    """A civil contract in the current employment, for an amount (one instalment) or, with hourly, at that rate (no
    instalments yet). No insurance is on unless terms say so (Zus, Kasa_chorych, ...). Gives the contract's X_I."""
    values = dict(
        Wg_kwoty=not hourly,
        Data_zawarcia_umowy=start,
        Data_rozpoczecia_pracy=start,
        Data_zakonczenia_pracy=end,
        Kwota=float(amount),
    )
    return integer(lib, add(lib, kind, **{**values, **terms}), "X_I")


def hire_civil(
    lib, surname, first_name, start, end, amount, kind=MANDATES, hourly=False, born=date(1985, 3, 12), man=None, **terms
):
    """A contractor with a contract of mandate, or with kind=WORKS one for a specific work."""
    who = new_employee(
        lib,
        surname,
        first_name,
        born,
        man,
        Umowa_o_prace=False,
        Umowa_zlecenie=kind == MANDATES,
        Umowa_o_dzielo=kind == WORKS,
    )
    who.contract = add_civil_contract(lib, start, end, amount, kind, hourly, **terms)
    return who
