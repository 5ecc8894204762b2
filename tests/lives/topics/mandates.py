"""What contractors are paid and insured for is by the law: each row of the page's part about them, an illness that
begins while another program pays, and then somebody's life by mandates (../contractors.py), with studies that end and
illness."""
from contractors import BENEFIT, INSURED, NOTES, contractors_firm, contractors_life, grosze
from lives import *
from pages import rows, settings, values as columns_in

PAYOUT = 107


def wrong_example(lib, firm, row):
    """What is left of 3,000.00."""
    month = date(2026, 1, 1), date(2026, 1, 31)
    today(month[0])
    who = new_employee(lib, "Wilk", "Jan", date(1985, 3, 12), Umowa_o_prace=False)
    for name, columns in settings(row["Besides"], *month)[0]:
        change(lib, name, **columns)
    insurances = {name: bool(value) for name, value in columns_in(row[f'"{MANDATES}"']).items()}
    add_civil_contract(lib, *month, 3000, **insurances)
    return differences(run(lib, firm.mandates, month[1], who).fields, {PAYOUT: float(row["Example"])})


def wrong_base(lib, firm, r):
    """It goes on with the note, and into the next month: the latest mandate earns nothing there (benefits act, art. 43)."""
    today(date(2025, 7, 1))
    change(lib, "FIRMY", UprWypZas=True)
    who = hire_civil(lib, "Gil", "Jan", date(2025, 1, 1), date(2025, 12, 31), 40, hourly=True, **INSURED)
    begun, base = date(2025, 6, r.randint(1, 30)), r.choice([1066.70, 2588.70, 4314.50])
    add(lib, NOTES, OKRES_OD=begun, OKRES_DO=date(2025, 6, 30), PODST_WYM_ZAS=base, WYPL_NA_KOL_L=False)
    for month in 7, 8:
        today(date(2025, month, 1))
        go_to(lib, who)
        if r.random() < 0.5:
            add_civil_contract(lib, date(2025, month, 1), date(2025, 12, 31), 3000, **INSURED)
        first = r.randint(1, 20) if month == 8 else 1
        last = r.randint(first, 31)
        add(lib, NOTES, OKRES_OD=date(2025, month, first), OKRES_DO=date(2025, month, last))
        found = run(lib, firm.benefits, last_day(2025, month), who).fields
        if wrong := differences(found, {BENEFIT: grosze(base * 0.8 / 30) * (last - first + 1)}):
            return f"ill from {begun} with {base}, {first} to {last} of month {month}: {wrong}"


def firm(lib):
    return Person(rows=rows("pay_components.md", MANDATES), **vars(contractors_firm(lib)))


def life(lib, firm, seed):
    row = firm.rows[seed % len(firm.rows)]
    wrong = wrong_example(lib, firm, row)
    if wrong:
        return f"{row['What you pay']}: {wrong}"
    return wrong_base(lib, firm, random.Random(seed)) or contractors_life(lib, firm, seed)


live(firm, life)
