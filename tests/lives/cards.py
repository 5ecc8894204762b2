"""Work cards: hours that a clock registers, or that a clerk types by the day. Days of a card are numbers, and times
minutes from its midnight."""
import ctypes
from datetime import date
from host import text_in
from lives import last_day
from pay_law import is_holiday
from payroll import *

CARD, CLOCK, YEARS = "KARTA PRACY", "EWIDENCJA CZASU PRACY", "LATA KALENDARZA"
# Of the guide's card: work, its overtime at 50 % and at 100 %, and its part at night
ROWS = WORK, *_, NIGHT = range(2, 6)
MONTHS = "STYCZEN LUTY MARZEC KWIECIEN MAJ CZERWIEC LIPIEC SIERPIEN WRZESIEN PAZDZIERNIK LISTOPAD GRUDZIEN".split()


def days_of(month):
    return [date(*month, d) for d in range(1, last_day(*month).day + 1)]


def norm_on(day):
    """Hours of full time (labour code, art. 130): a holiday on a Saturday is made up for."""
    return 8 * (-(day.weekday() == 5) if is_holiday(day) else day.weekday() < 5)


def norm_of(month):
    return sum(map(norm_on, days_of(month)))


def in_night(begin, end):
    return sum(max(0, min(end, (30 + 24 * n) * 60) - max(begin, (22 + 24 * n) * 60)) for n in (-1, 0, 1))


def hours_of_day(stays, norm):
    """Work, the overtime in it at 50 % and at 100 %, and its part at night. A day off has no norm."""
    total, left = [0, 0, 0, 0], norm
    for begin, end in stays:
        usual = min(end, begin + left)
        left -= usual - begin
        full = in_night(usual, end) if norm else end - usual
        for n, minutes in enumerate((end - begin, end - usual - full, full, in_night(begin, end))):
            total[n] += minutes
    return total


def answered(lib):
    text = lib.error()  # which forgets it
    if text and "Ostrzeżenie" not in text:
        raise Refused(text)


def put_times(lib, h, **hours):
    for field, hour in hours.items():
        if not lib.call("SetTableFieldAsDate", "ITD", h, field, round(hour % 24 * 60) / 1440, result=F):
            raise Refused(lib.error())


def stand_on_year(lib, calendar, year):
    years = table(lib, YEARS)
    if not locate(lib, table(lib, "KALENDARZE"), "X_I", calendar):
        raise Refused("no such calendar")
    if not locate(lib, years, "ROK", year):
        add(lib, YEARS, ROK=year)
    return years


def set_nights(lib, calendar, year):
    h = stand_on_year(lib, calendar, year)
    step(lib, "Edit", h)
    put_times(lib, h, GNOD=22, GNDO=6)
    step(lib, "Post", h)


def give_day_off(lib, calendar, day):
    """A calendar's month has two bytes for each day; zeros make it free."""
    years = stand_on_year(lib, calendar, day.year)
    name = text_in(MONTHS[day.month - 1])
    days = ctypes.create_string_buffer(200)
    lib.lib.GetTableFieldAsBytes(ctypes.c_int32(years), name, days)
    days[2 * day.day - 2] = days[2 * day.day - 1] = 0
    step(lib, "Edit", years)
    lib.lib.SetTableFieldAsBytes(ctypes.c_int32(years), name, days)
    step(lib, "Post", years)


def filled_card(lib, month):
    lib.call("FillKartaPracy", "I" * 9, *month, *[0] * 7)
    answered(lib)


def edited_card(lib, month, calendar="Główny"):
    h = table(lib, CARD)
    there = locate(lib, h, "Okres", f"{month[0]}-{month[1]:02}")
    lib.call("GetKartaPracy", "III", *month, 0)
    step(lib, "Edit" if there else "Insert", h)
    if not there:
        lib.call("GetCalendarForKartaPracy", "TII", calendar, *month)
    return h


def clock(lib, day, stays, slips=lambda: False):
    """On the card that is being edited. `slips` tells whether somebody errs, and puts it right at once."""
    lib.call("GetECP", "I", day)
    t = table(lib, CLOCK)
    for begin, end in stays:
        for what, more in (("Insert", 60), ("Edit", 0)) if slips() else (("Insert", 0),):
            step(lib, what, t)
            put_times(lib, t, GFWE=begin / 60, GFWY=(end + more) / 60)
            step(lib, "Post", t)
            if not lib.call("AnalyzeECPLN", "I", day, result=F):
                raise Refused(lib.error())


def type_day(lib, day, hours):
    """{row: minutes}; a day of work, also where it was off."""
    if WORK in hours:
        lib.call("SetKPDay", "IIII", 1, day, 1, 2)
    for row, minutes in hours.items():
        lib.call("SetKPDay", "IIII", 1, day, row, minutes)


def type_totals(lib, month):
    """They are the host's to keep."""
    for row in ROWS:
        total = sum(lib.call("GetKPDay", "III", 1, day, row, result=I) for day in range(1, last_day(*month).day + 1))
        lib.call("SetKPDay", "IIII", 1, 32, row, total)


def pay_registered_overtime(lib, month, calendar="Główny"):
    """As the page about hours does."""
    filled_card(lib, month)
    h = edited_card(lib, month, calendar)
    registered = lambda kind: sum(lib.call("GetKPDay", "III", 2, day, kind, result=I) for day in range(1, 32))
    finish(lib, h, ZAPL_50=registered(2), ZAPL_100=registered(3))
