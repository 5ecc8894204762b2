"""A contractor who has no job beside, for the topics. `wrong = contractors_life(lib, contractors_firm(lib), seed)`

He lives fourteen months by mandates: one for each year, or a new one each month, by the hour or for an amount, perhaps
two at once, perhaps after a job in the same firm. Hours are entered by the week. Whoever has ended his studies may say
so months later: then the lists that the library names are corrected. He is ill now and then, and may owe alimony.
Each month's pay, contributions and alimony, and the benefit of each sick note, must be what is reckoned here from the
law (the act on the system of social insurance, and that on cash benefits of 1999, art. 4, 36 and 48 to 50).

Left out: illness before a whole month of insurance, for which the law asks what other contractors earn, or while nobody
knows that he is insured; and tax, which the topic pay holds against the law."""
import re
from lives import *
from pages import guides_lists
from pay_law import working_days

DAY, MONTHS, NOTES, HOURS = timedelta(1), 14, "KARTA ZASIŁKOWA", "RATY DO UMOWY ZLECENIA"
NO_RIGHT_YET, WAITING = 12, 90  # R_NIEOB; days of voluntary insurance
PENSION, DISABILITY, SICKNESS, HEALTH, PAY, BENEFIT, ALIMONY = 71, 72, 73, 77, 23, 59, 89
STUDENT = dict(Zus=False, Kasa_chorych=False, Dobrowolne_chorobowe=False)
INSURED = dict(
    Zus=True, Kasa_chorych=True, Dobrowolne_chorobowe=True, W_siedzibie=True, Fundusz_pracy=True, FGSP=True
)


def grosze(x):
    return int(x * 100 + 0.5 + 1e-6) / 100


class Life:
    def __init__(self, seed, notes_come_late):
        r = self.r = random.Random(seed)
        begin = r.choice([1, 4, 9])
        self.months = [add_months(2025, begin, n) for n in range(MONTHS)]
        self.begin = date(*self.months[0], r.choice([1, 1, r.randint(2, 25)]))
        self.monthly, self.by_hours, self.two = r.random() < 0.5, r.random() < 0.6, r.random() < 0.25
        self.former = r.choice(["", "", "employee", "employee, in a new employment"])
        self.rate = r.choice([33.0, 40.0, 52.5])
        self.alimony = seed % 4 == 0 and 200.0
        # Studies that end, and the months until he says so
        ended = r.choice([0, 0, r.randint(2, 6)])
        self.insured, self.late = date(*self.months[ended], 1) if ended else self.begin, ended and r.choice([0, 1, 3])
        self.notes, day = [], self.begin + r.randint(20, 120) * DAY
        while day < date(*self.months[-1], 1):
            last = min(day + r.randint(0, 24) * DAY, last_day(day.year, day.month))
            self.notes.append((day, last))
            day = last + r.choice([1, 5, 20, 40, 70, 120]) * DAY
        # In months after their own
        self.delay = {note: notes_come_late and r.choice([0, 1, 1, 2]) for note in self.notes}
        if self.late:
            self.notes = [note for note in self.notes if not self.insured <= note[0] < self.told()]

    def __str__(self):
        pay = f"{self.rate:g} an hour" if self.by_hours else "amounts"
        return (
            f"{'monthly' if self.monthly else 'yearly'} mandates from {self.begin}, {pay}"
            + ", two at once" * self.two
            + f", insured from {self.insured}" * (self.insured != self.begin)
            + f", told {self.late} months later" * bool(self.late)
            + f", before that {self.former}" * bool(self.former)
            + ", owes alimony" * bool(self.alimony)
            + "".join(
                f"; ill {first} to {last}" + f", told {self.delay[first, last]} months later" * bool(self.delay[first, last])
                for first, last in self.notes
            )
        )

    def told(self):
        return date(*add_months(self.insured.year, self.insured.month, self.late), 1)

    def learnt_in(self, month):
        """Notes, in their order: each waits for those before it."""
        known = date.min
        for first, last in self.notes:
            known = max(known, date(*add_months(first.year, first.month, self.delay[first, last]), 1))
            if known == date(*month, 1):
                yield first, last

    def right(self):
        """Since when he may get benefits: a job before has insured him long enough."""
        return self.insured if self.former and self.insured == self.begin else self.insured + WAITING * DAY

    def ill(self, month, paid=False):
        """Days of notes, or of those that earn a benefit."""
        return sum(
            (last - max(first, self.right() if paid else first)).days + 1
            for first, last in self.notes
            if (first.year, first.month) == month and (not paid or last >= self.right())
        )

    def worked(self, month):
        first = max(date(*month, 1), self.begin)
        return (last_day(*month) - first).days + 1 - self.ill(month)

    def earned(self, month, amounts):
        """By the months' pay; art. 48 and 50: whole months of insurance of which he has worked half."""
        counted = []
        for n in range(1, 13):
            before = add_months(*month, -n)
            days = last_day(*before).day
            if working_days(*before)[0] >= self.insured and amounts.get(before):
                counted += [amounts[before]] * (2 * (days - self.ill(before, paid=True)) >= days)
        return counted


class Road:
    def __init__(self, lib, firm, life):
        self.lib, self.firm, self.life = lib, firm, life
        self.mandates, self.amounts, self.sums, self.lists, self.named = {}, {}, {}, {}, set()
        lib.call("ConnectDaneX", "I", lib.firm, result=F)
        start = life.begin - (400 * DAY if life.former else 0 * DAY)
        today(start)
        born = date(2002, 5, 5) if life.insured != life.begin else date(1985, 3, 12)
        if not life.former:
            self.who = new_employee(lib, "Kot", "Jan", born, Umowa_o_prace=False)
            return self.owe_alimony()
        self.who = hire(lib, "Kot", "Jan", start, 5000, born=born)
        end = life.begin - DAY
        finish(lib, begin_contract_row(lib, TERMINATION), Tryb_wypow_um=0, Data_zakonczenia_pracy=end)
        if life.former != "employee":
            h = add(lib, EMPLOYMENTS, X_Default=True)
            self.who = Person(employee=self.who.employee, employment=integer(lib, h, "X_I"))
        self.owe_alimony()

    def owe_alimony(self):
        if self.life.alimony:
            go_to(self.lib, self.who)
            terms = dict(RODZAJ=2, DATA=self.life.begin, KWOTA=1000000.0)
            add(self.lib, "EWIDENCJA POTRĄCEŃ", **terms, PROC_BRUTTO=60.0, N_MAX=self.life.alimony)

    def sign(self, month):
        """What begins in that month, with the insurances that he has named by then."""
        life, lib = self.life, self.lib
        first = max(date(*month, 1), life.begin)
        if not life.monthly and month != life.months[0] and month[1] != 1:
            return
        last = last_day(*month) if life.monthly else date(month[0], 12, 31)
        is_known = first >= life.insured and (not life.late or first >= life.told())
        self.mandates = {}
        for n in range(1 + life.two):
            terms = dict(INSURED if is_known else STUDENT, Kod_tytulu_ubezpieczenia="041100")
            # An amount for a year can't be known by months
            by_hours = life.by_hours or not life.monthly
            amount = life.rate if by_hours else float(life.r.choice([1000, 2500, 3333]))
            row = add_civil_contract(lib, first, last, amount, hourly=by_hours, **terms)
            self.mandates[row] = 0 if by_hours else amount

    def insure(self, month):
        """Annexes from the day on which the studies ended: to the mandate of the year, or to each since then."""
        life, lib = self.life, self.lib
        if life.insured == life.begin or date(*month, 1) != life.told():
            return
        day, h = life.insured, table(lib, MANDATES)
        rows = [int(x[0]) for x in lib.rows(
            f"select X_I from UMZLEC where X_IHistoria={self.who.employment} and Zus=0 and "
            f"Data_zakonczenia_pracy>='{day:%Y%m%d}' order by X_I", False)]
        for row in rows:
            h = add(lib, MANDATES, Aneks=True, X_IUmowy=row, Data_aneksu=day, **INSURED)
            self.listen(lib.error())
            if row in self.mandates:
                self.mandates[integer(lib, h, "X_I")] = self.mandates.pop(row)

    def listen(self, text):
        if "byłoby teraz inne" in text:
            self.named |= {number for number in re.findall(r"\d+/\d\d", text) if number in self.lists}

    def enter_hours(self, month):
        life, lib = self.life, self.lib
        for row, amount in self.mandates.items():
            if not amount and life.worked(month) > 0:
                locate(lib, table(lib, MANDATES), "X_I", row)
                for _ in range(4):
                    amount += life.rate * (hours := max(life.worked(month) + life.r.randint(0, 4), 1))
                    add(lib, HOURS, Ile=float(hours), W=True)
            self.amounts[month] = self.amounts.get(month, 0) + amount

    def pay(self, month, definition, day, corrected=0):
        lib = self.lib
        columns = dict(Korekta2=True, X_IKorLista2=corrected) if corrected else {}
        h = add(lib, LISTS, X_IRejestr=register(lib), X_IDefList=definition, **columns, Data_wyplaty=day)
        pay_list, number = integer(lib, h, "X_I"), lib.get(h, "Numer")
        positions, warning = [], "pozostaje"
        while "pozostaje" in warning or (corrected and len(positions) < 1 + self.life.two):
            positions.append(put_on(lib, pay_list, self.who))
            warning = store(lib, positions[-1])
            say("   ", day, number, {n: v for n, v in values(lib, positions[-1]).fields.items() if v}, warning)
        found = [values(lib, p).fields for p in positions]
        locate(lib, table(lib, LISTS), "X_I", pay_list)
        change(lib, LISTS, Zamknieta=True)
        self.listen(lib.error())
        self.lists[number] = month, pay_list
        for fields in found:
            for n in (PAY, PENSION, DISABILITY, SICKNESS, HEALTH, ALIMONY):
                self.sums[month, n] = self.sums.get((month, n), 0) + fields.get(n, 0)
        return sum(fields.get(BENEFIT, 0) for fields in found), warning

    def correct_named(self, day):
        while self.named:
            number = min(self.named, key=lambda each: self.lists[each][1])
            self.named.remove(number)
            month, pay_list = self.lists[number]
            self.pay(month, self.firm.mandates, day, pay_list)

    def live(self):
        life, lib, before, base = self.life, self.lib, date.min, 0
        for month in life.months:
            first, last = date(*month, 1), last_day(*month)
            today(max(first, life.begin))
            go_to(lib, self.who)
            self.insure(month)
            self.correct_named(first + DAY)
            go_to(lib, self.who)
            self.sign(month)
            due = 0
            for since, until in life.learnt_in(month):
                right = max(since, life.right())
                go_to(lib, self.who)
                if since < right:
                    add(lib, NOTES, OKRES_OD=since, OKRES_DO=min(until, right - DAY), R_NIEOB=NO_RIGHT_YET)
                if right <= until:
                    add(lib, NOTES, OKRES_OD=right, OKRES_DO=until, R_NIEOB=0)
                    gap = (right.year - before.year) * 12 + right.month - before.month - 1
                    if before == date.min or gap > 0 and before != right - DAY:
                        counted = life.earned((right.year, right.month), self.amounts)
                        if not counted:
                            return ""
                        base = grosze(sum(grosze(x * 0.8629) for x in counted) / len(counted))
                    due += grosze(base * 0.8 / 30) * ((until - right).days + 1)
                    before = until
            self.enter_hours(month)
            today(last)
            warning = ""
            if self.amounts.get(month):
                _, warning = self.pay(month, self.firm.mandates, last)
                if due and "czeka na listę" not in warning:
                    return f"{month}: nobody hears of the note"
            paid = self.pay(month, self.firm.benefits, last)[0] if due else 0
            if abs(paid - due) > 0.05:
                return "%d-%02d: benefit %.2f for %.2f" % (*month, paid, due)
        return ", ".join(filter(None, map(self.wrong, life.months)))

    def wrong(self, month):
        pay = self.amounts.get(month, 0)
        insured = pay * (date(*month, 1) >= self.life.insured or self.life.insured == self.life.begin)
        due = {PAY: pay, PENSION: insured * 0.0976, DISABILITY: insured * 0.015, SICKNESS: insured * 0.0245}
        due[HEALTH] = (insured - sum(due[n] for n in (PENSION, DISABILITY, SICKNESS))) * 0.09
        # Where it goes by the month of payment, corrections of many months leave nothing of that one's pay
        is_corrected = self.life.late and date(*month, 1) == self.life.told()
        if pay > 1000 and not (is_corrected and differs(self.lib, "KomorWypl")):
            due[ALIMONY] = self.life.alimony
        found = {n: self.sums.get((month, n), 0) for n in due}
        other = differences_of(found, due, 0.03)
        return other and "%d-%02d: " % month + other


def contractors_firm(lib):
    fields = guides_lists()
    return Person(
        mandates=definition(lib, "Zlecenia", [], fields["ofMandates"]),
        benefits=definition(lib, "Zasiłki", [], fields["ofContractorsNotes"]),
    )


def contractors_life(lib, firm, seed, notes_come_late=False):
    """What differs from the law, in one line."""
    change(lib, "FIRMY", UprWypZas=True)
    life = Life(seed, notes_come_late)
    say(life)
    wrong = Road(lib, firm, life).live()
    return wrong and f"{wrong}; {life}"
