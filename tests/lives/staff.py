"""The people of a whole firm, with all that happens to them in two years. clerks.py has those who enter and pay it."""
from lives import *
from pay_law import DAY, Job, working_days

MONTHS = [(y, m) for y in (2025, 2026) for m in range(1, 13)]
BEGIN, END = date(2025, 1, 2), date(2026, 12, 31)
LAST_NEWS = date(2026, 11, 20)  # so that all is settled by the end
CARDS = "KARTA PRACY"
LEAVES = "KARTA URLOPOWA"
NOTES = "KARTA ZASIŁKOWA"
ABSENCES = "NIEOBECNOŚCI"


def days(first, last):
    return [first + n * DAY for n in range((last - first).days + 1)]


def month_of(day):
    return day.year, day.month


def working_day_until(day):
    return max(d for d in working_days(*month_of(day)) if d <= day)


# --- What happens


class Fact:
    """since: its first day; late: when the second clerk hears of it. He has `wrong` in place of `right` until the day
    `mended`."""

    wrong = mended = None

    def __init__(self, since, late, right, **more):
        self.since, self.late, self.right = since, late, right
        vars(self).update(more)

    def __str__(self):
        return f"{type(self).__name__} " + ", ".join(f"{k} {v}" for k, v in vars(self).items())


def paid_by(who):
    return HOURLY if who.hourly else SALARY


class Terms(Fact):
    """right: the pay; part: of full time"""

    def enter(self, clerk, who, pay):
        lib, after_trial = clerk.lib, who.trial and self.since == who.trial + DAY
        h = begin_contract_row(lib, CONTRACT if after_trial else CHANGE)
        begin = dict(Data_zmiany_warunkow=self.since)
        if after_trial:
            begin = dict(Data_zawarcia_umowy=self.since, Rodzaj_umowy=0)
        elif who.trial and self.since <= who.trial < clerk.now:
            begin = dict(Data_zawarcia_umowy=who.hired, **begin)  # not of the contract that has followed
        finish(
            lib,
            h,
            **begin,
            Etat_licznik=8.0 * self.part,
            Etat_mianownik=8.0,
            **{pay_field(lib, h, paid_by(who)): pay},
        )

    def mend(self, clerk, who):
        h = next(h for h in each(clerk.lib, CONTRACTS) if day(clerk.lib, h, "OkresOd") == self.since)
        step(clerk.lib, "Edit", h)
        finish(clerk.lib, h, **{pay_field(clerk.lib, h, paid_by(who)): self.right})


class Absence(Fact):
    """right: the last day; kind"""

    NOTED = {"ill": 0, "ill in pregnancy": 1, "child ill": 5, "maternity": 7, "parental": 14}  # R_NIEOB
    ON_LEAVE = {"leave": 0, "on demand": 5, "day for a child": 2}  # R_DNIA

    def enter(self, clerk, who, last):
        lib = clerk.lib
        if self.kind in self.ON_LEAVE:
            add(lib, LEAVES, R_DNIA=self.ON_LEAVE[self.kind], OD=self.since, DO=last)
        elif self.kind == "unpaid":
            add(lib, ABSENCES, Rodzaj_nieobecnosci=0, Od=self.since, Do=last)
        else:
            self.note(clerk, who, last)

    def note(self, clerk, who, last):
        """Notes are entered in their order: those behind it that no list has paid once more."""
        lib, row = clerk.lib, lambda h: (
            day(lib, h, "OKRES_OD"),
            day(lib, h, "OKRES_DO"),
            integer(lib, h, "R_NIEOB"),
            integer(lib, h, "X_I"),
        )
        behind = sorted(
            row(h) for h in each(lib, NOTES) if day(lib, h, "OKRES_OD") > self.since and not integer(lib, h, "X_I_L")
        )
        for *_, x in reversed(behind):
            h = table(lib, NOTES)
            locate(lib, h, "X_I", x)
            step(lib, "Delete", h)
        for first, last, kind, _ in [(self.since, last, self.NOTED[self.kind], 0)] + behind:
            while first <= last:
                until = min(last, last_day(*month_of(first)))
                pregnant = dict(KOD_CHOR1=2) if kind == 1 else {}
                add(lib, NOTES, OKRES_OD=first, OKRES_DO=until, R_NIEOB=kind, SERIA="ZA", NR="1", **pregnant)
                clerk.hear(who)
                first = until + DAY

    def mend(self, clerk, who):
        """Where the employer's days end within a note, it is stored in parts, and one of them may fall away."""
        lib, row = clerk.lib, lambda h: (day(lib, h, "OKRES_OD"), integer(lib, h, "X_I"))
        parts = sorted(row(h) for h in each(lib, NOTES) if self.right < day(lib, h, "OKRES_DO") <= self.wrong)
        for first, x in reversed(parts):
            h = table(lib, NOTES)
            locate(lib, h, "X_I", x)
            step(lib, "Edit", h)
            finish(lib, h, **dict(OKRES_DO=self.right) if first <= self.right else dict(X_ZAMIEN_NA_URLOP=True))
            clerk.hear(who)


class Overtime(Fact):
    """right: the hours"""

    def enter(self, clerk, who, hours):
        lib, (y, m) = clerk.lib, month_of(self.since)
        cards = table(lib, CARDS)
        lib.call("TableFilter", "ITT", cards, f"ROK={y} AND MIESIAC={m}", "")
        there = count(lib, cards) > 0
        lib.call("GetKartaPracy", "III", y, m, 0)
        step(lib, "Edit" if there else "Insert", cards)
        if not there:
            lib.call("GetCalendarForKartaPracy", "TII", "Główny", y, m)
        finish(lib, cards, ZAPL_50=60 * hours)
        clerk.hear(who)
        lib.call("TableFilter", "ITT", cards, "", "")


class Given(Fact):
    """right: the amount, which is typed into the list; name: of the component"""

    def enter(self, clerk, who, amount):
        clerk.given[who, month_of(self.since)][clerk.firm[self.name]] = amount

    def mend(self, clerk, who):
        self.enter(clerk, who, self.right)


class Commission(Fact):
    """right: the month's"""

    def enter(self, clerk, who, amount):
        earn(clerk.lib, month_of(self.since), amount)


# --- The people

NAMES = "Nowak Kowal Lis Wilk Zając Kot Sowa Żak Wrona Dudek Mazur Bąk Kruk Gil Szpak Czyż Ryś Bóbr Łoś Karp".split()
ROLES = {
    "clerk": 6,
    "worker": 4,
    "part-timer": 2,
    "manager": 1,
    "young": 1,
    "pensioner": 1,
    "mother": 1,
    "parent": 1,
    "newcomer": 2,
    "leaver": 2,
    "contractor": 1,
    "student": 1,
}
# Times a year, days
AWAY = {
    "leave": (3, [1, 1, 2, 5, 5, 12]),
    "on demand": (0.4, [1]),
    "ill": (0.8, [2, 3, 5, 5, 7, 10, 14, 21]),
    "unpaid": (0.1, [1, 2, 5, 10]),
    "day for a child": (2, [1]),
    "child ill": (1, [3, 5, 7]),
}


class Employee:
    begins, months = BEGIN, MONTHS  # that are paid here
    absences = AWAY

    def __init__(self, r, name, role):
        self.r, self.name, self.role, self.facts, self.busy = r, name, role, [], set()
        chance = self.chance
        self.civil = {"contractor": "mandate", "student": "student"}.get(role)
        self.hourly = role == "worker" or bool(self.civil)
        self.man, self.end = role != "mother" and chance(0.5), None
        self.born = date(r.randint(1977, 1996), r.randint(1, 12), r.randint(1, 28))
        self.hired = date(r.randint(2013, 2023), r.randint(1, 12), 1)
        if role in ("young", "student"):
            self.born, self.hired = date(r.randint(2001, 2003), r.randint(1, 12), 5), date(2024, 9, 1)
        if role == "pensioner":
            self.born = date(1957 if self.man else 1962, 3, 9)
        if role == "newcomer" or self.civil:
            self.hired = date(2025, r.randint(2, 11), r.choice([1, 1, 3, 17]))
        if role == "leaver":
            month = self.leaves_in()
            self.end = r.choice([last_day(*month), date(*month, r.randint(5, 24))])
        self.for_term = role == "leaver" and chance(0.3)
        if self.for_term:
            self.hired = date(2024, r.randint(3, 12), 1)
        self.trial = last_day(*add_months(*month_of(self.hired), 2)) if role == "newcomer" and chance(0.6) else None
        self.part = {"part-timer": 0.5, "pensioner": r.choice([1, 0.75])}.get(role, 1)
        self.start = max(self.hired, self.begins)
        # A trial may end after January, which raises the least
        self.gets_least = (self.hourly and chance(0.5) or role != "manager" and chance(0.15)) and not self.trial
        by_month = {"manager": [9500, 12000, 16000], "young": [4900, 5500, 6000]}.get(role, range(4900, 8900))
        usual = r.choice([33, 35.5, 38.5] if self.hourly else by_month) * self.part
        self.pay = self.least(self.start) if self.gets_least else float(usual)
        self.plan = role in ("clerk", "parent") and chance(0.4)
        self.loan = role in ("clerk", "worker") and chance(0.3) and r.choice([1200.0, 3000.0])
        self.debt = role == "clerk" and not self.loan and chance(0.3) and r.choice([2500.0, 40000.0])
        self.hours = {
            m: float(r.randint(20, 120)) for m in self.months if self.civil and m >= month_of(self.hired) and chance(0.8)
        }
        self.job = Job(self)
        self.job.spans.append([self.hired, self.end])
        self.job.terms.append((self.hired, self.pay, self.part))
        if not self.civil:
            self.is_away()
            self.has_new_terms()
            self.earns_more()

    def leaves_in(self):
        return self.r.choice(MONTHS[4:21])

    def chance(self, p):
        return self.r.random() < p

    def least(self, day):
        return ((30.5, 31.4) if self.hourly else (4666 * self.part, 4806 * self.part))[day.year > 2025]

    def employed(self, day):
        return self.hired <= day and (not self.end or day <= self.end)

    def heard(self, since, *delays):
        return max(since, min(since + self.r.choice(delays) * DAY, LAST_NEWS, (self.end or END) - 5 * DAY))

    def is_away(self):
        r = self.r
        if self.trial:
            self.busy.update((self.trial, self.trial + DAY))  # nobody knows yet whether he stays
        if self.role == "mother":
            birth = date(2025, r.randint(6, 12), r.randint(1, 28))
            self.away("ill in pregnancy", birth - r.choice([60, 90, 120]) * DAY, birth - DAY)
            self.away("maternity", birth, birth + 139 * DAY)
            if self.chance(0.5):
                self.away("parental", birth + 140 * DAY, min(birth + 363 * DAY, END))
        for year in (2025, 2026):
            left = 14 if self.hired.year < 2025 and not self.end else 4
            for kind, (times, lengths) in list(self.absences.items())[: None if self.role == "parent" else 4]:
                for _ in range(int(times + r.random())):
                    # Pay from before 2025, by which January's leave would be paid, isn't known
                    month = r.randint(2 if year == 2025 else 1, 12)
                    first = r.choice(working_days(year, month))
                    last = first + (r.choice(lengths) - 1) * DAY
                    near = set(days(first - 3 * DAY, last + 3 * DAY))
                    left -= (last - first).days * (kind in Absence.ON_LEAVE)
                    if (
                        left >= 0
                        and last.year == year
                        and first > self.hired + 75 * DAY
                        and not near & self.busy
                        and self.employed(last_day(*month_of(last + 5 * DAY)))
                    ):
                        self.away(kind, first, last)

    def away(self, kind, first, last):
        fact, further = Absence(first, self.heard(first, 0, 2, 7, 14, 30, 50), last, kind=kind), last + 2 * DAY
        self.facts.append(fact)
        self.busy.update(days(first, last))
        if kind not in Absence.ON_LEAVE:
            (self.job.unpaid if kind == "unpaid" else self.job.ill).append((first, last))
        # He is back earlier
        if (
            kind == "ill"
            and self.chance(0.15)
            and first.month == further.month
            and further < LAST_NEWS
            and not self.end
        ):
            fact.wrong, fact.mended = further, self.heard(max(last, fact.late), 25)

    def has_new_terms(self):
        r, terms = self.r, {}
        since = date(*r.choice(MONTHS[3:21]), r.choice([1, 1, 1, 1 if self.hourly else 16]))
        if self.trial:
            terms[self.trial + DAY] = self.pay * 1.06, self.part
        elif self.gets_least:
            terms[date(2026, 1, 1)] = self.least(date(2026, 1, 1)), self.part
        elif self.chance(0.6):
            terms[since] = self.pay * r.choice([1.05, 1.1]), self.part
        elif self.role in ("clerk", "part-timer") and self.chance(0.4):
            part = {1: 0.75, 0.5: 1}[self.part]
            terms[since.replace(day=1)] = max(self.pay / self.part, 4806) * part, part
        for since, (pay, part) in sorted(terms.items()):
            # Nobody is given a raise who leaves soon, but the law raises the least for all
            if since < self.hired + 40 * DAY or not self.employed(since + (not self.gets_least) * 40 * DAY):
                continue
            # Else sick days lower one pay or the other
            if any(month_of(d) == month_of(since) for d in self.busy):
                since = since.replace(day=1)
            fact = Terms(since, self.heard(since, 0, 0, 20, 45, 75), round(pay, 1 if self.hourly else 2), part=part)
            self.facts.append(fact)
            self.job.terms.append((since, fact.right, part))
            if self.trial:
                fact.late = since
            elif self.chance(0.15):
                fact.wrong, fact.mended = fact.right + (1 if self.hourly else 100), self.heard(fact.late, 30, 60)

    def earns_more(self):
        r, commissions = self.r, self.role == "clerk" and self.chance(0.25)
        for month in (m for m in self.months if self.employed(date(*m, 1)) and self.employed(last_day(*m))):
            first = date(*month, 1)
            if commissions:
                self.facts.append(Commission(first, first, float(r.choice([250, 1000, 1333.33]))))
            if self.role == "manager" and month[1] % 3 == 0:
                self.facts.append(Given(first, first, 2000.0, name="quarterly"))
            elif self.chance(0.05):
                bonus = Given(first, first, float(r.choice([300, 500, 1000])), name="bonus")
                self.facts.append(bonus)
                if self.chance(0.3):
                    bonus.wrong, bonus.mended = bonus.right + r.choice([100, -100, 1000]), self.heard(first, 40, 60, 80)
            if (
                self.role in ("clerk", "worker")
                and self.chance(0.12)
                and not self.busy & set(days(first, last_day(*month)))
            ):
                self.facts.append(Overtime(first, self.heard(first, 20, 20, 45, 75), r.choice([4, 8, 10])))
