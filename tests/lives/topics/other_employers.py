"""Leave in the year in which somebody comes from other employers, or works for one beside: annual leave, and the ten
days more of a disabled worker.

Each employer of a year rounds his part up, and only what somebody took beyond his parts elsewhere is less here (labour
code, art. 155(1) to 155(3)). A job that goes on beside this one, be it for a day, changes nothing. Left out: another
part of full time at the earlier employers, as the law doesn't say how much they owe together then."""
from lives import *
import math

ANNUAL, ADDITIONAL = 0, 3
YEAR = 2025


class Worker:
    def __init__(self, r):
        self.hired = date(YEAR, r.randint(2, 12), r.choice([1, 1, 15]))
        self.part = r.choice([1, 1, 0.5])
        self.is_senior = r.random() < 0.5
        self.earlier, self.beside = [], []
        ended = self.hired - timedelta(r.choice([0, 1, 1, 20, 45, 80, 120]))
        if ended.year == YEAR and ended.month > 1 and r.random() < 0.3:  # two of them
            middle = date(YEAR, r.randint(1, ended.month - 1), 20)
            self.earlier.append(self.new_job(r, middle + timedelta(1), ended))
            ended = middle
        begun = date(r.randint(2000, 2008) if self.is_senior else r.randint(2018, 2020), 1, 1)
        self.earlier.insert(0, self.new_job(r, begun, ended))
        if r.random() < 0.4:
            until = self.hired + timedelta(r.choice([1, 10, 100, 500]))
            self.beside = [self.new_job(r, date(2021, 1, 1), until, r.choice([1, 0.5]))]

    def new_job(self, r, begun, ended, part=None):
        """(from, to, part of full time, {days taken})"""
        due = lambda kind: math.ceil(self.days_a_year(kind) * ended.month / 12)
        taken = {kind: r.randint(0, due(kind) + 3) for kind in (ANNUAL, ADDITIONAL)}
        return begun, ended, part or self.part, taken

    def days_a_year(self, kind):
        return self.part * (10 if kind == ADDITIONAL else 26 if self.is_senior else 20)

    def due(self, kind):
        whole, together, taken, month = self.days_a_year(kind), 0, 0, 1
        part = lambda months: math.ceil(round(whole * months / 12, 6))
        for begun, ended, _, days in self.earlier:
            if ended.year == YEAR:
                first = max(month, begun.month if begun.year == YEAR else 1)
                month = ended.month + 1  # one that two of them share is the first one's (art. 155(2a) § 3)
                together += part(month - first)
                taken += days[kind]
        own = part(13 - max(self.hired.month, month))
        return max(0, min(own, min(own + together, whole) - taken))

    def __str__(self):
        told = lambda jobs: ", ".join(f"{a} to {b} with {taken}" for a, b, _, taken in jobs) or "nothing"
        return f"hired {self.hired} for {self.part}, after {told(self.earlier)}; beside {told(self.beside)}"


def firm(lib):
    pass


def life(lib, f, seed):
    worker = Worker(random.Random(seed))
    say(worker)
    today(worker.hired)
    new_employee(lib, f"Nowak{seed}", "Jan")
    for begun, ended, part, taken in worker.earlier + worker.beside:
        days = dict(Wykorzyst_dni_url_wypocz=taken[ANNUAL], Wykorzyst_dni_url_dod=taken[ADDITIONAL])
        add(lib, "HISTORIA ZATRUDNIENIA", Od=begun, Do=ended, Etat=float(part), **days)
    add(lib, "NIEPEŁNOSPRAWNOŚĆ", Stopien_niepelnosprawn=2, Okres_od=date(2020, 1, 1), Okres_do=date(2030, 1, 1))
    add_contract(lib, worker.hired, 6000, fraction=(8 * worker.part, 8))
    left = lambda kind: lib.lib.GetGodzUrlPozostalo(kind, YEAR, 12, 31, None) / 8
    return "; ".join(
        f"{name} {left(kind):g} for {worker.due(kind):g} ({worker})"
        for kind, name in ((ANNUAL, "annual leave"), (ADDITIONAL, "additional leave"))
        if left(kind) != worker.due(kind)
    )


live(firm, life)
